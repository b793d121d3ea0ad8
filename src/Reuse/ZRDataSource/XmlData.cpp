#include <algorithm>
#include <array>
#include <climits>
#include <set>
#include <utility>

#include "Reuse/ZRDataSource/DataTexts.h"
#include "Reuse/ZRDataSource/UnreadData.h"
#include "platform/xml/xml.h"

namespace ZRReuse {
namespace {

using Attributes = std::span<const platform::XmlAttribute>;

constexpr std::u16string_view kParameterSection = u"_zrparam";

// Says where a text has its values. The root has the depth 1.
enum class Layout {
  Empty,
  Elements,    // Records are at depth 2, and have their values in child elements.
  Attributes,  // Records are at depth 2, and have their values in attributes.
  // Records are at depth 3, and have their values in child elements. An element that holds a mere
  // text there is no record, but a value of the section.
  Sections,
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

  bool StartElement(std::u16string_view name, Attributes attributes) override {
    ++depth_;
    if (depth_ == 2) inParameters_ = platform::SameName(name, kParameterSection);
    if (inParameters_ || depth_ == 1) return true;
    if (depth_ == 2) StartSection(name, attributes);
    if (depth_ == 3 && !beginsWithAttributes_) StartRecord(name, attributes);
    if (depth_ == 4 && !beginsWithAttributes_) StartValue(name);
    return wantsTables_ || !(beginsWithAttributes_ || hasDeepValues_);
  }
  void EndElement() override {
    if (depth_ == 3 && !std::exchange(isListed_, true) && hasDeepValues_ && !isText_) {
      AddRecord(Layout::Sections, SectionAndRecord());
    }
    --depth_;
  }
  void Characters(std::u16string_view text) override {
    if (depth_ != 3 || inParameters_ || platform::Trim(text).empty()) return;
    hasTexts_ = isText_ = true;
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
    isListed_ = isText_ = false;
    if (attributes.empty()) return;
    hasDeepAttributes_ = true;
    AddRecord(Layout::SectionsOfAttributes, SectionAndRecord(), attributes);
  }

  void StartValue(std::u16string_view name) {
    hasDeepValues_ = true;
    if (!std::exchange(isListed_, true)) AddRecord(Layout::Sections, SectionAndRecord());
    In(Layout::Sections).SetFieldValue(name, {});
  }

  const bool wantsTables_;
  int depth_ = 0;
  bool inParameters_ = false;
  bool beginsWithAttributes_ = false, hasAttributes_ = false;
  bool hasDeepValues_ = false, hasDeepAttributes_ = false, hasTexts_ = false;
  // The element at depth 3 is among the records of sections, and it holds a text of its own.
  bool isListed_ = true, isText_ = false;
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
    content_ = attributes.empty() ? Content::None : Content::Attributes;
    if (depth_ == 1) isPage_ = platform::SameName(name, u"html");
    if (depth_ == 2) {
      inParameters_ = platform::SameName(name, kParameterSection);
      if (HasSections(layout_)) section_ = name;
    }
    if (depth_ == ValueDepth()) {
      if (!inParameters_) BeginRecord();
      value_.clear();
    } else if (depth_ == recordDepth_ && !inParameters_) {
      record_ = name;
      state_ = names_.ofEmptyTables.contains(name) ? State::None : State::Waiting;
      if (layout_ != Layout::Sections) BeginRecord();
      if (HasAttributes(layout_) && state_ == State::Begun) {
        for (const auto& attribute : attributes) {
          adaptor_.SetFieldValue(attribute.name, attribute.value);
        }
      }
    }
    if (depth_ <= ValueDepth()) name_ = name;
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
      if (content_ != Content::Text) BeginRecord();
      if (std::exchange(state_, State::None) == State::Begun) adaptor_.PostRecord();
    }
    if (unread_ && !inParameters_) PassOverRest();
    content_ = Content::Elements;
    --depth_;
  }

  void Characters(std::u16string_view text) override {
    if (depth_ >= ValueDepth()) value_ += text;
    const bool mayBeEmpty = content_ == Content::None || content_ == Content::Attributes;
    if (mayBeEmpty && !platform::Trim(text).empty()) content_ = Content::Text;
  }

 private:
  enum class State { None, Waiting, Begun };
  enum class Content { None, Attributes, Text, Elements };  // that of the current element so far

  int ValueDepth() const {
    if (inParameters_) return 3;
    return HasAttributes(layout_) ? INT_MAX : recordDepth_ + 1;
  }

  // Begins the record that waits, if there is one.
  void BeginRecord() {
    if (state_ != State::Waiting) return;
    state_ = State::Begun;
    const auto table = names_.TableOf(section_, record_);
    if (table_ != table) {
      table_ = table;
      adaptor_.BeginTable(table);
    }
    adaptor_.AppendRecord();
  }

  // A web page has empty elements for its looks.
  void PassOverRest() {
    if (isPage_) {
      if (depth_ == 1) unread_->PassOver(Unread::Records, {});
    } else if (content_ == Content::None) {
      unread_->PassOver(Unread::Nothing, name_);
    } else if (content_ == Content::Text && depth_ < ValueDepth()) {
      unread_->PassOver(Unread::Value, name_);
    }
  }

  const Layout layout_;
  const int recordDepth_;
  const TableNames& names_;
  IzrXmlAdaptorBase& adaptor_;
  UnreadData* const unread_ = dynamic_cast<UnreadData*>(&adaptor_);
  int depth_ = 0;
  bool isPage_ = false, inParameters_ = false;
  State state_ = State::None;
  Content content_ = Content::None;
  std::u16string section_, record_, table_, name_, value_;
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
