// A column of a recordset: its definition, and its value in the current record.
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
  // The column of the data source; Name unless it was set apart.
  std::u16string_view DBFieldName() const { return dbFieldName_.empty() ? Name : dbFieldName_; }
  std::u16string_view RunningDBField() const { return DBFieldName(); }
  void SetDBFieldName(std::u16string_view name);
  bool IsNumeric() const;  // It holds integers, floats or amounts.
  // Both are refused while the recordset holds records.
  void SetFieldType(ZRFieldType type);
  void SetLength(std::int32_t length);
  void SetFormat(std::u16string_view format);

  // A null field reads as 0, true, or the null text.
  platform::Variant Value();
  bool AsBoolean() { return IsNull() || Helper().GetBoolean(); }
  CY AsCurrency() { return IsNull() ? CY{} : Helper().GetCurrency(); }
  DATE AsDateTime() { return IsNull() ? 0 : Helper().GetDateTime(); }
  double AsFloat() { return IsNull() ? 0 : Helper().GetFloat(); }
  std::int32_t AsInteger() { return IsNull() ? 0 : Helper().GetInteger(); }
  platform::Text AsString();

  // Only while the recordset appends or edits a record.
  void SetValue(const VARIANT& value);
  void SetAsBoolean(bool value) { RequireEditing(), PutBoolean(value); }
  void SetAsCurrency(CY value) { RequireEditing(), PutCurrency(value); }
  void SetAsDateTime(DATE value) { RequireEditing(), PutDateTime(value); }
  void SetAsFloat(double value) { RequireEditing(), PutFloat(value); }
  void SetAsInteger(std::int32_t value) { RequireEditing(), PutInteger(value); }
  void SetAsString(std::u16string_view value);
  void LoadFromFile(std::u16string_view location);
  void LoadFromBinary(IZRBinaryObject* object);
  void LoadFromMemory(std::uint64_t address, std::int32_t size);

  // What a handler of FieldGetDisplayText gives, else the value by its format.
  platform::Text DisplayText();
  void SetDisplayText(std::u16string_view text);  // counts while the field's handlers run

  // Of binary fields; the bytes stay until the value changes or the recordset moves.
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
  platform::Text trueText_, falseText_;  // in templates of early versions, for Format
  std::optional<platform::Text> textOfHandler_;
  bool handlersRun_ = false;
};

}  // namespace ZRDefine
