// The control that shows a text in RTF, from its own property or from a field. The text may hold
// expressions between [# and #].
#pragma once

#include "Reuse/RichText/CRichText.h"
#include "define/Control/BoundField.h"
#include "define/Control/ControlKind.h"
#include "define/Control/ExpressionControl.h"

namespace ZRDefine {

struct RichTextBoxSettings {
  VARIANT_BOOL CanGrow = 0;
  VARIANT_BOOL CanShrink = 0;
  platform::Text DataField;
  platform::Text RTF;
};

class CZRRichTextBox : public ControlKind<CZRRichTextBox, CZRControl, RichTextBoxSettings>,
                       public ExpressionControl {
 public:
  using Interface = IZRRichTextBox;
  static platform::ComPtr<CZRRichTextBox> Create(ControlOwner& owner);
  explicit CZRRichTextBox(ControlOwner& owner) : ControlKind(zrctRichTextBox, owner) {}

  HRESULT LoadFromFile(std::u16string_view location);
  HRESULT LoadFromMemory(std::uint64_t address, std::int32_t size);

  // Gives the text of the current record with the values of its expressions. It is never null, and
  // it is the same object as long as neither has changed.
  ZRReuse::CRichText::Pointer CurrentText();
  void _Prepare() { CurrentText(); }
  platform::Text _FetchExportText();
  void CollectSummaries(SummaryCollector& collector) override;
  const CExpressionText& ParsedText() override;  // The texts of a field are not among it.
  void TakeText(ExpressionControl& designed, const CExpressionText::Writer& write) override;

  static const PropertyTable<CZRRichTextBox>& Properties();

 protected:
  void Prepare(CZRReport& report) override;
  bool HasChanged() const override;
  void DrawContent(ZRReuse::CDrawDevice& device, const Rect& content) override;

 private:
  class Source;

  void ReadField(CZRReport& report, CZRField& field);
  // Makes the source anew from these bytes of RTF, unless it was made from the same.
  void Read(CZRReport& report, std::string_view bytes, bool isUtf16);

  BoundField field_;
  std::shared_ptr<Source> source_;
  std::string sourceBytes_;
  platform::Text madeRtf_;
  std::u16string madeWithoutValues_;  // It belongs to that RTF, as in CExpressionText::Made.
};

}  // namespace ZRDefine
