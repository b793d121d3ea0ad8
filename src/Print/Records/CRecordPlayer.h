// Draws the records of one page on a device, one by one. When the player ends, by an exception too,
// it takes back all that the records have left selected. Whole pages are drawn with the functions
// of Print/Pages/PageReplay.h.
#pragma once

#include <string_view>
#include <vector>

#include "Print/Records/CPageResources.h"

namespace ZRPrint {

enum class PageColors { Full, Gray };
enum class RecordForm { Memory, Document };

class CRecordPlayer {
 public:
  CRecordPlayer(CDrawDevice& device, CPageResources& resources,
                PageColors colors = PageColors::Full)
      : Device(device), Resources(resources), Colors(colors) {}
  CRecordPlayer(const CRecordPlayer&) = delete;
  CRecordPlayer& operator=(const CRecordPlayer&) = delete;
  ~CRecordPlayer() {
    while (!selections_.empty()) Restore(selections_.back().restoringNumber);
  }

  // Draws one record. A record of an unknown number draws nothing.
  template <RecordForm form>
  void Play(std::uint16_t number, std::string_view values);

  CDrawDevice& Device;
  CPageResources& Resources;
  const PageColors Colors;
  Point ViewOrigin;             // Only records of documents move it.
  bool MissesResource = false;  // A record has named an unknown font or picture.

  // The player notes for each selection which record takes it back, and with which operation. So a
  // damaged document can't make the device restore what was never selected.
  using Restoring = void (CDrawDevice::*)();
  void Selected(std::uint16_t restoringNumber, Restoring restore) {
    selections_.push_back({restoringNumber, restore});
  }
  void Restore(std::uint16_t restoringNumber);

 private:
  struct Selection {
    std::uint16_t restoringNumber;
    Restoring restore;
  };
  std::vector<Selection> selections_;
};

}  // namespace ZRPrint
