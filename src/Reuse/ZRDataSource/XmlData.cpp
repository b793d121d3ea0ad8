#include <climits>

#include "Reuse/ZRDataSource/DataTexts.h"
#include "platform/xml/xml.h"

namespace ZRReuse {
namespace {

constexpr std::u16string_view kParameterSection = u"_zrparam";

// Says where a text has its values. The root has the depth 1.
enum class Layout {
  Empty,
  Elements,    // Records are at depth 2, and have their values in child elements.
  Attributes,  // Records are at depth 2, and have their values in attributes.
  Sections,    // Records are at depth 3, and have their values in child elements.
};

// Finds the layout, and stops as soon as it is known. The layout Elements is known only at the end
// of the text, and by then its tables have been listed too.
class LayoutFinder : public platform::XmlHandler {
 public:
  Layout layout = Layout::Empty;
  bool hasParameters = false;
  TableCollector collector;

  bool StartElement(std::u16string_view name,
                    std::span<const platform::XmlAttribute> attributes) override {
    ++depth_;
    if (depth_ == 2) {
      inParameters_ = platform::SameName(name, kParameterSection);
      hasParameters |= inParameters_;
    }
    if (inParameters_ || depth_ == 1) return true;
    if (depth_ == 2) {
      if (layout == Layout::Empty) {
        layout = attributes.empty() ? Layout::Elements : Layout::Attributes;
      }
      collector.BeginTable(name);
      collector.AppendRecord();
    } else if (depth_ == 3) {
      collector.SetFieldValue(name, {});
    } else {
      layout = Layout::Sections;
    }
    return layout == Layout::Elements;
  }
  void EndElement() override { --depth_; }
  void Characters(std::u16string_view) override {}

 private:
  int depth_ = 0;
  bool inParameters_ = false;
};

// Reads a text whose layout is known, and hands its records and parameters to the adaptor.
class Extractor : public platform::XmlHandler {
 public:
  Extractor(Layout layout, IzrXmlAdaptorBase& adaptor)
      : layout_(layout), recordDepth_(layout == Layout::Sections ? 3 : 2), adaptor_(adaptor) {}

  bool StartElement(std::u16string_view name,
                    std::span<const platform::XmlAttribute> attributes) override {
    ++depth_;
    if (depth_ == 2) inParameters_ = platform::SameName(name, kParameterSection);
    if (depth_ == ValueDepth()) {
      name_ = name;
      value_.clear();
    } else if (depth_ == recordDepth_ && !inParameters_) {
      BeginRecord(name);
      if (layout_ != Layout::Attributes) return true;
      for (const auto& attribute : attributes) {
        adaptor_.SetFieldValue(attribute.name, attribute.value);
      }
    }
    return true;
  }

  void EndElement() override {
    if (depth_ == ValueDepth()) {
      if (inParameters_) {
        adaptor_.SetParameterValue(name_, value_);
      } else {
        adaptor_.SetFieldValue(name_, value_);
      }
    } else if (depth_ == recordDepth_ && !inParameters_) {
      adaptor_.PostRecord();
    }
    --depth_;
  }

  void Characters(std::u16string_view text) override {
    if (depth_ >= ValueDepth()) value_ += text;
  }

 private:
  int ValueDepth() const {
    if (inParameters_) return 3;
    return layout_ == Layout::Attributes ? INT_MAX : recordDepth_ + 1;
  }

  void BeginRecord(std::u16string_view name) {
    if (table_ != name) {
      table_ = name;
      adaptor_.BeginTable(name);
    }
    adaptor_.AppendRecord();
  }

  const Layout layout_;
  const int recordDepth_;
  IzrXmlAdaptorBase& adaptor_;
  int depth_ = 0;
  bool inParameters_ = false;
  std::u16string table_, name_, value_;
};

}  // namespace

void LoadXmlData(std::u16string_view text, IzrTextDataAdaptorBase& adaptor) {
  std::u16string error;
  LayoutFinder finder;
  if (!platform::ReadXml(text, finder, &error) && !error.empty()) ThrowDataFormatError(error);
  if (finder.layout == Layout::Elements && adaptor.AcceptsParameters()) {
    adaptor.PrepareTables(std::move(finder.collector.tables));
  } else if (finder.layout != Layout::Empty) {
    adaptor.PrepareTable();
  } else if (!finder.hasParameters) {
    return;
  }

  Extractor extractor(finder.layout, adaptor);
  if (platform::ReadXml(text, extractor, &error)) return;
  // The first reading stopped early and missed the damage. Half of a text must not pass for its
  // data.
  adaptor.CancelRecord();
  adaptor.EmptyRecordset();
  ThrowDataFormatError(error);
}

}  // namespace ZRReuse
