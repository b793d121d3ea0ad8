// What one run knows of the designed grid: the names of the definition resolved, and checked.
#pragma once

#include "define/CrossTab/CrossItems.h"

namespace ZRDefine {

class CrossDesign {
 public:
  CrossDesign(const CrossTabSettings& settings, CZRDetailGrid& grid);

  const CrossTabSettings Settings;
  CZRDetailGrid& Grid;
  const CrossLayout Layout;
  // The first horizontal field holds the dates of periods. A calendar has no other.
  const std::vector<platform::ComPtr<CZRField>> HFields, VFields;
  const CrossItems Items;
  DATE FirstDay = 0, LastDay = 0;  // of periods and calendars, once the design is validated

  bool IsCalendar() const { return Settings.HCrossPeriodType == zrptCalendar; }
  // Tells the user the first thing that is wrong.
  bool Validate();

 private:
  std::uint32_t FindFault();  // Answers the id of the message, or 0.
  std::uint32_t ReadPeriodParameters();
};

// The fields of a list such as "City;Street". Unknown names are passed over.
std::vector<platform::ComPtr<CZRField>> FieldsNamed(const CZRRecordset& recordset,
                                                    std::u16string_view names);

}  // namespace ZRDefine
