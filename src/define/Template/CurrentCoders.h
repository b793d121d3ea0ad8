// The template writer and reader of the designer protocol: what _ObjSave and _ObjLoad of an
// element use, which hosts call without arguments. Everything else hands its coder on.
#pragma once

namespace ZRDefine {

class CRPropertyEncoderBase;
class CRPropertyDecoderBase;

// They are null except between a report's _ObjSaveBegin and _ObjSaveEnd, or _ObjLoadBegin and
// _ObjLoadEnd.
inline thread_local CRPropertyEncoderBase* CurrentPropertyEncoder = nullptr;
inline thread_local CRPropertyDecoderBase* CurrentPropertyDecoder = nullptr;

}  // namespace ZRDefine
