// The base class of CZRReport that loads and saves whole templates: in files, on web servers, in
// memory and as texts. A function that fails tells the user why, and answers false or nothing.
// A template that breaks while it is read leaves the report cleared.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "platform/com/variant.h"

namespace ZRDefine {

class CZRReport;
struct TemplateForm;

class ReportFiles {
 public:
  platform::Text LatestLoadedFile;  // This is the path or web address of the last load or save.

  bool LoadFromFile(std::u16string_view location) { return LoadFromURL(location); }
  bool LoadFromURL(std::u16string_view location);
  // The text may be a template, or the Base64 form of one.
  bool LoadFromStr(std::u16string_view text);
  // The value may hold the bytes of any storage form, or the text of a template.
  bool LoadFromVariant(const VARIANT& value);
  bool LoadFromMemory(std::uint64_t address, std::int32_t size);

  bool SaveToFile(std::u16string_view location) { return SaveToURL(location); }
  bool SaveToURL(std::u16string_view location);
  std::u16string SaveToStr();
  platform::Variant SaveToVariant();
  bool SaveToMemory(std::uint64_t& address, std::int32_t& size);  // The caller frees the block.
  std::string SaveToBytes();  // This one is for the engine, and throws when it fails.

 protected:
  explicit ReportFiles(CZRReport& report) : report_(report) {}
  // A report can't be cleared or loaded while it is being loaded, nor during most of a run.
  void ThrowIfNotReplaceable() const;

 private:
  bool LoadFromBytes(std::string_view bytes);
  bool LoadFromText(std::u16string_view text, const TemplateForm& form);
  std::u16string SaveToText();
  bool DoSaveToFile(std::u16string_view path);

  CZRReport& report_;
  bool loading_ = false;
};

}  // namespace ZRDefine
