/*
 * Checks how glyphs get into the atlas, stay there and are thrown out again, and which font face
 * is chosen for a character. Each look, a glyph at a size, has its own entry, and an entry without
 * a texture stands for something that can't be drawn.
 */
#include "engine/ui/text/GlyphAtlas.h"

#include "engine/ui/text/FontFace.h"
#include "engine/ui/text/Fonts.h"

#include <gtest/gtest.h>

TEST(GlyphAtlas, KeepsGlyphsAndStartsAnewWhenFullOfOldOnes)
{
    const FontFace& face = *Fonts::Choose("title", U'M', false, false).face;
    std::vector<ShapedGlyph> shaped;
    face.Shape({U'M', U' '}, 0, 2, false, shaped);
    GlyphLook look{.glyph = shaped[0].glyph, .size = 300 * 64};
    const GlyphSpot& letter = GlyphAtlas::Find(face, look);
    ASSERT_TRUE(letter.texture);
    EXPECT_GT(letter.size.x, 100.0f);
    // Equal addresses show that the second call finds the kept entry and makes no new one.
    EXPECT_EQ(&GlyphAtlas::Find(face, look), &letter);
    EXPECT_FALSE(GlyphAtlas::Find(face, {.glyph = shaped[1].glyph, .size = 300 * 64}).texture) << "a space";

    // A text that grows slowly needs each size for one frame only.
    uint32_t size = look.size;
    auto grow = [&] {
        // Counts up before use, so no size repeats and the size of the first letter isn't touched
        // again.
        for (int i = 0; i < 200; ++i) GlyphAtlas::Find(face, {.glyph = look.glyph, .size = ++size});
    };
    bool wasEmptied = false;
    // Adds 200 sizes at frames 0, 200, 400, 600 and 800, at most 1000 in all, and lets them grow
    // old in between.
    for (int frame = 0; frame < 1000 && !wasEmptied; ++frame) {
        if (frame % 200 == 0) grow();
        wasEmptied = GlyphAtlas::Recycle();
    }
    EXPECT_TRUE(wasEmptied);
    // Looked up anew, since the reference from before the emptying may no longer hold.
    EXPECT_TRUE(GlyphAtlas::Find(face, look).texture);
}

TEST(GlyphAtlas, LeavesOutWhatNoTextureHolds)
{
    const FontFace& face = *Fonts::Choose("title", U'M', false, false).face;
    EXPECT_FALSE(GlyphAtlas::Find(face, {.glyph = 40, .size = 3000 * 64}).texture);
}

TEST(Fonts, TakeLettersThatTheyLackFromTheSystem)
{
    constexpr char32_t georgian = U'\u10D0', nobodys = U'\uE123', times = U'\u2062';
    const FontFace* own = Fonts::Choose("text", U'M', false, false).face;
    EXPECT_FALSE(own->Has(georgian));
    EXPECT_TRUE(Fonts::Choose("text", georgian, false, false).face->Has(georgian));
    // A private use character, which no face is expected to have, falls back to the font's own
    // face.
    EXPECT_EQ(Fonts::Choose("text", nobodys, false, false).face, own);
    EXPECT_EQ(Fonts::Choose("text", times, false, false).face, own) << "it isn't seen, and stays with what is";
}
