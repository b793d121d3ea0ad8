// The base of every element of a report's definition: the report itself, sections, controls,
// columns, cells, groups, fields, parameters.
#pragma once

#include "platform/com/object.h"
#include "platform/com/text.h"

namespace ZRDefine {

class CRPropertyEncoderBase;
class CRPropertyDecoderBase;

class CZRObject : public platform::Object {
 public:
  platform::Text Tag;  // free for the host

  // Copies what the other element defines; owner and position stay. Objects that are no
  // elements, none, and the element itself change nothing.
  void Assign(CZRObject* other) {
    if (other && other != this) AssignProperties(*other);
  }

  // The designer's way to write and read a single element, whose opening line it handles.
  HRESULT _ObjSave();
  HRESULT _ObjLoad();

  // Writes what differs from a new element, and the element's end; whoever knows the
  // element's place has written its opening.
  virtual void SaveProperties(CRPropertyEncoderBase& writer) = 0;
  // Reads up to the element's end; false when the template is broken.
  virtual bool LoadProperties(CRPropertyDecoderBase& reader) = 0;

 protected:
  // The other may be of any class: take what this class knows of it.
  virtual void AssignProperties(CZRObject& other) = 0;
};

}  // namespace ZRDefine
