#include <algorithm>
#include <array>
#include <climits>
#include <set>
#include <utility>

#include "Reuse/ZRDataSource/DataTexts.h"
#include "platform/xml/xml.h"

namespace ZRReuse {
namespace {

using Attributes = std::span<const platform::XmlAttribute>;

constexpr std::u16string_view kParameterSection = u"_zrparam";

// Says where a text has its values. The root has the depth 1.
enum class Layout {
  Empty,
  Elements,              // Records are at depth 2, and have their values in child elements.
  Attributes,            // Records are at depth 2, and have their values in attributes.
  Sections,              // Records are at depth 3, and have their values in child elements.
  SectionsOfAttributes,  // Records are at depth 3, and have their values in attributes.
};

constexpr bool HasSections(Layout layout) {
  return layout == Layout::Sections || layout == Layout::SectionsOfAttributes;
}
constexpr bool HasAttributes(Layout layout) {
  return layout == Layout::Attributes || layout == Layout::SectionsOfAttributes;
}

using Names = std::set<std::u16string, platform::NameLess>;

// Finds the layout in a first reading, and the tables of the text when they are wanted. Without
// them the reading stops as soon as the layout is known.
class LayoutFinder : public platform::XmlHandler {
 public:
  explicit LayoutFinder(bool wantsTables) : wantsTables_(wantsTables) {}

  bool hasParameters = false;

  bool StartElement(std::u16string_view name, Attributes attributes) override {
    ++depth_;
    if (depth_ == 2) {
      inParameters_ = platform::SameName(name, kParameterSection);
      hasParameters |= inParameters_;
    }
    if (inParameters_ || depth_ == 1) return true;
    if (depth_ == 2) StartSection(name, attributes);
    if (depth_ == 3 && !beginsWithAttributes_) StartRecord(name, attributes);
    if (depth_ == 4 && !beginsWithAttributes_) StartValue(name);
    return wantsTables_ || !(beginsWithAttributes_ || hasDeepValues_);
  }
  void EndElement() override { --depth_; }
  void Characters(std::u16string_view text) override {
    hasTexts_ |= depth_ == 3 && !inParameters_ && !platform::Trim(text).empty();
  }

  // Attributes one level deeper hold values only where no element of that depth has a text.
  Layout FoundLayout() const {
    if (section_.empty()) return Layout::Empty;
    if (beginsWithAttributes_) return Layout::Attributes;
    if (hasDeepValues_) return Layout::Sections;
    if (record_.empty()) return hasAttributes_ ? Layout::Attributes : Layout::Elements;
    return hasDeepAttributes_ && !hasTexts_ ? Layout::SectionsOfAttributes : Layout::Elements;
  }

  // In sections a table has the name of a section, a null character, and the name of the records.
  TextTables& Tables(Layout layout) { return In(layout).tables; }

 private:
  TableCollector& In(Layout layout) { return collectors_[static_cast<std::size_t>(layout)]; }

  void AddRecord(Layout layout, std::u16string_view table, Attributes attributes = {}) {
    In(layout).BeginTable(table);
    In(layout).AppendRecord();
    for (const auto& attribute : attributes) In(layout).SetFieldValue(attribute.name, {});
  }
  std::u16string SectionAndRecord() const { return section_ + u'\0' + record_; }

  void StartSection(std::u16string_view name, Attributes attributes) {
    if (section_.empty()) beginsWithAttributes_ = !attributes.empty();
    section_ = name;
    hasAttributes_ |= !attributes.empty();
    if (hasAttributes_) AddRecord(Layout::Attributes, name, attributes);
    if (!beginsWithAttributes_) AddRecord(Layout::Elements, name);
  }

  void StartRecord(std::u16string_view name, Attributes attributes) {
    record_ = name;
    In(Layout::Elements).SetFieldValue(name, {});
    if (hasDeepValues_) AddRecord(Layout::Sections, SectionAndRecord());
    if (attributes.empty()) return;
    hasDeepAttributes_ = true;
    AddRecord(Layout::SectionsOfAttributes, SectionAndRecord(), attributes);
  }

  void StartValue(std::u16string_view name) {
    if (!std::exchange(hasDeepValues_, true)) AddRecord(Layout::Sections, SectionAndRecord());
    In(Layout::Sections).SetFieldValue(name, {});
  }

  const bool wantsTables_;
  int depth_ = 0;
  bool inParameters_ = false;
  bool beginsWithAttributes_ = false, hasAttributes_ = false;
  bool hasDeepValues_ = false, hasDeepAttributes_ = false, hasTexts_ = false;
  std::u16string section_, record_;
  std::array<TableCollector, 5> collectors_;  // There is one for each layout.
};

// Says to which table each record of a text belongs.
struct TableNames {
  // In sections, records of these names are tables of their own. Others belong to their section's.
  Names ofRecords;
  Names ofEmptyTables;  // The only element of such a name stands for a table without records.

  std::u16string_view TableOf(std::u16string_view section, std::u16string_view record) const {
    return section.empty() || ofRecords.contains(record) ? record : section;
  }
};

// Gives the tables of sections their names. That of the records counts where the report asks for it
// and no section has it.
TextTables TablesOfSections(const TextTables& found, const IzrTextDataAdaptorBase& adaptor,
                            TableNames& names) {
  const auto split = [](std::u16string_view name) {
    const auto end = name.find(u'\0');
    return std::pair(name.substr(0, end), name.substr(end + 1));
  };
  Names sections;
  for (const auto& [name, table] : found) sections.emplace(split(name).first);
  TextTables tables;
  for (const auto& [name, table] : found) {
    const auto [section, record] = split(name);
    if (!sections.contains(record) && adaptor.NamesTable(record)) names.ofRecords.emplace(record);
    TextTable& whole = tables[std::u16string(names.TableOf(section, record))];
    whole.recordCount += table.recordCount;
    std::vector<std::u16string> fields;
    std::ranges::set_union(whole.fieldNames, table.fieldNames, std::back_inserter(fields),
                           platform::NameLess());
    whole.fieldNames = std::move(fields);
  }
  return tables;
}

// Reads a text whose layout is known, and hands its records and parameters to the adaptor.
class Extractor : public platform::XmlHandler {
 public:
  Extractor(Layout layout, const TableNames& names, IzrXmlAdaptorBase& adaptor)
      : layout_(layout),
        recordDepth_(HasSections(layout) ? 3 : 2),
        names_(names),
        adaptor_(adaptor) {}

  bool StartElement(std::u16string_view name, Attributes attributes) override {
    ++depth_;
    if (depth_ == 2) {
      inParameters_ = platform::SameName(name, kParameterSection);
      if (HasSections(layout_)) section_ = name;
    }
    if (depth_ == ValueDepth()) {
      name_ = name;
      value_.clear();
    } else if (depth_ == recordDepth_ && !inParameters_) {
      isRecord_ = !names_.ofEmptyTables.contains(name);
      if (!isRecord_) return true;
      BeginRecord(names_.TableOf(section_, name));
      if (!HasAttributes(layout_)) return true;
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
    } else if (depth_ == recordDepth_ && !inParameters_ && isRecord_) {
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
    return HasAttributes(layout_) ? INT_MAX : recordDepth_ + 1;
  }

  void BeginRecord(std::u16string_view table) {
    if (table_ != table) {
      table_ = table;
      adaptor_.BeginTable(table);
    }
    adaptor_.AppendRecord();
  }

  const Layout layout_;
  const int recordDepth_;
  const TableNames& names_;
  IzrXmlAdaptorBase& adaptor_;
  int depth_ = 0;
  bool inParameters_ = false, isRecord_ = false;
  std::u16string section_, table_, name_, value_;
};

// Tells the adaptor what the text holds for the parts of a report.
void PrepareReport(LayoutFinder& found, Layout layout, IzrTextDataAdaptorBase& adaptor,
                   TableNames& names) {
  TextTables tables = HasSections(layout) ? TablesOfSections(found.Tables(layout), adaptor, names)
                                          : std::move(found.Tables(layout));
  for (auto& [name, table] : tables) {
    table.joinsOthers = layout != Layout::Elements;
    const bool isEmpty = !HasSections(layout) && table.recordCount == 1 && table.fieldNames.empty();
    if (!isEmpty || !adaptor.NamesTable(name)) continue;
    names.ofEmptyTables.insert(name);
    table.recordCount = 0;
  }
  if (layout == Layout::Elements || adaptor.NeedsTables(tables)) {
    adaptor.PrepareTables(std::move(tables));
  } else {
    adaptor.PrepareTable();
  }
}

}  // namespace

void LoadXmlData(std::u16string_view text, IzrTextDataAdaptorBase& adaptor) {
  std::u16string error;
  LayoutFinder finder(adaptor.AcceptsParameters());
  if (!platform::ReadXml(text, finder, &error) && !error.empty()) ThrowDataFormatError(error);
  const Layout layout = finder.FoundLayout();
  TableNames names;
  if (layout != Layout::Empty && adaptor.AcceptsParameters()) {
    PrepareReport(finder, layout, adaptor, names);
  } else if (layout != Layout::Empty) {
    adaptor.PrepareTable();
  } else if (!finder.hasParameters) {
    return;
  }

  Extractor extractor(layout, names, adaptor);
  if (platform::ReadXml(text, extractor, &error)) return;
  // The first reading stopped early and missed the damage. Half of a text must not pass for its
  // data.
  adaptor.CancelRecord();
  adaptor.EmptyRecordset();
  ThrowDataFormatError(error);
}

}  // namespace ZRReuse
