// Owns the game's screens across scene changes: their states, the theme and the back key.
// At rest: the screens, their states and transitions, the themes.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

class UIManager : public Component
{
public:
    /// Null while there is none.
    static UIManager* GetInstance() { return nullptr; }

    /// The player pressed back where that does nothing.
    static inline auto& OnMenuShowToastEvent = *new Event<>;

    /// Gives the theme's colours to everything on and below the object that follows it.
    void RefreshTheme(SceneObject& obj) {}
};
