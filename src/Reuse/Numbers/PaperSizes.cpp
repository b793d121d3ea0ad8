/*
 * Holds the fixed table of paper sizes and answers from it by number. Both functions read the same
 * constant array: one hands out a view of all rows, the other searches for a single row. The array
 * lives as long as the program, so the spans and pointers that callers get stay valid and own
 * nothing.
 */
#include "Reuse/Numbers/PaperSizes.h"

#include <algorithm>

namespace ZRReuse {
namespace {

// Letter is 8.5 by 11 inches, which is 215.9 by 279.4 mm, so its row has 2159 and 2794. The
// largest side, 11176, fits the 16-bit members. The width may exceed the length, as in 4, which is
// 3 with its sides swapped. The numbers are unique but have gaps, so a number is no index into the
// array.
constexpr PaperSize kPaperSizes[] = {
    {1, 2159, 2794, u"Letter"},
    {3, 2794, 4318, u"Tabloid"},
    {4, 4318, 2794, u"Ledger"},
    {5, 2159, 3556, u"Legal"},
    {6, 1397, 2159, u"Statement"},
    {7, 1841, 2667, u"Executive"},
    {8, 2970, 4200, u"A3"},
    {9, 2100, 2970, u"A4"},
    {11, 1480, 2100, u"A5"},
    {12, 2570, 3640, u"B4 (JIS)"},
    {13, 1820, 2570, u"B5 (JIS)"},
    {14, 2159, 3302, u"Folio"},
    {15, 2150, 2750, u"Quarto"},
    {16, 2540, 3556, u"10x14"},
    {17, 2794, 4318, u"11x17"},
    {18, 2159, 2794, u"Note"},
    {19, 984, 2254, u"Envelope #9"},
    {20, 1047, 2413, u"Envelope #10"},
    {21, 1143, 2635, u"Envelope #11"},
    {22, 1206, 2794, u"Envelope #12"},
    {23, 1270, 2921, u"Envelope #14"},
    {24, 4318, 5588, u"C size sheet"},
    {25, 5588, 8636, u"D size sheet"},
    {26, 8636, 11176, u"E size sheet"},
    {27, 1100, 2200, u"Envelope DL"},
    {28, 1620, 2290, u"Envelope C5"},
    {29, 3240, 4580, u"Envelope C3"},
    {30, 2290, 3240, u"Envelope C4"},
    {31, 1140, 1620, u"Envelope C6"},
    {32, 1140, 2290, u"Envelope C65"},
    {33, 2500, 3530, u"Envelope B4"},
    {34, 1760, 2500, u"Envelope B5"},
    {35, 1760, 1250, u"Envelope B6"},
    {36, 1100, 2300, u"Envelope"},
    {37, 984, 1905, u"Envelope Monarch"},
    {38, 920, 1651, u"6 3/4 Envelope"},
    {39, 3778, 2794, u"US Std Fanfold"},
    {40, 2159, 3048, u"German Std Fanfold"},
    {41, 2159, 3302, u"German Legal Fanfold"},
    {42, 2500, 3530, u"B4 (ISO)"},
    {43, 1000, 1480, u"Japanese Postcard"},
    {44, 2286, 2794, u"9x11"},
    {45, 2540, 2794, u"10x11"},
    {46, 3810, 2794, u"15x11"},
    {47, 2200, 2200, u"Envelope Invite"},
    {50, 2413, 3048, u"Letter Extra"},
    {51, 2413, 3810, u"Legal Extra"},
    {53, 2354, 3223, u"A4 Extra"},
    {57, 2270, 3560, u"Super A"},
    {58, 3050, 4870, u"Super B"},
    {59, 2159, 3223, u"Letter Plus"},
    {60, 2100, 3300, u"A4 Plus"},
    {61, 1480, 2100, u"A5 Transverse"},
    {63, 3220, 4450, u"A3 Extra"},
    {64, 1740, 2350, u"A5 Extra"},
    {65, 2010, 2760, u"B5 (ISO) Extra"},
    {66, 4200, 5940, u"A2"},
    {69, 2000, 1480, u"Japanese Double Postcard"},
    {70, 1050, 1480, u"A6"},
    {71, 2400, 3320, u"Japanese Envelope Kaku #2"},
    {72, 2160, 2770, u"Japanese Envelope Kaku #3"},
    {73, 1200, 2350, u"Japanese Envelope Chou #3"},
    {74, 900, 2050, u"Japanese Envelope Chou #4"},
    {88, 1280, 1820, u"B6 (JIS)"},
    {89, 1820, 1280, u"B6 (JIS) Rotated"},
    {90, 3049, 2795, u"12x11"},
    {91, 1050, 2350, u"Japan Envelope You #4"},
    {93, 1460, 2150, u"PRC 16K"},
    {94, 970, 1510, u"PRC 32K"},
    {96, 1020, 1650, u"PRC Envelope #1"},
    {97, 1020, 1760, u"PRC Envelope #2"},
    {98, 1250, 1760, u"PRC Envelope #3"},
    {99, 1100, 2080, u"PRC Envelope #4"},
    {100, 1100, 2200, u"PRC Envelope #5"},
    {101, 1200, 2300, u"PRC Envelope #6"},
    {102, 1600, 2300, u"PRC Envelope #7"},
    {103, 1200, 3090, u"PRC Envelope #8"},
    {104, 2290, 3240, u"PRC Envelope #9"},
    {105, 3240, 4580, u"PRC Envelope #10"},
};

}  // namespace

std::span<const PaperSize> PaperSizes() { return kPaperSizes; }

// The sides alone don't identify a paper, for 1 and 18 have the same ones; the number does.
const PaperSize* FindPaperSize(std::int32_t number) {
  // The search goes row by row, so the table needs no order. The comparison uses 32 bits: 65537
  // matches nothing, although its low 16 bits are 1.
  const auto found = std::ranges::find(kPaperSizes, number, &PaperSize::number);
  // The end of the array means that no row has the number, as with 2 or 10.
  return found == std::end(kPaperSizes) ? nullptr : &*found;
}

}  // namespace ZRReuse
