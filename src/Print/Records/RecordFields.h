// How values lie in draw records: one after another without gaps, read and written through
// memcpy. Only texts are aligned.
//
// The same records stand in documents, a little narrower: there numbers with a fraction are
// thousandths, and ShortNumbers have 16 bits.
#pragma once

#include <algorithm>
#include <cstring>
#include <string_view>
#include <type_traits>

#include "Print/Records/CRecordPlayer.h"
#include "Reuse/Numbers/TruncateToInteger.h"

namespace ZRPrint {

// Such a number has 32 bits in memory and 16 in a document.
struct ShortNumber {
  std::int32_t value = 0;
  operator std::int32_t() const { return value; }
};

// In memory a rich text is one of the page's resources. In a document it is the rest of its record.
struct StoredRichText {
  std::int32_t Number = -1;
  std::string_view Rtf{};
};

// Of this format only the alignment and the switches are stored, for plain text uses no more.
struct PlainFormat : CTextFormatData {};

// A piece of a longer text may begin in the middle of a paragraph.
struct PieceFormat : CTextFormatData {
  bool StartsParagraph = true;
};

template <RecordForm form>
class RecordWriter {
 public:
  static constexpr bool kReads = false;
  explicit RecordWriter(char* place) : next_(place) {}
  char* Position() const { return next_; }

  void operator()(double value) {
    if constexpr (form == RecordForm::Memory) return Put(value);
    Put(ZRReuse::TruncateToInteger(value * 1000));
  }
  void operator()(ShortNumber number) {
    if constexpr (form == RecordForm::Memory) return Put(number.value);
    Put(static_cast<std::uint16_t>(number.value));
  }
  void operator()(bool value) { Put(std::uint16_t(value)); }
  void operator()(std::u16string_view text) {
    next_ = std::copy_n(reinterpret_cast<const char*>(text.data()), text.size() * 2, next_);
  }
  void operator()(const StoredRichText& text) {
    if constexpr (form == RecordForm::Memory) return Put(text.Number);
    next_ = std::ranges::copy(text.Rtf, next_).out;
  }
  template <class T>
  void operator()(const T& value) {
    if constexpr (std::is_enum_v<T>) {
      Put(static_cast<std::uint16_t>(value));
    } else if constexpr (std::is_integral_v<T>) {
      Put(value);
    } else {
      EachField(*this, value);
    }
  }

 private:
  template <class T>
  void Put(T value) {
    std::memcpy(next_, &value, sizeof value);
    next_ += sizeof value;
  }

  char* next_;
};

// Values that a document's record is too short for are read as 0.
template <RecordForm form>
class RecordReader {
 public:
  static constexpr bool kReads = true;
  explicit RecordReader(std::string_view record) : rest_(record) {}

  void operator()(double& value) {
    if constexpr (form == RecordForm::Memory) {
      value = Get<double>();
    } else {
      value = Get<std::int32_t>() / 1000.0;
    }
  }
  void operator()(ShortNumber& number) {
    if constexpr (form == RecordForm::Memory) {
      number.value = Get<std::int32_t>();
    } else {
      number.value = Get<std::uint16_t>();
    }
  }
  void operator()(bool& value) { value = Get<std::uint16_t>() != 0; }
  void operator()(std::u16string_view& text) {
    text = {reinterpret_cast<const char16_t*>(rest_.data()), rest_.size() / 2};
  }
  void operator()(StoredRichText& text) {
    text = form == RecordForm::Memory ? StoredRichText{Get<std::int32_t>()}
                                      : StoredRichText{-1, rest_};
  }
  template <class T>
  void operator()(T& value) {
    if constexpr (std::is_enum_v<T>) {
      value = static_cast<T>(Get<std::int16_t>());  // System images have negative numbers.
    } else if constexpr (std::is_integral_v<T>) {
      value = Get<T>();
      // Nothing may overflow by what a damaged document says.
      if constexpr (form == RecordForm::Document && std::is_same_v<T, std::int32_t>)
        value = std::clamp(value, -kFarthest, kFarthest);
    } else {
      EachField(*this, value);
    }
  }

 private:
  static constexpr std::int32_t kFarthest = 1 << 28;

  template <class T>
  T Get() {
    T value{};
    if (form == RecordForm::Document && rest_.size() < sizeof value) return value;
    std::memcpy(&value, rest_.data(), sizeof value);
    rest_.remove_prefix(sizeof value);
    return value;
  }

  std::string_view rest_;
};

// --- structures, for writers and readers alike --------------------------------------------------

template <class T, class Value>
concept Is = std::same_as<std::remove_const_t<T>, Value>;

template <class Fields>
void EachField(Fields& field, Is<Point> auto& point) {
  field(point.x), field(point.y);
}

template <class Fields>
void EachField(Fields& field, Is<Rect> auto& rect) {
  field(rect.left), field(rect.top), field(rect.right), field(rect.bottom);
}

template <class Fields>
void EachField(Fields& field, Is<CPenData> auto& pen) {
  field(pen.Width), field(pen.Color), field(pen.Style);
}

// These are the fields that the records of pictures and of system images both have.
template <class Fields>
void EachField(Fields& field, Is<CPictureFormat> auto& format) {
  field(format.Alignment), field(format.SizeMode), field(format.BackStyle);
  field(format.TransparentMode);
}

namespace format_bits {
constexpr std::uint32_t kAlign = 0xFF, kWordWrap = 0x100, kEndEllipsis = 0x200, kHtmlTags = 0x800,
                        kContinuesParagraph = 0x1000;
}

// A writer takes the format as it is, and a reader fills it. The binding names every field, so that
// none is forgotten here. The caller may use further bits, and gets those that stand in the record.
template <class Fields>
std::uint32_t FormatFields(
    Fields& field,
    std::conditional_t<Fields::kReads, CTextFormatData, const CTextFormatData>& format,
    bool withLengths, std::uint32_t bits = 0) {
  using namespace format_bits;
  auto& [wordWrap, endEllipsis, align, orientation, angle, firstCharIndent, characterSpacing,
         lineSpacing, paragraphSpacing, fontWidthRatio, htmlTags] = format;
  bits |= align & kAlign;
  if (wordWrap) bits |= kWordWrap;
  if (endEllipsis) bits |= kEndEllipsis;
  if (htmlTags) bits |= kHtmlTags;
  field(bits);
  if constexpr (Fields::kReads) {
    align = static_cast<ZRTextAlign>(bits & kAlign);
    wordWrap = (bits & kWordWrap) != 0;
    endEllipsis = (bits & kEndEllipsis) != 0;
    htmlTags = (bits & kHtmlTags) != 0;
  }
  if (!withLengths) return bits;

  auto direction = static_cast<std::int32_t>(orientation);
  field(direction);
  if constexpr (Fields::kReads) orientation = static_cast<ZRTextOrientation>(direction);
  field(angle), field(firstCharIndent), field(characterSpacing);
  field(lineSpacing), field(paragraphSpacing), field(fontWidthRatio);
  return bits;
}

template <class Fields>
void EachField(Fields& field, Is<PlainFormat> auto& format) {
  FormatFields(field, format, false);
}

template <class Fields>
void EachField(Fields& field, Is<CTextFormatData> auto& format) {
  FormatFields(field, format, true);
}

template <class Fields>
void EachField(Fields& field, Is<PieceFormat> auto& format) {
  using format_bits::kContinuesParagraph;
  const auto bits =
      FormatFields(field, format, true, format.StartsParagraph ? 0 : kContinuesParagraph);
  if constexpr (Fields::kReads) format.StartsParagraph = !(bits & kContinuesParagraph);
}

// --- all values of a record, the text behind the others ----------------------------------------

void EachValue(auto& field, auto& values) {
  std::apply(
      [&field](auto&... value) {
        [[maybe_unused]] const auto visit = [&field]<class T>(T& one, bool texts) {
          if (Is<T, std::u16string_view> == texts) field(one);
        };
        (visit(value, false), ...), (visit(value, true), ...);
      },
      values);
}

}  // namespace ZRPrint
