// Documents (.zrd): finished pages that can be shown, printed and exported without their template
// and their data.
//
// A document is the size of its content as u32, followed by the content as one zlib stream. In the
// content numbers are little-endian, texts are UTF-16, and nothing is aligned:
//
//   '<', u8 unit, u16 pages, u16 bytes of the title
//   the report's setup, u8 orientation
//   the title, u8 whether margins are mirrored
//   u32 count, then the further setups, each with u16 orientation and u16 paper source
//   u32 count, then u32 page and u32 setup, both from 0, for each page that hasn't the report's
//   the table of fonts: i64 size, u16 weight, u16 charset, u16 styles, u16 length, the name
//   the table of pictures: the bytes of the picture's file
//   the table of bookmarks: u32 page from 1, u32 top, u16 height, u16 level, the text
//   u32 size of each page
//   the pages (Document/FlatPageRecords.h)
//   the table of backgrounds, unless no page has one: for each page u32 picture in previews, u32
//   picture in prints, u16 number of logical pages, each of which shows the whole picture
//
// A setup is six i32 in pixels (width, height, and the left, right, top and bottom margin), u32
// paper size, and f64 paper width and length. A table and each of its entries begin with their size
// as u32; only the size of an entry counts itself. Backgrounds have no sizes of their own. They
// name pictures by their numbers in the table of pictures, from 1, or 0 for none. Readers that
// don't know their table stop behind the pages.
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "Print/Pages/CPageSet.h"

namespace ZRPrint {

struct Document {
  std::u16string Title;
  ZRUnit Unit = zrmuCm;
  // This is the report's own setup, with the paper that the printer is to use.
  PageSetupRecord Setup;
  std::shared_ptr<CPageSet> Pages;  // There is at least one page.
};

// Packing throws CZRException when there is more than the format can count, and unpacking when the
// document is damaged.
std::string PackDocument(const Document& document);
Document UnpackDocument(std::string_view bytes);

}  // namespace ZRPrint
