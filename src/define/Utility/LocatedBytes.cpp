#include "define/Utility/LocatedBytes.h"

#include "Reuse/Messages/Messages.h"
#include "Reuse/ZRDataSource/HttpTransfer.h"

namespace ZRDefine {

template <class Work>
static auto Try(Work work) -> decltype(work()) {
  try {
    return work();
  } catch (const ZRReuse::CZRException& exception) {
    ZRReuse::ShowExceptionMessageIfEnabled(exception);
    return {};
  }
}

std::string ReadLocatedBytes(std::u16string_view location) {
  return Try([&] { return ZRReuse::LoadBytesFromURL(location).value_or(std::string()); });
}

std::string ReadBytesNamedByData(std::u16string_view location) {
  return Try([&] { return ZRReuse::LoadBytesNamedByData(location); });
}

bool WriteLocatedBytes(std::u16string_view location, std::string_view bytes) {
  return Try([&] {
    ZRReuse::SaveBytesToURL(location, bytes);
    return true;
  });
}

}  // namespace ZRDefine
