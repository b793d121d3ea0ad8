#include <algorithm>

#include "Reuse/Json/JsonDocument.h"
#include "Reuse/Json/JsonText.h"
#include "Reuse/ZRDataSource/DataTexts.h"
#include "Reuse/ZRDataSource/UnreadData.h"

namespace ZRReuse {
namespace {

// Walks a text once and reports what it holds. A text may have millions of members, so names and
// values are views into it unless they need unescaping.
class Walker {
 public:
  enum class EmptyValues { Report, Skip };
  Walker(std::u16string_view text, EmptyValues emptyValues, IzrXmlAdaptorBase& adaptor)
      : text_(text), emptyValues_(emptyValues), adaptor_(adaptor) {}

  void Walk() {
    ReadMembers([this](std::u16string_view name) {
      if (Next() == u'[') {
        ReadTable(name);
      } else if (Next() == u'{') {
        ReadMembers(
            [this](std::u16string_view inner) { adaptor_.SetParameterValue(inner, ReadValue()); });
      } else {
        adaptor_.SetParameterValue(name, ReadValue());
      }
    });
  }

 private:
  char16_t Next() const { return text_.empty() ? u'\0' : text_.front(); }
  void SkipBlanks() {
    while (!text_.empty() && veltrane::IsJsonSpace(text_.front())) text_.remove_prefix(1);
  }
  void Expect(char16_t expected) {
    SkipBlanks();
    if (Next() != expected) ThrowDataFormatErrorAt(text_);
    text_.remove_prefix(1);
    SkipBlanks();
  }

  template <class ReadItem>
  void ReadItems(char16_t open, char16_t close, ReadItem readItem) {
    Expect(open);
    while (Next() != close) {
      readItem();
      SkipBlanks();
      if (Next() != close) Expect(u',');
    }
    text_.remove_prefix(1);
  }

  template <class ReadMember>
  void ReadMembers(ReadMember readMember) {
    ReadItems(u'{', u'}', [&] {
      const std::u16string_view name = ReadString(name_);
      Expect(u':');
      readMember(name);
    });
  }

  void ReadTable(std::u16string_view name) {
    adaptor_.BeginTable(name);
    bool isEmpty = true;
    ReadItems(u'[', u']', [&] {
      isEmpty = false;
      adaptor_.AppendRecord();
      ReadMembers([this](std::u16string_view field) {
        const std::u16string_view value = ReadValue();
        if (!value.empty() || emptyValues_ == EmptyValues::Report) {
          adaptor_.SetFieldValue(field, value);
        } else {
          PassOver(Unread::Null, field);
        }
      });
      adaptor_.PostRecord();
    });
    if (isEmpty) PassOver(Unread::Nothing, name);
  }

  // Answers a view into the text, or into the buffer when characters were escaped.
  std::u16string_view ReadString(std::u16string& buffer) {
    if (Next() != u'"') ThrowDataFormatErrorAt(text_);
    std::size_t end = 1;
    bool escaped = false;
    for (; end < text_.size() && text_[end] != u'"'; ++end) {
      if (text_[end] != u'\\') continue;
      escaped = true;
      ++end;
    }
    if (end >= text_.size()) ThrowDataFormatErrorAt(text_);
    const std::u16string_view raw = text_.substr(1, end - 1);
    text_.remove_prefix(end + 1);
    return escaped ? buffer = veltrane::JsonUnescape(raw) : raw;
  }

  std::u16string_view ReadValue() {
    switch (Next()) {
      case u'"': return ReadString(value_);
      case u'{': return ReadContainer<veltrane::CObjectJson>();
      case u'[': return ReadContainer<veltrane::CArrayJson>();
      default: break;
    }
    std::u16string_view literal = text_.substr(0, text_.find_first_of(u",}"));
    text_.remove_prefix(literal.size());
    while (!literal.empty() && veltrane::IsJsonSpace(literal.back())) literal.remove_suffix(1);
    return literal == u"null" ? std::u16string_view() : literal;
  }

  // Fields hold nested values as their JSON text.
  template <class Document>
  std::u16string_view ReadContainer() {
    Document document;
    std::u16string error;
    const std::size_t length = document.Parse(text_, error);
    if (!length) ThrowDataFormatError(error);
    text_.remove_prefix(length);
    value_ = document.ToText();
    if (unread_) PassOverLists(value_);
    return value_;
  }

  void PassOver(Unread what, std::u16string_view name) {
    if (unread_) unread_->PassOver(what, name);
  }

  void PassOverLists(std::u16string_view value) {
    while (!value.empty()) {
      if (value.starts_with(u"[]")) PassOver(Unread::Nothing, {});
      if (value.starts_with(u"[{\"")) PassOver(Unread::Records, {});
      value.remove_prefix(value.front() == u'"' ? veltrane::EndOfJsonString(value) : 1);
    }
  }

  std::u16string_view text_;
  const EmptyValues emptyValues_;
  IzrXmlAdaptorBase& adaptor_;
  UnreadData* const unread_ = dynamic_cast<UnreadData*>(&adaptor_);
  std::u16string name_, value_;
};

}  // namespace

void LoadJsonData(std::u16string_view text, IzrTextDataAdaptorBase& adaptor) {
  TableCollector collector;
  Walker(text, Walker::EmptyValues::Report, collector).Walk();
  TextTables& tables = collector.tables;
  if (!tables.empty()) {
    TextTable& first = tables.begin()->second;
    first.fillsGrid = adaptor.HasRecordset() && tables.size() == 1 && first.recordCount > 1;
    if (adaptor.AcceptsParameters() && (!first.fillsGrid || adaptor.NeedsTables(tables))) {
      adaptor.PrepareTables(std::move(tables));
    } else {
      adaptor.PrepareTable();
    }
  }
  Walker(text, Walker::EmptyValues::Skip, adaptor).Walk();
}

}  // namespace ZRReuse
