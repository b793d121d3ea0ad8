// Elements of a template that stay as they were written, because nothing here knows what they
// mean. So they can only be written in the format that they came in.
#pragma once

#include <string>
#include <vector>

#include "define/Template/CRPropertyDecoderBase.h"
#include "define/Template/CRPropertyEncoderBase.h"

namespace ZRDefine {

class RawElements {
 public:
  // The reader's current element with all that is inside; false when the template breaks off.
  bool Read(CRPropertyDecoderBase& reader);
  void Write(CRPropertyEncoderBase& writer) const;
  bool CanWrite(const CRPropertyEncoderBase& writer) const {
    return elements_.empty() || keywords_ == (writer.DocType() == zrdtObject);
  }
  // Of all properties that have the name, at any depth.
  void ChangeTexts(std::u16string_view name, std::u16string (*change)(std::u16string_view));

 private:
  struct Element {
    ElementKind kind;
    std::u16string name, value;
    std::int32_t row = -1, column = -1;  // of an item, where it says them
  };
  void Add(CRPropertyDecoderBase& reader);

  std::vector<Element> elements_;
  bool keywords_ = false;  // else JSON
};

}  // namespace ZRDefine
