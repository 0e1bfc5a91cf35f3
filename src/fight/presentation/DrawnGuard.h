// How a fighter is drawn who waits, walks, runs at the opponent, leaps back, blocks or sees the opponent get up: each
// class of wrestlers does so in its own way. A fighter whom the opponent stops raises the guard, while the fight's clip
// still runs on the spot. When nothing happens for a while, the two dare each other by turns. The clips are in
// content/animations/guards, walks, dashes, leaps, runs, blocks, watches, circles and dares. The fight itself computes
// with clips that all share.
#pragma once

#include "fight/presentation/ClipLayer.h"
#include "items/kinds/eCharacterColors.h"

#include <array>

class ControlsScript;

class DrawnGuard
{
public:
    static std::shared_ptr<Clip> ClipOf(eCharacterColors kind);
    /// Whether the fighter waits for the next move.
    static bool IsWaiting(const ControlsScript& fighter);
    /// Whether the fighter waits until the opponent has got up.
    static bool IsWatching(const ControlsScript& fighter);
    /// Whether the fighter gets up from the mat.
    static bool IsRising(const ControlsScript& fighter);
    /// Whether a blow stuns the fighter, who still stands.
    static bool IsReeling(const ControlsScript& fighter);
    /// Draws the fighter in the guard, or on the way, of the fighter's class. Call once a frame, before everything
    /// else that bends the fighter. `strikes`: whether the fighter strikes out of the guard and returns to it.
    void Draw(const ControlsScript& fighter, float seconds, bool strikes);
    /// Shows the fight's own pose at once.
    void Leave() { m_share = 0.0f; }

private:
    void BelongTo(const ControlsScript& fighter);
    void DrawGait(const ControlsScript& fighter, float seconds);
    void DrawDare(const ControlsScript& fighter, float seconds);

    Ref<SceneObject> m_figure;
    std::shared_ptr<Clip> m_clip;
    std::array<std::shared_ptr<Clip>, 6> m_gaits, m_next; // for each of `gaits`, the present clip and the next one
    std::shared_ptr<Clip> m_gait;                         // the clip of m_gaits that is drawn, or was drawn last
    float m_place = 0.0f;                                 // position in m_gait, from 0 to 1
    // how far the fighter is drawn in m_gait: 0 not at all, 1 completely
    float m_moving = 0.0f;
    ClipLayer m_layer;
    float m_seconds = 0.0f; // position in the guard's clip
    float m_share = 0.0f;   // how far the fighter is drawn in the guard: 0 not at all, 1 completely
    std::array<std::shared_ptr<Clip>, 3> m_dares; // what the fighter does by turns while both wait
    size_t m_dare = 0;                            // which of them is drawn now, or next
    float m_waited = 0.0f;                        // seconds for which both have waited
    float m_dared = 0.0f;                         // position in that clip, in seconds
    float m_daring = 0.0f;                        // how far the fighter is drawn in it, from 0 to 1
};
