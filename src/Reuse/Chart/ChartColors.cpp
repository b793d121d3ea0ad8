/*
 * Picks a series colour by its index and derives darker and lighter shades of a colour, channel by
 * channel.
 */
#include "Reuse/Chart/ChartColors.h"

#include "Reuse/Draw/ColorChannels.h"

namespace ZRReuse {
namespace {

constexpr OLE_COLOR kPalette[] = {0x339900, 0x0099FF, 0xFF66CC, 0x33CCCC, 0x99CC00,
                                  0x66CCCC, 0x9933FF, 0x33FF66, 0xFF6633, 0xCCCC00,
                                  0x669999, 0xDDCC99, 0x330099, 0x88CC99, 0xCC0099,
                                  0xDDCC99, 0xCC6633, 0x99FF88, 0x999966, 0xDD99FF};

}  // namespace

OLE_COLOR PaletteColor(std::span<const OLE_COLOR> custom, std::int32_t index) {
  const std::span<const OLE_COLOR> palette = custom.empty() ? kPalette : custom;
  const std::size_t round = index / palette.size(), place = index % palette.size();
  if (round == 0) return palette[place];
  return ChangeChannels(palette[place], [&](std::size_t value, int channel) {
    constexpr std::size_t kByPlace[] = {73, 197, 117}, kByRound[] = {196, 120, 90};
    // In the second round, place 1 turns a value of 255 in channel 0 into (255 + 73 + 196) % 255,
    // which is 14.
    return (value + kByPlace[channel] * place + kByRound[channel] * round) % 255;
  });
}

// Black stays as it is, and a channel of 255 falls to 225.
OLE_COLOR DarkenColor(OLE_COLOR color) {
  return ChangeChannels(color, [](double value) { return value - value / 255 * 30; });
}

// White stays as it is, and a channel of 0 rises to 120.
OLE_COLOR LightenColor(OLE_COLOR color) {
  return ChangeChannels(color, [](double value) { return value + (255 - value) / 255 * 120; });
}

}  // namespace ZRReuse
