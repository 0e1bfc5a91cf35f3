// Many small pictures on one texture, by name. The atlases under content/ui/sprites are loaded with the first sprite.
// Others can be added; if several have a name, the last one counts.
#pragma once

#include "engine/ui/drawing/PicturePart.h"

#include <map>
#include <set>
#include <string>
#include <string_view>

class SpriteAtlas : public Asset
{
public:
    /// Loads an atlas: its picture, and `json`, which names the parts of this picture. A name may also stand for
    /// another sprite, of any atlas: {"NavHome": "IconHome"}. Null, with a line in the log, if the picture or the text
    /// is bad.
    static std::shared_ptr<SpriteAtlas> Load(const std::string& path, const std::string& json);
    const std::map<std::string, PicturePart, std::less<>>& Parts() const { return m_parts; }

    static void Add(std::shared_ptr<SpriteAtlas> atlas);
    static void Remove(const SpriteAtlas& atlas);
    /// Searches all loaded atlases; null if none has the name.
    static const PicturePart* Find(std::string_view name);
    /// Returns the sprite with this name. If no atlas has it, returns a plain box, and reports the name once.
    static const PicturePart& FindOrBox(std::string_view name);
    /// Sets a look, such as "Story": from now on, the sprite "Panel.Story" is drawn wherever "Panel" is meant, and so
    /// on. An empty name ends this.
    static void SetLook(std::string_view look);
    /// Whether the picture is an arrow or the like, which shows the other way on a mirrored screen.
    static bool IsDirected(const PicturePart& part);
    static void UnloadAll();

private:
    static const PicturePart* FindDrawn(std::string_view name);
    static void FindWorn();

    std::map<std::string, PicturePart, std::less<>> m_parts;
    std::set<const PicturePart*> m_directed;
    // names that stand for other sprites, and those sprites' names
    std::map<std::string, std::string, std::less<>> m_others;
};
