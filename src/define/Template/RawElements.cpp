/*
 * Keeps a stretch of a template as a flat list in reading order, End marks included, and replays
 * it through an encoder. Values stay raw, so CanWrite has to agree before Write is called.
 */
#include "define/Template/RawElements.h"

#include <utility>

#include "Reuse/Json/JsonText.h"

namespace ZRDefine {

void RawElements::Add(CRPropertyDecoderBase& reader) {
  Element element{reader.Kind(), std::u16string(reader.GetName()), {}};
  if (reader.IsProperty()) element.value = reader.GetRawValue();
  // In JSON they are properties of the item.
  if (reader.IsItem() && keywords_ && !reader.GetItemRowCol(element.row, element.column)) {
    // The index goes into row alone; Write takes a row with a column of -1 for an indexed item.
    reader.GetItemIndex(element.row);
  }
  elements_.push_back(std::move(element));
}

bool RawElements::Read(CRPropertyDecoderBase& reader) {
  // Must be set before the first Add, which consults it.
  keywords_ = reader.DocType() == zrdtObject;
  Add(reader);
  // Counts unclosed elements: an object with one property gives 1, 1, 0, while a lone property
  // starts at 0 and skips the loop.
  for (int open = !reader.IsProperty(); open > 0;) {
    if (!reader.ReadNext()) return false;
    Add(reader);
    open += reader.IsEnd() ? -1 : !reader.IsProperty();
  }
  return true;
}

void RawElements::ChangeTexts(std::u16string_view name,
                              std::u16string (*change)(std::u16string_view)) {
  for (auto& element : elements_) {
    auto& value = element.value;
    const char16_t quote = keywords_ ? u'\'' : u'"';
    if (element.name != name || value.size() < 2 || value.front() != quote) continue;
    // Emptied because AppendJsonString appends; inner still points into written.
    const auto written = std::exchange(value, {});
    const auto inner = std::u16string_view(written).substr(1, written.size() - 2);
    if (keywords_) {
      // Here change gets and returns the text as it stands between the quotes, with no unescaping.
      value = quote + change(inner) + quote;
    } else {
      veltrane::AppendJsonString(value, change(veltrane::JsonUnescape(inner)));
    }
  }
}

void RawElements::Write(CRPropertyEncoderBase& writer) const {
  std::vector<ElementKind> open;
  for (const auto& element : elements_) {
    switch (element.kind) {
      case ElementKind::Property: writer.WriteRaw(element.name, element.value); continue;
      case ElementKind::End:
        // An End doesn't say what it closes, so the stack of openings decides.
        open.back() == ElementKind::Items ? writer.EndItems() : writer.End();
        open.pop_back();
        continue;
      case ElementKind::Object: writer.BeginObject(element.name); break;
      case ElementKind::Items: writer.BeginItems(element.name); break;
      default:
        if (element.column >= 0) {
          writer.BeginCellItem(element.row, element.column);
        } else if (element.row >= 0) {
          writer.BeginIndexedItem(element.row);
        } else {
          writer.BeginItem();
        }
    }
    open.push_back(element.kind);
  }
}

}  // namespace ZRDefine
