// template_keys TEXT: prints that template as JSON with every key of its elements, also those that
// have their default. Each value is [type, value]. scripts/references makes a page of it.
#include <cstdio>

#include "define/Report/CZRReport.h"
#include "define/Template/CRPropertyEncoderJsonPure.h"
#include "define/Template/TemplateText.h"
#include "platform/text/encoding.h"

namespace {

// Loads a template from the command line and saves it through an encoder that wraps values as they
// are written. The overrides note a type in type_ and leave the writing to the base class.
// WriteName remembers where the value begins, and AfterValue puts the type before it and closes
// the bracket. main writes the template header first, then the report's properties, and prints the
// text.
class KeyLister final : public ZRDefine::CRPropertyEncoderJsonPure {
 public:
  bool WritesDefaults() const override { return true; }

  void WriteInteger(std::u16string_view name, std::int32_t value) override {
    type_ = u"integer";
    CRPropertyEncoderJsonPure::WriteInteger(name, value);
  }
  void WriteEnum(std::u16string_view name, ZRReuse::EnumNameTable names,
                 std::int32_t value) override {
    type_ = u"one of" + ListOf(names);
    // Writes the name instead of the number, so that the value matches one of those listed.
    WriteString(name, ZRReuse::FindNameById(names, value));
  }
  void WriteFlags(std::u16string_view name, ZRReuse::EnumNameTable names,
                  std::int32_t flags) override {
    type_ = u"set of" + ListOf(names);
    CRPropertyEncoderJsonPure::WriteFlags(name, names, flags);
  }

 private:
  static std::u16string ListOf(ZRReuse::EnumNameTable names) {
    std::u16string list;
    // Each name brings its own blank, so the callers' "one of" and "set of" end without one.
    for (const auto& [value, name] : names) list.append(u" ").append(name);
    return list;
  }

  void WriteName(std::u16string_view name) override {
    CRPropertyEncoderJsonPure::WriteName(name);
    valueStart_ = text_.size();
  }
  void AppendColor(OLE_COLOR value) override {
    type_ = u"colour";
    CRPropertyEncoderJsonPure::AppendColor(value);
  }
  void AppendBinary(std::string_view bytes) override {
    type_ = u"bytes";
    CRPropertyEncoderJsonPure::AppendBinary(bytes);
  }
  void AfterValue() override {
    // An integer 5 becomes ["integer",5]. The exchange empties type_, or a following string would
    // inherit the type.
    text_.insert(valueStart_, u"[\"" + std::exchange(type_, {}) + u"\",").append(u"]");
  }

  std::u16string type_;  // empty where JSON's own type says enough
  std::size_t valueStart_ = 0;
};

}  // namespace

int main(int count, char** arguments) {
  const auto report = ZRDefine::CZRReport::Create();
  // The count is tested first, so arguments[1] is read only if it was given.
  if (count != 2 || !report->LoadFromStr(platform::FromUtf8(arguments[1]))) return 1;
  KeyLister lister;
  ZRDefine::WriteTemplateHeader(lister);
  report->SaveProperties(lister);
  std::puts(platform::ToUtf8(lister.GetText()).c_str());
}
