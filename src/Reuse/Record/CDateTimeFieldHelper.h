// The value of a field that holds a date, a time or both. A text that is no date makes it null.
#pragma once

#include "Reuse/Format/CDateFormat.h"
#include "Reuse/Record/CFieldHelperImpl.h"

namespace ZRReuse {

class CDateTimeFieldHelper final : public CFieldHelperImpl<zrftDateTime, VT_DATE, &VARIANT::date> {
 public:
  explicit CDateTimeFieldHelper(const FieldSettings& settings)
      : CFieldHelperImpl(settings), format_(settings.Format) {}

  Taken SetVariant(const VARIANT& value) override;
  Taken SetString(std::u16string_view text) override;

  void FormatChanged() override { format_.Init(settings_.Format); }
  std::u16string GetDisplayText() const override { return format_.Format(value_); }

 private:
  CDateFormat format_;
};

}  // namespace ZRReuse
