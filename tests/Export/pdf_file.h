// A PDF document of a test, looked at by other programs.
#pragma once

#include <fstream>
#include <string>

#include "Export/PDFHaruWrite/CPDFDevice.h"
#include "platform/imaging/image.h"
#include "support/test_file.h"

namespace testing_support {

class PdfFile : TestFile {
 public:
  explicit PdfFile(std::string_view bytes) : TestFile("test.pdf", bytes) {}

  // The output of a program that gets the file's name in place of $PDF.
  std::string Run(const std::string& command) const {
    return TestFile::Run("PDF=test.pdf; " + command);
  }

  bool IsSound() const { return Run("qpdf --check $PDF > log && echo sound") == "sound\n"; }
  std::string Text() const { return Run("pdftotext -layout -nopgbrk $PDF -"); }

  // The first page, a pixel for each layout pixel unless the options of pdftoppm say otherwise.
  platform::Bitmap Picture(const std::string& options = "-r 96") const {
    Run("pdftoppm -singlefile " + options + " -png $PDF page");
    std::ifstream file(folder_.path / "page.png", std::ios::binary);
    return platform::DecodeImage(std::string(std::istreambuf_iterator<char>(file), {}));
  }
};

// One page of it.
template <class Draw>
PdfFile DrawnPdf(platform::Size size, bool embedsFonts, Draw draw) {
  ZRExport::CHaruPDFWriter writer(true, embedsFonts);
  ZRExport::CPDFDevice device(writer);
  writer.AddPage(size.width, size.height);
  draw(device);
  writer.EndPage();
  ZRReuse::CTaskMemBuffer output;
  writer.Close(output);
  return PdfFile(output.Bytes());
}

}  // namespace testing_support
