/*
 * Makes a keeper for each section and for each recordset's formats, going through the report first
 * and then its grids.
 */
#include "Print/PrintEngine/ReportAsFound.h"

namespace ZRPrint {

ReportAsFound::ReportAsFound(const ZRDefine::CZRReport& report) {
  for (auto* const section : report.CollectSections()) sections_.emplace_back(*section);
  // Either grid may be missing, so each pointer is tested before Keep reaches through it.
  if (report.DetailGrid) Keep(*report.DetailGrid);
  if (report.GeneratedGrid) Keep(*report.GeneratedGrid);
}

void ReportAsFound::Keep(const ZRDefine::CZRDetailGrid& grid) {
  sections_.emplace_back(*grid.ColumnTitle);
  sections_.emplace_back(*grid.ColumnContent);
  for (const auto& group : *grid.Groups) {
    sections_.emplace_back(*group->Header);
    sections_.emplace_back(*group->Footer);
  }
  formats_.emplace_back(*grid.Recordset);
}

}  // namespace ZRPrint
