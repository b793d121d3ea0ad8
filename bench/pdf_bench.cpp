// A table of 100,000 rows with 7 short texts each becomes a PDF document. Written straight
// through libharu, the same texts tell how fast this machine is.
#include <benchmark/benchmark.h>
#include <hpdf.h>

#include "Export/ExportToPDF.h"
#include "Print/PrintEngine/CzrMetaDevice.h"
#include "Reuse/Draw/Selections.h"
#include "platform/text/encoding.h"

namespace {

// Exports the same table in two ways: from recorded pages through the report's PDF export, and by
// direct calls to libharu. TextsOf gives the texts for both. Pages records them once and keeps
// them, while PlainLibharu converts them to UTF-8 beforehand, so neither loop includes making the
// texts. Both embed the font and report the size of the document.
constexpr int kRows = 100000, kRowsPerPage = 53, kRowHeight = 19;
constexpr int kPageWidth = 794, kPageHeight = 1123, kTop = 48;
// Column i reaches from its own number to the next one, so eight numbers bound seven columns:
// column 3 lies between 290 and 560.
constexpr int kColumns[] = {48, 120, 210, 290, 560, 620, 690, 745};  // with the right edge

std::array<std::u16string, 7> TextsOf(int row) {
  const auto number = [](int value) { return platform::FromUtf8(std::to_string(value)); };
  // Quantities run from 10 to 99 and prices from 100 to 9099 hundredths, so their product stays
  // far within an int.
  const int quantity = row * 7 % 90 + 10, price = row * 131 % 9000 + 100;
  // Adding 100 and cutting off the first digit keeps a leading zero: a price of 405 becomes
  // "4.05", not "4.5". For row 3, quantity 31 and price 493 give "4.93" and "152.50".
  return {u"华东" + number(row % 7),
          u"SO-" + number(100000 + row),
          u"2024-0" + number(row % 9 + 1) + u"-1" + number(row % 10),
          u"签字笔 Gel pen " + number(row % 40),
          number(quantity),
          number(price / 100) + u"." + number(price % 100 + 100).substr(1),
          number(quantity * price / 100) + u".50"};
}

const ZRPrint::CPageSet& Pages() {
  static const auto pages = [] {
    auto pageSet = std::make_unique<ZRPrint::CPageSet>(false);
    pageSet->Setup.PageWidth = kPageWidth;
    pageSet->Setup.PageHeight = kPageHeight;
    ZRPrint::CzrMetaDevice device(*pageSet);
    const ZRReuse::FontSelection font(device, platform::Font::Get({u"AR PL UMing CN"}));
    ZRReuse::CTextFormatData format;
    for (int row = 0; row < kRows; ++row) {
      // The row's place on its page sets its top: row 54 is the second on its page and starts at
      // 48 + 19 = 67. The last of the 53 rows ends at 1055, within the height of the page.
      const int top = kTop + row % kRowsPerPage * kRowHeight;
      const auto texts = TextsOf(row);
      for (std::size_t i = 0; i < texts.size(); ++i) {
        format.TextAlign = i < 4 ? zrtaMiddleLeft : zrtaMiddleRight;
        device.DrawTextInRect(texts[i], {kColumns[i], top, kColumns[i + 1], top + kRowHeight},
                              format);
      }
      // Also ends the last page, which 100,000 rows do not fill.
      if (row % kRowsPerPage == kRowsPerPage - 1 || row == kRows - 1) device.EndPage(nullptr);
    }
    return pageSet;
  }();
  return *pages;
}

void ExportToPDF(benchmark::State& state) {
  const auto option = ZRDefine::CZRExportOption::Create(zretPDF);
  auto& settings = dynamic_cast<ZRDefine::CZRE2PDFOption&>(*option);
  settings.FontEmbedding = 1;
  // Fetched before the loop, because the first call records all the pages.
  const ZRPrint::CPageSet& pages = Pages();
  for (auto _ : state) {
    ZRReuse::CTaskMemBuffer output;
    ZRExport::ExportToPDF(pages, u"Bench", settings, output);
    state.counters["bytes"] = static_cast<double>(output.Bytes().size());
  }
}
BENCHMARK(ExportToPDF)->Unit(benchmark::kMillisecond);

void PlainLibharu(benchmark::State& state) {
  // One flat list: text i of a row is at row * 7 + i.
  std::vector<std::string> texts;
  for (int row = 0; row < kRows; ++row)
    for (const std::u16string& text : TextsOf(row)) texts.push_back(platform::ToUtf8(text));
  const platform::FontFace& face = platform::Font::Get({u"AR PL UMing CN"})->Face().MainFace();
  for (auto _ : state) {
    const HPDF_Doc document = HPDF_New(nullptr, nullptr);
    HPDF_SetCompressionMode(document, HPDF_COMP_ALL);
    // Must come before the font is fetched, as libharu knows the encoding "UTF-8" only after this
    // call.
    HPDF_UseUTFEncodings(document);
    const char* const name =
        HPDF_LoadTTFontFromFile2(document, face.Path().c_str(), face.Index(), HPDF_TRUE);
    const HPDF_Font font = HPDF_GetFont(document, name, "UTF-8");
    HPDF_Page page = nullptr;
    for (int row = 0; row < kRows; ++row) {
      if (row % kRowsPerPage == 0) page = HPDF_AddPage(document);
      for (int i = 0; i < 7; ++i) {
        HPDF_Page_BeginText(page);
        HPDF_Page_SetFontAndSize(page, font, 9);
        // Pixels become points by the factor 0.75, so a row of 19 pixels takes 14.25. PDF counts y
        // from the bottom, so rows go down from 800, and the last on a page is at 59.
        HPDF_Page_TextOut(page, kColumns[i] * 0.75f, 800 - row % kRowsPerPage * 14.25f,
                          texts[row * 7 + i].c_str());
        HPDF_Page_EndText(page);
      }
    }
    // Builds the finished file in memory. Its size must be read before the document is freed.
    HPDF_SaveToStream(document);
    state.counters["bytes"] = HPDF_GetStreamSize(document);
    HPDF_Free(document);
  }
}
BENCHMARK(PlainLibharu)->Unit(benchmark::kMillisecond);

}  // namespace
