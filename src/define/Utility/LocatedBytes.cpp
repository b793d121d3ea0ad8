#include "define/Utility/LocatedBytes.h"

#include "Reuse/Messages/Messages.h"
#include "Reuse/ZRDataSource/HttpTransfer.h"

namespace ZRDefine {

std::string ReadLocatedBytes(std::u16string_view location) {
  try {
    return ZRReuse::LoadBytesFromURL(location).value_or(std::string());
  } catch (const ZRReuse::CZRException& exception) {
    ZRReuse::ShowExceptionMessageIfEnabled(exception);
    return {};
  }
}

bool WriteLocatedBytes(std::u16string_view location, std::string_view bytes) {
  try {
    ZRReuse::SaveBytesToURL(location, bytes);
    return true;
  } catch (const ZRReuse::CZRException& exception) {
    ZRReuse::ShowExceptionMessageIfEnabled(exception);
    return false;
  }
}

}  // namespace ZRDefine
