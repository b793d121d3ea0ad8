// The encoder of each family of linear symbologies. Those that take digits get nothing else.
#pragma once

#include <string_view>

#include "Reuse/Barcode/Symbols.h"

namespace ZRReuse {

// Collects bars and spaces, which always take turns and begin with a bar.
struct Bars {
  // Each digit of the text, from '1' to '4', is the width of the next element.
  Bars& Add(std::string_view widths, ModuleKind bars = ModuleKind::Bar) {
    for (const char width : widths) {
      Runs.push_back(
          {Runs.size() % 2 ? ModuleKind::Space : bars, static_cast<std::uint8_t>(width - '1')});
    }
    return *this;
  }
  Bars& Add(char width, ModuleKind bars = ModuleKind::Bar) { return Add({&width, 1}, bars); }

  std::vector<BarRun> Runs;
};

// TwoWidthCodes.cpp
// Answers the five widths of a digit, of which two are wide.
std::string_view TwoOfFive(int digit);
Bars EncodeInterleaved25(std::string_view evenCountOfDigits);
Bars EncodeIndustrial25(std::string_view digits);
Bars EncodeMatrix25(std::string_view digits);
Bars EncodeMsi(std::string_view digits);
Bars EncodePostNet(std::string_view digits);
Bars EncodeCodabar(std::string_view text);
Bars EncodePharmacode(std::string_view digits, bool hasTwoTracks);

// Code39And93.cpp
Bars EncodeCode39(std::string_view text, bool isExtended, bool hasCheckCharacter);
Bars EncodeCode93(std::string_view text, bool isExtended);

// Code128.cpp
enum class CodeSet { A, B, C };
Bars EncodeCode128(std::string_view text, CodeSet set);
// In a GS1 text a blank stands for FNC1.
Bars EncodeCode128Auto(std::string_view text, bool isGS1);

// RetailCodes.cpp
char EanCheckDigit(std::string_view digits);
char UpcECheckDigit(std::string_view sixDigits, int numberSystem);
char AddOnCheckDigit(std::string_view digits);
// 8 digits make an EAN-8, 12 a UPC-A and 13 an EAN-13.
Bars EncodeEan(std::string_view digits);
Bars EncodeUpcE(std::string_view sevenDigits, int numberSystem);
Bars EncodeAddOn(std::string_view twoOrFiveDigits);

}  // namespace ZRReuse
