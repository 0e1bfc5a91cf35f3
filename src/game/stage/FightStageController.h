// Both sides of the next fight on the menu's stage. The big screen behind them has the colour of the mode, and the
// wrestlers step in and out.
#pragma once

#include "engine/scene/SceneObject.h"
#include "game/kinds/eGameMode.h"

#include <array>
#include <string_view>

class FightStageController : public Component
{
public:
    /// Sets the objects at which the two sides stand, the player's first.
    void SetSides(SceneObject& player, SceneObject& opponent);
    /// Called when the two sides have changed places.
    void Mirror();
    void SetBackground(eGameMode mode);
    void PlayAnim(std::string_view clip);
    /// Whether the player's wrestler has stepped out of the picture, so that the next one may come in.
    bool IsPlayerOut() const { return m_isPlayerOut; }

    void Describe(Fields& f) override;

private:
    struct Side
    {
        Ref<SceneObject> object;
        Vec3 place{0.0f};
    };
    std::array<Side, 2> m_sides;
    bool m_isPlayerOut = false;
    eGameMode _mode = eGameMode::NONE;
};
