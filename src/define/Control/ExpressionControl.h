// A control whose text may hold expressions between [# and #]: a memo box, a barcode or a rich text
// box. Whoever works with expressions does so here, in the same way for all of them.
#pragma once

#include "define/Expression/CExpressionText.h"

namespace ZRDefine {

class ExpressionControl {
 public:
  virtual const CExpressionText& ParsedText() = 0;
  // Takes the text of another control of this kind, with other texts in place of its expressions.
  virtual void TakeText(ExpressionControl& designed, const CExpressionText::Writer& write) = 0;

  // The control stays empty where all fields of its text are null. This is neither stored nor
  // copied.
  bool IsEmptyWithoutValues = false;

 protected:
  ~ExpressionControl() = default;
};

}  // namespace ZRDefine
