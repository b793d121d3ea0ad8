#include "define/Report/CZRReport.h"

#include "Reuse/Utility/Language.h"
#include "Reuse/Utility/ModuleVersion.h"
#include "define/Module/CzregnModule.h"
#include "shells/IZorbelReport.h"

platform::ComPtr<CZRReport> CZRReport::Create() {
  CzregnModule::Attached();
  return platform::MakeObject<CZRReport>();
}

std::u16string CZRReport::Version() const { return ZRReuse::GetModuleProductVersionText(); }

std::int32_t CZRReport::Language() const { return ZRReuse::CurrentLanguage().id; }

void CZRReport::SetLanguage(std::int32_t language) {
  ZRReuse::SelectLanguage(static_cast<ZRReuse::LANGID>(language));
}
