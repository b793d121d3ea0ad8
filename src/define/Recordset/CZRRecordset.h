// A recordset is the table of records behind a detail grid, a chart or a group.
//
// Its definition is part of the template. The records (Reuse/Record/CRecordStore.h) exist only
// while somebody uses them: PrepareData takes a use, ReleaseData gives it back, and the records end
// with the last use. The fields show the current record, or the one that is being filled.
//
// A call that doesn't suit the state, such as a move in the middle of an append, throws E_FAIL.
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
  platform::Text ConnectionString;  // When it is empty, the report's is used.
  platform::Text QuerySQL;
  platform::Text XmlTableName;
  VARIANT_BOOL SkipQuery = 0;  // A designer runs the query all the same.
  platform::Text SortFields;   // An example is "City;Amount DESC".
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
  // Answers the fields of a list such as "City;Street". Unknown names are passed over.
  std::vector<ZRReuse::RecordField*> ParseFieldList(std::u16string_view names) const;

  // --- data source ---------------------------------------------------------------------------

  std::u16string_view EffectiveConnectionString() const;
  bool HasQuery() const { return !EffectiveConnectionString().empty() && !QuerySQL.empty(); }
  void QueryData();  // It does nothing without a query, or when the query is to be skipped.
  // Gets the records for a run of the report from the host, the query or the script, unless they
  // have been loaded before.
  void Fetch();

  // --- uses of the records -------------------------------------------------------------------

  ZRReuse::CRecordStore* Store() const { return store_.get(); }  // It is null without a use.
  void PrepareData(bool bindGrowingRow = false);
  // While a filter is active nothing is given back.
  void ReleaseData(bool force = false);

  // --- filling records -----------------------------------------------------------------------
  //
  // One more record may be begun while another is being filled; the first one is continued
  // afterwards.

  bool IsAppending() const { return state_ == State::Appending; }
  bool IsBusy() const { return state_ != State::Browsing; }
  std::int32_t OpenCount() const { return IsBusy() + nested_; }  // So many are being filled.
  void Append();
  void Edit();
  void Duplicate();
  void Post();
  void Cancel();
  void CancelAll();  // It also cancels an outer record that Cancel would continue.
  void Empty();
  // These are Append and Post for the engine's own records: they check nothing, raise no event and
  // let no row grow.
  void StartAppend();
  void StoreRecord();
  // Stores the record unless a handler of BeforePostRecord cancels it.
  bool AskAndStoreRecord();
  bool GrowsBy(const GrowBinding& binding) const { return growBinding_.get() == &binding; }
  // The current record is a further line of a text that began in a record before it. Summaries
  // leave it out.
  bool IsFurtherLine() const;
  void MarkFurtherLine() { furtherLines_.push_back(store_->CurrentRecord()); }

  // --- moving; positions count from 0 --------------------------------------------------------

  std::int32_t RecordCount() const { return store_ ? store_->Count() : 0; }
  std::int32_t RecordNo();
  bool Bof() const;
  bool Eof() const;
  void First() { RequireBrowsing().First(); }
  void Next() { RequireBrowsing().Next(); }
  void Prior() { RequireBrowsing().Prior(); }
  void Last() { RequireBrowsing().Last(); }
  void MoveBy(std::int32_t delta) { RequireBrowsing().MoveBy(delta); }
  void MoveTo(std::int32_t position) { RequireBrowsing().MoveTo(position); }

  // --- order and filter ----------------------------------------------------------------------

  // The fields of the grid's groups always sort first. Answers false when nothing was sorted.
  bool Resort(std::u16string_view fields, VARIANT_BOOL ascending, VARIANT_BOOL caseSensitive);
  void SortBySortFields();
  // The list names the present position of every record once, in the new order.
  void Reorder(std::span<const std::int32_t> positions);
  void FilterByStep(std::int32_t step, VARIANT_BOOL alwaysLast);
  void FilterByCount(std::int32_t maxCount);
  void FilterBegin();
  void FilterSelect();  // It adds the current record to the filter that is being built.
  void FilterEnd();     // From here on only the selected records are walked.
  void FilterReset();

  // --- texts and templates -------------------------------------------------------------------

  // These replace the records by those of a file or a web address, or of a text.
  bool LoadData(std::u16string_view location);
  bool LoadDataFromXML(std::u16string_view text);
  std::u16string SaveDataToXML();
  void SaveProperties(CRPropertyEncoderBase& writer) override;
  bool LoadProperties(CRPropertyDecoderBase& reader) override;

 protected:
  void AssignProperties(CZRObject& other) override;

 private:
  enum class State { Browsing, Appending, Editing };

  // Both throw while nobody uses the records, and the second also while one is being filled.
  ZRReuse::CRecordStore& RequireStore() const;
  ZRReuse::CRecordStore& RequireBrowsing() const;
  void ContinueOuterRecord();
  void RenewData();
  bool MayQuery() const;
  CZRDetailGrid* RunningGrid() const;  // Only the recordset of a detail grid has one.
  std::vector<ZRReuse::SortKey> SortKeys(std::u16string_view text, bool ascending,
                                         bool caseSensitive) const;

  State state_ = State::Browsing;
  bool nested_ = false;  // An outer record waits in the saved values of the fields.
  std::int32_t uses_ = 0;
  std::shared_ptr<const GrowBinding> growBinding_;
  std::vector<ZRReuse::CRecordStore::Record> furtherLines_;  // They ascend.
  // The filter collects its records here between FilterBegin and FilterEnd.
  std::optional<ZRReuse::CRecordStore::Order> selected_;
  std::unique_ptr<ZRReuse::CRecordStore> store_;  // It stands last, to end before the fields.
};

}  // namespace ZRDefine
