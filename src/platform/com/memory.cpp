// Task memory, counted texts and byte arrays: blocks that change owner across interfaces.
#include <cstdlib>
#include <cstring>
#include <string>

#include "platform/com/abi.h"
#include "platform/com/memory.h"

namespace platform {
namespace {
// Allocates, copies and frees the blocks that pass between owners, all on top of malloc and free.
// Requests are checked against this limit, so lowering it makes texts, byte arrays and copies of
// Variants that need larger blocks fail as if memory had run out. VariantClear and VariantCopy
// apply the matching rule of ownership for each type.
std::size_t largestBlock = SIZE_MAX;
}
void SetLargestBlock(std::size_t size) { largestBlock = size; }
bool MayAllocate(std::size_t size) { return size <= largestBlock; }
}  // namespace platform

extern "C" {

void* CoTaskMemAlloc(std::size_t size) {
  // A request for 0 bytes still gets a block, so null means failure.
  return platform::MayAllocate(size) ? std::malloc(size ? size : 1) : nullptr;
}
void* CoTaskMemRealloc(void* block, std::size_t size) {
  // When this answers null, the old block is still valid and still belongs to the caller.
  return platform::MayAllocate(size) ? std::realloc(block, size ? size : 1) : nullptr;
}
void CoTaskMemFree(void* block) { std::free(block); }

// The length stands in the 8 bytes before the text, which keeps malloc's alignment.
BSTR SysAllocStringLen(const char16_t* text, std::size_t length) {
  // At this limit of 2147483631 characters the whole block takes 4294967272 bytes, which still
  // fits in 32 bits.
  constexpr std::size_t kMaxLength = UINT32_MAX / 2 - 16;
  if (length > kMaxLength) return nullptr;
  const std::size_t bytes = length * sizeof(char16_t);
  // A text of 3 characters takes 8 + 6 + 2 = 16 bytes, and the BSTR points at byte 8. It must
  // therefore be freed by SysFreeString, which steps back to the start.
  auto* block = static_cast<char*>(CoTaskMemAlloc(8 + bytes + sizeof(char16_t)));
  if (!block) return nullptr;
  const std::uint64_t stored = length;
  std::memcpy(block, &stored, 8);
  auto* result = reinterpret_cast<BSTR>(block + 8);
  if (text) {
    std::memcpy(result, text, bytes);
  } else {
    std::memset(result, 0, bytes);
  }
  result[length] = 0;
  return result;
}

BSTR SysAllocString(const char16_t* text) {
  return text ? SysAllocStringLen(text, std::char_traits<char16_t>::length(text)) : nullptr;
}

void SysFreeString(BSTR text) {
  if (text) CoTaskMemFree(reinterpret_cast<char*>(text) - 8);
}

// Reads the stored length, so zeros inside the text count. The pointer must be a BSTR, as an
// ordinary string has no length before it.
std::uint32_t SysStringLen(const char16_t* text) {
  if (!text) return 0;
  std::uint64_t length;
  std::memcpy(&length, reinterpret_cast<const char*>(text) - 8, 8);
  return static_cast<std::uint32_t>(length);
}

SAFEARRAY* SafeArrayCreateBytes(std::uint32_t size) {
  auto* array = static_cast<SAFEARRAY*>(CoTaskMemAlloc(sizeof(SAFEARRAY)));
  if (!array) return nullptr;
  auto* bytes = static_cast<std::uint8_t*>(CoTaskMemAlloc(size));
  if (!bytes) {
    CoTaskMemFree(array);
    return nullptr;
  }
  std::memset(bytes, 0, size);
  *array = {0, size, bytes};
  return array;
}

void SafeArrayDestroy(SAFEARRAY* array) {
  if (!array) return;
  CoTaskMemFree(array->bytes);
  CoTaskMemFree(array);
}

HRESULT VariantClear(VARIANT* value) {
  // Types not listed own nothing here; a by-reference value is reset and its target left alone.
  switch (value->vt) {
    case VT_BSTR:
      SysFreeString(value->bstr);
      break;
    case VT_DISPATCH:
      if (value->dispatch) value->dispatch->Release();
      break;
    case VT_UNKNOWN:
      if (value->unknown) value->unknown->Release();
      break;
    case VT_ARRAY | VT_UI1:
      SafeArrayDestroy(value->array);
      break;
    case VT_GUID:
      CoTaskMemFree(value->guid);
      break;
  }
  *value = {};
  return S_OK;
}

HRESULT VariantCopy(VARIANT* target, const VARIANT* source) {
  VARIANT copy = *source;
  switch (source->vt) {
    case VT_BSTR:
      copy.bstr = source->bstr ? SysAllocStringLen(source->bstr, SysStringLen(source->bstr)) : nullptr;
      if (source->bstr && !copy.bstr) return E_OUTOFMEMORY;
      break;
    case VT_DISPATCH:
      if (copy.dispatch) copy.dispatch->AddRef();
      break;
    case VT_UNKNOWN:
      if (copy.unknown) copy.unknown->AddRef();
      break;
    case VT_ARRAY | VT_UI1:
      if (!source->array) break;
      copy.array = SafeArrayCreateBytes(source->array->size);
      if (!copy.array) return E_OUTOFMEMORY;
      copy.array->lowerBound = source->array->lowerBound;
      std::memcpy(copy.array->bytes, source->array->bytes, source->array->size);
      break;
    case VT_GUID:
      copy.guid = static_cast<GUID*>(CoTaskMemAlloc(sizeof(GUID)));
      if (!copy.guid) return E_OUTOFMEMORY;
      *copy.guid = *source->guid;
      break;
  }
  // The copy is complete before the target is cleared, so a failed allocation leaves the target
  // unchanged, and source and target may be the same.
  VariantClear(target);
  *target = copy;
  return S_OK;
}

}  // extern "C"
