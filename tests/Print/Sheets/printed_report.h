// A report on a print server of the test's own, with a host that writes down the print events.
#pragma once

#include <gmock/gmock.h>

#include "Export/pdf_file.h"
#include "Print/PrintEngine/CPrintEngine.h"
#include "define/Control/CZRStaticBox.h"
#include "define/Report/CZRReport.h"
#include "platform/script/engine.h"
#include "platform/text/encoding.h"
#include "support/print_server.h"
#include "support/recorded_messages.h"

namespace testing_support {

struct PrintedReport : testing::Test {
  PrintServer server;
  RecordedMessages messages;
  platform::ComPtr<ZRDefine::CZRReport> report = ZRDefine::CZRReport::Create();
  ZRDefine::CZRPrinter& printer = *report->Printer;
  ZRPrint::CPrintEngine& engine = ZRPrint::CPrintEngine::Of(*report);
  platform::ScriptEngine host;

  PrintedReport() {
    host.AddItem(u"report", report->Dispatch());
    host.Run(
        uR"(function note(event) { report.Tag += (report.Tag ? ' ' : '') + event; }
        function onGeneratePagesBegin() { note('pages'); }
        function onPrintBegin() { note('begin'); }
        function onPrintPage(page) { note(page); }
        function onPrintEnd() { note('end'); }
        function onPrintAborted() { note('aborted'); })");
    host.ConnectEvents(report->Dispatch(), u"on");
  }
  std::string TakeEvents() { return platform::ToUtf8(std::exchange(report->Tag, {})); }

  // Each page says "P" and its number.
  void AddPages(int count) {
    for (int page = 1; page <= count; ++page) {
      auto& header = *report->InsertReportHeader();
      if (page > 1) header.NewPage = zrnpsBefore;
      auto& box = dynamic_cast<ZRDefine::CZRStaticBox&>(*header.Controls->Add(zrctStaticBox));
      box.Text = platform::FromUtf8('P' + std::to_string(page));
    }
  }

  void SetPaper(std::int32_t size, double width, double length) {
    printer.SetDesignPaperSize(size);
    printer.SetDesignPaperWidth(width);
    printer.SetDesignPaperLength(length);
  }
};

// The words of each sheet, with a bar behind it: "P1 P2|P3|".
inline std::string WordsOf(std::string_view document) {
  return PdfFile(document).Run(
      R"(pdftotext -raw $PDF - | tr '\n\f' ' |' | sed -E 's/ +/ /g; s/ ?\| ?/|/g')");
}

// The size of each sheet in whole points: "595x842 420x595 ".
inline std::string SizesOf(std::string_view document) {
  return PdfFile(document).Run(
      R"(pdfinfo -l 99 $PDF | awk '/^Page .* size/ { printf "%.0fx%.0f ", $4, $6 }')");
}

}  // namespace testing_support
