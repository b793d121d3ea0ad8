// Compares the pages of the reports in reports/ with their stored traces; see README.md.
#include <set>

#include "Print/generated_pages.h"
#include "platform/files/read_file.h"
#include "platform/files/replace_file.h"
#include "support/folders.h"
#include "support/recorded_messages.h"

namespace {

namespace fs = std::filesystem;
using platform::ReadFile;
using testing_support::GeneratedPages;

const fs::path kReports = fs::path(TEST_DATA).parent_path() / "gallery/reports";
const fs::path kResults = fs::path(BUILD_FOLDER) / "gallery";

// Plays each page on a new TraceDevice and joins the calls it has noted, each page under a line
// with its number and size. Two sets of pages are the same drawing when these texts agree.
std::string Trace(const ZRPrint::CPageSet& pages) {
  std::ostringstream trace;
  for (int number = 0; const auto& page : pages.Pages) {
    testing_support::TraceDevice device;
    ZRPrint::PlayPageRecords(page, device);
    trace << "--- page " << ++number << ", " << page.Setup.PageWidth << " x "
          << page.Setup.PageHeight << '\n'
          << device.Calls();
  }
  return trace.str();
}

// A page that is recorded anew keeps its selections until it needs others. So it may take them back
// after some border lines, which use none of them, where the first recording did so before.
std::vector<std::string> CallsInOneOrder(const std::string& trace) {
  // Calls that undo a selection. Their place among border lines may differ between two recordings
  // of the same page.
  const auto takesBack = [](const std::string& call) {
    return call.starts_with("Deselect") || call.starts_with("Restore") || call.starts_with("Pop");
  };
  const auto isLine = [](const std::string& call) {
    return call.starts_with("DrawBorderHLine") || call.starts_with("DrawBorderVLine");
  };
  std::vector<std::string> calls;
  std::istringstream lines(trace);
  for (std::string call; std::getline(lines, call);) {
    auto place = calls.end();
    // Moves such a call ahead of the border lines right before it and sorts neighbouring ones by
    // their text. From a border line, a Pop and a Deselect come Deselect, Pop, border line, in
    // whichever order the two stood. Any other call stops the move, so nothing passes a call that
    // could depend on the selection.
    while (takesBack(call) && place != calls.begin() &&
           (isLine(place[-1]) || (takesBack(place[-1]) && place[-1] > call))) {
      --place;
    }
    calls.insert(place, call);
  }
  return calls;
}

// A document holds fractions in thousandths.
bool AreSameCall(const std::string& a, const std::string& b) {
  std::istringstream wordsOfA(a), wordsOfB(b);
  using Words = std::istream_iterator<std::string>;
  return std::equal(Words(wordsOfA), Words(), Words(wordsOfB), Words(),
                    [](const std::string& x, const std::string& y) {
                      // Two words agree if they are equal, or if both are numbers to their last
                      // character and differ by less than 0.002. So 1.2344 matches 1.234, but a
                      // number with a comma attached has to match exactly.
                      char *endOfX, *endOfY;
                      const double difference =
                          std::strtod(x.c_str(), &endOfX) - std::strtod(y.c_str(), &endOfY);
                      return x == y || (!*endOfX && !*endOfY && std::abs(difference) < 0.002);
                    });
}

void ExpectSameDrawing(const std::string& traceOfDocument, const std::string& trace) {
  const auto found = CallsInOneOrder(traceOfDocument), wanted = CallsInOneOrder(trace);
  // Compares the common part first, so that a failure names the first call that differs and not
  // just unequal counts.
  for (std::size_t i = 0; i < std::min(found.size(), wanted.size()); ++i) {
    ASSERT_PRED2(AreSameCall, found[i], wanted[i]) << "call " << i << " of the document's pages";
  }
  EXPECT_EQ(found.size(), wanted.size());
}

void Check(const std::string& name) {
  const RecordedMessages messages;
  const auto report = ZRDefine::CZRReport::Create();
  ASSERT_TRUE(report->LoadFromFile((kReports / (name + ".zrf")).u16string()));
  // The Tag of a report names its data file, relative to the folder of the reports. A report
  // without one is printed without loading data.
  if (!report->Tag.empty()) {
    ASSERT_TRUE(report->LoadDataFromURL((kReports / report->Tag.str()).u16string()));
  }
  auto data = report->GenerateData();
  ASSERT_TRUE(data);
  const GeneratedPages pages(*report);
  // Ends the data only after the pages are made from it.
  data.End();
  for (const auto& text : messages.texts) ADD_FAILURE() << platform::ToUtf8(text);
  ASSERT_TRUE(pages.done);

  const std::string trace = Trace(*pages.set);
  // Written before the comparison, so that the new trace and picture are there to look at when it
  // fails.
  platform::ReplaceFile(kResults / (name + ".trace"), trace);
  platform::ReplaceFile(kResults / (name + ".png"), pages.Picture());
  const fs::path stored = kReports / (name + ".trace");
  EXPECT_TRUE(fs::exists(stored) && ReadFile(stored) == trace)
      << "The pages are not those of " << stored << ": scripts/gallery shows how they differ.";

  // The pages also have to survive being saved as a document and loaded into another report. That
  // trace is compared call by call with the tolerance above, not as a whole text.
  const auto reader = ZRDefine::CZRReport::Create();
  auto& engine = ZRPrint::CPrintEngine::Of(*reader);
  ASSERT_TRUE(engine.LoadDocumentData(ZRPrint::CPrintEngine::Of(*report).SaveDocumentData()));
  ExpectSameDrawing(Trace(*engine.GetResultPages()), trace);
}

TEST(Gallery, ReportsHaveTheirPages) {
  fs::remove_all(kResults);
  fs::create_directories(kResults);
  // A directory is listed in no particular order; the set makes the reports run by name.
  std::set<std::string> names;
  for (const auto& file : fs::directory_iterator(kReports)) {
    if (file.path().extension() == ".zrf") names.insert(file.path().stem());
  }
  // Without this, a wrong folder would pass with nothing compared.
  ASSERT_FALSE(names.empty());
  for (const std::string& name : names) {
    SCOPED_TRACE(name);
    // A failed ASSERT inside leaves only that call, so the remaining reports are still checked.
    Check(name);
  }
}

}  // namespace
