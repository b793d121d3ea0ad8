/*
 * Chooses the class that holds a field's value by the type of the field.
 */
#include "Reuse/Record/CBaseFieldHelper.h"

#include "Reuse/Record/CBinaryFieldHelper.h"
#include "Reuse/Record/CBooleanFieldHelper.h"
#include "Reuse/Record/CDateTimeFieldHelper.h"
#include "Reuse/Record/CNumericFieldHelperImpl.h"
#include "Reuse/Record/CStringFieldHelper.h"

namespace ZRReuse {

// The helper keeps a reference to the settings, so they must outlive it. The caller owns the
// helper.
std::unique_ptr<CBaseFieldHelper> CreateFieldHelper(ZRFieldType type,
                                                    const FieldSettings& settings) {
  switch (type) {
    case zrftString: return std::make_unique<CStringFieldHelper>(settings);
    case zrftInteger: return std::make_unique<CIntegerFieldHelper>(settings);
    case zrftFloat: return std::make_unique<CFloatFieldHelper>(settings);
    case zrftCurrency: return std::make_unique<CCurrencyFieldHelper>(settings);
    case zrftBoolean: return std::make_unique<CBooleanFieldHelper>(settings);
    case zrftDateTime: return std::make_unique<CDateTimeFieldHelper>(settings);
    // zrftBinary has no case of its own and lands here too. The helper then reports zrftBinary as
    // its type, even if another number was asked for.
    default: return std::make_unique<CBinaryFieldHelper>(settings);
  }
}

}  // namespace ZRReuse
