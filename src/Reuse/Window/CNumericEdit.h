// Reads and writes the text of a form's length edit as a number with decimals. The point is "." in
// every locale, whatever the user types for it.
#pragma once

#include "Reuse/Window/Form.h"

namespace ZRReuse {

class CNumericEdit {
 public:
  enum TrailingZeros : bool { kDropZeros, kKeepZeros };

  explicit CNumericEdit(FormItem& item, int decimals = 9, TrailingZeros zeros = kKeepZeros)
      : item_(item), decimals_(decimals), zeros_(zeros) {}

  double GetValue() const;  // It is 0 when the edit holds no number.
  void SetValue(double value) const;

 private:
  FormItem& item_;
  const int decimals_;
  const TrailingZeros zeros_;
};

}  // namespace ZRReuse
