// Reads a report template element by element. Loaders pull it forward and know nothing of the
// text format; each format derives one class from it.
//
// The text belongs to the caller and outlives the reader. It may come from anywhere: the
// reader bounds what it says of sizes and depth.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Reuse/Model/EnumNameTable.h"
#include "platform/com/text.h"
#include "zregn6.h"

namespace ZRDefine {

enum class ElementKind {
  None,  // The text has ended or is broken.
  Object,
  Items,  // A collection begins.
  Item,
  End,
  Property,
};

enum class ReadResult { Done, Unknown, Failed };

class CRPropertyDecoderBase {
 public:
  explicit CRPropertyDecoderBase(std::u16string_view text) : rest_(text) {}
  virtual ~CRPropertyDecoderBase() = default;
  virtual ZRDocType DocType() const = 0;

  int Version = 6;  // This is the major version of the engine that wrote the template.

  // Moves to the next element. The answer is false when the text has ended or is broken.
  bool ReadNext();
  ElementKind Kind() const { return kind_; }
  bool IsProperty() const { return kind_ == ElementKind::Property; }
  bool IsItem() const { return kind_ == ElementKind::Item; }
  bool IsEnd() const { return kind_ == ElementKind::End; }
  bool Is(ElementKind kind, std::u16string_view name) const {
    return kind_ == kind && name_ == name;
  }
  std::u16string_view GetName() const { return name_; }
  bool AtEndOfText() const { return rest_.empty(); }
  // Answers the current element as a view into the text. It may be null behind the text's end.
  virtual std::u16string_view GetCurrentLine() const = 0;

  // These read where the current item stands, and answer false if it does not say so.
  virtual bool GetItemIndex(std::int32_t& index) = 0;
  virtual bool GetItemRowCol(std::int32_t& row, std::int32_t& column) = 0;

  // These read the current property's value, one for each kind of property. Where one answers
  // nothing, the property keeps the value that it has.
  platform::Text GetString() const;  // An empty value gives the null text.
  virtual std::optional<platform::Text> GetText() const = 0;
  std::optional<VARIANT_BOOL> GetBool() const;
  std::int32_t GetInteger() const;
  double GetDouble() const;
  std::optional<OLE_COLOR> GetColor() const;
  CY GetCurrency() const;
  std::optional<std::int32_t> GetEnum(ZRReuse::EnumNameTable names) const;
  std::optional<std::int32_t> GetFlags(ZRReuse::EnumNameTable names) const;
  bool IsBlank() const;
  // Answers nothing when the rest of the text is too short for the announced bytes.
  virtual std::optional<std::string> GetBinary() = 0;

  // Hands each element up to the current one's end to a function that reads it. An unknown or
  // unreadable property is skipped; anything else unknown ends the load with false.
  // The user hears of what was skipped when the outermost element is read, for during a message
  // the host goes on and may remove the elements that are being filled.
  bool ReadElements(const std::function<ReadResult()>& read);

 protected:
  virtual ElementKind DoReadNext() = 0;

  std::u16string_view rest_;
  std::u16string_view name_;
  std::u16string_view value_;

 private:
  bool ReadToEnd(const std::function<ReadResult()>& read);
  void ApplyProperty(const std::function<ReadResult()>& read);

  ElementKind kind_ = ElementKind::None;
  int depth_ = 0;
  bool isReadingElements_ = false;
  std::vector<std::u16string_view> skippedLines_;
};

}  // namespace ZRDefine
