/*
 * Runs the life of a recordset's records, from loading through filling, sorting and filtering to
 * release. PrepareData builds a store over the fields. A record is then begun by Append or Edit,
 * filled through the fields and finished by Post or Cancel. One state variable tells browsing from
 * filling, and while a record is open the moves throw and sorting does nothing. Filters and
 * Reorder hand the store a list of records and leave the values alone. Fetch fills the store from
 * the host's handlers or the query.
 */
#include "define/Recordset/CZRRecordset.h"

#include <algorithm>
#include <utility>

#include "Reuse/Messages/Messages.h"
#include "Reuse/Record/SortSpec.h"
#include "Reuse/Text/MarkupEscape.h"
#include "Reuse/Text/NameList.h"
#include "Reuse/Window/CProgressIndicator.h"
#include "Reuse/ZRDataSource/TextDataLoader.h"
#include "define/DataSource/CzrDataSourceBase.h"
#include "define/DataSource/CzrTextDataLoadAdaptor.h"
#include "define/DataSource/SharedRecords.h"
#include "define/Grid/GrowingRow.h"
#include "define/Report/CZRReport.h"
#include "define/Template/PropertyTable.h"
#include "enum_names.h"
#include "platform/text/locale.h"
#include "platform/text/stored_text.h"
#include "shells/IZRRecordset.h"
#include "user_texts.h"

namespace ZRDefine {

using platform::HResultError;
using ZRReuse::CRecordStore;
using ZRReuse::RecordField;
using ZRReuse::SortKey;

platform::ComPtr<CZRRecordset> CZRRecordset::Create(RecordsetOwner owner, CZRReport* report) {
  return platform::MakeObject<CZRRecordset>(owner, report);
}

// The fields refer back to the recordset by a weak pointer, so the two don't keep each other
// alive.
CZRRecordset::CZRRecordset(RecordsetOwner owner, CZRReport* report)
    : OwnerKind(owner), Report(report), Fields(CZRFields::Create(this)) {}

// --- fields ----------------------------------------------------------------------------------

CZRField* CZRRecordset::FieldByDBName(std::u16string_view name) const {
  // Where several fields take the same column, the first in their order is answered.
  const auto found = std::find_if(Fields->begin(), Fields->end(), [&](const auto& field) {
    return platform::SameName(field->DBFieldName(), name);
  });
  return found == Fields->end() ? nullptr : found->get();
}

CZRField* CZRRecordset::AddField(std::u16string_view name, ZRFieldType type) {
  CZRField* const field = Fields->Add();
  field->SetFieldType(type);
  field->Name = name;
  return field;
}

std::vector<RecordField*> CZRRecordset::ParseFieldList(std::u16string_view names) const {
  return ZRReuse::FindNamed(
      names, [this](std::u16string_view name) -> RecordField* { return FieldByName(name); });
}

// --- data source -----------------------------------------------------------------------------

std::u16string_view CZRRecordset::EffectiveConnectionString() const {
  // The answer is a view, so a caller that goes on to run other code copies it first, as QueryData
  // does.
  if (!ConnectionString.empty() || !Report) return ConnectionString;
  return Report->EffectiveConnectionString();
}

bool CZRRecordset::MayQuery() const {
  // Report is tested by itself, because HasQuery can be true through the recordset's own
  // connection string alone, while QueryData dereferences the report.
  return Report && HasQuery() && (!SkipQuery || Report->GetAttachedDesigner());
}

void CZRRecordset::QueryData() {
  if (!MayQuery()) return;
  const std::u16string connection(EffectiveConnectionString());
  const auto source = CreateDataSource({*Report, this, connection, QuerySQL.str()});
  if (source) source->FetchData();
}

// The host comes first, so that it can spare the query; in a designer it is asked last.
void CZRRecordset::Fetch() {
  if (!Report) return;
  const bool isDesigned = Report->GetAttachedDesigner();
  // This question has an effect: as soon as the recordset holds a record, the report is told to
  // count as loaded. A host that merely appends records thus spares the query too.
  const auto isLoaded = [&] {
    if (RecordCount() > 0) Report->CountAsLoaded();
    return Report->DataLoaded();
  };
  if (isLoaded()) return Report->RaiseFetchRecord(*this, false);
  if (!isDesigned) {
    Report->RaiseFetchRecord(*this, true);
    if (isLoaded()) return;
  }
  // A query without results counts as loaded as well, so that a later Fetch need not run it again.
  if (MayQuery()) {
    QueryData();
    Report->CountAsLoaded();
  }
  // In a run this is the second call of the event, now with false. In a designer it is the first,
  // with true.
  Report->RaiseFetchRecord(*this, isDesigned);
}

// --- uses of the records ---------------------------------------------------------------------

void CZRRecordset::PrepareData(bool bindGrowingRow) {
  // The store is built before the use is counted, so a failure here leaves no use behind.
  if (uses_ == 0) {
    std::vector<RecordField*> fields;
    for (const auto& field : *Fields) fields.push_back(field.get());
    store_ = std::make_unique<CRecordStore>(std::move(fields), Editable);
  }
  // Only the first use can bind a growing row. A second call just raises the count from 1 to 2.
  if (uses_++ > 0) return;
  if (!bindGrowingRow || OwnerKind != RecordsetOwner::DetailGrid) return;
  const auto* const grid = RunningGrid();
  if (grid && grid->Recordset == this) growBinding_ = BindGrowingRow(*grid);
}

void CZRRecordset::ReleaseData(bool force) {
  // The growing row ends with the first release, even when the uses only go from 2 to 1 or a
  // filter keeps the records. Without a use there is no store, so the count is tested before the
  // filter.
  growBinding_.reset();
  if (uses_ == 0 || store_->IsFiltered()) return;
  uses_ = force ? 0 : uses_ - 1;
  if (uses_ > 0) return;
  Empty();
  store_.reset();
}

CRecordStore& CZRRecordset::RequireStore() const {
  if (!store_) throw HResultError{E_FAIL};
  return *store_;
}

CRecordStore& CZRRecordset::RequireBrowsing() const {
  if (IsBusy()) throw HResultError{E_FAIL};
  return RequireStore();
}

// --- filling records -------------------------------------------------------------------------

void CZRRecordset::Append() {
  if (nested_) throw HResultError{E_FAIL};
  RequireStore();
  if (!IsBusy()) ReplaceSharedRecords(*this);
  StartAppend();
}

void CZRRecordset::StartAppend() {
  if (IsAppending()) {
    // The outer record is parked in the saved values of the fields. Only one can wait there, which
    // is why Append refuses while nested_ is set.
    for (const auto& field : *Fields) field->SaveValue();
    nested_ = true;
  }
  store_->ClearFields();
  state_ = State::Appending;
}

void CZRRecordset::Edit() {
  if (state_ == State::Editing) return;
  if (!Editable || !RequireBrowsing().IsEditable() || store_->Count() == 0)
    throw HResultError{E_FAIL};
  store_->MoveTo(store_->Position());
  state_ = State::Editing;
}

void CZRRecordset::Duplicate() {
  // Append saves the open record's values and clears the fields; restoring them at once fills the
  // inner record with a copy. The same saved values bring back the outer record after Post or
  // Cancel. Within an inner record Append throws, so there is no copy of a copy.
  if (!IsAppending()) throw HResultError{E_FAIL};
  Append();
  for (const auto& field : *Fields) field->RestoreValue();
}

void CZRRecordset::Post() {
  if (!IsBusy()) throw HResultError{E_FAIL};
  // An edited record never goes to the binding. An inner record without a binding is stored
  // without the event.
  if (growBinding_ && IsAppending()) {
    const auto binding = growBinding_;  // It is held, because a handler may drop it.
    binding->Post(*this);
  } else if (nested_) {
    StoreRecord();
  } else {
    AskAndStoreRecord();
  }
}

bool CZRRecordset::AskAndStoreRecord() {
  if (Report) Report->RaiseBeforePostRecord(*this);
  // A handler may have cancelled or posted the record itself, and then nothing is left to store.
  if (!IsBusy()) return false;
  StoreRecord();
  return true;
}

void CZRRecordset::StoreRecord() {
  if (IsAppending()) {
    store_->Append();
    ZRReuse::CProgressIndicator::TickAtRecord(RecordCount());
  } else {
    store_->Overwrite();
  }
  // The state must be Browsing before the outer record is looked for, as that step sets it back to
  // Appending. With 5 records stored, an inner record becomes the sixth and its outer one the
  // seventh.
  state_ = State::Browsing;
  ContinueOuterRecord();
}

void CZRRecordset::Cancel() {
  if (!IsBusy()) return;
  state_ = State::Browsing;
  // The reload makes the fields show the store's current record again. The outer values are
  // restored after it, or it would overwrite them.
  store_->Reload();
  ContinueOuterRecord();
}

// This takes two rounds at most: the first Cancel may reopen an outer record, and the second
// closes it.
void CZRRecordset::CancelAll() {
  while (IsBusy()) Cancel();
}

void CZRRecordset::ContinueOuterRecord() {
  if (!std::exchange(nested_, false)) return;
  for (const auto& field : *Fields) field->RestoreValue();
  state_ = State::Appending;
}

void CZRRecordset::Empty() {
  // Marks and selections name records of the store, so they go together with them. The store
  // itself and the count of uses stay, and an unfinished record is dropped without an event.
  state_ = State::Browsing;
  nested_ = false;
  selected_.reset();
  furtherLines_.clear();
  if (store_) store_->Clear();
}

bool CZRRecordset::IsFurtherLine() const {
  // The search relies on ascending marks, so MarkFurtherLine has to be called in the order of the
  // records. The test for empty also keeps a recordset without a store from reaching store_.
  return !furtherLines_.empty() &&
         std::ranges::binary_search(furtherLines_, store_->CurrentRecord());
}

// --- moving ----------------------------------------------------------------------------------

std::int32_t CZRRecordset::RecordNo() {
  // A record being appended will stand behind the others, so with 5 records its number is 5.
  return IsAppending() ? RecordCount() : RequireStore().Position();
}

// Without a store the count is 0, so Bof and Eof both answer true before store_ is touched.
bool CZRRecordset::Bof() const { return RecordCount() == 0 || store_->Cursor() < 0; }
bool CZRRecordset::Eof() const { return RecordCount() == 0 || store_->Cursor() >= RecordCount(); }

// --- order -----------------------------------------------------------------------------------

CZRDetailGrid* CZRRecordset::RunningGrid() const {
  return OwnerKind == RecordsetOwner::DetailGrid && Report ? Report->RunningDetailGrid() : nullptr;
}

std::vector<SortKey> CZRRecordset::SortKeys(std::u16string_view text, bool ascending,
                                            bool caseSensitive) const {
  std::vector<SortKey> keys;
  const auto isField = [this](std::u16string_view name) { return FieldByName(name) != nullptr; };
  for (const auto& item : ZRReuse::ParseSortSpec(text, ascending, caseSensitive, isField)) {
    // Names that match no field drop out, so a text of unknown names gives no keys and Resort
    // answers false.
    if (CZRField* const field = FieldByName(item.name)) {
      keys.push_back({field, item.ascending, item.caseSensitive});
    }
  }
  return keys;
}

// A key that names the field of a group gives that field its direction and case.
static std::vector<SortKey> WithGroupKeysFirst(const std::vector<SortKey>& groupKeys,
                                               const std::vector<SortKey>& keys) {
  std::vector<SortKey> all;
  const auto find = [&](const SortKey& key) {
    return std::ranges::find(all, key.field, &SortKey::field);
  };
  // For example, the groups City and Street with the keys Amount DESC and City DESC give City
  // DESC, Street, Amount DESC.
  for (const SortKey& key : groupKeys) {
    if (find(key) == all.end()) all.push_back(key);
  }
  const auto groupKeyCount = all.size();
  for (const SortKey& key : keys) {
    if (const auto place = find(key); place != all.end()) {
      *place = key;
    } else {
      all.push_back(key);
    }
  }
  // This comes last, because a replacement above overwrites the whole key and would lose the mark.
  for (SortKey& key : std::span(all).first(groupKeyCount)) key.separatesSpellings = true;
  return all;
}

bool CZRRecordset::Resort(std::u16string_view text, VARIANT_BOOL ascending,
                          VARIANT_BOOL caseSensitive) {
  if (!store_ || IsBusy()) return false;
  auto keys = SortKeys(text, ascending, caseSensitive);
  // The test stands before the groups are added, so a text without known fields sorts nothing even
  // in a grouped grid.
  if (keys.empty()) return false;
  if (const CZRDetailGrid* const grid = RunningGrid()) {
    std::u16string groupFields;
    // Groups by City and by Street give "City;Street;", with the requested direction and case as
    // their default.
    for (const auto& fields : grid->GroupFields()) groupFields.append(fields.view()).append(u";");
    keys = WithGroupKeysFirst(SortKeys(groupFields, ascending, caseSensitive), keys);
  }
  store_->Sort(keys);
  return true;
}

void CZRRecordset::SortBySortFields() {
  if (SortFields.empty()) return;
  // Resort doesn't look at the binding, so growing rows are ruled out here, with a message in
  // place of an error.
  if (growBinding_) {
    return ZRReuse::ShowMessageIfEnabled(ZRReuse::GetLangString(TextId::NoSortWhileRowsGrow),
                                         ZRReuse::MessageStyle::Information);
  }
  if (OwnerKind == RecordsetOwner::DetailGrid && Report) {
    Report->RaiseBeforeSort(SortFields, *this);
  }
  Resort(SortFields, SortAsc, SortCaseSensitive);
}

void CZRRecordset::Reorder(std::span<const std::int32_t> positions) {
  // With the active order 7, 3, 9 the positions 2, 0, 1 give 9, 7, 3. The result is a list of its
  // own, since any old place may still be needed.
  const auto& old = RequireBrowsing().ActiveOrder();
  if (positions.size() != old.size()) throw HResultError{E_INVALIDARG};
  CRecordStore::Order order;
  order.reserve(old.size());
  for (const auto position : positions) order.push_back(old[position]);
  store_->ReplaceOrder(std::move(order));
}

// --- filter ----------------------------------------------------------------------------------

void CZRRecordset::FilterByStep(std::int32_t step, VARIANT_BOOL alwaysLast) {
  if (!store_ || IsBusy() || step < 1) return;
  const auto& order = store_->ActiveOrder();
  CRecordStore::Order selected;
  // Of 10 records a step of 4 takes the positions 0, 4 and 8, and alwaysLast adds 9. A step of 3
  // ends on 9 by itself, and the comparison below keeps it from being added twice. A filter
  // already active is thinned further.
  for (std::size_t i = 0; i < order.size(); i += step) selected.push_back(order[i]);
  if (alwaysLast && !order.empty() && selected.back() != order.back())
    selected.push_back(order.back());
  store_->SetFilter(std::move(selected));
}

void CZRRecordset::FilterByCount(std::int32_t maxCount) {
  if (!store_ || IsBusy() || maxCount < 1 || maxCount >= RecordCount()) return;
  const auto& order = store_->ActiveOrder();
  CRecordStore::Order selected;
  // The records are spread evenly, and the first and the last are among them.
  for (std::int32_t i = 0; i < maxCount; ++i) {
    // Taking 3 of 10 gives the places 0, 4.5 and 9, which round to 0, 5 and 9. A maxCount of 1
    // would divide by zero, so it takes the first record. As maxCount is below the count, places
    // lie more than 1 apart and no record comes twice.
    const double place = maxCount == 1 ? 0 : i * (RecordCount() - 1.0) / (maxCount - 1);
    selected.push_back(order[static_cast<std::size_t>(place + 0.5)]);
  }
  store_->SetFilter(std::move(selected));
}

void CZRRecordset::FilterBegin() {
  // A selection already begun is thrown away and started anew.
  if (store_) selected_.emplace();
}

void CZRRecordset::FilterSelect() {
  if (Bof() || Eof()) return;
  if (!selected_) selected_.emplace();
  // Records are listed in the order of their selection, which need not be that of the walk.
  selected_->push_back(store_->ActiveOrder()[store_->Cursor()]);
}

void CZRRecordset::FilterEnd() {
  // Without a selection an existing filter stays as it is. If there is none either, the empty list
  // below filters out every record.
  if (!store_ || (!selected_ && store_->IsFiltered())) return;
  CRecordStore& store = RequireBrowsing();
  // RequireBrowsing has thrown by now if a record is open, so the selection is still there for a
  // later call.
  store.SetFilter(std::exchange(selected_, std::nullopt).value_or(CRecordStore::Order()));
}

void CZRRecordset::FilterReset() {
  // Here nullopt means no filter, unlike an empty list, which lets no record through.
  if (store_) RequireBrowsing().SetFilter(std::nullopt);
  selected_.reset();
}

// --- texts and templates ---------------------------------------------------------------------

void CZRRecordset::RenewData() {
  if (OwnerKind == RecordsetOwner::DetailGrid && Report && !Report->Running()) {
    Report->DiscardGeneratedData();
  }
  Empty();  // A filter would keep the records alive.
  // All uses are given up at once, so that PrepareData finds none and builds a new store from the
  // present fields and Editable.
  ReleaseData(true);
  PrepareData(true);
}

bool CZRRecordset::LoadData(std::u16string_view location) {
  RenewData();
  CzrTextDataLoadAdaptor adaptor(nullptr, this);
  return ZRReuse::LoadDataFromURL(adaptor, location, {}, ZRReuse::TextDataKind::Detect);
}

bool CZRRecordset::LoadDataFromXML(std::u16string_view text) {
  RenewData();
  CzrTextDataLoadAdaptor adaptor(nullptr, this);
  return ZRReuse::LoadTextData(adaptor, text, ZRReuse::TextDataKind::Detect, {});
}

std::u16string CZRRecordset::SaveDataToXML() {
  std::u16string text = u"<xml>\r\n";
  if (store_) {
    // The element names are worked out once, before the walk. A field whose name yields no XML
    // name is left out of every row.
    std::vector<std::pair<std::u16string, CZRField*>> elements;
    for (const auto& field : *Fields) {
      auto name = ZRReuse::XmlNameOf(field->DBFieldName());
      if (!name.empty()) elements.emplace_back(std::move(name), field.get());
    }
    // The walk moves the recordset and leaves it behind the last record. It keeps to the active
    // filter and order, and First throws while a record is being filled.
    for (First(); !Eof(); Next()) {
      text += u"<row>";
      for (const auto& [name, field] : elements) {
        text.append(u"<").append(name).append(u">");
        const auto value = field->AsString();
        text += ZRReuse::XmlEscapeText(field->IsNumeric() ? platform::StoredNumber(value.str())
                                                          : value.str());
        text.append(u"</").append(name).append(u">");
      }
      text += u"</row>\r\n";
    }
  }
  return text += u"</xml>";
}

static const PropertyTable<CZRRecordset>& Properties() {
  // Saving and loading share this one table, built at its first use, so a property added here
  // takes part in both.
  static const PropertyTable<CZRRecordset> table{
      EnumProperty(u"Lock", &CZRRecordset::Lock, ZRReuse::ZRLockTypeNames),
      TextProperty(u"Tag", &CZRRecordset::Tag),
      TextProperty(u"ConnectionString", &CZRRecordset::ConnectionString),
      TextProperty(u"QuerySQL", &CZRRecordset::QuerySQL),
      StringProperty(u"XmlTableName", &CZRRecordset::XmlTableName),
      Property(u"SkipQuery", &CZRRecordset::SkipQuery),
      StringProperty(u"SortFields", &CZRRecordset::SortFields),
      Property(u"SortAsc", &CZRRecordset::SortAsc),
      Property(u"SortCaseSensitive", &CZRRecordset::SortCaseSensitive),
      Property(u"Editable", &CZRRecordset::Editable),
      TextProperty(u"FetchRecordScript", &CZRRecordset::FetchRecordScript),
      TextProperty(u"BeforePostRecordScript", &CZRRecordset::BeforePostRecordScript),
      TextProperty(u"ProcessRecordScript", &CZRRecordset::ProcessRecordScript),
      TextProperty(u"PageProcessRecordScript", &CZRRecordset::PageProcessRecordScript),
      NestedItems(u"Field", &CZRRecordset::Fields),
  };
  return table;
}

void CZRRecordset::SaveProperties(CRPropertyEncoderBase& writer) {
  Properties().Save(writer, *this);
}

bool CZRRecordset::LoadProperties(CRPropertyDecoderBase& reader) {
  return Properties().Load(reader, *this);
}

void CZRRecordset::AssignProperties(CZRObject& object) {
  const auto* const other = dynamic_cast<CZRRecordset*>(&object);
  if (!other) return;
  // Only the definition is copied: Tag is no part of the settings and needs its own line, while
  // records and state stay out. Add throws while this recordset's records are in use.
  RecordsetSettings::operator=(*other);
  Tag = other->Tag;
  for (const auto& field : *other->Fields) Fields->Add()->Assign(field.get());
}

}  // namespace ZRDefine
