// Both sides of the next fight on the menu's stage: the big screen behind them tells what is fought for, and they step
// in and out.
#pragma once

#include "engine/scene/SceneObject.h"
#include "game/kinds/eGameMode.h"

#include <array>
#include <string_view>

class FightStageController : public Component
{
public:
    /// Where they stand: the player's first.
    void SetSides(SceneObject& player, SceneObject& opponent);
    /// They have changed sides.
    void Mirror();
    void SetBackground(eGameMode mode);
    void PlayAnim(std::string_view clip);
    /// The wrestler has made room for the next one, who may be himself.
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
