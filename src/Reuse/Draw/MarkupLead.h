// A piece of a markup text depends on the tags before it. Its lead is the few of them that still
// count, so that a page of a long text need not read or keep the pages before it.
#pragma once

#include <string>
#include <string_view>

namespace ZRReuse {

// Answers a short markup text behind which any text looks as it would behind the given one.
std::u16string MarkupLeadOf(std::u16string_view text);

}  // namespace ZRReuse
