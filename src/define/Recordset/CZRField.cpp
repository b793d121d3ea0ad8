/*
 * Holds a field's definition, gives access to its value in the recordset's current record, and
 * makes the text to show for it. Reading goes through Helper() after a test for null, while the
 * public setters of the value pass RequireEditing before they write. Type and length are locked
 * while the field is in use. The property table at the end serves both saving to and loading from
 * templates.
 */
#include "define/Recordset/CZRField.h"

#include "Reuse/Messages/CZRException.h"
#include "Reuse/Messages/Messages.h"
#include "Reuse/Model/ScopedValue.h"
#include "Reuse/Numbers/TruncateToInteger.h"
#include "Reuse/ZRDataSource/HttpTransfer.h"
#include "define/Recordset/CZRRecordset.h"
#include "define/Report/CZRReport.h"
#include "define/Template/PropertyTable.h"
#include "enum_names.h"
#include "platform/text/stored_text.h"
#include "shells/IZRField.h"

namespace ZRDefine {

using platform::HResultError;

platform::ComPtr<CZRField> CZRField::Create(CZRRecordset* recordset) {
  return platform::MakeObject<CZRField>(recordset);
}

CZRField::CZRField(CZRRecordset* recordset) : recordset_(recordset) {}

// --- definition ------------------------------------------------------------------------------

void CZRField::SetDBFieldName(std::u16string_view name) {
  // A name equal to the field's own is kept as an empty text instead of a second copy.
  dbFieldName_ = name == Name ? platform::Text() : platform::Text(name);
}

bool CZRField::IsNumeric() const {
  return FieldType() == zrftInteger || FieldType() == zrftFloat || FieldType() == zrftCurrency;
}

void CZRField::SetFieldType(ZRFieldType type) {
  // Setting the present type again is allowed even while the field is in use, since the check
  // comes after this line.
  if (type == FieldType()) return;
  RequireDefinable();
  RecordField::SetFieldType(type);
}

void CZRField::SetLength(std::int32_t length) {
  // Fields of other types ignore a length without an error, so the type has to be set first.
  if (FieldType() != zrftString || length == Length) return;
  // The largest length is 2^30 - 1, which makes 2147483646 bytes of UTF-16 and still fits a 32-bit
  // integer.
  if (length < 0 || length >= 1 << 30) throw HResultError{E_INVALIDARG};
  RequireDefinable();
  Length = length;
}

void CZRField::SetFormat(std::u16string_view format) {
  // FormatChanged must follow each change of Format. Code that writes the member directly has to
  // call it too, as LoadProperties does.
  Format = format;
  FormatChanged();
}

void CZRField::RequireDefinable() const {
  if (InUse()) throw HResultError{E_FAIL};
}

// --- value -----------------------------------------------------------------------------------

platform::Variant CZRField::Value() {
  return IsNull() ? platform::Variant() : Helper().GetVariant();
}

std::int32_t CZRField::AsInteger() {
  // Null reads as 0 here, so only Value or IsNull can tell it from a real zero. Numbers beyond 32
  // bits are clamped.
  return IsNull() ? 0 : ZRReuse::ClampToInteger(Helper().GetInteger());
}

platform::Text CZRField::AsString() {
  return IsNull() ? platform::Text() : platform::Text(Helper().GetString());
}

// Writing needs a recordset that is busy. Beyond that, either a record is being appended or the
// field must have room in the record. A string field without a length has none, which gets a
// message of its own before the error.
void CZRField::RequireEditing() {
  if (!recordset_ || !recordset_->IsBusy()) throw HResultError{E_FAIL};
  if (recordset_->IsAppending() || Helper().RawSize() > 0) return;
  if (FieldType() == zrftString) {
    ZRReuse::ShowErrorMessage(
        u"To edit string field value, its Length property must set a positive value.");
  }
  throw HResultError{E_FAIL};
}

void CZRField::SetValue(const VARIANT& value) {
  RequireEditing();
  // A variant may only refer to another one's value, so it is resolved before its type is tested.
  // Empty and null both clear the field.
  const VARIANT direct = platform::Dereferenced(value);
  if (direct.vt == VT_EMPTY || direct.vt == VT_NULL) {
    Clear();
  } else {
    PutVariant(direct);
  }
}

void CZRField::SetAsString(std::u16string_view value) {
  RequireEditing();
  if (value.empty()) {
    Clear();
  } else {
    PutString(value);
  }
}

void CZRField::SetDataText(std::u16string_view value) {
  RequireEditing();
  if (value.empty()) {
    Clear();
  } else {
    PutDataText(value);
  }
}

// Currency text is read with the number marks of data. If that fails, or for another type, the
// text goes on to PutString, and amount is not read.
void CZRField::PutDataText(std::u16string_view value) {
  double amount;
  if (FieldType() == zrftCurrency &&
      platform::AmountOfField(value, platform::NumberMarks::OfData, amount)) {
    PutFloat(amount);
  } else {
    PutString(value);
  }
}

// Outside of a running handler the text is ignored, so it can't linger and turn up in a later call
// of DisplayText.
void CZRField::SetDisplayText(std::u16string_view text) {
  if (handlersRun_) textOfHandler_ = text;
}

// The report's handlers may replace the text through SetDisplayText. If they ask for the display
// text themselves, they get what has been set so far, or else the field's own text.
platform::Text CZRField::DisplayText() {
  CZRReport* const report = recordset_ ? recordset_->Report.get() : nullptr;
  if (handlersRun_ && textOfHandler_) return *textOfHandler_;
  const auto ownText = [&] {
    return IsNull() ? platform::Text() : platform::Text(Helper().GetDisplayText());
  };
  if (report && !handlersRun_) {
    // While this flag is set, a nested call doesn't raise the event again, which would otherwise
    // recurse without end. It is reset on leaving the block, also by an exception.
    const ZRReuse::ScopedValue running(handlersRun_, true);
    report->RaiseFieldGetDisplayText(*this);
    if (textOfHandler_) {
      // The handler's text is taken out, so that the next call, perhaps for another record, starts
      // without it.
      const platform::Text text = *std::exchange(textOfHandler_, std::nullopt);
      // What counts is the text, not who set it: if the field shows "12.50", a handler that sets
      // "12.50" leaves showsValue_ true, and one that sets "n/a" makes it false.
      showsValue_ = text == ownText();
      return text;
    }
  }
  showsValue_ = true;
  return ownText();
}

// --- bytes -----------------------------------------------------------------------------------

void CZRField::RequireBinary() const {
  if (FieldType() != zrftBinary) throw HResultError{E_FAIL};
}

std::span<const std::byte> CZRField::Bytes() {
  RequireBinary();
  // A null field gives an empty span, while a field of another type throws.
  return IsNull() ? std::span<const std::byte>() : Helper().GetRawData();
}

void CZRField::LoadFromFile(std::u16string_view location) {
  RequireBinary();
  RequireEditing();
  if (location.empty()) throw HResultError{E_INVALIDARG};
  // A CZRException from loading goes to the message function and not to the caller, unlike the
  // errors of the checks above. When nothing or no bytes arrive, the field keeps its value.
  try {
    const auto bytes = ZRReuse::LoadBytesFromURL(location);
    if (bytes && !bytes->empty()) PutBytes(std::as_bytes(std::span(*bytes)));
  } catch (const ZRReuse::CZRException& exception) {
    ZRReuse::ShowExceptionMessageIfEnabled(exception);
  }
}

void CZRField::LoadFromBinary(IZRBinaryObject* object) {
  // Without an object, both stay 0 and LoadFromMemory answers with E_INVALIDARG, once its checks
  // of type and editing have passed.
  std::uint64_t address = 0;
  std::int32_t size = 0;
  if (object) {
    object->get_DataBuf(&address);
    object->get_DataSize(&size);
  }
  LoadFromMemory(address, size);
}

void CZRField::LoadFromMemory(std::uint64_t address, std::int32_t size) {
  RequireBinary();
  RequireEditing();
  if (!address || size <= 0) throw HResultError{E_INVALIDARG};
  // The address is used as a pointer in this process, so the caller must keep that many bytes
  // readable during the call.
  PutBytes({reinterpret_cast<const std::byte*>(address), static_cast<std::size_t>(size)});
}

// --- templates -------------------------------------------------------------------------------

const PropertyTable<CZRField>& CZRField::Properties() {
  const auto isText = [](CZRField& field) { return field.FieldType() == zrftString; };
  // One table, built at the first call, serves all fields, so its functions get the field as an
  // argument. Type and Length go through their setters, with their checks. A length is dropped if
  // the type is not string at that moment.
  static const PropertyTable<CZRField> table{
      StringProperty(u"Name", &CZRField::Name),
      EnumProperty(u"Lock", &CZRField::Lock, ZRReuse::ZRLockTypeNames),
      TextProperty(u"Tag", &CZRField::Tag),
      EnumProperty(u"Type", GetSet(&CZRField::FieldType, &CZRField::SetFieldType),
                   ZRReuse::ZRFieldTypeNames, zrftString),
      StringProperty(u"Format", &CZRField::Format),
      TextProperty(u"GetDisplayTextScript", &CZRField::GetDisplayTextScript),
      Property(u"Length",
               GetSet([](CZRField& field) { return field.Length; }, &CZRField::SetLength), 0),
      When(isText, Property(u"RTrimBlankChars", &CZRField::RTrimBlankChars)),
      When([](CZRField& field) { return field.DBFieldName() != field.Name; },
           StringProperty(u"DBFieldName",
                          GetSet(&CZRField::DBFieldName, &CZRField::SetDBFieldName))),
      ReadOnly(StringProperty(u"TrueText", &CZRField::trueText_)),
      ReadOnly(StringProperty(u"FalseText", &CZRField::falseText_)),
  };
  return table;
}

void CZRField::SaveProperties(CRPropertyEncoderBase& writer) { Properties().Save(writer, *this); }

bool CZRField::LoadProperties(CRPropertyDecoderBase& reader) {
  if (!Properties().Load(reader, *this)) return false;
  // Templates may give a boolean's two texts separately. "Yes" and "No" become the format
  // "Yes:No", which replaces a Format that was loaded as well. One text alone is enough, and the
  // other side of the colon then stays empty.
  if (FieldType() == zrftBoolean && !(trueText_.empty() && falseText_.empty())) {
    Format = trueText_.str() + u':' + falseText_.str();
  }
  // The table writes Format directly, without SetFormat, so the change is announced here.
  FormatChanged();
  return true;
}

void CZRField::AssignProperties(CZRObject& object) {
  auto* const other = dynamic_cast<CZRField*>(&object);
  if (!other) return;
  // These two come first because they can throw: a field in use whose type or length would change
  // is left untouched. The type precedes the length, which SetLength takes for strings only.
  SetFieldType(other->FieldType());
  SetLength(other->Length);
  FieldDefinition::operator=(*other);
  dbFieldName_ = other->dbFieldName_;
  RTrimBlankChars = other->RTrimBlankChars;
  Tag = other->Tag;
  // The format comes last, so FormatChanged runs when the rest of the definition is in place.
  SetFormat(other->Format);
}

}  // namespace ZRDefine
