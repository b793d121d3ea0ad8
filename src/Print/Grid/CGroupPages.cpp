/*
 * Notes the first and last page of a group's instances while the run counts pages, and writes them
 * into the instances' records as the run numbers them. Open, CountPage and Close belong together
 * in that order; BeginPass later writes the kept pages again for its own pass.
 */
#include "Print/Grid/CGroupPages.h"

#include <utility>

#include "define/Grid/GroupInstances.h"

namespace ZRPrint {

CGroupPages::CGroupPages(CPageRun& run, ZRDefine::CZRRecordset& instances)
    : run_(run), instances_(&instances), pages_(instances.RecordCount()) {}

// The counting pass clears the numbers of earlier runs; each further pass stores its own.
void CGroupPages::BeginPass() {
  for (std::int32_t instance = 0; instance < std::ssize(pages_); ++instance) Store(instance);
}

void CGroupPages::Open(std::int32_t instance) {
  if (run_.Drawing || instance >= std::ssize(pages_)) return;
  open_ = instance;
  lastPage_ = 0;
}

void CGroupPages::CountPage() {
  // Each call moves lastPage_ on, but only the first one after Open gets further: with calls on
  // pages 3, 4 and 5, first stays 3 and Close sets last to 5.
  if (open_ < 0 || std::exchange(lastPage_, run_.GetPagesInPass()) != 0) return;
  pages_[open_].first = lastPage_;
  Store(open_);
}

void CGroupPages::Close() {
  if (open_ < 0) return;
  // An instance that showed nothing counts as standing on the present page.
  if (lastPage_ == 0) CountPage();
  pages_[open_].last = lastPage_;
  Store(std::exchange(open_, -1));
}

void CGroupPages::Store(std::int32_t instance) {
  auto* const firstField = instances_->FieldByName(ZRDefine::kFirstPageField);
  auto* const lastField = instances_->FieldByName(ZRDefine::kLastPageField);
  if (!firstField || !lastField || instance >= instances_->RecordCount()) return;
  const auto [first, last] = pages_[instance];
  const auto numbers = run_.GetPageNumbers(first, last);
  const std::int32_t present = instances_->RecordNo();
  instances_->MoveTo(instance);
  instances_->Edit();
  first ? firstField->PutInteger(numbers.first) : firstField->Clear();
  last ? lastField->PutInteger(numbers.second) : lastField->Clear();
  instances_->StoreRecord();
  instances_->MoveTo(present);
}

}  // namespace ZRPrint
