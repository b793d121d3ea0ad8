/*
 * Compares texts in two ways: by the rules of the current language through ICU collators, for
 * sorting and for text shown to people, and by plain ASCII folding for names. CompareText and
 * AppendSortKey share the collators that CollatorFor keeps, so both order texts alike under the
 * same language and case setting.
 */
#include "platform/text/compare.h"

#include <unicode/coll.h>
#include <unicode/uloc.h>

#include <algorithm>
#include <memory>

#include "platform/text/locale.h"

namespace platform {
namespace {

std::unique_ptr<icu::Collator> OpenCollator(LANGID language, bool caseSensitive) {
  const icu::Locale locale(NameOfLocale(language).c_str());
  UErrorCode status = U_ZERO_ERROR;
  std::unique_ptr<icu::Collator> collator(icu::Collator::createInstance(locale, status));
  if (U_FAILURE(status)) return nullptr;
  // Secondary strength ignores case but still tells accents apart.
  collator->setStrength(caseSensitive ? icu::Collator::TERTIARY : icu::Collator::SECONDARY);
  // Chinese locales would put Chinese first.
  const std::int32_t unchanged = UCOL_REORDER_CODE_NONE;
  collator->setReorderCodes(&unchanged, 1, status);
  return collator;
}

// Each thread has collators of its own, so that sorting may run on several.
const icu::Collator& CollatorFor(bool caseSensitive) {
  struct Opened {
    LANGID language = 0;
    std::unique_ptr<icu::Collator> collator;
  };
  // One entry ignores case and the other heeds it. An entry is opened again when the thread's
  // language has changed or an earlier opening failed.
  thread_local Opened opened[2];
  Opened& entry = opened[caseSensitive];
  const LANGID language = CurrentLocale().language;
  if (entry.language != language || !entry.collator) {
    entry = {language, OpenCollator(language, caseSensitive)};
  }
  if (!entry.collator) throw std::bad_alloc();
  return *entry.collator;
}

}  // namespace

int CompareText(std::u16string_view a, std::u16string_view b, bool caseSensitive) {
  // Equal texts need no collator. Different ones may still answer 0, such as "a" and "A" when case
  // is ignored.
  if (a == b) return 0;
  UErrorCode status = U_ZERO_ERROR;
  return CollatorFor(caseSensitive)
      .compare(a.data(), static_cast<std::int32_t>(a.size()), b.data(),
               static_cast<std::int32_t>(b.size()), status);
}

void AppendSortKey(std::string& keys, std::u16string_view text, bool caseSensitive) {
  const icu::Collator& collator = CollatorFor(caseSensitive);
  const std::size_t start = keys.size();
  for (std::size_t room = text.size() * 3 + 8;;) {
    keys.resize(start + room);
    // ICU answers the full length even when the room is too small, so a second turn with that
    // length is enough. Ten characters start with room for 38 bytes. The key goes behind what keys
    // already holds.
    const std::size_t needed = collator.getSortKey(
        text.data(), static_cast<std::int32_t>(text.size()),
        reinterpret_cast<std::uint8_t*>(&keys[start]), static_cast<std::int32_t>(room));
    if (needed <= room) return keys.resize(start + needed);
    room = needed;
  }
}

// Only A to Z are folded, so "Ä" and "ä" are different names in every locale.
bool SameName(std::u16string_view a, std::u16string_view b) {
  return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                    [](char16_t x, char16_t y) { return FoldAscii(x) == FoldAscii(y); });
}

bool NameLess::operator()(std::u16string_view a, std::u16string_view b) const {
  // The folding must match that of SameName, or a sorted container would disagree with it about
  // equal names.
  return std::ranges::lexicographical_compare(a, b, {}, FoldAscii, FoldAscii);
}

}  // namespace platform
