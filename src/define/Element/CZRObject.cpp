/*
 * Lets a designer save or load a single element with the current property coder, and answers
 * E_UNEXPECTED when there is none.
 */
#include "define/Element/CZRObject.h"

#include "define/Template/CurrentCoders.h"

namespace ZRDefine {

HRESULT CZRObject::_ObjSave() {
  if (!CurrentPropertyEncoder) return E_UNEXPECTED;
  SaveProperties(*CurrentPropertyEncoder);
  return S_OK;
}

HRESULT CZRObject::_ObjLoad() {
  if (!CurrentPropertyDecoder) return E_UNEXPECTED;
  LoadProperties(*CurrentPropertyDecoder);
  return S_OK;
}

}  // namespace ZRDefine
