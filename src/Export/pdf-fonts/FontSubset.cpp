#include "Export/pdf-fonts/FontSubset.h"

#include <ft2build.h>
#include <hb-subset.h>
#include FT_FREETYPE_H
#include FT_CID_H

#include <algorithm>
#include <memory>

#include "Reuse/Utility/CZRException.h"
#include "platform/fonts/typeface.h"
#include "platform/text/encoding.h"

namespace ZRExport {
namespace {

template <auto destroy>
struct Destroy {
  template <class T>
  void operator()(T* object) const {
    destroy(object);
  }
};
using Blob = std::unique_ptr<hb_blob_t, Destroy<hb_blob_destroy>>;
using Face = std::unique_ptr<hb_face_t, Destroy<hb_face_destroy>>;
using Input = std::unique_ptr<hb_subset_input_t, Destroy<hb_subset_input_destroy>>;
using Plan = std::unique_ptr<hb_subset_plan_t, Destroy<hb_subset_plan_destroy>>;

constexpr hb_tag_t kCff = HB_TAG('C', 'F', 'F', ' ');

// What readers of PDF need of a font file; the document says the rest.
constexpr hb_tag_t kTables[] = {
    kCff,
    HB_TAG('c', 'v', 't', ' '),
    HB_TAG('f', 'p', 'g', 'm'),
    HB_TAG('g', 'l', 'y', 'f'),
    HB_TAG('h', 'e', 'a', 'd'),
    HB_TAG('h', 'h', 'e', 'a'),
    HB_TAG('h', 'm', 't', 'x'),
    HB_TAG('l', 'o', 'c', 'a'),
    HB_TAG('m', 'a', 'x', 'p'),
    HB_TAG('p', 'r', 'e', 'p'),
};

void DropOtherTables(hb_face_t* face, hb_subset_input_t* input) {
  hb_set_t* const dropped = hb_subset_input_set(input, HB_SUBSET_SETS_DROP_TABLE_TAG);
  hb_tag_t tag;
  unsigned count = 1;
  for (unsigned i = 0; hb_face_get_table_tags(face, i, &count, &tag) > i && count == 1; ++i)
    if (std::ranges::find(kTables, tag) == std::end(kTables)) hb_set_add(dropped, tag);
}

std::string TextOf(const Blob& blob) {
  unsigned size;
  const char* const bytes = hb_blob_get_data(blob.get(), &size);
  return {bytes, size};
}

}  // namespace

bool CanEmbed(const platform::FontFace& face) {
  constexpr FT_UShort kForbidden = FT_FSTYPE_RESTRICTED_LICENSE_EMBEDDING |
                                   FT_FSTYPE_NO_SUBSETTING | FT_FSTYPE_BITMAP_EMBEDDING_ONLY;
  const platform::FontLock lock;
  const FT_Face font = face.FreeType();
  return FT_IS_SFNT(font) && FT_IS_SCALABLE(font) && !(FT_Get_FSType_Flags(font) & kForbidden);
}

FontSubset::FontSubset(const platform::FontFace& face, std::span<const std::uint32_t> glyphs) {
  const Blob file(hb_blob_create_from_file(face.Path().c_str()));
  const Face whole(hb_face_create(file.get(), face.Index() & 0xFFFF));
  const Input input(hb_subset_input_create_or_fail());
  hb_subset_input_set_flags(input.get(), HB_SUBSET_FLAGS_NOTDEF_OUTLINE);
  DropOtherTables(whole.get(), input.get());
  for (const std::uint32_t glyph : glyphs)
    hb_set_add(hb_subset_input_glyph_set(input.get()), glyph);

  const Plan plan(hb_subset_plan_create_or_fail(whole.get(), input.get()));
  const Face part(plan ? hb_subset_plan_execute_or_fail(plan.get()) : nullptr);
  if (!part) throw ZRReuse::CZRException(26091, {platform::FromUtf8(face.FreeType()->family_name)});

  const Blob outlines(hb_face_reference_table(part.get(), kCff));
  HasCffOutlines = hb_blob_get_length(outlines.get()) > 0;
  Bytes = TextOf(HasCffOutlines ? Blob(hb_blob_reference(outlines.get()))
                                : Blob(hb_face_reference_blob(part.get())));

  // Some fonts number their glyphs themselves, and keep that.
  const platform::FontLock lock;
  FT_Bool keepsNumbers = false;
  FT_Get_CID_Is_Internally_CID_Keyed(face.FreeType(), &keepsNumbers);
  const hb_map_t* const newGlyphs = hb_subset_plan_old_to_new_glyph_mapping(plan.get());
  for (const std::uint32_t glyph : glyphs) {
    FT_UInt number = hb_map_get(newGlyphs, glyph);
    if (keepsNumbers) FT_Get_CID_From_Glyph_Index(face.FreeType(), glyph, &number);
    Numbers.push_back(number);
  }
}

}  // namespace ZRExport
