#include "Export/Workbook/XlsPalette.h"

#include <climits>

namespace ZRExport {
namespace {

// The palette goes on with these after black and white. Red is the highest byte here, and the
// lowest of an OLE_COLOR.
constexpr std::uint32_t kColors[] = {
    0xFF0000, 0x00FF00, 0x0000FF, 0xFFFF00, 0xFF00FF, 0x00FFFF, 0x840400, 0x008600, 0x000484,
    0x848600, 0x840484, 0x008684, 0xC6C7C6, 0x848684, 0x9496FF, 0x943463, 0xFFFFC6, 0xC6FFFF,
    0x630463, 0xFF8684, 0x0065C6, 0xC6C7FF, 0x000484, 0xFF04FF, 0xFFFF00, 0x00FFFF, 0x840484,
    0x840400, 0x008684, 0x0004FF, 0x00C7FF, 0xC6FFFF, 0xC6FFC6, 0xFFFF94, 0x94CFFF, 0xFF96C6,
    0xC696FF, 0xFFCF94, 0x3165FF, 0x31C7C6, 0x94C700, 0xFFC700, 0xFF9600, 0xFF6500, 0x636594,
    0x949694, 0x003463, 0x319663, 0x003400, 0x313400, 0x943400, 0x943463, 0x313494, 0x313431};

int SquaredDistance(OLE_COLOR color, std::uint32_t entry) {
  int sum = 0;
  for (const int shift : {0, 8, 16}) {
    const int difference = std::uint8_t(color >> shift) - std::uint8_t(entry >> (16 - shift));
    sum += difference * difference;
  }
  return sum;
}

// The palette has so few greys that a yellow, a blue or a green is often nearer than any of them.
PaletteIndex NearestGrey(std::uint8_t level) {
  constexpr struct {
    std::uint8_t lightest;
    PaletteIndex index;
  } kGreys[] = {{0x18, kPaletteBlack}, {0x5B, 63}, {0x8C, 23}, {0xAD, 55}, {0xF9, 22}};
  for (const auto& [lightest, index] : kGreys) {
    if (level <= lightest) return index;
  }
  return kPaletteWhite;
}

}  // namespace

PaletteIndex NearestColor(OLE_COLOR color) {
  constexpr int kCloseEnough = 49;
  if (const std::uint8_t red = color & 0xFF; color == red * 0x010101u) return NearestGrey(red);
  PaletteIndex index = kPaletteWhite, nearest = 0;
  int least = INT_MAX;
  for (const std::uint32_t entry : kColors) {
    ++index;
    const int distance = SquaredDistance(color, entry);
    if (distance < kCloseEnough) return index;
    if (distance >= least) continue;
    least = distance;
    nearest = index;
  }
  return nearest;
}

}  // namespace ZRExport
