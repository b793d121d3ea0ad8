#include "Export/pdf-fonts/FontSubset.h"

#include <ft2build.h>
#include <hb-ot.h>
#include <hb-subset.h>
#include FT_FREETYPE_H
#include FT_CID_H

#include <map>
#include <memory>

#include "Reuse/Messages/CZRException.h"
#include "platform/fonts/typeface.h"
#include "platform/text/encoding.h"
#include "user_texts.h"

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

constexpr hb_tag_t kCff = HB_TAG('C', 'F', 'F', ' '), kGlyphPlaces = HB_TAG('l', 'o', 'c', 'a');

// Readers of PDF need only these tables of a font file. The document says the rest. Those of
// variable fonts, the first five, lead to one style, and are left out then.
constexpr hb_tag_t kTables[] = {
    HB_TAG('f', 'v', 'a', 'r'),
    HB_TAG('a', 'v', 'a', 'r'),
    HB_TAG('g', 'v', 'a', 'r'),
    HB_TAG('H', 'V', 'A', 'R'),
    HB_TAG('c', 'v', 'a', 'r'),
    kCff,
    HB_TAG('c', 'v', 't', ' '),
    HB_TAG('f', 'p', 'g', 'm'),
    HB_TAG('g', 'l', 'y', 'f'),
    HB_TAG('h', 'e', 'a', 'd'),
    HB_TAG('h', 'h', 'e', 'a'),
    HB_TAG('h', 'm', 't', 'x'),
    kGlyphPlaces,
    HB_TAG('m', 'a', 'x', 'p'),
    HB_TAG('p', 'r', 'e', 'p'),
};

// The subsetter gets to see no other tables. It would go through the whole map of characters for
// each document, although it is told the glyphs.
Face WithNeededTables(hb_face_t* file) {
  Face face(hb_face_builder_create());
  for (const hb_tag_t tag : kTables) {
    const Blob table(hb_face_reference_table(file, tag));
    if (hb_blob_get_length(table.get()) > 0)
      hb_face_builder_add_table(face.get(), tag, table.get());
  }
  return face;
}

std::string TextOf(const Blob& blob) {
  unsigned size;
  const char* const bytes = hb_blob_get_data(blob.get(), &size);
  return {bytes, size};
}

bool HasTable(hb_face_t* face, hb_tag_t tag) {
  return hb_blob_get_length(Blob(hb_face_reference_table(face, tag)).get()) > 0;
}

// The subsetter's faces are kept, and with them what they have read and checked. They read the
// bytes of the open font, for its file may be gone by now.
class WholeFaces {
 public:
  static Face Of(const platform::FontFace& face) {
    const platform::FontLock lock;
    Face& whole = faces_[&face];
    if (!whole) {
      const std::string_view bytes = face.Bytes();
      const Blob file(hb_blob_create(bytes.data(), static_cast<unsigned>(bytes.size()),
                                     HB_MEMORY_MODE_READONLY, nullptr, nullptr));
      whole = WithNeededTables(Face(hb_face_create(file.get(), face.Index() & 0xFFFF)).get());
      hb_face_make_immutable(whole.get());
    }
    return Face(hb_face_reference(whole.get()));
  }

  // A face that once lacked the memory for a table would go without it for good.
  static void Forget(const platform::FontFace& face) {
    const platform::FontLock lock;
    faces_.erase(&face);
  }

 private:
  static inline std::map<const platform::FontFace*, Face> faces_;
};

// A variable font holds many styles in one file. Its index names the drawn one in the upper half,
// counting from 1, and without one it is the font's own.
void ChooseStyle(hb_subset_input_t* input, hb_face_t* font, int index) {
  unsigned count = hb_ot_var_get_axis_count(font);
  std::vector<hb_ot_var_axis_info_t> axes(count);
  hb_ot_var_get_axis_infos(font, 0, &count, axes.data());
  std::vector<float> places;
  for (const hb_ot_var_axis_info_t& axis : axes) places.push_back(axis.default_value);
  if (const int style = index >> 16)
    hb_ot_var_named_instance_get_design_coords(font, style - 1, &count, places.data());
  for (std::size_t i = 0; i < axes.size(); ++i)
    hb_subset_input_pin_axis_location(input, font, axes[i].tag, places[i]);
}

[[noreturn]] void Fail(const platform::FontFace& face) {
  WholeFaces::Forget(face);
  const char* const family = face.FreeType()->family_name;
  throw ZRReuse::CZRException(TextId::FontNotEmbedded,
                              {platform::FromUtf8(family ? family : face.Path())});
}

}  // namespace

bool CanEmbed(const platform::FontFace& face) {
  constexpr FT_UShort kForbidden = FT_FSTYPE_RESTRICTED_LICENSE_EMBEDDING |
                                   FT_FSTYPE_NO_SUBSETTING | FT_FSTYPE_BITMAP_EMBEDDING_ONLY;
  const platform::FontLock lock;
  const FT_Face font = face.FreeType();
  return face.HasPdfOutlines() && FT_IS_SFNT(font) && FT_IS_SCALABLE(font) &&
         !(FT_Get_FSType_Flags(font) & kForbidden);
}

FontSubset::FontSubset(const platform::FontFace& face, std::span<const std::uint32_t> glyphs) {
  const Face whole = WholeFaces::Of(face);
  const Input input(hb_subset_input_create_or_fail());
  if (!input) Fail(face);
  hb_subset_input_set_flags(input.get(), HB_SUBSET_FLAGS_NOTDEF_OUTLINE);
  for (const std::uint32_t glyph : glyphs)
    hb_set_add(hb_subset_input_glyph_set(input.get()), glyph);
  ChooseStyle(input.get(), whole.get(), face.Index());

  const Plan plan(hb_subset_plan_create_or_fail(whole.get(), input.get()));
  const Face part(plan ? hb_subset_plan_execute_or_fail(plan.get()) : nullptr);
  if (!part) Fail(face);

  // The subsetter succeeds with whatever it could read, and that may be nothing.
  HasCffOutlines = HasTable(part.get(), kCff);
  Bytes = TextOf(Blob(HasCffOutlines ? hb_face_reference_table(part.get(), kCff)
                                     : hb_face_reference_blob(part.get())));
  if (Bytes.empty() || !(HasCffOutlines || HasTable(part.get(), kGlyphPlaces))) Fail(face);

  // Some fonts number their glyphs themselves, and keep that.
  const platform::FontLock lock;
  FT_Bool keepsNumbers = false;
  FT_Get_CID_Is_Internally_CID_Keyed(face.FreeType(), &keepsNumbers);
  const hb_map_t* const newGlyphs = hb_subset_plan_old_to_new_glyph_mapping(plan.get());
  for (const std::uint32_t glyph : glyphs) {
    FT_UInt number = hb_map_get(newGlyphs, glyph);
    if (number == HB_MAP_VALUE_INVALID) Fail(face);
    if (keepsNumbers) FT_Get_CID_From_Glyph_Index(face.FreeType(), glyph, &number);
    Numbers.push_back(number);
  }
}

}  // namespace ZRExport
