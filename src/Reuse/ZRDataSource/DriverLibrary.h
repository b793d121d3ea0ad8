// A driver library reads one kind of database for the engine, which loads it at the first need and
// keeps it. It lies beside the engine and exports functions with the names of these entries.
//
// Texts are UTF-16 and end with a zero. Connect and Open answer the handle 0 when they fail, and
// Disconnect must accept that handle. Columns count from 0.
#pragma once

#include <cstdint>

#include "Reuse/ZRDataSource/DataSourceKind.h"
#include "platform/com/abi.h"

namespace ZRReuse {

// A function that a library lacks answers 0.
struct DriverLibrary {
  using Handle = std::intptr_t;
  template <class Result, class... Arguments>
  struct Entry {
    Result (*function)(Arguments...) = [](Arguments...) { return Result(); };
    Result operator()(Arguments... arguments) const { return function(arguments...); }
  };
  template <class Result>
  using ValueEntry = Entry<Result, Handle, std::int32_t>;

  Entry<Handle, const char16_t*> Connect;  // It gets the whole connection text.
  Entry<void, Handle> Disconnect;
  Entry<Handle, Handle, const char16_t*> Open;  // It runs a query on a connection.
  Entry<void, Handle> Close;
  // It tells why Connect or Open has just failed on this thread. The library owns the text.
  Entry<const char16_t*> LastError;
  Entry<bool, Handle> FetchRow;  // It answers false behind the last row.
  Entry<std::int32_t, Handle> FieldCount;
  ValueEntry<const char16_t*> FieldName;  // The library owns the name, which may be null.

  // These read the current row. Texts and bytes belong to the library and last until the next row.
  ValueEntry<bool> IsNull;
  // The column holds texts, which the field converts in place of the library.
  ValueEntry<bool> IsText;
  ValueEntry<BSTR> FieldAsBSTR;
  // With a size below 0 the caller frees the bytes as task memory.
  Entry<const std::byte*, Handle, std::int32_t, std::int32_t*> FieldAsBlob;
  ValueEntry<VARIANT_BOOL> FieldAsBoolean;
  ValueEntry<DATE> FieldAsDateTime;
  ValueEntry<double> FieldAsDouble;
  ValueEntry<std::int64_t> FieldAsInt64;
  Entry<void, Handle, std::int32_t, VARIANT*> FieldAsVariant;  // The caller clears the variant.
};

// When the library can't be loaded, this tells the user why and answers one without functions.
const DriverLibrary& LoadDriverLibrary(ZRDataSourceKind kind);

}  // namespace ZRReuse
