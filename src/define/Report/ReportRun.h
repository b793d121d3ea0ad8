// What running a report changes. Clearing and copying the report leave it alone.
#pragma once

#include <cstdint>

#include "define/DataSource/DataTableBindings.h"
#include "define/Picture/RunPictures.h"
#include "zregn6.h"

namespace ZRDefine {

class BatchSource;

struct ReportRun {
  std::int32_t depth = 0;  // of data generations; above 0 the report runs
  // Raised at each load of data. Controls that saw another number prepare themselves again.
  std::int32_t generation = 0;
  std::int32_t scriptErrorShown = -1;  // in this generation
  bool reloadPermitted = false;        // the report may be cleared and loaded though it runs
  bool dataLoaded = false;
  bool dataGenerated = false;
  bool abortPrint = false;
  bool abortExport = false;
  ZRReportDisplayMode displayMode = zrrdmIdle;
  std::uint32_t trackedGroups = 0;  // a bit for each group whose pages are counted
  BatchSource* batches = nullptr;   // A viewer stands here until its last batch has come.
  RunPictures pictures;
  DataTableBindings tables;

  void BeginGeneration() {
    ++generation;
    trackedGroups = 0;  // the controls ask again
  }
};

}  // namespace ZRDefine
