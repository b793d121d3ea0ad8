// Texts that several of the printer's dialogs show.
#pragma once

#include "Reuse/Messages/Language.h"
#include "user_texts.h"
#include "zregn6.h"

namespace ZRDefine {

inline std::u16string UnitCaption(ZRUnit unit) {
  return ZRReuse::GetLangString(unit == zrmuCm ? TextId::Centimetres : TextId::Inches);
}

inline std::u16string CustomPaperCaption() {
  return u'(' + ZRReuse::GetLangString(TextId::CustomPaper) + u')';
}

}  // namespace ZRDefine
