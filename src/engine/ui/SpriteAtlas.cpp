/*
 * Keeps a list of atlases and looks up sprites in it by name, the latest atlas first. The first
 * Find loads the atlases found in the sprite folder and puts them before those added by then, so
 * an added atlas can replace a shipped sprite. The parts stay inside their atlases, and callers
 * get pointers to them that hold only as long as the atlas lives.
 */
#include "engine/ui/SpriteAtlas.h"

#include "engine/base/Log.h"
#include "engine/data/Json.h"
#include "engine/data/Resources.h"
#include "engine/ui/DrawList.h"

#include <algorithm>
#include <set>

static constexpr std::string_view folder = "ui/sprites";

namespace {

struct State
{
    std::vector<std::shared_ptr<SpriteAtlas>> atlases;
    std::set<std::string, std::less<>> missing; // reported already
    PicturePart box;
    bool hasLoadedOwn = false;
};
State& Get()
{
    static State* state = new State;
    return *state;
}

Vec4 ReadBorder(const Json& border)
{
    return {border[0].Float(), border[1].Float(), border[2].Float(), border[3].Float()};
}

/// The atlases that ship with the game.
void LoadOwn()
{
    State& state = Get();
    // The flag is set before the loading starts, so a lookup made during it returns here instead
    // of starting over.
    if (std::exchange(state.hasLoadedOwn, true)) return;
    // Set aside and appended again at the end, because Find searches from the back.
    std::vector<std::shared_ptr<SpriteAtlas>> added = std::move(state.atlases);
    for (const std::string& file : Resources::ListFiles(folder)) {
        if (!file.ends_with(".json")) continue;
        std::string path = std::string(folder) + "/" + file;
        auto text = Resources::ReadFile(path);
        std::string name = file.substr(0, file.size() - 5);
        auto texture = Resources::Load<Texture>(std::string(folder) + "/" + name);
        if (!text || !texture) {
            Log::Error("the picture of the atlas " + path + " is missing");
            continue;
        }
        if (auto atlas = SpriteAtlas::Parse(name, *text, std::move(texture))) state.atlases.push_back(std::move(atlas));
    }
    std::move(added.begin(), added.end(), std::back_inserter(state.atlases));
}

}

std::shared_ptr<SpriteAtlas> SpriteAtlas::Parse(const std::string& name, const std::string& json,
                                                std::shared_ptr<Texture> texture)
{
    Result<Json> parsed = Json::Parse(json);
    if (!parsed) {
        Log::Error("the atlas " + name + " can't be read: " + parsed.Error());
        return nullptr;
    }
    auto atlas = std::make_shared<SpriteAtlas>();
    atlas->SetName(name);
    // The lower limit keeps later divisions by this number away from zero.
    float pixelsPerUnit = std::max((*parsed)["pixelsPerUnit"].Float(1.0f), 0.01f);
    for (const auto& [key, sprite] : (*parsed)["sprites"].AllMembers()) {
        const Json& rect = sprite["rect"]; // x, y, width, height from the top left
        float x = rect[0].Float(), y = rect[1].Float();
        PicturePart& part = atlas->m_parts[key];
        part.texture = texture;
        // Turned into left, bottom, right, top, still counted from the top: 10, 20, 30, 40 becomes
        // 10, 60, 40, 20. The picture's lower edge thus comes first, as the painter expects.
        part.rect = {x, y + rect[3].Float(), x + rect[2].Float(), y};
        part.border = ReadBorder(sprite["border"]);
        part.pixelsPerUnit = pixelsPerUnit;
    }
    return atlas;
}

// The atlas must not be null, since Find looks into each one untested.
void SpriteAtlas::Add(std::shared_ptr<SpriteAtlas> atlas)
{
    Get().atlases.push_back(std::move(atlas));
    DrawList::MarkAllChanged();
}

void SpriteAtlas::Remove(const SpriteAtlas& atlas)
{
    std::erase_if(Get().atlases, [&](const auto& other) { return other.get() == &atlas; });
    DrawList::MarkAllChanged();
}

const PicturePart* SpriteAtlas::Find(std::string_view name)
{
    LoadOwn();
    const auto& atlases = Get().atlases;
    for (auto atlas = atlases.rbegin(); atlas != atlases.rend(); ++atlas)
        if (auto found = (*atlas)->m_parts.find(name); found != (*atlas)->m_parts.end()) return &found->second;
    return nullptr;
}

const PicturePart& SpriteAtlas::FindOrBox(std::string_view name)
{
    if (const PicturePart* found = Find(name)) return *found;
    // The set lets each missing name be logged once, however often it is asked for; UnloadAll
    // leaves it as it is.
    if (Get().missing.emplace(name).second) Log::Warning("no atlas has the sprite \"" + std::string(name) + "\"");
    return Get().box;
}

void SpriteAtlas::UnloadAll()
{
    // Added atlases go too; the next Find brings back only those from the folder.
    Get().atlases.clear();
    Get().hasLoadedOwn = false;
}
