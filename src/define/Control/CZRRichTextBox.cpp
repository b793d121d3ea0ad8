/*
 * Reads RTF from a property or a field, puts the values of its expressions in the place of their
 * marks, and draws or exports the result. A Source is one parsed text, and Read replaces it only
 * when the bytes have changed. CurrentText runs the whole path: it prepares the box, reads the
 * bound field, and has the source filled. TakeText goes the other way and makes this box's RTF
 * from the expressions of a designed one.
 */
#include "define/Control/CZRRichTextBox.h"

#include "Reuse/Format/ColorTag.h"
#include "Reuse/Model/ScopedValue.h"
#include "Reuse/RichText/Rtf.h"
#include "define/CrossTab/PlacedCollector.h"
#include "define/Grid/LateSummaries.h"
#include "define/Report/CZRReport.h"
#include "define/Utility/HostMemory.h"
#include "define/Utility/LocatedBytes.h"
#include "platform/text/encoding.h"
#include "shells/IZRRichTextBox.h"

namespace ZRDefine {

using ZRReuse::CRichText;

// A source is a text as it was read, with the expressions that stand in its plain characters.
class CZRRichTextBox::Source {
 public:
  // With no values yet, the filled text is the text itself, so a text without expressions needs no
  // copy.
  explicit Source(CRichText::Pointer text) : text_(std::move(text)), filled_(text_) {}

  void ParseDesigned(CZRReport& report) {
    // A long text may have the opening mark by chance, which must not hide the next expression.
    constexpr std::size_t kLongestExpression = 131;
    Expressions.Parse(report, text_->Content.Text, kLongestExpression);
  }
  void ParseMade(CZRReport& report, const std::u16string& withoutValues) {
    // The origin has to be set before the parsing. It pairs the made text with the form that lacks
    // the values.
    Expressions.SetOrigin({text_->Content.Text, withoutValues});
    Expressions.Parse(report, text_->Content.Text);
  }

  // Gives the text with the values of its expressions.
  CRichText::Pointer Filled() {
    std::vector<CRichText::Replacement> values;
    for (const auto& piece : Expressions.Pieces()) {
      // Such a piece is left out, so its marks stay in the text as they are.
      if (!IsInParagraph(piece)) continue;
      const auto value = piece.expression->GetDisplayText();
      values.push_back({piece.start, piece.end, std::u16string(ZRReuse::WithoutColorTag(value))});
    }
    // The replacements go into text_ and not into filled_, because their positions count in the
    // unfilled text. Equal values keep the object from the last call, as CurrentText promises.
    if (values != values_) filled_ = text_->Replaced(values_ = std::move(values));
    return filled_;
  }

  struct Made {
    std::string rtf;
    std::u16string withoutValues;
  };
  Made With(const CExpressionText::Writer& write) const {
    std::vector<CRichText::Replacement> texts;
    auto made = Expressions.With([&](const CExpressionText::Piece& piece) {
      auto written = write(piece);
      // The texts are noted on the way, so that the RTF gets the same words as the plain text that
      // Expressions.With puts together.
      if (IsInParagraph(piece)) texts.push_back({piece.start, piece.end, written.text});
      return written;
    });
    const CRichText::Pointer text = text_->Replaced(texts);
    return {ZRReuse::WriteRtf(text->Content, 0, text->Content.Text.size()).Bytes,
            std::move(made.withoutValues)};
  }

  CExpressionText Expressions;
  // It is kept with the source so that repeated calls give the same object.
  const CRichText::Pointer Empty = CRichText::Create({});

 private:
  // Marks in two paragraphs make no expression.
  bool IsInParagraph(const CExpressionText::Piece& piece) const {
    return text_->Content.ParagraphAt(piece.start) == text_->Content.ParagraphAt(piece.end);
  }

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
      // The font counts where the text names none. Other readers would refuse the whole template.
      ReadOnly(NestedObject(u"Font", &CZRRichTextBox::Font)),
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
  // Without bytes the old RTF is cleared, and the call still succeeds.
  RTF = bytes.empty() ? platform::Text() : platform::FromBytes(bytes, platform::AnsiCodePage());
  return S_OK;
}

HRESULT CZRRichTextBox::LoadFromMemory(std::uint64_t address, std::int32_t size) {
  const auto bytes = BytesAt(address, size);
  // Here missing bytes are an error, and the RTF stays as it was.
  if (bytes.empty()) return E_INVALIDARG;
  RTF = platform::FromBytes(bytes, platform::AnsiCodePage());
  return S_OK;
}

// --- the text of a record --------------------------------------------------------------------

template <class Units>
static std::string_view BytesOf(const Units& units) {
  // The view owns nothing and holds only as long as the units do. Three UTF-16 units give 6 bytes.
  return {reinterpret_cast<const char*>(units.data()), units.size() * sizeof *units.data()};
}

void CZRRichTextBox::Prepare(CZRReport& report) {
  field_.Bind(report, DataField);
  // Without a source, Read can't take its short way out and parses again even if the bytes are the
  // same. A field is left to CurrentText, since its text differs from record to record.
  source_ = nullptr;
  if (!field_.get()) Read(report, BytesOf(RTF.view()), true);
}

bool CZRRichTextBox::HasChanged() const {
  // While a field is bound, a change of RTF doesn't matter, and sourceBytes_ holds the field's
  // bytes.
  return !field_.HasName(DataField) || (!field_.get() && BytesOf(RTF.view()) != sourceBytes_);
}

const CExpressionText& CZRRichTextBox::ParsedText() {
  static const CExpressionText none;
  PrepareIfChanged();
  // Until a field's first text is read there is no source, and a shared empty text stands in.
  return source_ ? source_->Expressions : none;
}

void CZRRichTextBox::CollectSummaries(SummaryCollector& collector) {
  ParsedText().CollectSummaries(collector);
}

void CZRRichTextBox::TakeText(ExpressionControl& designed, const CExpressionText::Writer& write) {
  // ParsedText also prepares the designed box. If it has pieces, source_ is set, which the next
  // line relies on. The designed control must be a rich text box too, as the cast doesn't check
  // it.
  if (designed.ParsedText().Pieces().empty()) return;
  auto made = static_cast<CZRRichTextBox&>(designed).source_->With(write);
  // The copy in madeRtf_ lets Read recognise this text. Once RTF is set to something else, Read
  // parses it as a designed text again.
  RTF = madeRtf_ = platform::FromBytes(made.rtf, platform::AnsiCodePage());
  madeWithoutValues_ = std::move(made.withoutValues);
}

void CZRRichTextBox::Read(CZRReport& report, std::string_view bytes, bool isUtf16) {
  if (source_ && bytes == sourceBytes_) return;
  sourceBytes_ = bytes;
  const platform::Font& font = *Font->UsingFont();
  // These units lie in the box's own copy, so it must be filled first. An odd last byte is
  // dropped: 9 bytes give 4 units.
  const std::u16string_view units(reinterpret_cast<const char16_t*>(sourceBytes_.data()),
                                  sourceBytes_.size() / 2);
  source_ = std::make_shared<Source>(isUtf16 ? ZRReuse::ReadRtf(units, font)
                                             : ZRReuse::ReadRtf(bytes, font));
  if (!madeRtf_.empty() && bytes == BytesOf(madeRtf_.view())) {
    source_->ParseMade(report, madeWithoutValues_);
  } else {
    source_->ParseDesigned(report);
  }
  // A text that is read only now may bring summaries with it, so they are collected with each new
  // source.
  LateCollector collector(*Parent());
  PlacedCollector placed(collector, *this);
  source_->Expressions.CollectSummaries(placed);
}

// A binary field holds RTF in a code page or in UTF-16, where its second byte is 0.
void CZRRichTextBox::ReadField(CZRReport& report, CZRField& field) {
  constexpr std::size_t kFewestBytes = 9;
  if (field.FieldType() != zrftBinary) {
    const platform::Text text = field.IsNull() ? platform::Text() : field.DisplayText();
    return Read(report, BytesOf(text.view()), true);
  }
  const std::string_view bytes = BytesOf(field.Bytes());
  // So few bytes count as an empty text. The test also makes sure that bytes[1] exists.
  if (bytes.size() < kFewestBytes) return Read(report, {}, true);
  // RTF begins with a brace and a backslash. In UTF-16 the brace is 7B 00, while in a code page
  // the backslash comes second. A byte order mark, FF FE, also tells UTF-16.
  Read(report, bytes, bytes[1] == 0 || bytes.starts_with("\xFF\xFE"));
}

CRichText::Pointer CZRRichTextBox::CurrentText() {
  PrepareIfChanged();
  auto* const report = OwnerReport();
  if (!report) return CRichText::Create({});
  const ZRReuse::ScopedValue evaluating(evaluating_, true);
  // The pointer keeps the field alive while its value is read.
  if (const platform::ComPtr<CZRField> field = field_.get()) ReadField(*report, *field);
  const auto source = source_;  // A handler on the way may move to another record.
  const bool staysEmpty = IsEmptyWithoutValues && source->Expressions.LacksValues();
  return staysEmpty ? source->Empty : source->Filled();
}

platform::Text CZRRichTextBox::_FetchExportText() {
  std::u16string text = CurrentText()->PlainText();
  return text.empty() ? platform::Text() : std::move(text);
}

void CZRRichTextBox::DrawContent(ZRReuse::CDrawDevice& device, const Rect& content) {
  device.DrawRichText(*CurrentText(), content, 0, -1);
}

}  // namespace ZRDefine
