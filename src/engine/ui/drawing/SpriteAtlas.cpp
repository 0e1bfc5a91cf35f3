/*
 * Finds sprites by name in a stack of atlases that the whole program shares, and makes single
 * atlases from JSON. Find asks the chosen look first, then the drawn parts, then the names that
 * stand for other sprites. What it returns points straight into an atlas, so Add and Remove also
 * rebuild the map of worn sprites and call DrawList::MarkAllChanged.
 */
#include "engine/ui/drawing/SpriteAtlas.h"

#include "engine/base/program/Log.h"
#include "engine/data/Json.h"
#include "engine/data/Resources.h"
#include "engine/ui/drawing/DrawList.h"

#include <algorithm>
#include <set>
#include <utility>

namespace {

struct Atlases
{
    std::vector<std::shared_ptr<SpriteAtlas>> atlases;
    std::set<std::string, std::less<>> missing; // missing names that were reported
    // One box serves all missing names, so a reference to it shows what the last FindOrBox call
    // put there.
    PicturePart box;
    std::string look;
    // the sprites of the chosen look, by the names that they replace
    std::map<std::string, const PicturePart*, std::less<>> worn;
    bool hasLoadedOwn = false;
};
Atlases& Kept()
{
    // Never deleted, so it can still be used while other static objects are destroyed at exit.
    static Atlases* state = new Atlases;
    return *state;
}

Vec4 ReadBorder(const Json& border)
{
    return {border[0].Float(), border[1].Float(), border[2].Float(), border[3].Float()};
}

/// Loads the game's own atlases, and puts them before those that were added: if several atlases have a name, the last
/// one counts.
void LoadOwn()
{
    Atlases& state = Kept();
    // The flag is set before the loading, so a lookup in the middle of it doesn't start it again.
    if (std::exchange(state.hasLoadedOwn, true)) return;
    auto own = Resources::LoadAll<SpriteAtlas>("ui/sprites");
    state.atlases.insert(state.atlases.begin(), own.begin(), own.end());
}

}

std::shared_ptr<SpriteAtlas> SpriteAtlas::Load(const std::string& path, const std::string& json)
{
    auto fail = [&](const std::string& why) {
        Log::Error("the atlas " + path + " can't be loaded: " + why);
        return nullptr;
    };
    Result<Json> parsed = Json::Parse(json);
    if (!parsed) return fail(parsed.Error());
    auto atlas = std::make_shared<SpriteAtlas>();
    std::shared_ptr<Texture> texture;
    // The lower bound keeps PicturePart::Size from dividing by zero.
    float pixelsPerUnit = std::max((*parsed)["pixelsPerUnit"].Float(1.0f), 0.01f);
    for (const auto& [key, sprite] : (*parsed)["sprites"].AllMembers()) {
        if (sprite.IsText()) {
            atlas->m_others[key] = sprite.Text();
            continue;
        }
        // The texture is loaded with the first real sprite. An atlas that only has names for other
        // sprites needs no picture.
        if (!texture) texture = Resources::Load<Texture>(path);
        if (!texture) return fail("its picture is missing");
        const Json& rect = sprite["rect"]; // x, y, width, height from the top left
        float x = rect[0].Float(), y = rect[1].Float();
        PicturePart& part = atlas->m_parts[key];
        if (!sprite["isPlain"].Bool()) part.texture = texture;
        // A rect of 10, 20, 30, 40 becomes left 10, bottom 60, right 40, top 20: y grows
        // downwards, so the bottom is the larger number.
        part.rect = {x, y + rect[3].Float(), x + rect[2].Float(), y};
        part.border = ReadBorder(sprite["border"]);
        part.pixelsPerUnit = pixelsPerUnit;
        part.isHollow = sprite["isHollow"].Bool();
        // Entries of a map don't move, so the address can serve as the sprite's identity.
        // IsDirected compares addresses, so a copy of the part doesn't count as directed.
        if (sprite["isDirected"].Bool()) atlas->m_directed.insert(&part);
    }
    return atlas;
}

void SpriteAtlas::Add(std::shared_ptr<SpriteAtlas> atlas)
{
    Kept().atlases.push_back(std::move(atlas));
    FindWorn();
    DrawList::MarkAllChanged();
}

void SpriteAtlas::Remove(const SpriteAtlas& atlas)
{
    std::erase_if(Kept().atlases, [&](const auto& other) { return other.get() == &atlas; });
    FindWorn();
    DrawList::MarkAllChanged();
}

const PicturePart* SpriteAtlas::FindDrawn(std::string_view name)
{
    const auto& atlases = Kept().atlases;
    for (auto atlas = atlases.rbegin(); atlas != atlases.rend(); ++atlas)
        if (auto found = (*atlas)->m_parts.find(name); found != (*atlas)->m_parts.end()) return &found->second;
    return nullptr;
}

void SpriteAtlas::SetLook(std::string_view look)
{
    if (Kept().look == look) return;
    // FindWorn sees only atlases that are loaded, so the game's own must be there before it runs.
    LoadOwn();
    Kept().look = look;
    FindWorn();
    DrawList::MarkAllChanged();
}

void SpriteAtlas::FindWorn()
{
    Atlases& state = Kept();
    state.worn.clear();
    if (state.look.empty()) return;
    // With the look "Story", "Panel.Story" loses its last 6 letters and is kept under "Panel".
    // Later atlases overwrite earlier ones, which agrees with FindDrawn's search from the back.
    const std::string end = "." + state.look;
    for (const auto& atlas : state.atlases)
        for (const auto& [name, part] : atlas->m_parts)
            if (name.ends_with(end)) state.worn[name.substr(0, name.size() - end.size())] = &part;
}

const PicturePart* SpriteAtlas::Find(std::string_view name)
{
    LoadOwn();
    if (auto worn = Kept().worn.find(name); worn != Kept().worn.end()) return worn->second;
    if (const PicturePart* drawn = FindDrawn(name)) return drawn;
    // The other name is looked up with FindDrawn, not with Find, so two names that stand for each
    // other can't cause an endless loop.
    for (const auto& atlas : Kept().atlases)
        if (auto other = atlas->m_others.find(name); other != atlas->m_others.end()) return FindDrawn(other->second);
    return nullptr;
}

const PicturePart& SpriteAtlas::FindOrBox(std::string_view name)
{
    if (const PicturePart* found = Find(name)) return *found;
    Atlases& state = Kept();
    if (state.missing.emplace(name).second) Log::Warning("no atlas has the sprite \"" + std::string(name) + "\"");
    if (const PicturePart* drawn = Find("Missing")) state.box = *drawn;
    state.box.isStandIn = true;
    return state.box;
}

bool SpriteAtlas::IsDirected(const PicturePart& part)
{
    return std::ranges::any_of(Kept().atlases, [&](const auto& atlas) { return atlas->m_directed.contains(&part); });
}

void SpriteAtlas::UnloadAll()
{
    Kept().atlases.clear();
    Kept().worn.clear();
    Kept().look.clear();
    Kept().box = {};
    Kept().hasLoadedOwn = false;
}
