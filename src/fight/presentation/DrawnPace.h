// How fast a drawn fighter gets up, turns round and steps back who has let go of the opponent. The fight brings
// fighters back to their places within some frames. Here, the body takes the same way, but no faster than legs can
// carry it, and arrives while the fighter waits for the opponent to get up.
#pragma once

#include "fight/presentation/ClipLayer.h"

#include <deque>

class ControlsScript;
struct PlayedClip;

class DrawnPace
{
public:
    /// Draws the figure a little later than the fight has it, as long as this is necessary and possible. Call once a
    /// frame, after the figure has been posed.
    void Draw(const ControlsScript& fighter, const PlayedClip& own, const DrawnPace& opponent, float seconds);

private:
    static constexpr float latest = 0.9f; // seconds by which a figure is late at most
    struct Hips
    {
        float time = 0.0f; // seconds since the figure has come
        Vec3 place{0.0f};
        Quat turn{1.0f, 0.0f, 0.0f, 0.0f};
    };
    struct Moment // how the fight has had the figure
    {
        Hips hips;
        std::vector<Pose> joints;
    };
    /// Finds out how late the figure is. Returns whether it may be late, since fighters who act can't.
    bool Follow(const ControlsScript& fighter, const PlayedClip& own, const DrawnPace& opponent, float seconds);
    /// Draws the figure as it was when its hips were there.
    void Show(const SceneObject& figure, SceneObject& hips, const Hips& then, float seconds);
    void LookAhead(const SceneObject& figure, const Hips& then, float seconds);
    void Note(const SceneObject& hips, float seconds);
    /// The moment that was followed by the next one at this time.
    size_t MomentAt(float time) const;
    Hips HipsAt(float time) const;
    /// How fast the figure may take its way now: 1 is as fast as in the fight.
    float PaceNow(float heft) const;

    ClipLayer m_layer;
    std::deque<Moment> m_way;              // the latest moments, in order
    bool m_isParting = false;              // whether the fighter has let go of the opponent, and goes back
    float m_since = 9.0f;                  // seconds since that has ended
    bool m_isRising = false;               // whether the fighter gets up from the mat
    float m_pace = 1.0f;                   // how fast the figure takes its way; 1 is as fast as in the fight
    float m_late = 0.0f;                   // seconds by which the figure is drawn later than the fight has it
    float m_share = 1.0f;                  // falls to 0 while the figure leaves that moment for the present one
    float m_look = 0.0f, m_looking = 0.0f; // radians by which the head is ahead of a turn, and how fast this grows
};
