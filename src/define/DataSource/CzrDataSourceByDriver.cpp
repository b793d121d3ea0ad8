/*
 * Fetches rows through a driver library's functions. FetchData connects, writes the parameters
 * into the query as text, opens it and lets TakeRows pull the rows through DriverQuery. The
 * connection and the query are scoped objects, and since the query is made later it is closed
 * before the connection ends. Each failure leaves FetchData as an exception.
 */
#include "define/DataSource/CzrDataSourceByDriver.h"

#include <cmath>

#include "Reuse/Messages/Messages.h"
#include "Reuse/ZRDataSource/ConnectionMessages.h"
#include "Reuse/ZRDataSource/DriverLibrary.h"
#include "Reuse/ZRDataSource/SqlBatch.h"
#include "define/Recordset/CZRField.h"
#include "platform/com/memory.h"

namespace ZRDefine {
namespace {

using ZRReuse::DriverLibrary;

// Owns one connection handle. It can't be copied, since two owners would disconnect the same
// handle twice.
class DriverConnection {
 public:
  DriverConnection(const DriverLibrary& library, const std::u16string& text)
      : library_(library), handle_(library.Connect(text.c_str())) {}
  DriverConnection(const DriverConnection&) = delete;
  DriverConnection& operator=(const DriverConnection&) = delete;
  ~DriverConnection() { library_.Disconnect(handle_); }
  DriverLibrary::Handle Handle() const { return handle_; }

 private:
  const DriverLibrary& library_;
  const DriverLibrary::Handle handle_;
};

// Owns one open query and shows it as QueryRows. The handle may be null when the library could not
// open the query, so IsOpen must be asked before any row or column is read.
class DriverQuery final : public QueryRows {
 public:
  DriverQuery(const DriverLibrary& library, const DriverConnection& connection,
              const std::u16string& query)
      : library_(library), handle_(library.Open(connection.Handle(), query.c_str())) {}
  DriverQuery(const DriverQuery&) = delete;
  DriverQuery& operator=(const DriverQuery&) = delete;
  ~DriverQuery() override {
    if (handle_) library_.Close(handle_);
  }
  bool IsOpen() const { return handle_; }

  std::vector<platform::Text> ColumnNames() const override {
    std::vector<platform::Text> names;
    const std::int32_t count = library_.FieldCount(handle_);
    for (std::int32_t i = 0; i < count; ++i) names.emplace_back(library_.FieldName(handle_, i));
    return names;
  }

  bool Next() override { return library_.FetchRow(handle_); }

  void PutValue(std::size_t index, CZRField& field) override {
    const auto column = static_cast<std::int32_t>(index);
    // A null leaves the field as it is, so nothing is put for it.
    if (library_.IsNull(handle_, column)) return;
    const auto type = field.FieldType();
    // Text goes through PutDataText, even into a number or date field, so that the field reads it
    // itself. A binary field is left out, because its content is wanted as bytes.
    if (type == zrftString || (type != zrftBinary && library_.IsText(handle_, column))) {
      return field.PutDataText(platform::ViewOf(library_.FieldAsBSTR(handle_, column)));
    }
    switch (type) {
      case zrftInteger: return PutInteger(column, field);
      case zrftFloat:
      case zrftCurrency: return field.PutFloat(library_.FieldAsDouble(handle_, column));
      case zrftBoolean: return field.PutFloat(library_.FieldAsBoolean(handle_, column));
      case zrftDateTime: return field.PutDateTime(library_.FieldAsDateTime(handle_, column));
      case zrftBinary: return PutBlob(column, field);
      default: return;
    }
  }

  platform::Variant Value(std::size_t column) override {
    platform::Variant value;
    library_.FieldAsVariant(handle_, static_cast<std::int32_t>(column), &value);
    return value;
  }

 private:
  // The text of a large number tells whether 64 bits can hold it.
  void PutInteger(std::int32_t column, CZRField& field) {
    // Below 2^53 = 9007199254740992 a double holds every integer exactly, so the comparison can be
    // relied on. A value such as 9007199254740993 would already be rounded, and goes by its text.
    if (std::fabs(library_.FieldAsDouble(handle_, column)) < 0x1p53) {
      field.PutInteger(library_.FieldAsInt64(handle_, column));
    } else {
      field.PutString(platform::ViewOf(library_.FieldAsBSTR(handle_, column)));
    }
  }

  void PutBlob(std::int32_t column, CZRField& field) {
    std::int32_t size = 0;
    const std::byte* const bytes = library_.FieldAsBlob(handle_, column, &size);
    // A negative size says that the bytes were allocated for the caller, so they are freed on
    // return, after PutBytes has run. With a size of -5, five bytes are put and then released.
    // Otherwise the library keeps them.
    const platform::TaskMemory owned(size < 0 ? const_cast<std::byte*>(bytes) : nullptr);
    // Widening to 64 bits first keeps abs defined for the smallest 32-bit number.
    if (bytes) field.PutBytes({bytes, static_cast<std::size_t>(std::abs(std::int64_t{size}))});
  }

  const DriverLibrary& library_;
  const DriverLibrary::Handle handle_;
};

// A server's sql_mode decides whether a backslash in a text escapes the next character.
bool BackslashEscapes(const DriverLibrary& library, const DriverConnection& connection) {
  // The server receives two backslashes between quotes. Where a backslash escapes, one comes back,
  // and elsewhere both do.
  DriverQuery test(library, connection, u"select '\\\\'");
  // When the test can't be run, escaping is assumed.
  if (!test.IsOpen() || !test.Next()) return true;
  const auto text = test.Value(0);
  return text.vt != VT_BSTR || platform::ViewOf(text.bstr) == u"\\";
}

// The library may have no reason to give, and null then becomes an empty text.
std::u16string_view ReasonOf(const DriverLibrary& library) {
  const char16_t* const reason = library.LastError();
  return reason ? reason : std::u16string_view();
}

}  // namespace

void CzrDataSourceByDriver::FetchData() {
  const auto& library = ZRReuse::LoadDriverLibrary(kind_);
  const DriverConnection connection(library, request_.connection);
  if (!connection.Handle()) {
    ZRReuse::ShowConnectionFailure(request_.connection, {}, ReasonOf(library));
    // The user has already seen the message, so this exception only ends the run.
    throw ZRReuse::CZRException::AlreadyShown();
  }
  std::u16string query = request_.query;
  // A query without a colon can hold no parameter, which spares the test query and leaves its text
  // untouched.
  if (query.find(u':') != query.npos) {  // The library can't bind the values of parameters.
    const bool escapes = BackslashEscapes(library, connection);
    query =
        RealizeQuery(ZRReuse::WithoutHashComments(query, escapes), {.backslashEscapes = escapes})
            .sql;
  }
  DriverQuery rows(library, connection, query);
  // The reason is copied right after opening, before later calls can replace the library's last
  // error.
  std::u16string reason(ReasonOf(library));
  try {
    if (rows.IsOpen()) return TakeRows(rows);
  } catch (const ZRReuse::CZRException& exception) {
    // A failure while rows are taken has its own text, which says more than the library's.
    reason = exception.Text();
  }
  // The message quotes the query as the report has it, not the one with the values written in.
  throw ZRReuse::CZRException(ZRReuse::TextWithSource(
      ZRReuse::FormatQueryFailure(request_.query, DataSourceTargetLabel(), reason),
      {"define\\ReportData", "FetchData", 2459}));
}

}  // namespace ZRDefine
