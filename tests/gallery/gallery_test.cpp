// Compares the pages of the reports in reports/ with their stored traces; see README.md.
#include <set>

#include "platform/files/read_file.h"
#include "platform/files/replace_file.h"
#include "print/generated_pages.h"
#include "support/folders.h"
#include "support/recorded_messages.h"

namespace {

namespace fs = std::filesystem;
using platform::ReadFile;
using testing_support::GeneratedPages;

const fs::path kReports = fs::path(TEST_DATA).parent_path() / "gallery/reports";
const fs::path kResults = fs::path(BUILD_FOLDER) / "gallery";

std::string Trace(const GeneratedPages& pages) {
  std::ostringstream trace;
  for (std::size_t i = 0; i < pages.Count(); ++i) {
    const auto& setup = pages.set->Pages[i].Setup;
    trace << "--- page " << i + 1 << ", " << setup.PageWidth << " x " << setup.PageHeight << '\n'
          << pages.Calls(i);
  }
  return trace.str();
}

void Check(const std::string& name) {
  const RecordedMessages messages;
  const auto report = ZRDefine::CZRReport::Create();
  ASSERT_TRUE(report->LoadFromFile((kReports / (name + ".zrf")).u16string()));
  if (!report->Tag.empty()) {
    ASSERT_TRUE(report->LoadDataFromURL((kReports / report->Tag.str()).u16string()));
  }
  ASSERT_TRUE(report->GenerateData());
  const GeneratedPages pages(*report);
  report->DestroyData();
  for (const auto& text : messages.texts) ADD_FAILURE() << platform::ToUtf8(text);
  ASSERT_TRUE(pages.done);

  const std::string trace = Trace(pages);
  platform::ReplaceFile(kResults / (name + ".trace"), trace);
  platform::ReplaceFile(kResults / (name + ".png"), pages.Picture());
  const fs::path stored = kReports / (name + ".trace");
  EXPECT_TRUE(fs::exists(stored) && ReadFile(stored) == trace)
      << "The pages are not those of " << stored << ": scripts/gallery shows how they differ.";
}

TEST(Gallery, ReportsHaveTheirPages) {
  fs::remove_all(kResults);
  fs::create_directories(kResults);
  std::set<std::string> names;
  for (const auto& file : fs::directory_iterator(kReports)) {
    if (file.path().extension() == ".zrf") names.insert(file.path().stem());
  }
  ASSERT_FALSE(names.empty());
  for (const std::string& name : names) {
    SCOPED_TRACE(name);
    Check(name);
  }
}

}  // namespace
