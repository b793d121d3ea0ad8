// The about box.
#include "Reuse/Messages/Language.h"
#include "Reuse/Model/ModuleVersion.h"
#include "Reuse/Window/FormItems.h"
#include "define/Report/CZRReport.h"

namespace ZRDefine {

using namespace ZRReuse;

namespace {

class CAbout : public Form {
 public:
  CAbout() {
    Title = GetLangString(28079);
    const std::u16string build =
        FillText(u"[Build:%s - %s] (%s)",
                 {GetModuleProductVersionText(), GetBuildDateText(), GetLangString(26211)});
    Content = forms::Column({forms::Label(GetLangString(29165) + u'\n' + build, 297)});
    Buttons.pop_back();  // there is nothing to cancel
  }
};

}  // namespace

void CZRReport::About() { CAbout().DoModal(); }

}  // namespace ZRDefine
