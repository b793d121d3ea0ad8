/*
 * Copies properties by name between the control and a stream, a storage or a property bag. A save
 * converts all values with GetValues before it writes, and a load gathers all values before
 * PutValues sets the first. The storage versions hand one named stream to the stream versions.
 * Failures are thrown within WithStore.
 */
#include "Viewer/CControlPersistence.h"

#include <bit>

#include "Viewer/NamedProperties.h"
#include "platform/com/shell.h"

namespace ZRViewer {

using platform::ComPtr, platform::Variant;

namespace {

static_assert(std::endian::native == std::endian::little, "values are stored as memory has them");

constexpr std::uint32_t kStreamVersion = 0x0E00;
constexpr char16_t kStreamName[] = u"Contents";

void Check(HRESULT code) {
  if (FAILED(code)) throw platform::HResultError{code};
}

template <class Work>
HRESULT WithStore(const void* store, Work work) {
  if (!store) return E_POINTER;
  return platform::shell::Guard([&] {
    work();
    return S_OK;
  });
}

// Also checks what is loaded: a type from a stream that is not one of these four throws here,
// before its value is read.
std::uint32_t SizeOf(VARTYPE type) {
  if (type == VT_I2 || type == VT_BOOL) return 2;
  if (type == VT_I4 || type == VT_UI4) return 4;
  throw platform::HResultError{E_FAIL};
}

// A read may succeed and still give fewer bytes, as at the end of a stream, so the count is
// checked too.
void ReadExactly(IStream& stream, void* bytes, std::uint32_t count) {
  std::uint32_t read = 0;
  Check(stream.Read(bytes, count, &read));
  if (read != count) throw platform::HResultError{E_FAIL};
}

}  // namespace

std::vector<Variant> CControlPersistence::GetValues() const {
  std::vector<Variant> values;
  for (const StoredProperty& property : properties_) {
    Variant& value = values.emplace_back();
    Check(GetNamedProperty(*Owner().Dispatch(), property.Name, value));
    // A system colour has the highest bit set, whichever type of 32 bits carried it here.
    if (value.vt == VT_I4 && property.Type == VT_UI4) value.vt = VT_UI4;
    // From here on the value has the type, and so the size, that GetSizeMax counts for it.
    Check(platform::VariantChangeType(value, value, property.Type));
  }
  return values;
}

// The position of a value selects its property. A put that fails throws and leaves the earlier
// puts in place.
void CControlPersistence::PutValues(const std::vector<Variant>& values) {
  // The sinks that hear of a put may release the control.
  const ComPtr<platform::Object> control(&Owner());
  for (std::size_t i = 0; i < values.size(); ++i) {
    if (values[i].vt == VT_EMPTY) continue;
    Check(PutNamedProperty(*control->Dispatch(), properties_[i].Name, values[i]));
  }
  // Cleared last, so that a SetDirty during the puts does not outlast the load.
  isDirty_ = false;
}

HRESULT CControlPersistence::GetSizeMax(std::uint64_t* size) {
  // One VT_BOOL and one VT_UI4 give 4 + (2 + 2) + (2 + 4) = 14 bytes.
  return WithStore(size, [&] {
    *size = sizeof kStreamVersion;
    for (const StoredProperty& property : properties_) {
      *size += sizeof(VARTYPE) + SizeOf(property.Type);
    }
  });
}

HRESULT CControlPersistence::Load(IStream* stream) {
  return WithStore(stream, [&] {
    std::uint32_t version = 0;
    ReadExactly(*stream, &version, sizeof version);
    if (version > kStreamVersion) throw platform::HResultError{E_FAIL};
    std::vector<Variant> values;
    while (values.size() < properties_.size()) {
      // The type comes first because it decides how many bytes follow. A plain VARIANT holds it
      // until SizeOf has accepted it, and starts as zero so that a value of 2 bytes leaves no
      // stray upper half.
      VARIANT value{};
      ReadExactly(*stream, &value.vt, sizeof value.vt);
      ReadExactly(*stream, &value.ui4, SizeOf(value.vt));
      values.emplace_back(value);
    }
    PutValues(values);
  });
}

HRESULT CControlPersistence::Save(IStream* stream, bool clearDirty) {
  return WithStore(stream, [&] {
    const std::vector<Variant> values = GetValues();
    Check(stream->Write(&kStreamVersion, sizeof kStreamVersion));
    for (const Variant& value : values) {
      Check(stream->Write(&value.vt, sizeof value.vt));
      Check(stream->Write(&value.ui4, SizeOf(value.vt)));
    }
    if (clearDirty) isDirty_ = false;
  });
}

HRESULT CControlPersistence::Load(IStorage* storage) {
  return WithStore(storage, [&] {
    ComPtr<IStream> stream;
    Check(storage->OpenStream(kStreamName, stream.Out()));
    Check(Load(stream.get()));
  });
}

HRESULT CControlPersistence::Save(IStorage* storage, bool clearDirty) {
  return WithStore(storage, [&] {
    // A value that does not fit must fail the save before a new stream replaces the old one.
    GetValues();
    ComPtr<IStream> stream;
    Check(storage->CreateStream(kStreamName, stream.Out()));
    Check(Save(stream.get(), clearDirty));
  });
}

HRESULT CControlPersistence::Load(IPropertyBag* bag) {
  return WithStore(bag, [&] {
    std::vector<Variant> values;
    for (const StoredProperty& property : properties_) {
      Variant& value = values.emplace_back();
      value.vt = property.Type;
      // A value that cannot be read becomes empty, which PutValues skips. It still takes its place
      // in the list, so that later values keep their positions.
      if (FAILED(bag->Read(property.Name, &value))) value = {};
    }
    PutValues(values);
  });
}

HRESULT CControlPersistence::Save(IPropertyBag* bag, bool clearDirty) {
  return WithStore(bag, [&] {
    const std::vector<Variant> values = GetValues();
    for (std::size_t i = 0; i < values.size(); ++i) {
      Check(bag->Write(properties_[i].Name, values[i]));
    }
    if (clearDirty) isDirty_ = false;
  });
}

}  // namespace ZRViewer
