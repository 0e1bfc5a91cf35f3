// Many small pictures on one texture, by name. Those under content/ui/sprites are loaded when the first sprite is
// looked up; others join when they are added, and the last one that has a name wins.
#pragma once

#include "engine/ui/drawing/PicturePart.h"

#include <map>
#include <set>
#include <string>
#include <string_view>

class SpriteAtlas : public Asset
{
public:
    /// From the JSON text that names the parts of the picture beside it. A name may also stand for another sprite, of
    /// any atlas: {"NavHome": "IconHome"}. Null, and a line in the log, when either is bad.
    static std::shared_ptr<SpriteAtlas> Load(const std::string& path, const std::string& json);
    const std::map<std::string, PicturePart, std::less<>>& Parts() const { return m_parts; }

    static void Add(std::shared_ptr<SpriteAtlas> atlas);
    static void Remove(const SpriteAtlas& atlas);
    /// Looks in all loaded atlases; null when none has it.
    static const PicturePart* Find(std::string_view name);
    /// A plain box for a name that no atlas has, which is reported once.
    static const PicturePart& FindOrBox(std::string_view name);
    /// An arrow or the like, which shows the other way on a mirrored screen.
    static bool IsDirected(const PicturePart& part);
    static void UnloadAll();

private:
    static const PicturePart* FindDrawn(std::string_view name);

    std::map<std::string, PicturePart, std::less<>> m_parts;
    std::set<const PicturePart*> m_directed;
    std::map<std::string, std::string, std::less<>> m_others; // names that stand for other sprites
};
