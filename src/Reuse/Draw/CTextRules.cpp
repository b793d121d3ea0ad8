/*
 * Keeps the one set of text rules, built at the first call and changed in place through the
 * reference.
 */
#include "Reuse/Draw/CTextRules.h"

namespace ZRReuse {

CTextRules& TextRules() {
  static CTextRules rules;
  return rules;
}

}  // namespace ZRReuse
