// The pictures of a web page: numbered files in a folder that other pages may share.
//
// A number is taken by making its file, so that no two exports get the same one, also when they run
// at once. Each picture names its page in a comment. By that a page that is exported again finds
// its own pictures, and takes their numbers first.
#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

namespace ZRDefine {

class CWebPictures {
 public:
  // The folder is told from that of the page. Numbers count from 1 where no files can be looked up:
  // on a web server, and for a page without a name.
  CWebPictures(std::u16string_view page, std::u16string_view folder);
  CWebPictures(const CWebPictures&) = delete;
  CWebPictures& operator=(const CWebPictures&) = delete;
  ~CWebPictures();  // Gives back the numbers that were taken, unless the files are kept.

  // The pictures of an export count from 1. These two answer the link to one in the page, and the
  // name of its file.
  std::u16string AddressOf(std::size_t picture);
  std::u16string FileOf(std::size_t picture);
  std::string WithNameOfPage(std::string_view jpeg) const;
  // The page and its pictures have been written. Those that it no longer shows are removed.
  void Keep();

 private:
  std::filesystem::path PathOf(std::size_t number) const;
  std::string CommentOfPage() const;
  void FindOwn();
  std::size_t NumberOf(std::size_t picture);
  std::size_t TakeNumber();

  const std::filesystem::path page_, folder_;
  const std::u16string address_;  // It is that of the folder, and ends with a slash.
  const bool isLocal_;
  std::vector<std::size_t> own_;      // The page's last export has left these numbers.
  std::vector<std::size_t> numbers_;  // Each stands at the index of its picture.
  std::vector<std::filesystem::path> made_;
  std::size_t next_ = 1;
};

}  // namespace ZRDefine
