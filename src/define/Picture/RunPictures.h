// Pictures that come up while a report runs. They go with its data.
#pragma once

#include <map>
#include <string>
#include <string_view>

#include "define/Element/CZRObject.h"
#include "define/Picture/CZRPicture.h"

namespace ZRDefine {

class RunPictures {
 public:
  // Reads each file or web address once in a run. Answers null when it gives no bytes.
  CZRPicture* FromLocation(std::u16string_view location);
  // This is for a location that a text in the data names, which has limits.
  CZRPicture* FromData(std::u16string_view location);

  // These keep and find the picture that a handler has given a picture box for one record.
  void Set(CZRObject& box, std::uint32_t record, platform::ComPtr<CZRPicture> picture);
  CZRPicture* Find(const CZRObject& box, std::uint32_t record) const;

  void Clear();

 private:
  struct BoxPictures {
    platform::ComPtr<CZRObject> box;  // Holding it keeps another box from getting its address.
    std::map<std::uint32_t, platform::ComPtr<CZRPicture>> byRecord;
  };
  using Located = std::map<std::u16string, platform::ComPtr<CZRPicture>, std::less<>>;
  Located byLocation_, byDataText_;
  std::map<const CZRObject*, BoxPictures> byBox_;
};

}  // namespace ZRDefine
