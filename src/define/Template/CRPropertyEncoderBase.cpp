#include "define/Template/CRPropertyEncoderBase.h"

#include <charconv>
#include <cmath>
#include <utility>

#include "Reuse/Text/AppendInteger.h"

namespace ZRDefine {

namespace {

// A number has six digits, as in templates of all versions. Only where that would change it by more
// than 0.00001 does it get all the digits that it needs.
void AppendDouble(std::u16string& text, double value) {
  if (!std::isfinite(value)) value = 0;
  char digits[32];
  char* end = std::to_chars(digits, std::end(digits), value, std::chars_format::general, 6).ptr;
  double written = 0;
  std::from_chars(digits, end, written);
  if (std::abs(written - value) > 0.00001) end = std::to_chars(digits, std::end(digits), value).ptr;
  text.append(digits, end);
}

}  // namespace

std::u16string CRPropertyEncoderBase::GetText() { return std::exchange(text_, {}); }

void CRPropertyEncoderBase::StartElement() {
  if (!levels_.empty()) {
    BeforeElement(!levels_.back());
    levels_.back() = true;
  }
  text_.append(Depth() - margin_, u'\t');
}

template <class WriteOpening>
void CRPropertyEncoderBase::Begin(WriteOpening writeOpening) {
  StartElement();
  levels_.push_back(false);
  writeOpening();
}

void CRPropertyEncoderBase::BeginObject(std::u16string_view name) {
  Begin([&] { DoBeginObject(name); });
}

void CRPropertyEncoderBase::BeginItems(std::u16string_view name) {
  Begin([&] { DoBeginItems(name); });
}

void CRPropertyEncoderBase::BeginItem() {
  Begin([&] { DoBeginItem(); });
}

void CRPropertyEncoderBase::BeginIndexedItem(std::int32_t index) {
  Begin([&] { DoBeginIndexedItem(index); });
}

void CRPropertyEncoderBase::BeginCellItem(std::int32_t row, std::int32_t column) {
  Begin([&] { DoBeginCellItem(row, column); });
}

void CRPropertyEncoderBase::StartEnd() {
  bool isEmpty = true;
  if (Depth() > margin_) {
    isEmpty = !levels_.back();
    levels_.pop_back();
  }
  BeforeClose(isEmpty);
  text_.append(Depth() - margin_, u'\t');
}

void CRPropertyEncoderBase::End() {
  StartEnd();
  DoEnd();
}

void CRPropertyEncoderBase::EndItems() {
  StartEnd();
  DoEndItems();
}

template <class AppendValue>
void CRPropertyEncoderBase::WriteProperty(std::u16string_view name, AppendValue appendValue) {
  StartElement();
  WriteName(name);
  appendValue();
  AfterValue();
}

void CRPropertyEncoderBase::WriteString(std::u16string_view name, std::u16string_view value) {
  WriteProperty(name, [&] { AppendString(value); });
}

void CRPropertyEncoderBase::WriteText(std::u16string_view name, std::u16string_view value) {
  WriteProperty(name, [&] { AppendText(value); });
}

void CRPropertyEncoderBase::WriteBool(std::u16string_view name, bool value) {
  WriteProperty(name, [&] { AppendBool(value); });
}

void CRPropertyEncoderBase::WriteDouble(std::u16string_view name, double value) {
  WriteProperty(name, [&] { AppendDouble(text_, value); });
}

void CRPropertyEncoderBase::WriteInteger(std::u16string_view name, std::int32_t value) {
  WriteProperty(name, [&] { ZRReuse::AppendInteger(text_, value); });
}

void CRPropertyEncoderBase::WriteColor(std::u16string_view name, OLE_COLOR value) {
  WriteProperty(name, [&] { AppendColor(value); });
}

void CRPropertyEncoderBase::WriteCurrency(std::u16string_view name, CY value) {
  WriteProperty(name, [&] { AppendCurrency(value); });
}

void CRPropertyEncoderBase::WriteBinary(std::u16string_view name, std::string_view bytes) {
  WriteProperty(name, [&] { AppendBinary(bytes); });
}

void CRPropertyEncoderBase::WriteEnum(std::u16string_view name, ZRReuse::EnumNameTable names,
                                      std::int32_t value) {
  const auto word = ZRReuse::FindNameById(names, value);
  if (word.data()) WriteProperty(name, [&] { AppendWord(word); });
}

void CRPropertyEncoderBase::WriteFlags(std::u16string_view name, ZRReuse::EnumNameTable names,
                                       std::int32_t flags) {
  WriteProperty(name, [&] { AppendWord(u'[' + ZRReuse::NamesOfFlags(names, flags) + u']'); });
}

}  // namespace ZRDefine
