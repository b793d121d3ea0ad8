#include "define/Report/CAbout.h"

#include "Reuse/Messages/Language.h"
#include "Reuse/Model/ModuleVersion.h"
#include "Reuse/Window/FormItems.h"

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
    Buttons.pop_back();  // There is nothing to cancel.
  }
};

}  // namespace

void ShowAboutBox() { CAbout().DoModal(); }

}  // namespace ZRDefine
