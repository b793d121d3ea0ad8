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

  std::u16string GetText();  // what was written since the last call

  void BeginObject(std::u16string_view name);
  void BeginItems(std::u16string_view name);
  void BeginItem();
  void BeginIndexedItem(std::int32_t index);
  void BeginCellItem(std::int32_t row, std::int32_t column);
  void End();       // of an object or item
  void EndItems();  // of a collection

  void WriteString(std::u16string_view name, std::u16string_view value);  // one line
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

  // While it lives, lines start at the left margin again: a report inside a report.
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

  virtual void WriteName(std::u16string_view name) = 0;  // and what parts it from the value
  virtual void AfterValue() {}
  virtual void AppendString(std::u16string_view value) = 0;
  virtual void AppendText(std::u16string_view value) = 0;
  virtual void AppendWord(std::u16string_view value) = 0;  // names of values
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

  std::vector<bool> levels_;  // the open ones: whether they hold an element
  std::size_t margin_ = 0;    // levels that do not indent
};

}  // namespace ZRDefine
