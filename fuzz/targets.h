// What the fuzzers try: one function for each kind of input that comes from outside.
//
// A target may refuse its input. It must not crash, hang or take unbounded memory, and it throws
// only where the engine broke a promise. inputs/NAME/ holds the target's seeds and what fuzzing
// has found; the ordinary tests replay them.
#pragma once

#include <string_view>

namespace fuzz {

void LoadTemplate(std::string_view bytes);
void MakePages(std::string_view templateBytes);
void LoadDocument(std::string_view content);
void LoadXml(std::string_view bytes);
void LoadJson(std::string_view bytes);
void LoadCsv(std::string_view bytes);
void EvaluateExpression(std::string_view bytes);
void DecodePicture(std::string_view bytes);
void DrawRichText(std::string_view bytes);
void RunVBScript(std::string_view bytes);
void DrawBarcode(std::string_view bytes);

struct Target {
  std::string_view name;
  void (*run)(std::string_view bytes);
  bool takesTemplates = false;
};

inline constexpr Target kTargets[] = {
    {"template", LoadTemplate, true},
    {"pages", MakePages, true},
    {"document", LoadDocument},
    {"xml", LoadXml},
    {"json", LoadJson},
    {"csv", LoadCsv},
    {"expression", EvaluateExpression},
    {"picture", DecodePicture},
    {"rtf", DrawRichText},
    {"vbscript", RunVBScript},
    {"barcode", DrawBarcode},
};

}  // namespace fuzz
