/*
 * Builds a PDF document out of libharu's objects and saves it to memory. Entries are kept as ready
 * text in entries_, and libharu fetches them through WriteEntries when the file is written. Stream
 * bytes are deflated if the document is compressed, counted against the size limit and copied into
 * libharu's buffers. libharu keeps its errors in the document, where ThrowIfFailed finds them and
 * turns them into exceptions. Passwords come before permissions, and Save comes last, once pages,
 * outlines and information are in place.
 */
#include "Export/PDFHaruWrite/CPDFDocument.h"

#include <hpdf.h>
#include <hpdf_doc.h>
#include <hpdf_encryptdict.h>
#include <hpdf_info.h>

#include <cmath>
#include <cstring>

#include "Export/PDFHaruWrite/CZRHaruPDFException.h"
#include "Export/PDFHaruWrite/PdfNumbers.h"
#include "Reuse/Files/CMemoryStream.h"
#include "Reuse/Text/HexDigits.h"
#include "platform/text/calendar.h"
#include "platform/text/locale.h"
#include "user_texts.h"

namespace ZRExport {
namespace {

// Pages are short texts that repeat much: more effort makes them hardly smaller.
constexpr int kDeflateLevel = 4;
// The leading blank separates this from the entries before it. Nothing here turns on libharu's own
// compression, so bytes that are already deflated must name their filter themselves.
constexpr char kPacked[] = " /Filter /FlateDecode";

// Viewers find a page faster in a tree, and libharu's lists end at 32,767.
constexpr HPDF_UINT kPagesPerBranch = 500;

// The sides of a page of PDF lie between these lengths, which are points.
constexpr double kShortestSide = 3, kLongestSide = 14400;

// Rounds to tenths of a millimetre: 72 points are 254 tenths, and 3 points give 10.58, so 11
// tenths or 1.1.
std::u16string Millimetres(double points) {
  return platform::TextOfDouble(std::round(points * 254 / 72) / 10);
}

// libharu calls this while it writes a dictionary, so the text stands beside entries that were
// added with HPDF_Dict_Add. The attr must point to a string, as SetEntries sees to.
HPDF_STATUS WriteEntries(HPDF_Dict object, HPDF_Stream stream) {
  const auto& entries = *static_cast<const std::string*>(object->attr);
  return HPDF_Stream_Write(stream, reinterpret_cast<const HPDF_BYTE*>(entries.data()),
                           static_cast<HPDF_UINT>(entries.size()));
}

// Texts lie in libharu's strings as UTF-16 with the high byte first.
HPDF_ByteType ByteTypeOfUtf16(HPDF_Encoder, HPDF_ParseText_Rec* state) {
  // Even positions hold the high byte. libharu joins it with the low byte after it into one code
  // before it asks for the Unicode value.
  return state->index++ % 2 == 0 ? HPDF_BYTE_TYPE_LEAD : HPDF_BYTE_TYPE_TRIAL;
}

// The code that libharu joins from two bytes is the UTF-16 unit already, so it is answered
// unchanged. The record is static because strings point to it until the document is saved.
HPDF_Encoder Utf16Encoder() {
  static HPDF_Encoder_Rec encoder = [] {
    HPDF_Encoder_Rec utf16{};
    utf16.byte_type_fn = ByteTypeOfUtf16;
    utf16.to_unicode_fn = [](HPDF_Encoder, HPDF_UINT16 code) -> HPDF_UNICODE { return code; };
    return utf16;
  }();
  return &encoder;
}

HPDF_Date Now() {
  const auto now = platform::CalendarOfDate(platform::CurrentDate());
  // The offset is in minutes, with the sign kept apart: -210 becomes '-', 3 hours and 30 minutes.
  const auto ahead = static_cast<int>(platform::OffsetOfLocalTime(std::time(nullptr)) / 60);
  const char sign = ahead < 0 ? '-' : '+';
  const int hours = std::abs(ahead) / 60, minutes = std::abs(ahead) % 60;
  return {now.year, now.month, now.day, now.hour, now.minute, now.second, sign, hours, minutes};
}

// libharu keeps a stream in buffers of 4 KB, and a page seldom fills its last one. This gives a
// stream that is still empty one buffer of its size; the position at the buffer's end asks for a
// new one.
void FitBuffer(HPDF_Stream stream, std::size_t size) {
  // The buffers of a stream share one size, so it may change only while there are none.
  auto& buffers = *static_cast<HPDF_MemStreamAttr>(stream->attr);
  if (stream->size == 0 && size > 0) buffers.buf_siz = buffers.w_pos = static_cast<HPDF_UINT>(size);
}

// A failed write is reported as libharu's own memory error, which Save then finds through
// ThrowIfFailed.
HPDF_STATUS AppendToStream(HPDF_Stream stream, const HPDF_BYTE* bytes, HPDF_UINT size) {
  if (static_cast<zrcore::CMemoryStream*>(stream->attr)->Write(bytes, size) == 0) return HPDF_OK;
  return HPDF_SetError(stream->error, HPDF_FAILD_TO_ALLOC_MEM, 0);
}

}  // namespace

std::string Reference(PdfObject object) {
  // The upper bits of the number hold libharu's flags. An object gets its number when it enters
  // the cross-reference table, so it must be there before anything refers to it.
  return std::to_string(object->header.obj_id & 0x00FFFFFF) + " 0 R";
}

std::string PdfName(std::string_view bytes) {
  std::string name = "/";
  // The limit counts bytes before they are escaped. "A B" becomes "/A#20B".
  for (const char c : bytes.substr(0, HPDF_LIMIT_MAX_NAME_LEN)) {
    // Bytes from 0x80 on are escaped whether char has a sign or not. The first test also keeps a
    // zero byte from strchr, which would find it at the end of the list.
    const bool isRegular = c > ' ' && c < 0x7F && !std::strchr("#/()<>[]{}%", c);
    name += isRegular ? std::string(1, c) : '#' + ZRReuse::ByteToHexDigits(c);
  }
  return name;
}

void CPDFDocument::Free::operator()(_HPDF_Doc_Rec* document) const { HPDF_Free(document); }

CPDFDocument::CPDFDocument(bool compressed, std::size_t mostBytes)
    : document_(HPDF_New(nullptr, nullptr)), mostBytes_(mostBytes) {
  if (!document_) throw ZRReuse::CZRException(TextId::OutOfMemory);
  if (compressed) deflater_.emplace(kDeflateLevel);
  // Soft masks, which carry the opacity of pictures, came with PDF 1.4.
  document_->pdf_version = HPDF_VER_14;
  // libharu accepts this only before the first page is added.
  HPDF_SetPagesConfiguration(document_.get(), kPagesPerBranch);
  HPDF_SetInfoDateAttr(document_.get(), HPDF_INFO_CREATION_DATE, Now());
  ThrowIfFailed();
}

// An error stays until it is reset, so one check can serve several calls. It must come before a
// result is dereferenced, because a failed call may have answered null.
void CPDFDocument::ThrowIfFailed() const {
  const auto& error = document_->error;
  if (error.error_no == HPDF_FAILD_TO_ALLOC_MEM) throw ZRReuse::CZRException(TextId::OutOfMemory);
  if (error.error_no) throw CZRHaruPDFException(error.error_no, error.detail_no);
}

void CPDFDocument::CountStream(std::size_t size) {
  // Bytes count as they are stored, so after deflating. Exactly mostBytes_ is still allowed; Save
  // also sizes its buffer by this sum.
  streamBytes_ += size;
  if (streamBytes_ > mostBytes_) throw ZRReuse::CZRException(TextId::PdfTooLarge);
}

// --- objects -------------------------------------------------------------------------------

PdfObject CPDFDocument::AddObject(std::string entries) {
  const PdfObject object = HPDF_Dict_New(document_->mmgr);
  HPDF_Xref_Add(document_->xref, object);
  ThrowIfFailed();
  if (!entries.empty()) SetEntries(object, std::move(entries));
  return object;
}

void CPDFDocument::SetEntries(PdfObject object, std::string entries) {
  // A deque doesn't move its elements when it grows at the end, so the pointer stays good. Pages
  // must not come here, for libharu keeps its own data in their attr.
  object->attr = &entries_.emplace_back(std::move(entries));
  object->write_fn = WriteEntries;
}

PdfObject CPDFDocument::AddStream(std::string_view bytes, std::string entries) {
  const PdfObject stream = HPDF_DictStream_New(document_->mmgr, document_->xref);
  ThrowIfFailed();
  WriteBytes(stream, bytes, std::move(entries));
  return stream;
}

PdfObject CPDFDocument::AddPackedStream(std::string_view bytes, std::string entries) {
  const PdfObject stream = HPDF_DictStream_New(document_->mmgr, document_->xref);
  ThrowIfFailed();
  // The filter is named even if the document is not compressed, because these bytes arrive
  // deflated.
  WriteAsIs(stream, bytes, std::move(entries) + kPacked);
  return stream;
}

void CPDFDocument::WriteBytes(PdfObject stream, std::string_view bytes, std::string entries) {
  if (!deflater_) return WriteAsIs(stream, bytes, std::move(entries));
  WriteAsIs(stream, deflater_->Deflate(bytes), std::move(entries) + kPacked);
}

void CPDFDocument::WriteAsIs(PdfObject stream, std::string_view bytes, std::string entries) {
  if (!entries.empty()) SetEntries(stream, std::move(entries));
  // Counting first means that bytes over the limit are not copied. The buffer must be fitted
  // before the write, which allocates it.
  CountStream(bytes.size());
  FitBuffer(stream->stream, bytes.size());
  HPDF_Stream_Write(stream->stream, reinterpret_cast<const HPDF_BYTE*>(bytes.data()),
                    static_cast<HPDF_UINT>(bytes.size()));
  ThrowIfFailed();
}

PdfObject CPDFDocument::AddJpeg(std::string_view file) {
  const PdfObject image =
      HPDF_LoadJpegImageFromMem(document_.get(), reinterpret_cast<const HPDF_BYTE*>(file.data()),
                                static_cast<HPDF_UINT>(file.size()));
  // A file that libharu refuses leaves an error behind. It is reset so that the document stays
  // usable and the caller can store the picture another way.
  image ? CountStream(file.size()) : HPDF_ResetError(document_.get());
  return image;
}

void CPDFDocument::SetCharacterCollection(PdfObject object, const char* ordering, int supplement) {
  const HPDF_MMgr memory = document_->mmgr;
  // The collection gets no number of its own, so it is written inside the object.
  const PdfObject collection = HPDF_Dict_New(memory);
  HPDF_Dict_Add(object, "CIDSystemInfo", collection);
  HPDF_Dict_Add(collection, "Registry", HPDF_String_New(memory, "Adobe", nullptr));
  HPDF_Dict_Add(collection, "Ordering", HPDF_String_New(memory, ordering, nullptr));
  HPDF_Dict_AddNumber(collection, "Supplement", supplement);
  ThrowIfFailed();
}

void CPDFDocument::SetText(PdfObject object, const char* key, std::u16string_view text) {
  text = text.substr(0, HPDF_LIMIT_MAX_STRING_LEN / 2);
  // libharu measures a value up to its first zero byte, but Latin letters have a zero high byte in
  // UTF-16. Blanks therefore reserve two bytes for each unit, and the real bytes replace them
  // afterwards.
  const std::string room(text.size() * 2, ' ');
  const HPDF_String value = HPDF_String_New(document_->mmgr, room.c_str(), Utf16Encoder());
  ThrowIfFailed();
  HPDF_BYTE* byte = value->value;
  for (const char16_t unit : text) {
    *byte++ = static_cast<HPDF_BYTE>(unit >> 8);
    *byte++ = static_cast<HPDF_BYTE>(unit);
  }
  HPDF_Dict_Add(object, key, value);
}

// --- pages ---------------------------------------------------------------------------------

PdfObject CPDFDocument::AddPage(double width, double height) {
  // Both limits are allowed. A side that is not a number fails the comparisons and is refused too.
  const auto isPossible = [](double side) { return side >= kShortestSide && side <= kLongestSide; };
  if (!isPossible(width) || !isPossible(height)) {
    throw ZRReuse::CZRException(TextId::WrongPdfPageSize,
                                {Millimetres(width), Millimetres(height)});
  }
  const HPDF_Page page = HPDF_AddPage(document_.get());
  ThrowIfFailed();
  HPDF_Page_SetWidth(page, static_cast<HPDF_REAL>(width));
  HPDF_Page_SetHeight(page, static_cast<HPDF_REAL>(height));
  ThrowIfFailed();
  return page;
}

void CPDFDocument::SetContent(PdfObject page, std::string_view content,
                              const std::string& resources) {
  WriteBytes(static_cast<HPDF_PageAttr>(page->attr)->contents, content, {});
  // The whole text is the key, and a new key starts with null. Later pages with the same text only
  // refer to the object made for the first.
  PdfObject& shared = resources_[resources];
  if (!shared) shared = AddObject(resources);
  HPDF_Dict_Add(page, "Resources", shared);
  ThrowIfFailed();
}

PdfObject CPDFDocument::AddOutline(PdfObject parent, std::u16string_view title, std::int32_t page,
                                   double top) {
  const HPDF_Page target = HPDF_GetPageByIndex(document_.get(), static_cast<HPDF_UINT>(page - 1));
  ThrowIfFailed();
  // The empty title only satisfies libharu; SetText replaces it under the same key.
  const PdfObject outline = HPDF_CreateOutline(document_.get(), parent, "", nullptr);
  ThrowIfFailed();
  SetText(outline, "Title", title);
  std::string destination = "/Dest [" + Reference(target) + " /XYZ 0 ";
  // PDF measures upwards from the bottom of the page: 100 points below the top of a page 842 high
  // is 742. The zero after it leaves the reader's zoom as it is.
  AppendNumber(destination, HPDF_Page_GetHeight(target) - top);
  SetEntries(outline, destination + "0]");
  HPDF_SetPageMode(document_.get(), HPDF_PAGE_MODE_USE_OUTLINE);
  return outline;
}

// --- the whole document --------------------------------------------------------------------

void CPDFDocument::SetInformation(const char* key, std::u16string_view text) {
  SetText(document_->info, key, text);
}

void CPDFDocument::SetPasswords(const std::string& owner, const std::string& user) {
  constexpr HPDF_UINT kKeyBytes = 16;  // Keys of the library's usual 5 bytes can be tried out.
  // This creates the encryption dictionary that the next call needs. libharu refuses an empty
  // owner password and one that equals the user's.
  HPDF_SetPassword(document_.get(), owner.c_str(), user.c_str());
  HPDF_SetEncryptionMode(document_.get(), HPDF_ENCRYPT_R3, kKeyBytes);
  ThrowIfFailed();
}

void CPDFDocument::ClearPermissions(std::uint32_t bits) {
  // Bits that are not named keep their value. libharu derives the key from them when it saves, so
  // changes count until then.
  HPDF_EncryptDict_GetAttr(document_->encrypt_dict)->permission &= ~bits;
}

_HPDF_Encoder_Rec* CPDFDocument::GetEncoder(const char* name, EncodingRegistration registration) {
  // Registering an encoding twice is an error in libharu, so it is looked up first.
  if (!HPDF_Doc_FindEncoder(document_.get(), name)) registration(document_.get());
  const HPDF_Encoder encoder = HPDF_GetEncoder(document_.get(), name);
  ThrowIfFailed();
  return encoder;
}

void CPDFDocument::Save(ZRReuse::CTaskMemBuffer& output) {
  zrcore::CMemoryStream file;
  // A quarter more leaves room for objects and the cross-reference table: 4 MB of streams reserve
  // 5 MB.
  file.SetCapacity(streamBytes_ + streamBytes_ / 4);
  // libharu saves into a stream that it finds here, and makes one of its own only if there is
  // none.
  document_->stream = HPDF_CallbackWriter_New(document_->mmgr, AppendToStream, &file);
  HPDF_SaveToStream(document_.get());
  ThrowIfFailed();
  // The running count covers streams alone, so the rest of the file can still pass the limit.
  if (file.Size() > mostBytes_) throw ZRReuse::CZRException(TextId::PdfTooLarge);
  std::size_t size = 0;
  // Detach fills in the size, so it must be finished before Attach reads it.
  platform::TaskMemory block = file.Detach(size);
  output.Attach(std::move(block), size);
}

}  // namespace ZRExport
