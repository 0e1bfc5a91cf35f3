/*
 * Turns runs of characters into placed glyphs with HarfBuzz, and single glyphs into grey pictures
 * with FreeType. Opening a font gives both libraries a view of the same bytes, so the glyph
 * numbers that come out of shaping can be passed on to drawing. All faces share one FreeType
 * library, one stroker and one shaping buffer, with no lock, so shaping and drawing must not run
 * on two threads at once.
 */
#include "engine/ui/text/FontFace.h"

#include "engine/base/program/Log.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include <hb-ot.h>
#include <hb.h>

#include <cstring>

struct FontFace::Library
{
    FT_Library freetype = nullptr;
    FT_Stroker stroker = nullptr;
    hb_buffer_t* buffer = hb_buffer_create();

    Library()
    {
        bool isReady = FT_Init_FreeType(&freetype) == 0 && FT_Stroker_New(freetype, &stroker) == 0;
        ASSERT(isReady, "the font library doesn't start");
    }
    static Library& Get()
    {
        // Never deleted, so faces that are destroyed while the program exits still find the
        // library they belong to.
        static Library* library = new Library;
        return *library;
    }
};

struct FontFace::Parts
{
    std::string bytes; // the file's contents, which the font libraries read as long as the face exists
    FT_Face face = nullptr;
    hb_font_t* shaper = nullptr;
    float unitsPerEm = 1000.0f;

    // Runs before the members are destroyed, so the bytes still exist while both libraries let go
    // of them. After a failed Open the shaper is still null, which HarfBuzz ignores.
    ~Parts()
    {
        hb_font_destroy(shaper);
        if (face) FT_Done_Face(face);
    }
};

std::unique_ptr<FontFace> FontFace::Open(std::string bytes, int number)
{
    static uint32_t lastId = 0;
    auto parts = std::make_unique<Parts>();
    // The bytes must be in their final place before either library gets a pointer to them. Parts
    // lives on the heap, so handing it to the FontFace later doesn't move them.
    parts->bytes = std::move(bytes);
    if (FT_New_Memory_Face(Library::Get().freetype, reinterpret_cast<const FT_Byte*>(parts->bytes.data()),
                           static_cast<FT_Long>(parts->bytes.size()), number, &parts->face) != 0)
        return nullptr;
    hb_blob_t* blob = hb_blob_create(parts->bytes.data(), static_cast<unsigned>(parts->bytes.size()),
                                     HB_MEMORY_MODE_READONLY, nullptr, nullptr);
    hb_face_t* face = hb_face_create(blob, static_cast<unsigned>(number));
    parts->shaper = hb_font_create(face);
    parts->unitsPerEm = static_cast<float>(hb_face_get_upem(face));
    hb_face_destroy(face);
    hb_blob_destroy(blob);

    std::unique_ptr<FontFace> opened(new FontFace);
    opened->m_parts = std::move(parts);
    opened->m_id = ++lastId;
    return opened;
}

FontFace::~FontFace() = default;

bool FontFace::Has(char32_t character) const { return FT_Get_Char_Index(m_parts->face, character) != 0; }

void FontFace::Shape(const std::vector<char32_t>& paragraph, size_t begin, size_t end, bool isRightToLeft,
                     std::vector<ShapedGlyph>& into) const
{
    hb_buffer_t* buffer = Library::Get().buffer;
    hb_buffer_clear_contents(buffer);
    // Passes the whole paragraph, so that letters at the run's ends join their neighbours.
    hb_buffer_add_codepoints(buffer, reinterpret_cast<const hb_codepoint_t*>(paragraph.data()),
                             static_cast<int>(paragraph.size()), static_cast<unsigned>(begin),
                             static_cast<int>(end - begin));
    hb_buffer_set_direction(buffer, isRightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_buffer_guess_segment_properties(buffer);
    // Makes all digits equally wide, so that clocks and counters don't jitter.
    static const hb_feature_t features[] = {{HB_TAG('t', 'n', 'u', 'm'), 1, 0, HB_FEATURE_GLOBAL_END}};
    hb_shape(m_parts->shaper, buffer, features, 1);

    unsigned count = 0;
    const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, nullptr);
    // HarfBuzz scales to font units by default, so 500 units in a font with 1000 per em become
    // 0.5.
    auto ems = [&](hb_position_t units) { return static_cast<float>(units) / m_parts->unitsPerEm; };
    // Clusters count from the start of the paragraph, not of the run: a run that begins at 10
    // numbers its first character 10.
    for (unsigned i = 0; i < count; ++i)
        into.push_back({glyphs[i].codepoint, glyphs[i].cluster, ems(places[i].x_advance), ems(places[i].x_offset),
                        ems(places[i].y_offset)});
}

void FontFace::Draw(const GlyphLook& look, GlyphPicture& into) const
{
    into.width = into.height = 0;
    into.pixels.clear();
    FT_Face face = m_parts->face;
    // At 72 dpi a point is a pixel, so a size of 1024 makes an em of 16 pixels.
    FT_Set_Char_Size(face, static_cast<FT_F26Dot6>(look.size), 0, 72, 72);
    // Light hinting sharpens horizontal strokes and leaves all widths alone.
    if (FT_Load_Glyph(face, look.glyph, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT) != 0) return;
    if (face->glyph->format != FT_GLYPH_FORMAT_OUTLINE) return;

    FT_Outline& outline = face->glyph->outline;
    if (look.isBold) FT_Outline_EmboldenXY(&outline, static_cast<FT_Pos>(look.size / 24), 0);
    if (look.isSlanted) {
        // In 16.16 fixed point 0x3333 is 0.2, so a point 10 pixels above the baseline moves 2
        // pixels to the right.
        FT_Matrix slant{0x10000, 0x3333, 0, 0x10000};
        FT_Outline_Transform(&outline, &slant);
    }
    FT_Outline_Translate(&outline, look.shift * 16, 0);

    FT_Glyph glyph = nullptr;
    if (FT_Get_Glyph(face->glyph, &glyph) != 0) return;
    if (look.stroke > 0) {
        FT_Stroker stroker = Library::Get().stroker;
        FT_Stroker_Set(stroker, look.stroke, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        // Keeps only the outer border, which gives the letter grown by the stroke on all sides
        // instead of a hollow line.
        FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
    }
    if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
        auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
        const FT_Bitmap& bitmap = drawn->bitmap;
        into.width = static_cast<int>(bitmap.width);
        into.height = static_cast<int>(bitmap.rows);
        into.left = drawn->left;
        into.top = drawn->top;
        into.pixels.resize(static_cast<size_t>(bitmap.width) * bitmap.rows);
        for (unsigned row = 0; row < bitmap.rows; ++row)
            std::memcpy(&into.pixels[static_cast<size_t>(row) * bitmap.width],
                        bitmap.buffer + static_cast<long>(row) * bitmap.pitch, bitmap.width);
    }
    // Frees the bitmap, or the outline if the conversion failed and left it in place.
    FT_Done_Glyph(glyph);
}
