/*
 * Reserves numbered picture files for a web page and tells whose they are. The constructor reads
 * the page's old file and collects the numbers of pictures that still name it. AddressOf and
 * FileOf go through NumberOf, where TakeNumber hands out those old numbers first and then new
 * ones. WithNameOfPage writes the mark that the next export looks for. Unless Keep is called, the
 * destructor removes the files made here.
 */
#include "define/Export/CWebPictures.h"

#include <algorithm>
#include <cerrno>
#include <charconv>
#include <cstdio>
#include <functional>

#include "Reuse/Text/HexDigits.h"
#include "Reuse/Text/SplitText.h"
#include "Reuse/ZRDataSource/DataLocation.h"
#include "platform/files/path.h"
#include "platform/files/read_file.h"

namespace ZRDefine {

namespace fs = std::filesystem;

namespace {

constexpr std::string_view kName = "zrimg", kExtension = ".jpg";

// Encodes the folder's UTF-8 bytes, so the result is pure ASCII and can be widened char by char. A
// space becomes %20, and a backslash becomes '/'.
std::u16string AddressOfFolder(std::u16string_view path) {
  std::string address = path.starts_with(u'/') || path.starts_with(u'\\') ? "/" : "";
  for (const auto folder : ZRReuse::SplitText(path, u"/\\")) {
    for (const char byte : platform::ToUtf8(folder)) {
      const bool isHarmless = platform::IsDigit(byte) || platform::IsAsciiLetter(byte) ||
                              std::string_view("-_.").find(byte) != std::string_view::npos;
      address += isHarmless ? std::string(1, byte) : '%' + ZRReuse::ByteToHexDigits(byte);
    }
    address += '/';
  }
  return {address.begin(), address.end()};
}

bool IsLocal(std::u16string_view page) {
  const auto location = ZRReuse::ResolveDataURL(page);
  return location && location->isLocal;
}

std::string ReadIfThere(const fs::path& file) {
  std::error_code error;
  return fs::is_regular_file(file, error) ? platform::ReadFile(file) : "";
}

// Answers a free number behind a taken one. Other pages may have taken thousands in a row, so this
// looks at few of them. It may find a gap that a removed page has left.
template <class IsTaken>
std::size_t FindFreeNumber(std::size_t taken, const IsTaken& isTaken) {
  // Steps double until they meet a free number, then halve; from then on taken + step is known to
  // be free. With 1 to 10 taken and a start at 1, it moves to 2, 4 and 8, finds 16 and 12 free,
  // moves to 10, and answers 11.
  std::size_t step = 1;
  for (; isTaken(taken + step); step *= 2) taken += step;
  while (step > 1) {
    step /= 2;
    if (isTaken(taken + step)) taken += step;
  }
  return taken + 1;
}

}  // namespace

CWebPictures::CWebPictures(std::u16string_view page, std::u16string_view folder)
    : page_(platform::NativePath(page)),
      folder_(page_.parent_path() / platform::NativePath(folder)),
      address_(AddressOfFolder(folder)),
      isLocal_(IsLocal(page)) {
  std::error_code error;
  if (isLocal_ && fs::is_directory(folder_, error)) FindOwn();
}

// Numbers reused from own_ are not in made_, so a failed export leaves those files in place.
CWebPictures::~CWebPictures() {
  std::error_code ignored;
  for (const fs::path& file : made_) fs::remove(file, ignored);
}

fs::path CWebPictures::PathOf(std::size_t number) const {
  return folder_ / (std::string(kName) + std::to_string(number).append(kExtension));
}

void CWebPictures::FindOwn() {
  const std::string page = ReadIfThere(page_), comment = CommentOfPage();
  const std::string link = "<img src=\"" + platform::ToUtf8(address_) + std::string(kName);
  const std::boyer_moore_horspool_searcher links(link.begin(), link.end());  // Pages may be long.
  for (auto at = page.begin(); (at = std::search(at, page.end(), links)) != page.end();) {
    at += std::ssize(link);
    std::size_t number = 0;
    std::from_chars(page.data() + (at - page.begin()), page.data() + page.size(), number);
    // A page may link a picture twice, but its number must be handed out once. The comment has to
    // match too, as a copy of the page under another name has the same links.
    const bool isKnown = std::ranges::find(own_, number) != own_.end();
    if (!isKnown && ReadIfThere(PathOf(number)).find(comment) != std::string::npos)
      own_.push_back(number);
  }
}

std::size_t CWebPictures::TakeNumber() {
  if (!isLocal_) return next_++;
  if (!own_.empty()) {
    const std::size_t number = own_.front();
    own_.erase(own_.begin());
    return number;
  }
  std::error_code error;
  fs::create_directories(folder_, error);
  const auto isTaken = [&](std::size_t number) { return fs::exists(PathOf(number), error); };
  // Another export may take the number between the search and fopen, so this repeats until the
  // exclusive mode "wx" makes the file.
  for (;; next_ = FindFreeNumber(next_, isTaken)) {
    const fs::path file = PathOf(next_);
    if (std::FILE* const made = std::fopen(file.c_str(), "wx")) {
      std::fclose(made);
      made_.push_back(file);
      return next_++;
    }
    // Where no file can be made, writing the picture will tell the user why.
    if (errno != EEXIST && !isTaken(next_)) return next_++;
  }
}

// Numbers are taken in the order of the pictures: asking for 3 first also takes those of 1 and 2.
// The picture must not be 0.
std::size_t CWebPictures::NumberOf(std::size_t picture) {
  while (numbers_.size() < picture) numbers_.push_back(TakeNumber());
  return numbers_[picture - 1];
}

std::u16string CWebPictures::AddressOf(std::size_t picture) {
  const std::string file = PathOf(NumberOf(picture)).filename();
  return address_ + std::u16string(file.begin(), file.end());
}

std::u16string CWebPictures::FileOf(std::size_t picture) {
  return platform::TextOfPath(PathOf(NumberOf(picture)));
}

// --- whose a picture is ------------------------------------------------------------------------

std::string CWebPictures::CommentOfPage() const {
  // This is a JPEG comment segment, its length high byte first. For a.htm the text has 16 bytes
  // and the length is 18. FindOwn compares the length too, so a.html does not pass for a.htm.
  const std::string name = "picture of " + page_.filename().string();
  const std::size_t length = name.size() + 2;  // The length counts its own two bytes.
  return std::string("\xFF\xFE") + static_cast<char>(length >> 8) + static_cast<char>(length) +
         name;
}

// The comment stands behind the first segment of the file, which has to be its header.
std::string CWebPictures::WithNameOfPage(std::string_view jpeg) const {
  const auto byte = [&](std::size_t at) { return static_cast<unsigned char>(jpeg[at]); };
  // The length at offset 4 counts itself but not the four marker bytes before it. A length of 16
  // puts the comment at 20.
  const std::size_t behindHeader = 4 + (byte(4) << 8 | byte(5));
  return std::string(jpeg).insert(behindHeader, isLocal_ ? CommentOfPage() : "");
}

// Emptying made_ keeps the destructor from removing the new files. The numbers still in own_ were
// not needed again: after five old pictures and three new ones, two files go.
void CWebPictures::Keep() {
  made_.clear();
  std::error_code ignored;
  for (const std::size_t number : own_) fs::remove(PathOf(number), ignored);
  own_.clear();
}

}  // namespace ZRDefine
