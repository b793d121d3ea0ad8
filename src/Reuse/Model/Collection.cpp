#include "Reuse/Model/Collection.h"

#include "platform/com/counted.h"
#include "platform/com/variant.h"
#include "platform/text/locale.h"

namespace ZRReuse {

using platform::ComPtr;
using platform::Variant;

namespace {

class Enumerator final : public platform::Counted<IEnumVARIANT> {
 public:
  Enumerator(ComPtr<CollectionBase> items, std::size_t position)
      : items_(std::move(items)), position_(position) {}

  HRESULT Next(std::uint32_t count, VARIANT* items, std::uint32_t* fetched) override {
    if (!items) return E_POINTER;
    std::uint32_t done = 0;
    for (; done < count; ++done) {
      IDispatch* item = items_->DispatchAt(position_);
      if (!item) break;
      items[done] = Variant(item).Detach();
      ++position_;
    }
    if (fetched) *fetched = done;
    return done == count ? S_OK : S_FALSE;
  }
  HRESULT Skip(std::uint32_t count) override {
    for (; count && items_->DispatchAt(position_); --count) ++position_;
    return count ? S_FALSE : S_OK;
  }
  HRESULT Reset() override {
    position_ = 0;
    return S_OK;
  }
  HRESULT Clone(IEnumVARIANT** copy) override {
    if (!copy) return E_POINTER;
    *copy = new Enumerator(items_, position_);
    return S_OK;
  }

 private:
  ~Enumerator() override = default;

  ComPtr<CollectionBase> items_;
  std::size_t position_;
};

}  // namespace

std::int32_t CollectionBase::IndexByName(std::u16string_view name) const {
  if (!name.data()) return -1;
  for (std::size_t i = 0; i < ItemCount(); ++i) {
    const auto itemName = NameAt(i);
    if (itemName.data() && platform::SameName(itemName, name)) {
      return static_cast<std::int32_t>(i) + 1;
    }
  }
  return -1;
}

std::int32_t CollectionBase::IndexOf(const VARIANT& index) const {
  const VARIANT value = platform::Dereferenced(index);
  if (value.vt == VT_BSTR) return IndexByName(platform::ViewOf(value.bstr));
  Variant converted;
  if (SUCCEEDED(VariantChangeType(converted, value, VT_I4))) return converted.i4;
  if (SUCCEEDED(VariantChangeType(converted, value, VT_BSTR))) {
    return IndexByName(platform::ViewOf(converted.bstr));
  }
  return 0;
}

ComPtr<IEnumVARIANT> CollectionBase::_NewEnum() {
  return ComPtr<IEnumVARIANT>::Adopt(new Enumerator(this, 0));
}

}  // namespace ZRReuse
