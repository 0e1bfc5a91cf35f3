// Pictures of all visible glyphs, drawn once for each size and kept on a few textures. When these are full, they are
// emptied, and all labels are filled again.
#pragma once

#include "engine/base/Math.h"

#include <memory>

class FontFace;
class Texture;
struct GlyphLook;

struct GlyphSpot
{
    const std::shared_ptr<Texture>* texture = nullptr; // null: nothing to draw, as for a space
    Vec2 low{0.0f}, size{0.0f}; // position and size in pixels, from the glyph's origin; y points up
    Vec4 uv{0.0f};              // the part of the texture: left, bottom, right, top
};

namespace GlyphAtlas {

/// Returns the glyph's place on the atlas, where it is drawn if it is new. The result stays valid until the atlas is
/// emptied.
const GlyphSpot& Find(const FontFace& face, const GlyphLook& look);
/// A point of full alpha on the glyphs' texture, for lines that are drawn under and through letters.
Vec2 WhitePoint();
/// Called between frames: true if the textures were emptied, so that everything must be filled again.
bool Recycle();
void Clear();

}
