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

  ZRLockType Lock = zrltNone;  // Templates do not store it.

  std::int32_t Count() const { return static_cast<std::int32_t>(pictures_.size()); }
  // Positions count from 1. Where there is no picture, PictureAt answers null and Item fails.
  CZRPicture* PictureAt(std::int32_t position) const;
  CZRPicture* Item(std::int32_t position) const;
  // Markup texts find their pictures with this function, which must not outlive the list.
  std::function<const platform::Picture*(std::int32_t)> GetImage() const;
  void Add(CZRPicture* picture);
  HRESULT AddFromFile(std::u16string_view location);
  HRESULT AddFromBinary(const CZRBinaryObject* bytes);
  HRESULT AddFromMemory(std::uint64_t address, std::int32_t size);
  HRESULT Remove(std::int32_t position);
  void RemoveAll() { pictures_.clear(); }

  bool HasBytes() const;  // At least one picture is not empty, so there is something to store.
  // Keyword text gets the list as an object, and JSON as a collection. Both forms load from either.
  void SaveWithOpening(CRPropertyEncoderBase& writer);
  void SaveProperties(CRPropertyEncoderBase& writer) override;
  bool LoadProperties(CRPropertyDecoderBase& reader) override;
  bool LoadItems(CRPropertyDecoderBase& reader);

 protected:
  void AssignProperties(CZRObject& other) override;  // It appends the other's pictures.

 private:
  HRESULT AddBytes(std::string bytes);

  std::vector<platform::ComPtr<CZRPicture>> pictures_;
};

}  // namespace ZRDefine
