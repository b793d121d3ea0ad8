#include "define/Control/CZRRichTextBox.h"

#include "Reuse/Format/ColorTag.h"
#include "Reuse/Model/ScopedValue.h"
#include "Reuse/RichText/Rtf.h"
#include "define/Expression/CExpressionText.h"
#include "define/Report/CZRReport.h"
#include "define/Utility/HostMemory.h"
#include "define/Utility/LocatedBytes.h"
#include "platform/text/encoding.h"
#include "shells/IZRRichTextBox.h"

namespace ZRDefine {

using ZRReuse::CRichText;

// A text as it was read, with the expressions that stand in its plain characters.
class CZRRichTextBox::Source {
 public:
  Source(CZRReport& report, CRichText::Pointer text) : text_(std::move(text)), filled_(text_) {
    Expressions.Parse(report, text_->Content.Text);
  }

  CRichText::Pointer Filled() {
    std::vector<CRichText::Replacement> values;
    for (const auto& [start, end, expression] : Expressions.Pieces()) {
      if (text_->Content.ParagraphAt(start) != text_->Content.ParagraphAt(end)) continue;
      values.push_back(
          {start, end, std::u16string(ZRReuse::WithoutColorTag(expression->GetDisplayText()))});
    }
    if (values != values_) filled_ = text_->Replaced(values_ = std::move(values));
    return filled_;
  }

  CExpressionText Expressions;

 private:
  const CRichText::Pointer text_;
  std::vector<CRichText::Replacement> values_;
  CRichText::Pointer filled_;
};

const PropertyTable<CZRRichTextBox>& CZRRichTextBox::Properties() {
  static const PropertyTable<CZRRichTextBox> table{
      Include(CZRControl::Properties()),
      Property(u"CanGrow", &CZRRichTextBox::CanGrow),
      Property(u"CanShrink", &CZRRichTextBox::CanShrink),
      StringProperty(u"DataField", &CZRRichTextBox::DataField),
      TextProperty(u"RTF", &CZRRichTextBox::RTF),
  };
  return table;
}

platform::ComPtr<CZRRichTextBox> CZRRichTextBox::Create(ControlOwner& owner) {
  return platform::MakeObject<CZRRichTextBox>(owner);
}

// Nothing but a missing argument is the host's fault; the user sees why a file gave no text.
HRESULT CZRRichTextBox::LoadFromFile(std::u16string_view location) {
  if (!location.data()) return E_INVALIDARG;
  const auto bytes = ReadLocatedBytes(location);
  RTF = bytes.empty() ? platform::Text() : platform::FromBytes(bytes, platform::AnsiCodePage());
  return S_OK;
}

HRESULT CZRRichTextBox::LoadFromMemory(std::uint64_t address, std::int32_t size) {
  const auto bytes = BytesAt(address, size);
  if (bytes.empty()) return E_INVALIDARG;
  RTF = platform::FromBytes(bytes, platform::AnsiCodePage());
  return S_OK;
}

// --- the text of a record
// --------------------------------------------------------------------------

void CZRRichTextBox::Prepare(CZRReport& report) {
  field_ = report.FieldByName(DataField);
  source_ = field_ ? nullptr
                   : std::make_shared<Source>(report, ZRReuse::ReadRtf(RTF, *Font->UsingFont()));
}

void CZRRichTextBox::CollectSummaries(SummaryCollector& collector) {
  PrepareIfChanged();
  if (source_ && !field_) source_->Expressions.CollectSummaries(collector);
}

// A binary field holds bytes or UTF-16, whose second byte is 0 in RTF.
void CZRRichTextBox::ReadField(CZRReport& report) {
  constexpr std::size_t kFewestBytes = 9;
  const bool isBinary = field_->FieldType() == zrftBinary;
  const platform::Text text =
      isBinary || field_->IsNull() ? platform::Text() : field_->DisplayText();
  const auto raw = isBinary ? field_->Bytes() : std::as_bytes(std::span(text.view()));
  const std::string_view bytes(reinterpret_cast<const char*>(raw.data()),
                               isBinary && raw.size() < kFewestBytes ? 0 : raw.size());
  if (source_ && bytes == fieldBytes_) return;
  fieldBytes_ = bytes;
  const platform::Font& font = *Font->UsingFont();
  const std::u16string_view units(reinterpret_cast<const char16_t*>(fieldBytes_.data()),
                                  fieldBytes_.size() / 2);
  const bool isNarrow =
      isBinary && !bytes.empty() && bytes[1] != 0 && !bytes.starts_with("\xFF\xFE");
  source_ = std::make_shared<Source>(
      report, isNarrow ? ZRReuse::ReadRtf(bytes, font) : ZRReuse::ReadRtf(units, font));
}

CRichText::Pointer CZRRichTextBox::CurrentText() {
  PrepareIfChanged();
  auto* const report = OwnerReport();
  if (!report) return CRichText::Create({});
  const ZRReuse::ScopedValue evaluating(evaluating_, true);
  if (field_) ReadField(*report);
  const auto source = source_;  // a handler on the way may move to another record
  return source ? source->Filled() : CRichText::Create({});
}

platform::Text CZRRichTextBox::_FetchExportText() {
  std::u16string text = CurrentText()->PlainText();
  return text.empty() ? platform::Text() : std::move(text);
}

void CZRRichTextBox::DrawContent(ZRReuse::CDrawDevice& device, const Rect& content) {
  device.DrawRichText(*CurrentText(), content, 0, -1);
}

}  // namespace ZRDefine
