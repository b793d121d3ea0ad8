// The report's own pictures, which picture boxes and texts name by position.
#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "define/Element/CZRObject.h"
#include "define/Picture/CZRPicture.h"

namespace ZRDefine {

class CZRImageList : public CZRObject {
 public:
  using Interface = IZRImageList;
  static platform::ComPtr<CZRImageList> Create();

  ZRLockType Lock = zrltNone;  // not stored in templates

  std::int32_t Count() const { return static_cast<std::int32_t>(pictures_.size()); }
  CZRPicture* PictureAt(std::int32_t position) const;  // from 1; null when there is none
  // For markup texts, which name pictures by position; not to be kept.
  std::function<const platform::Picture*(std::int32_t)> GetImage() const;
  CZRPicture* Item(std::int32_t position) const;       // the same, failing when there is none
  void Add(CZRPicture* picture);
  HRESULT AddFromFile(std::u16string_view location);
  HRESULT AddFromBinary(const CZRBinaryObject* bytes);
  HRESULT AddFromMemory(std::uint64_t address, std::int32_t size);
  HRESULT Remove(std::int32_t position);
  void RemoveAll() { pictures_.clear(); }

  // Keyword texts hold the list as an object, JSON as a collection. Both are read from either.
  bool HasBytes() const;
  void SaveWithOpening(CRPropertyEncoderBase& writer);
  void SaveProperties(CRPropertyEncoderBase& writer) override;
  bool LoadProperties(CRPropertyDecoderBase& reader) override;
  bool LoadItems(CRPropertyDecoderBase& reader);

 protected:
  void AssignProperties(CZRObject& other) override;  // adds the other's pictures

 private:
  HRESULT AddBytes(std::string bytes);

  std::vector<platform::ComPtr<CZRPicture>> pictures_;
};

}  // namespace ZRDefine
