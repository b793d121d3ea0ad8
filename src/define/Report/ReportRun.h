// What running a report changes, beside its data. Clearing and copying the report leave it alone.
#pragma once

#include <cstdint>
#include <string>

#include "define/DataSource/DataTableBindings.h"
#include "define/Picture/RunPictures.h"
#include "zregn6.h"

namespace ZRDefine {

class BatchSource;

struct ReportRun {
  // This number grows with each load of data. A control that saw another one prepares itself again.
  std::int32_t generation = 0;
  std::int32_t scriptErrorShown = -1;  // This is the last generation that showed a script error.
  bool abortPrint = false;
  bool abortExport = false;
  ZRReportDisplayMode displayMode = zrrdmIdle;
  std::uint32_t trackedGroups = 0;  // Bit n - 1 is set when the pages of group n are counted.
  BatchSource* batches = nullptr;   // A viewer stands here until its last batch has come.
  RunPictures pictures;
  DataTableBindings tables;
  // The last data text had nothing but these values, whose names the report doesn't know. It may be
  // the head of the report, or the error of a service. The latter brings no records.
  std::u16string unknownValues;

  void BeginGeneration() {
    ++generation;
    trackedGroups = 0;  // The controls ask again when they prepare themselves.
  }
};

}  // namespace ZRDefine
