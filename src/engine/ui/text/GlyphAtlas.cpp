#include "engine/ui/text/GlyphAtlas.h"

#include "engine/render/Texture.h"
#include "engine/ui/text/FontFace.h"

#define STB_RECT_PACK_IMPLEMENTATION
#define STBRP_STATIC
#include <stb/stb_rect_pack.h>

#include <algorithm>
#include <unordered_map>
#include <vector>

static constexpr int pageSize = 1024;
static constexpr int whiteSize = 4;

namespace GlyphAtlas {
namespace {

struct Key
{
    uint32_t face;
    GlyphLook look;
    bool operator==(const Key&) const = default;
};
struct KeyHash
{
    size_t operator()(const Key& key) const
    {
        const GlyphLook& look = key.look;
        uint64_t parts[] = {key.face, look.glyph, look.size, look.stroke,
                            look.shift | uint64_t{look.isBold} << 8 | uint64_t{look.isSlanted} << 9};
        uint64_t hash = 0;
        for (uint64_t part : parts) hash = (hash ^ part) * 0x9E3779B97F4A7C15u ^ hash >> 29;
        return hash;
    }
};

struct Page
{
    std::shared_ptr<Texture> texture;
    stbrp_context packer;
    std::vector<stbrp_node> nodes{pageSize};

    Page()
    {
        texture = Texture::Create(pageSize, pageSize, TextureFormat::Alpha);
        stbrp_init_target(&packer, pageSize, pageSize, nodes.data(), pageSize);
        // a white square on the atlas, with a free pixel beside it, as all glyphs have
        stbrp_rect white{0, whiteSize + 1, whiteSize + 1, 0, 0, 0};
        stbrp_pack_rects(&packer, &white, 1); // reserves the corner of the page for the white square
        std::vector<uint8_t> full(whiteSize * whiteSize, 255);
        texture->Update(0, 0, whiteSize, whiteSize, full.data());
    }
};

struct State
{
    std::unordered_map<Key, GlyphSpot, KeyHash> glyphs;
    std::vector<std::unique_ptr<Page>> pages;
    size_t mostPages = 4;
    int framesSinceEmptied = 0;
    GlyphPicture picture; // a glyph's picture, kept so that its memory is reused
};
State& Get()
{
    static State* state = new State;
    return *state;
}

/// Finds room on the last page, or on a new one if that is full. Leaves a free pixel around each glyph, so that
/// neighbours don't bleed into it.
GlyphSpot Place(const GlyphPicture& picture)
{
    State& state = Get();
    stbrp_rect place{0, picture.width + 1, picture.height + 1, 0, 0, 0};
    if (place.w > pageSize || place.h > pageSize) return {};
    if (state.pages.empty() || !stbrp_pack_rects(&state.pages.back()->packer, &place, 1)) {
        state.pages.push_back(std::make_unique<Page>());
        if (!stbrp_pack_rects(&state.pages.back()->packer, &place, 1)) return {};
    }
    Page& page = *state.pages.back();
    page.texture->Update(place.x, place.y, picture.width, picture.height, picture.pixels.data());

    GlyphSpot spot;
    spot.texture = &page.texture;
    spot.size = Vec2(picture.width, picture.height);
    spot.low = Vec2(picture.left, picture.top - picture.height);
    spot.uv = Vec4(place.x, place.y + picture.height, place.x + picture.width, place.y) / float{pageSize};
    return spot;
}

}
}

const GlyphSpot& GlyphAtlas::Find(const FontFace& face, const GlyphLook& look)
{
    State& state = Get();
    auto [found, isNew] = state.glyphs.try_emplace({face.Id(), look});
    if (!isNew) return found->second;
    face.Draw(look, state.picture);
    if (state.picture.width > 0 && state.picture.height > 0) found->second = Place(state.picture);
    return found->second;
}

Vec2 GlyphAtlas::WhitePoint() { return Vec2(whiteSize * 0.5f / pageSize); }

bool GlyphAtlas::Recycle()
{
    State& state = Get();
    ++state.framesSinceEmptied;
    if (state.pages.size() <= state.mostPages) return false;
    // If the pages are full again so soon, all glyphs are in use, and emptying doesn't help.
    if (state.framesSinceEmptied < 120) {
        state.mostPages *= 2;
        return false;
    }
    Clear();
    return true;
}

void GlyphAtlas::Clear()
{
    Get().glyphs.clear();
    Get().pages.clear();
    Get().framesSinceEmptied = 0;
}
