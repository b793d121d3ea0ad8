// The table of records behind a detail grid, a chart or a group.
//
// Its definition is part of the template. Records exist while somebody uses them: PrepareData
// takes a use, ReleaseData gives it back, the last one drops them. The fields show the current
// record, or the one that is being filled.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "Reuse/Record/CRecordStore.h"
#include "define/Recordset/CZRFields.h"
#include "define/Recordset/GrowBinding.h"

namespace ZRDefine {

class CZRDetailGrid;
class CZRReport;

enum class RecordsetOwner { DetailGrid, Chart, Group, Host };

struct RecordsetSettings {
  ZRLockType Lock = zrltInherited;
  platform::Text ConnectionString;  // the report's when empty
  platform::Text QuerySQL;
  platform::Text XmlTableName;
  VARIANT_BOOL SkipQuery = 0;  // but for a designer
  platform::Text SortFields;   // such as "City;Amount DESC"
  VARIANT_BOOL SortAsc = 1;
  VARIANT_BOOL SortCaseSensitive = 0;
  VARIANT_BOOL Editable = 1;
  platform::Text FetchRecordScript, BeforePostRecordScript;
  platform::Text ProcessRecordScript, PageProcessRecordScript;
};

class CZRRecordset : public CZRObject, public RecordsetSettings {
 public:
  using Interface = IZRRecordset;
  static platform::ComPtr<CZRRecordset> Create(RecordsetOwner owner, CZRReport* report = nullptr);
  CZRRecordset(RecordsetOwner owner, CZRReport* report);

  const RecordsetOwner OwnerKind;
  const platform::WeakPtr<CZRReport> Report;
  const platform::ComPtr<CZRFields> Fields;

  CZRField* FieldByName(std::u16string_view name) const { return Fields->ItemByName(name); }
  CZRField* FieldByDBName(std::u16string_view name) const;
  CZRField* AddField(std::u16string_view name, ZRFieldType type);
  void RemoveAllFields() { Fields->RemoveAll(); }
  // The fields of a list such as "City;Street"; unknown names are passed over.
  std::vector<ZRReuse::RecordField*> ParseFieldList(std::u16string_view names) const;

  // --- data source ---------------------------------------------------------------------------

  std::u16string_view EffectiveConnectionString() const;
  bool HasQuery() const { return !EffectiveConnectionString().empty() && !QuerySQL.empty(); }
  void QueryData();  // but for a recordset that skips its query
  // The records of a run of the report: from the host, the query, the script, or loaded before.
  void Fetch();

  // --- uses of the records -------------------------------------------------------------------

  ZRReuse::CRecordStore* Store() const { return store_.get(); }  // none while nobody uses them
  void PrepareData(bool bindGrowingRow = false);
  // While a filter is active nothing is given back.
  void ReleaseData(bool force = false);

  // --- filling records -----------------------------------------------------------------------
  //
  // One more record may be begun while another is being filled; the first one is continued
  // afterwards.

  bool IsAppending() const { return state_ == State::Appending; }
  bool IsBusy() const { return state_ != State::Browsing; }
  void Append();
  void Edit();
  void Duplicate();
  void Post();
  void Cancel();
  void Empty();
  // Append and Post without checks, events and growing rows.
  void StartAppend();
  void StoreRecord();
  // Stores the record unless a handler of BeforePostRecord cancels it.
  bool AskAndStoreRecord();
  bool GrowsBy(const GrowBinding& binding) const { return growBinding_.get() == &binding; }

  // --- moving; positions count from 0 --------------------------------------------------------

  std::int32_t RecordCount() const { return store_ ? store_->Count() : 0; }
  std::int32_t RecordNo();
  bool Bof() const;
  bool Eof() const;
  void First() { Movable().First(); }
  void Next() { Movable().Next(); }
  void Prior() { Movable().Prior(); }
  void Last() { Movable().Last(); }
  void MoveBy(std::int32_t delta) { Movable().MoveBy(delta); }
  void MoveTo(std::int32_t position) { Movable().MoveTo(position); }

  // --- order and filter ----------------------------------------------------------------------

  // The fields of the grid's groups always sort first. False when there is nothing to sort by.
  bool Resort(std::u16string_view fields, VARIANT_BOOL ascending, VARIANT_BOOL caseSensitive);
  void SortBySortFields();
  void Reorder(std::span<const std::int32_t> positions);  // each record once
  void FilterByStep(std::int32_t step, VARIANT_BOOL alwaysLast);
  void FilterByCount(std::int32_t maxCount);
  void FilterBegin();
  void FilterSelect();  // the current record
  void FilterEnd();     // from here on only selected records are walked
  void FilterReset();

  // --- texts and templates -------------------------------------------------------------------

  // Replace the records by those of a file, a web address, or a text.
  bool LoadData(std::u16string_view location);
  bool LoadDataFromXML(std::u16string_view text);
  std::u16string SaveDataToXML();
  void SaveProperties(CRPropertyEncoderBase& writer) override;
  bool LoadProperties(CRPropertyDecoderBase& reader) override;

 protected:
  void AssignProperties(CZRObject& other) override;

 private:
  enum class State { Browsing, Appending, Editing };

  ZRReuse::CRecordStore& Used() const;     // throws while nobody uses the records
  ZRReuse::CRecordStore& Movable() const;  // and while one is being filled
  void ContinueOuterRecord();
  void RenewData();
  bool MayQuery() const;
  CZRDetailGrid* Grid() const;  // the one that runs, for the main recordset alone
  std::vector<ZRReuse::SortKey> SortKeys(std::u16string_view text, bool ascending,
                                         bool caseSensitive) const;

  State state_ = State::Browsing;
  bool nested_ = false;  // the fields' kept copies are the record to continue
  std::int32_t uses_ = 0;
  std::shared_ptr<const GrowBinding> growBinding_;
  std::optional<ZRReuse::CRecordStore::Order> selected_;  // between FilterBegin and FilterEnd
  std::unique_ptr<ZRReuse::CRecordStore> store_;          // ends before the fields do
};

}  // namespace ZRDefine
