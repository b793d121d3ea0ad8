// The way of a text through memo boxes of one cell: what doesn't fit a box goes on in the one that
// it names. Only the first box of such a chain has a text of its own. It also decides whether the
// text has tags, and on pages how much smaller the letters of all boxes must be.
#pragma once

#include <algorithm>

#include "define/Control/CZRMemoBox.h"
#include "define/Placement/PlacedCell.h"
#include "platform/text/compare.h"

namespace ZRDefine {

class MemoFlow {
 public:
  // The control is the place of the box.
  MemoFlow(PlacedControl& control, CZRMemoBox& box) : control_(control), box_(box) {}
  MemoFlow(const MemoFlow&) = delete;
  MemoFlow& operator=(const MemoFlow&) = delete;

 protected:
  ~MemoFlow() = default;

  virtual bool IsShown() const = 0;

  // Finds the box in which the text goes on, once the cell has all its controls.
  void Connect(const PlacedCell& cell, const auto& controls) {
    if (box_.FlowTo.empty()) return;
    const auto named = std::ranges::find_if(controls, [this](const auto& control) {
      return platform::SameName(control->Definition->Name, box_.FlowTo);
    });
    if (named != controls.end()) FlowInto(dynamic_cast<MemoFlow*>(named->get()), cell);
  }
  bool HasSource() const { return source_ != nullptr; }
  bool HasTarget() const { return target_ != nullptr; }

  using TextPart = CZRTextBox::TextPart;
  // It is the whole text of the first box, and the part that this box and those behind it have.
  struct Inflow {
    std::u16string_view Text;
    TextPart Part;
  };
  // Answers nothing when a box before this one is hidden. The text lasts as the buffer does.
  std::optional<Inflow> GetInflow(platform::Text& buffer) const;
  // Answers the size that the box needs for all of its part.
  platform::Size MeasureInflow() const;
  ZRReuse::CTextFit Fit(const Inflow& flow) const;
  void DrawInflow(ZRReuse::CDrawDevice& device) const;

 private:
  void FlowInto(MemoFlow* target, const PlacedCell& cell);
  // Answers what is left of the text after this box and its targets. It stops before the box end,
  // if one is given.
  Inflow PassOn(Inflow flow, const MemoFlow* end = nullptr) const;
  void ShrinkToFit(Inflow& flow) const;

  PlacedControl& control_;
  CZRMemoBox& box_;
  MemoFlow *source_ = nullptr, *target_ = nullptr;  // The text flows from source to target.
};

}  // namespace ZRDefine
