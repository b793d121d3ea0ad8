// The base of every element of a report's definition: the report itself, sections, controls,
// columns, cells, groups, fields, parameters. The other classes of this folder are the values that
// many elements have: font, pen, border and text format.
//
// An element keeps its stored properties in a plain struct with their defaults, and beside its
// class one Template/PropertyTable.h lists them by their names in templates. Reading, writing and
// the test for defaults follow from that list, and copying is the struct's assignment. So a new
// property takes a field, a row in the table and a line in res/typelib.
#pragma once

#include "platform/com/object.h"
#include "platform/com/text.h"

namespace ZRDefine {

class CRPropertyEncoderBase;
class CRPropertyDecoderBase;

class CZRObject : public platform::Object {
 public:
  platform::Text Tag;  // Hosts may store any text here.

  // Copies what the other element defines; owner and position stay. Nothing changes when the
  // other is null, no element, or this element itself.
  void Assign(CZRObject* other) {
    if (other && other != this) AssignProperties(*other);
  }

  // A designer writes and reads a single element with these. It handles the opening line itself.
  HRESULT _ObjSave();
  HRESULT _ObjLoad();

  // Writes what differs from a new element, and the element's end; whoever knows the
  // element's place has written its opening.
  virtual void SaveProperties(CRPropertyEncoderBase& writer) = 0;
  // Reads up to the element's end. The answer is false when the template is broken.
  virtual bool LoadProperties(CRPropertyDecoderBase& reader) = 0;

 protected:
  // The other may be of any class. An override copies the properties that both classes have.
  virtual void AssignProperties(CZRObject& other) = 0;
};

}  // namespace ZRDefine
