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

// Tells the user with that text that an operation on the report has ended early.
void ReportError(CZRReport& report, std::u16string_view text, const ZRReuse::SourcePlace& place);
void ShowFontFailure(const platform::FontError& error);

// Runs a step of a report's run. If it throws, the progress window is closed, the user is told why,
// and the answer is false. A failure that nobody expected goes to ReportError.
bool TryStep(CZRReport& report, const ZRReuse::SourcePlace& place,
             const std::function<void()>& step);
// Runs a step after whose failure there is nothing to save, and only shows what it throws. The
// message is for a failure that nobody expected.
void TryAndShow(TextId message, const ZRReuse::SourcePlace& place,
                const std::function<void()>& step);

// These tell the user that a template can't be read. The first takes its text and the place where
// it breaks. The second is for bytes from which no text could be made.
void ReportErrorWithText(TextId message, std::u16string_view text, std::u16string_view place);
void ReportTemplateLoadFailure(TextId message, std::string_view bytes);

}  // namespace ZRDefine
