// Draws the records of one page on a device. At its end, by an exception too, the device has
// back what it had selected.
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

  // One record; unknown ones draw nothing.
  template <RecordForm form>
  void Play(std::uint16_t number, std::string_view values);

  CDrawDevice& Device;
  CPageResources& Resources;
  const PageColors Colors;
  Point ViewOrigin;             // set by records of documents
  bool MissesResource = false;  // a record has named a font or a picture that there is not

  // Which record takes a selection back, and how. Damaged documents restore what was never
  // selected.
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
