/*
 * Finds the function for a record's number in a table that is built from the DrawRecords list at
 * compile time. That function reads the stored values into a tuple, turns their colors gray if
 * asked, and makes the drawing call. Selecting records also note how they are taken back, and
 * Restore uses these notes both for restoring records and when the player ends.
 */
#include "Print/Records/CRecordPlayer.h"

#include <array>

#include "Print/Records/DrawRecords.h"
#include "Reuse/Draw/ColorToGray.h"

namespace ZRPrint {
namespace {

using PlayFunction = void (*)(CRecordPlayer&, std::string_view);

// Values of other types pass through unchanged. Colors inside them stay as they are, so the
// drawing function must see to those.
void TurnGray(auto&) {}
void TurnGray(OLE_COLOR& color) { color = ZRReuse::ColorToGray(color); }
void TurnGray(CPenData& pen) { TurnGray(pen.Color); }

template <RecordForm form, class Record>
void PlayRecord(CRecordPlayer& player, std::string_view stored) {
  typename Record::Values values;
  RecordReader<form> reader(stored);
  EachValue(reader, values);
  std::apply(
      [&](auto&... value) {
        if (player.Colors == PageColors::Gray) (TurnGray(value), ...);
        Record::Play(player, value...);
      },
      values);
}

template <class Record>
void PlayRestoring(CRecordPlayer& player, std::string_view) {
  player.Restore(Record::kRestoringNumber);
}

template <RecordForm form, class... Records>
constexpr auto PlayFunctions(std::tuple<Records...>*) {
  // Numbers that no record uses stay null, and Play skips them.
  std::array<PlayFunction, 256> functions{};
  const auto add = [&]<class Record>(Record*) {
    functions[Record::kNumber] = PlayRecord<form, Record>;
    if constexpr (requires { Record::kRestoringNumber; })
      functions[Record::kRestoringNumber] = PlayRestoring<Record>;
  };
  (add(static_cast<Records*>(nullptr)), ...);
  return functions;
}

}  // namespace

template <RecordForm form>
void CRecordPlayer::Play(std::uint16_t number, std::string_view values) {
  static constexpr auto kFunctions = PlayFunctions<form>(static_cast<DrawRecords*>(nullptr));
  if (number < kFunctions.size() && kFunctions[number]) kFunctions[number](*this, values);
}
template void CRecordPlayer::Play<RecordForm::Memory>(std::uint16_t, std::string_view);
template void CRecordPlayer::Play<RecordForm::Document>(std::uint16_t, std::string_view);

void CRecordPlayer::Restore(std::uint16_t restoringNumber) {
  // The search runs from the newest selection back, so of two fonts the later one goes first.
  // Selections of other kinds that were made since then stay, and without a match nothing happens.
  for (std::size_t i = selections_.size(); i-- > 0;) {
    if (selections_[i].restoringNumber != restoringNumber) continue;
    const Restoring restore = selections_[i].restore;
    // The entry goes before the call, so that the destructor can't restore it a second time if the
    // call throws.
    selections_.erase(selections_.begin() + i);
    return (Device.*restore)();
  }
}

}  // namespace ZRPrint
