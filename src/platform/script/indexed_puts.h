// Scripts assign indexed properties as in `chart.Value(0, 1) = 3`. Standard JavaScript reads that
// but refuses to run it, so the text is changed to `chart["Value="](0, 1).value = 3` first: the
// member "Value=" of an object gives a place that can be assigned. Lines stay where they are.
#pragma once

#include <string>
#include <string_view>

namespace platform {

std::u16string WithIndexedPuts(std::u16string_view script);

}  // namespace platform
