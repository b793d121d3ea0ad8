// Tells the user why a picture leaves its place empty.
#pragma once

#include <string_view>

namespace ZRDefine {

class CZRObject;
class CZRPicture;
class CZRReport;

// The picture is not valid. The source is the file, field or picture box that its bytes come from.
void ShowPictureFailure(const CZRPicture& picture, std::u16string_view source);

// Does so when the bytes of a field or picture box are no picture that can be shown, but only once
// in a run, however many records there are. Nothing is wrong with a picture that has no bytes.
void CheckPicture(CZRPicture& picture, CZRObject& source, std::u16string_view name,
                  CZRReport& report);

}  // namespace ZRDefine
