// A text with formats of its own, in RTF.
#pragma once

#include "Reuse/RichText/CRichText.h"
#include "define/Control/ControlKind.h"

namespace ZRDefine {

class CZRField;

struct RichTextBoxSettings {
  VARIANT_BOOL CanGrow = 0;
  VARIANT_BOOL CanShrink = 0;
  platform::Text DataField;
  platform::Text RTF;
};

class CZRRichTextBox : public ControlKind<CZRRichTextBox, CZRControl, RichTextBoxSettings> {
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

  static const PropertyTable<CZRRichTextBox>& Properties();

 protected:
  void Prepare(CZRReport& report) override;
  void DrawContent(ZRReuse::CDrawDevice& device, const Rect& content) override;

 private:
  class Source;

  void ReadField(CZRReport& report);

  CZRField* field_ = nullptr;
  std::string fieldBytes_;          // from which the source was read last
  std::shared_ptr<Source> source_;  // null where there is no text
};

}  // namespace ZRDefine
