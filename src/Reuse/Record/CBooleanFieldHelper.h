// The value of a boolean field. Its format names the texts for true and false.
#pragma once

#include "Reuse/Format/CBooleanFormat.h"
#include "Reuse/Record/CFieldHelperImpl.h"

namespace ZRReuse {

class CBooleanFieldHelper final : public CFieldHelperImpl<zrftBoolean, VT_BOOL, &VARIANT::boolean> {
 public:
  explicit CBooleanFieldHelper(const FieldSettings& settings)
      : CFieldHelperImpl(settings), format_(settings.Format) {}

  Taken SetVariant(const VARIANT& value) override;
  // Takes the two texts of the format, the words that are usual, or a number. Any other text is
  // false.
  Taken SetString(std::u16string_view text) override;

  void FormatChanged() override { format_.Parse(settings_.Format); }
  std::u16string GetDisplayText() const override { return format_.GetText(value_ != 0); }

 private:
  CBooleanFormat format_;
};

}  // namespace ZRReuse
