// A PDF document in the making. libharu keeps its objects until they are saved.
//
// Whoever adds an object gives its entries as they stand in the file. Texts among them are the
// exception: they are encrypted with the document, so they have functions of their own.
//
// What libharu can't do is thrown as CZRHaruPDFException; the document is of no use then.
#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>

#include "Reuse/Files/CTaskMemBuffer.h"
#include "platform/compression/deflater.h"

struct _HPDF_Dict_Rec;
struct _HPDF_Doc_Rec;
struct _HPDF_Encoder_Rec;

namespace ZRExport {

using PdfObject = _HPDF_Dict_Rec*;

// Answers the words by which other objects refer to this one, such as "12 0 R".
std::string Reference(PdfObject object);
// Answers "/" and the bytes, escaped. A name takes at most 127 of them.
std::string PdfName(std::string_view bytes);

class CPDFDocument {
 public:
  // libharu writes places in the file as numbers of 32 bits with a sign, so a longer one would be
  // damaged. Whoever adds too much gets an exception.
  static constexpr std::size_t kMostBytes = INT32_MAX;

  explicit CPDFDocument(bool compressed, std::size_t mostBytes = kMostBytes);

  PdfObject AddObject(std::string entries = {});
  PdfObject AddStream(std::string_view bytes, std::string entries = {});
  // The bytes are in zlib's form already.
  PdfObject AddPackedStream(std::string_view bytes, std::string entries);
  // Answers null when libharu does not understand the file.
  PdfObject AddJpeg(std::string_view file);
  // The object has no entries yet.
  void SetEntries(PdfObject object, std::string entries);
  void SetCharacterCollection(PdfObject object, const char* ordering, int supplement);

  // The size is in points.
  PdfObject AddPage(double width, double height);
  void SetContent(PdfObject page, std::string_view content, const std::string& resources);

  // Adds a bookmark that leads to the page, which counts from 1, and there to a place so many
  // points below its top. Without a parent it stands at the top level.
  PdfObject AddOutline(PdfObject parent, std::u16string_view title, std::int32_t page, double top);

  void SetInformation(const char* key, std::u16string_view text);
  void SetPasswords(const std::string& owner, const std::string& user);
  // The passwords must be set first.
  void ClearPermissions(std::uint32_t bits);

  // Answers one of libharu's encodings for Chinese, Japanese and Korean, which it registers at the
  // first need.
  using EncodingRegistration = unsigned long (*)(_HPDF_Doc_Rec*);
  _HPDF_Encoder_Rec* GetEncoder(const char* name, EncodingRegistration registration);

  void Save(ZRReuse::CTaskMemBuffer& output);

 private:
  struct Free {
    void operator()(_HPDF_Doc_Rec* document) const;
  };

  void ThrowIfFailed() const;
  void CountStream(std::size_t size);
  void SetText(PdfObject object, const char* key, std::u16string_view text);
  void WriteBytes(PdfObject stream, std::string_view bytes, std::string entries);
  void WriteAsIs(PdfObject stream, std::string_view bytes, std::string entries);

  std::deque<std::string> entries_;  // The objects point to these.
  std::unique_ptr<_HPDF_Doc_Rec, Free> document_;
  std::unordered_map<std::string, PdfObject> resources_;  // Pages with equal ones share them.
  std::optional<platform::Deflater> deflater_;
  const std::size_t mostBytes_;
  std::size_t streamBytes_ = 0;  // The file will be a little larger than all its streams.
};

}  // namespace ZRExport
