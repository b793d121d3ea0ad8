// What one run knows of the designed grid: the fields, columns and dates that the definition names.
#pragma once

#include <optional>

#include "define/CrossTab/CrossItems.h"

enum class TextId : std::uint32_t;

namespace ZRDefine {

class CrossDesign {
 public:
  CrossDesign(const CrossTabSettings& settings, CZRDetailGrid& grid);

  const CrossTabSettings Settings;
  CZRDetailGrid& Grid;
  const CrossLayout Layout;
  // The first horizontal field holds the dates of periods. A calendar has no other.
  const FieldRoles Roles;
  const std::vector<PlacedSummary> SummariesBeside;
  const CrossCoverage Coverage;
  const CrossItems Items;
  DATE FirstDay = 0, LastDay = 0;  // Validate reads them for periods and calendars.

  bool MakesRows(const CZRField& field) const;
  bool IsCalendar() const { return Settings.HCrossPeriodType == zrptCalendar; }
  // Answers false when something is wrong, and tells the user the first fault.
  bool Validate();

 private:
  std::optional<TextId> FindFault();  // Answers the message, if there is a fault.
  std::optional<TextId> ReadPeriodParameters();
};

// Answers the fields of a list such as "City;Street", and holds them against handlers that remove
// fields. Unknown names are passed over.
std::vector<platform::ComPtr<CZRField>> FieldsNamed(const CZRRecordset& recordset,
                                                    std::u16string_view names);

}  // namespace ZRDefine
