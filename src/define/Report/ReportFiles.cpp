/*
 * Loads a report's template from text, bytes, memory, a VARIANT or a location, and saves it to the
 * same kinds of places. Loading ends in LoadFromText, which empties the report, fills it and
 * resets it on failure; input in bytes passes through LoadFromBytes first, which finds out its
 * storage format and encoding. Saving starts from SaveToText, and TemplateToBytes then applies the
 * format and encoding kept in the report. Try shows what most of these functions throw and makes
 * it a false or empty answer, while the two for locations show messages that name the place.
 */
#include "define/Report/ReportFiles.h"

#include "Reuse/Files/WholeFile.h"
#include "Reuse/Model/ScopedValue.h"
#include "Reuse/Text/AppendInteger.h"
#include "Reuse/ZRDataSource/DataLocation.h"
#include "Reuse/ZRDataSource/HttpTransfer.h"
#include "define/Report/CZRReport.h"
#include "define/Report/ReportFailure.h"
#include "define/Template/TemplateStorage.h"
#include "define/Template/TemplateText.h"
#include "define/Utility/HostMemory.h"
#include "platform/text/locale.h"
#include "user_texts.h"

namespace ZRDefine {

namespace {

using ZRReuse::CZRException;

// Answers what the body answers. When the body throws, the user sees why and the answer is false.
template <class Body>
bool Try(TextId unknownError, const char* function, Body body) {
  // It stays false if the body throws, since the assignment below is then never reached.
  bool answer = false;
  TryAndShow(unknownError, {"define\\Report", function, __LINE__}, [&] { answer = body(); });
  return answer;
}

std::u16string PlaceInMessage(const BrokenLine& line) {
  std::u16string number;
  ZRReuse::AppendInteger(number, line.number);
  return ZRReuse::GetLangString(TextId::ErrorInLine, {number, line.beginning});
}

bool IsBatchFile(std::u16string_view path) {
  // There must be a name before the extension: a path of just .bat has 4 characters and answers
  // false, while a.bat has 5 and answers true.
  return path.size() > 4 && platform::SameName(path.substr(path.size() - 4), u".bat");
}

}  // namespace

// --- loading ---------------------------------------------------------------------------------

// While the user reads a message about the template that is being loaded, the host goes on and may
// call this report.
void ReportFiles::ThrowIfNotReplaceable() const {
  // LoadFromText sets loading_ while it parses. A second load that comes through LoadFromBytes
  // meanwhile throws here, before it could empty the report that is being filled.
  if (loading_ || !report_.IsReplaceable()) throw CZRException(TextId::NoTemplateWhileRunning);
}

bool ReportFiles::LoadFromText(std::u16string_view text, const TemplateForm& form) {
  report_.Clear();
  std::optional<BrokenLine> broken;
  try {
    // The flag covers only the parsing. It falls as the try block is left, before the report is
    // reset and before a message about a broken line is shown.
    const ZRReuse::ScopedValue loading(loading_, true);
    broken = LoadTemplateText(report_, text);
  } catch (const CZRException&) {
    // A failed load leaves a reset report and not half of a template.
    report_.Reset();
    throw;
  } catch (...) {
    report_.Reset();
    // Other exceptions are wrapped, so that LoadFromURL, which takes its text only from a
    // CZRException, can still tell the user the cause.
    throw CZRException(ZRReuse::TextWithCause(ZRReuse::GetLangString(TextId::UnknownError)));
  }
  if (broken) report_.Reset();
  // Format and encoding are set after Clear and Reset, so that neither can undo them, and also for
  // a broken text.
  report_.StorageFormat = form.StorageFormat;
  report_.TextEncode = form.TextEncode;
  if (broken) {
    // A broken line is shown here and answered with false. It isn't thrown, so Try and LoadFromURL
    // add no second message.
    ReportErrorWithText(TextId::TemplateNotReadable, text, PlaceInMessage(*broken));
    return false;
  }
  // Keeps the kind of document that was read, so that SaveToText writes the same kind again.
  report_.DocType = DocTypeOf(text);
  return true;
}

bool ReportFiles::LoadFromBytes(std::string_view bytes) {
  ThrowIfNotReplaceable();
  TemplateForm form;
  std::u16string text;
  try {
    text = TemplateFromBytes(bytes, form);
  } catch (...) {
    // The raw bytes are at hand only here, so this is where they are offered for saving. The
    // exception still goes on, to end the load.
    ReportTemplateLoadFailure(TextId::TemplateNotReadable, bytes);
    throw;
  }
  return LoadFromText(text, form);
}

bool ReportFiles::LoadFromURL(std::u16string_view location) {
  const auto place = ZRReuse::ResolveDataURL(location);
  if (!place) return false;
  std::u16string error;
  try {
    report_.SetProgressText(TextId::FetchingServerTemplate);
    const auto bytes = place->isLocal
                           ? ZRReuse::ReadFileOrThrow(place->address)
                           : ZRReuse::HTTPSend(place->address, place->MethodOr("GET")).body;
    // The progress ends before the load, which may show messages of its own. The call behind the
    // handlers is for a fetch that has thrown.
    report_.EndProgress();
    // False means that the user has already been told of a broken line, so the message below is
    // skipped.
    if (!LoadFromBytes(bytes)) return false;
    LatestLoadedFile = place->address;
    return true;
  } catch (const CZRException& exception) {
    error = exception.Text();
  } catch (...) {
  }
  report_.EndProgress();
  ZRReuse::ShowTemplateLoadFailMessage(place->address, place->isLocal, error);
  return false;
}

bool ReportFiles::LoadFromStr(std::u16string_view text) {
  // A view without data answers false with no message, whereas an empty text that has a pointer
  // goes on and is tried as a template.
  if (!text.data()) return false;
  return Try(TextId::TemplateNotLoaded, "LoadFromStr",
             [&] { return LoadFromBytes(BytesOfText(text)); });
}

bool ReportFiles::LoadFromVariant(const VARIANT& value) {
  return Try(TextId::TemplateNotLoaded, "LoadFromVariant", [&] {
    const VARIANT direct = platform::Dereferenced(value);
    if (const auto bytes = platform::BytesOf(direct)) return LoadFromBytes(*bytes);
    if (direct.vt != VT_BSTR) throw CZRException(TextId::TemplateNotReadable);
    // A string is cut at its first null character, so ab, null, cd loads as ab. Without a null,
    // find answers npos and substr takes the whole text.
    const auto text = platform::ViewOf(direct.bstr);
    // A string says nothing about how templates are stored, so the report keeps its present format
    // and encoding. They are copied into the form before LoadFromText clears the report.
    return LoadFromText(text.substr(0, text.find(u'\0')),
                        {report_.StorageFormat, report_.TextEncode});
  });
}

bool ReportFiles::LoadFromMemory(std::uint64_t address, std::int32_t size) {
  return Try(TextId::TemplateNotLoaded, "LoadFromMemory",
             [&] { return LoadFromBytes(BytesAt(address, size)); });
}

// --- saving ----------------------------------------------------------------------------------

std::u16string ReportFiles::SaveToText() {
  // Compact JSON is only read, never written back. The change stays in the report, so later saves
  // use plain JSON too.
  if (report_.DocType == zrdtCompactJSON) report_.DocType = zrdtJSON;
  return SaveTemplateText(report_, report_.DocType);
}

std::string ReportFiles::SaveToBytes() {
  return TemplateToBytes(SaveToText(), {report_.StorageFormat, report_.TextEncode});
}

bool ReportFiles::DoSaveToFile(std::u16string_view path) {
  return Try(TextId::TemplateNotSaved, "DoSaveToFile", [&] {
    // The exception is thrown before the template is made or a file is touched, and Try shows it
    // to the user.
    if (IsBatchFile(path)) throw CZRException(TextId::FileNotOpenedForWriting, {path});
    ZRReuse::WriteFileOrThrow(path, SaveToBytes());
    return true;
  });
}

bool ReportFiles::SaveToURL(std::u16string_view location) {
  const auto place = ZRReuse::ResolveDataURL(location);
  if (!place) return false;
  if (place->isLocal) {
    if (!DoSaveToFile(place->address)) return false;
  } else {
    const auto bytes = SaveToVariant();
    // SaveToVariant has already shown why it failed, and its empty result is the only sign of that
    // here.
    if (bytes.vt == VT_EMPTY) return false;
    try {
      ZRReuse::HTTPSend(place->address, place->MethodOr("POST"), platform::BytesOf(bytes));
    } catch (const CZRException& exception) {
      ZRReuse::ShowTemplateSaveFailMessage(place->address, false, exception.Text());
      return false;
    }
  }
  // Set only after success, so a failed save leaves the earlier location in place.
  LatestLoadedFile = place->address;
  return true;
}

std::u16string ReportFiles::SaveToStr() {
  std::u16string text;
  Try(TextId::TemplateNotSaved, "SaveToStr", [&] {
    if (report_.StorageFormat == zrsfText) {
      text = SaveToText();
    } else {
      // A string can't hold arbitrary bytes, so binary formats are returned as Base64, whatever
      // the report's own format is. Base64 is plain ASCII, which is why each byte can be widened
      // to one character. The report's StorageFormat isn't changed.
      const auto bytes = TemplateToBytes(SaveToText(), {zrsfBinBase64, report_.TextEncode});
      text.assign(bytes.begin(), bytes.end());
    }
    return true;
  });
  return text;
}

platform::Variant ReportFiles::SaveToVariant() {
  platform::Variant result;
  Try(TextId::TemplateNotSaved, "SaveToVariant", [&] {
    const auto bytes = SaveToBytes();
    result = platform::Variant::Bytes(bytes.data(), bytes.size());
    return true;
  });
  return result;
}

bool ReportFiles::SaveToMemory(std::uint64_t& address, std::int32_t& size) {
  return Try(TextId::TemplateNotSaved, "SaveToMemory", [&] {
    // SaveToBytes runs before GiveBytes is entered, so if the template can't be made, address and
    // size keep their values.
    GiveBytes(SaveToBytes(), address, size);
    return true;
  });
}

}  // namespace ZRDefine
