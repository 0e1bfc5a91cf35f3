// What a player sees of the menu: its texts, pictures and their places, without what moves by itself.
#pragma once

#include "engine/base/Math.h"

#include <map>
#include <set>
#include <string>

class SceneObject;

class SeenByPlayer
{
public:
    /// Watches the menu for so long that everything which moves by itself is known.
    SeenByPlayer();
    /// Whether the object has been there all the time, and hasn't changed.
    bool Knows(const SceneObject& object) const { return m_before.contains(&object) && !m_restless.contains(&object); }
    /// Whether the menu looks different now, apart from the control itself, which always shows that it is pressed.
    bool IsChanged(const SceneObject& pressed) const;

private:
    struct Thing
    {
        std::string shows; // the text, or the picture's name
        Vec2 place;
        bool operator==(const Thing&) const = default;
    };
    static std::map<const SceneObject*, Thing> Look();

    std::map<const SceneObject*, Thing> m_before;
    std::set<const SceneObject*> m_restless;
};
