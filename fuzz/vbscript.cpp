#include "Reuse/Model/ScopedValue.h"
#include "platform/script/vbscript/engine.h"
#include "platform/script/vbscript/value.h"
#include "platform/text/encoding.h"
#include "targets.h"

namespace fuzz {

// The script gets no report, through which it could write files. Err is its only object.
void RunVBScript(std::string_view bytes) {
  const ZRReuse::ScopedValue memory(platform::vbscript::MemoryShare::Limit(), std::size_t{1} << 16);
  platform::CreateVBScriptEngine({.showMessage = {}, .mostSteps = 2000})
      ->Run(platform::FromUtf8(bytes));
}

}  // namespace fuzz
