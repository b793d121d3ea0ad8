// A field is one column of a recordset. It has a definition, and a value in the current record.
#pragma once

#include <optional>

#include "Reuse/Record/RecordField.h"
#include "define/Element/CZRObject.h"

namespace ZRDefine {

class CZRRecordset;
template <class C>
class PropertyTable;

struct FieldDefinition {
  platform::Text Name;
  ZRLockType Lock = zrltInherited;
  platform::Text GetDisplayTextScript;
};

class CZRField : public CZRObject, public FieldDefinition, public ZRReuse::RecordField {
 public:
  using Interface = IZRField;
  static platform::ComPtr<CZRField> Create(CZRRecordset* recordset);
  explicit CZRField(CZRRecordset* recordset);

  CZRRecordset* Recordset() const { return recordset_.get(); }
  // The field takes its values from the data source's column of this name, by default its own.
  std::u16string_view DBFieldName() const { return dbFieldName_.empty() ? Name : dbFieldName_; }
  std::u16string_view RunningDBField() const { return DBFieldName(); }
  void SetDBFieldName(std::u16string_view name);
  bool IsNumeric() const;  // It holds integers, floats or amounts.
  // The type and the length can't be changed while the recordset's records are in use.
  void SetFieldType(ZRFieldType type);
  void SetLength(std::int32_t length);
  void SetFormat(std::u16string_view format);

  // A null field reads as 0, true, or the null text.
  platform::Variant Value();
  bool AsBoolean() { return IsNull() || Helper().GetBoolean(); }
  CY AsCurrency() { return IsNull() ? CY{} : Helper().GetCurrency(); }
  DATE AsDateTime() { return IsNull() ? 0 : Helper().GetDateTime(); }
  double AsFloat() { return IsNull() ? 0 : Helper().GetFloat(); }
  std::int32_t AsInteger();  // A larger number becomes the nearest one that it can answer.
  platform::Text AsString();

  // The setters fail unless the recordset is appending or editing a record.
  void SetValue(const VARIANT& value);
  void SetAsBoolean(bool value) { RequireEditing(), PutBoolean(value); }
  void SetAsCurrency(CY value) { RequireEditing(), PutCurrency(value); }
  void SetAsDateTime(DATE value) { RequireEditing(), PutDateTime(value); }
  void SetAsFloat(double value) { RequireEditing(), PutFloat(value); }
  void SetAsInteger(std::int32_t value) { RequireEditing(), PutInteger(value); }
  void SetAsString(std::u16string_view value);
  // These take a text of the data, in which amounts too have a point whatever the locale. The
  // second one leaves out the checks of the first.
  void SetDataText(std::u16string_view value);
  void PutDataText(std::u16string_view value);
  void LoadFromFile(std::u16string_view location);
  void LoadFromBinary(IZRBinaryObject* object);
  void LoadFromMemory(std::uint64_t address, std::int32_t size);

  // Answers the text that a handler of FieldGetDisplayText has set, or else the value in its
  // format.
  platform::Text DisplayText();
  void SetDisplayText(std::u16string_view text);  // It is ignored outside these handlers.
  // Answers what the last DisplayText was: a value of the field's type, or a string where a format
  // or a handler has put other words in its place.
  ZRFieldType ShownKind() { return showsValue_ ? Helper().ValueKind() : zrftString; }

  // Only binary fields have bytes. They last until the value changes or the recordset moves.
  std::span<const std::byte> Bytes();
  std::int32_t DataSize() { return static_cast<std::int32_t>(Bytes().size()); }
  std::uint64_t DataBuffer() { return reinterpret_cast<std::uint64_t>(Bytes().data()); }

  void SaveProperties(CRPropertyEncoderBase& writer) override;
  bool LoadProperties(CRPropertyDecoderBase& reader) override;

 protected:
  void AssignProperties(CZRObject& other) override;

 private:
  static const PropertyTable<CZRField>& Properties();
  void RequireDefinable() const;
  void RequireEditing();
  void RequireBinary() const;

  platform::WeakPtr<CZRRecordset> recordset_;
  platform::Text dbFieldName_;
  platform::Text trueText_, falseText_;  // Early templates have these in place of Format.
  std::optional<platform::Text> textOfHandler_;
  bool handlersRun_ = false;
  bool showsValue_ = true;  // The last DisplayText was the value in its format.
};

}  // namespace ZRDefine
