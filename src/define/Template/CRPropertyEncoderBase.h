// Writes a report template: a tree of named objects, collections and items whose leaves are
// properties. Elements write through it without knowing the text format; each format derives
// one class from it.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Reuse/Model/EnumNameTable.h"
#include "zregn6.h"

namespace ZRDefine {

class CRPropertyEncoderBase {
 public:
  virtual ~CRPropertyEncoderBase() = default;
  virtual ZRDocType DocType() const = 0;
  // A template leaves out what has its default. The manual's list of keys needs that too.
  virtual bool WritesDefaults() const { return false; }

  std::u16string GetText();  // It hands over what was written since the last call.

  void BeginObject(std::u16string_view name);
  void BeginItems(std::u16string_view name);
  void BeginItem();
  void BeginIndexedItem(std::int32_t index);
  void BeginCellItem(std::int32_t row, std::int32_t column);
  void End();       // It closes an object or an item.
  void EndItems();  // It closes a collection.

  // A string has one line, while a text may have several.
  void WriteString(std::u16string_view name, std::u16string_view value);
  void WriteText(std::u16string_view name, std::u16string_view value);
  void WriteBool(std::u16string_view name, bool value);
  void WriteDouble(std::u16string_view name, double value);
  virtual void WriteInteger(std::u16string_view name, std::int32_t value);
  void WriteColor(std::u16string_view name, OLE_COLOR value);
  void WriteCurrency(std::u16string_view name, CY value);
  void WriteBinary(std::u16string_view name, std::string_view bytes);
  // A value without a name writes nothing.
  virtual void WriteEnum(std::u16string_view name, ZRReuse::EnumNameTable names,
                         std::int32_t value);
  virtual void WriteFlags(std::u16string_view name, ZRReuse::EnumNameTable names,
                          std::int32_t flags);

  // While this lives, lines start at the left margin again. A sub-report is written that way.
  class LeftMargin {
   public:
    explicit LeftMargin(CRPropertyEncoderBase& writer) : writer_(writer), margin_(writer.margin_) {
      writer_.margin_ = writer_.Depth();
    }
    LeftMargin(const LeftMargin&) = delete;
    LeftMargin& operator=(const LeftMargin&) = delete;
    ~LeftMargin() { writer_.margin_ = margin_; }

   private:
    CRPropertyEncoderBase& writer_;
    std::size_t margin_;
  };

 protected:
  static constexpr std::u16string_view kNewLine = u"\r\n";

  std::size_t Depth() const { return levels_.size(); }

  virtual void BeforeElement(bool /*isFirst*/) {}
  virtual void BeforeClose(bool /*isEmpty*/) {}
  // The new level is open when these are called.
  virtual void DoBeginObject(std::u16string_view name) = 0;
  virtual void DoBeginItems(std::u16string_view name) = 0;
  virtual void DoBeginItem() = 0;
  virtual void DoBeginIndexedItem(std::int32_t index) = 0;
  virtual void DoBeginCellItem(std::int32_t row, std::int32_t column) = 0;
  virtual void DoEnd() = 0;
  virtual void DoEndItems() = 0;

  // Writes a property's name and the sign between it and the value.
  virtual void WriteName(std::u16string_view name) = 0;
  virtual void AfterValue() {}
  virtual void AppendString(std::u16string_view value) = 0;
  virtual void AppendText(std::u16string_view value) = 0;
  virtual void AppendWord(std::u16string_view value) = 0;  // A word names a constant or flags.
  virtual void AppendBool(bool value) = 0;
  virtual void AppendColor(OLE_COLOR value) = 0;
  virtual void AppendCurrency(CY value) = 0;
  virtual void AppendBinary(std::string_view bytes) = 0;

  std::u16string text_;

 private:
  void StartElement();
  template <class WriteOpening>
  void Begin(WriteOpening writeOpening);
  void StartEnd();
  template <class AppendValue>
  void WriteProperty(std::u16string_view name, AppendValue appendValue);

  std::vector<bool> levels_;  // For each open level, it says whether an element stands in it.
  std::size_t margin_ = 0;    // So many of the outer levels do not indent.
};

}  // namespace ZRDefine
