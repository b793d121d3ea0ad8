/*
 * Gives each colour a place among the 56 of the palette. IndexOf looks in known_ first and
 * searches with Find only for a new colour. Find takes a close entry, else overwrites the nearest
 * unused one, else settles for the nearest. A place in use never changes its colour again, which
 * keeps the indexes already given out right.
 */
#include "Export/Workbook/CXlsPalette.h"

#include <climits>

namespace ZRExport {
namespace {

// Red is the highest byte here, and the lowest of an OLE_COLOR.
constexpr std::uint32_t kUsualColors[] = {
    0x000000, 0xFFFFFF, 0xFF0000, 0x00FF00, 0x0000FF, 0xFFFF00, 0xFF00FF, 0x00FFFF,
    0x840400, 0x008600, 0x000484, 0x848600, 0x840484, 0x008684, 0xC6C7C6, 0x848684,
    0x9496FF, 0x943463, 0xFFFFC6, 0xC6FFFF, 0x630463, 0xFF8684, 0x0065C6, 0xC6C7FF,
    0x000484, 0xFF04FF, 0xFFFF00, 0x00FFFF, 0x840484, 0x840400, 0x008684, 0x0004FF,
    0x00C7FF, 0xC6FFFF, 0xC6FFC6, 0xFFFF94, 0x94CFFF, 0xFF96C6, 0xC696FF, 0xFFCF94,
    0x3165FF, 0x31C7C6, 0x94C700, 0xFFC700, 0xFF9600, 0xFF6500, 0x636594, 0x949694,
    0x003463, 0x319663, 0x003400, 0x313400, 0x943400, 0x943463, 0x313494, 0x313431};

int SquaredDistance(OLE_COLOR a, OLE_COLOR b) {
  int sum = 0;
  for (const int shift : {0, 8, 16}) {
    // The casts pick one byte each, and the subtraction is done in int, so it may be negative.
    const int difference = std::uint8_t(a >> shift) - std::uint8_t(b >> shift);
    sum += difference * difference;
  }
  return sum;
}

}  // namespace

CXlsPalette::CXlsPalette() {
  static_assert(std::size(kUsualColors) == kCount);
  for (const std::uint32_t color : kUsualColors) {
    // Red and blue change places: 0x840400 becomes 0x000484.
    colors_.push_back(color >> 16 | (color & 0xFF00) | (color & 0xFF) << 16);
  }
  areUsed_[0] = areUsed_[1] = true;  // Black and white always stay.
}

PaletteIndex CXlsPalette::IndexOf(OLE_COLOR color) {
  const auto [entry, isNew] = known_.try_emplace(color);
  if (isNew) entry->second = static_cast<PaletteIndex>(kPaletteBlack + Find(color));
  return entry->second;
}

std::size_t CXlsPalette::Find(OLE_COLOR color) {
  constexpr int kCloseEnough = 49;  // Nobody can tell such colours apart.
  std::size_t nearest = 0, nearestFree = kCount;
  int least = INT_MAX, leastFree = INT_MAX;
  for (std::size_t i = 0; i < kCount; ++i) {
    const int distance = SquaredDistance(color, colors_[i]);
    // A difference of 6 in one channel gives 36 and is close enough, while 7 gives 49 and is not.
    // The first such entry wins, even if a later one is nearer.
    if (distance < kCloseEnough) {
      // Marking the entry keeps a later colour from overwriting it.
      areUsed_[i] = true;
      return i;
    }
    if (distance < least) {
      least = distance;
      nearest = i;
    }
    if (!areUsed_[i] && distance < leastFree) {
      leastFree = distance;
      nearestFree = i;
    }
  }
  if (nearestFree == kCount) return nearest;
  areUsed_[nearestFree] = true;
  // The nearest unused colour is given up, and the entry now shows the new one exactly.
  colors_[nearestFree] = color;
  return nearestFree;
}

}  // namespace ZRExport
