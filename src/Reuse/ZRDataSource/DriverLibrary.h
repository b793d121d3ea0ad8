// A library that reads one kind of database for the engine, which loads it at the first need and
// keeps it. It stands beside the engine and exports functions of these names.
//
// Texts are UTF-16 with an end mark. A connection or query of 0 is none; connecting answers it for
// a failure, and disconnecting takes it. Columns count from 0.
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

  Entry<Handle, const char16_t*> Connect;  // the whole connection text
  Entry<void, Handle> Disconnect;
  Entry<Handle, Handle, const char16_t*> Open;  // a query on a connection
  Entry<void, Handle> Close;
  Entry<bool, Handle> FetchRow;  // false behind the last one
  Entry<std::int32_t, Handle> FieldCount;
  ValueEntry<const char16_t*> FieldName;  // the library's; null for none

  // Of the current row. Texts and bytes stay the library's until the next one.
  ValueEntry<bool> IsNull;
  ValueEntry<BSTR> FieldAsBSTR;
  // With a size below 0 the caller frees the bytes as task memory.
  Entry<const std::byte*, Handle, std::int32_t, std::int32_t*> FieldAsBlob;
  ValueEntry<VARIANT_BOOL> FieldAsBoolean;
  ValueEntry<DATE> FieldAsDateTime;
  ValueEntry<double> FieldAsDouble;
  ValueEntry<std::int64_t> FieldAsInt64;
  Entry<void, Handle, std::int32_t, VARIANT*> FieldAsVariant;  // the caller clears it
};

// Shows why there is none, which is then like a library without functions.
const DriverLibrary& LoadDriverLibrary(ZRDataSourceKind kind);

}  // namespace ZRReuse
