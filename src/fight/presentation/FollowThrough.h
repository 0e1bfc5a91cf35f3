// How a fighter ends a throw in the drawn picture. In the clips, the hands let go early, since they can't know how
// large the two are; here, they lead the body down to the mat, and the trunk follows them and takes a moment to rise
// again.
#pragma once

#include "engine/base/Math.h"
#include "engine/base/Ref.h"
#include "fight/presentation/Limb.h"

#include <string>
#include <vector>

class SceneObject;
struct PlayedClip;

class FollowThrough
{
public:
    /// Finds the joints if the figure is another one than before.
    void BelongTo(SceneObject& figure);
    /// Lets the thrower's hands follow the thrown body, and the trunk follow the hands. Call once a frame, after the
    /// thrown body is where it is drawn.
    void Bend(const PlayedClip& thrower, const PlayedClip& thrown, float seconds);
    /// Remembers where the thrower's hands lie on the carried body. Call at the end of the frame, when they are there.
    void Remember(const PlayedClip& thrower, const PlayedClip& thrown);

private:
    struct Hand
    {
        Limb arm;
        Ref<SceneObject> held; // the joint of the thrown body that the hand has held last
        Vec3 place{0.0f};      // the hand's place and rotation, relative to `held`
        Quat facing{1.0f, 0.0f, 0.0f, 0.0f};
        // how far the hand is drawn at that place instead of where the clip has it: 0 not at all, 1 completely
        float share = 0.0f;

        /// The name of the place on the carried body that this hand holds now; empty if it holds none.
        std::string SpotHeld(const PlayedClip& thrower, const PlayedClip& thrown) const;
        Vec3 Goal() const;
    };
    void Lean(float seconds);

    Ref<SceneObject> m_figure;
    std::vector<Hand> m_hands;
    // by how many metres the shoulders have followed the hands, and the speed at which this changes
    Vec3 m_leant{0.0f}, m_speed{0.0f};
};
