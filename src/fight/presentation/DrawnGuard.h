// The guard in which a waiting fighter is drawn: each class of wrestlers has one, a clip in content/animations/guards.
// The fight itself computes with the idle clips, which all share.
#pragma once

#include "fight/presentation/ClipLayer.h"
#include "items/kinds/eCharacterColors.h"

class ControlsScript;

class DrawnGuard
{
public:
    static std::shared_ptr<Clip> ClipOf(eCharacterColors kind);
    /// Whether the fighter waits for the next move.
    static bool IsWaiting(const ControlsScript& fighter);
    /// Whether a blow stuns the fighter, who still stands.
    static bool IsReeling(const ControlsScript& fighter);
    /// Draws a waiting fighter in the guard. Call once a frame, before everything else that bends the fighter.
    void Draw(const ControlsScript& fighter, float seconds);
    /// Shows the fight's own pose at once. A fighter who reels from a weak blow keeps a part of the guard.
    void Leave(float kept = 0.0f) { m_share = m_kept = kept; }

private:
    void BelongTo(const ControlsScript& fighter);

    Ref<SceneObject> m_figure;
    std::shared_ptr<Clip> m_clip;
    ClipLayer m_layer;
    float m_seconds = 0.0f; // position in the guard's clip
    float m_share = 0.0f;   // 1: drawn in the guard; 0: in the fight's own pose
    float m_kept = 0.0f;    // the share that stays while the fighter reels
};
