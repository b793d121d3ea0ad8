// Failures that a report's user can pass on to the developers: in debug mode each asks whether
// to save what the report was working on.
#pragma once

#include <cstdint>
#include <functional>
#include <string_view>

#include "Reuse/Messages/Messages.h"
#include "platform/fonts/typeface.h"

namespace ZRDefine {

class CZRReport;

// An operation on the report that ended early.
void ReportError(CZRReport& report, std::uint32_t id, const ZRReuse::SourcePlace& place);
void ReportUnknownError(CZRReport& report, const ZRReuse::SourcePlace& place);
void ShowFontFailure(const platform::FontError& error);
// Shows what the step throws, in place of the progress window; false then.
bool TryStep(CZRReport& report, const ZRReuse::SourcePlace& place,
             const std::function<void()>& step);

// A template that can't be read: its text and where it breaks, or its bytes when they gave none.
void ReportErrorWithText(std::uint32_t id, std::u16string_view text, std::u16string_view place);
void ReportTemplateLoadFailure(std::uint32_t id, std::string_view bytes);

}  // namespace ZRDefine
