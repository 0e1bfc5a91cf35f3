// The light in the arena. During specials the hall is darker than the ring, and the greater the special, the narrower
// the light on the fighters. The winner stands in the brightest light of all. The light fades from one state to the
// next, except where the picture cuts. Only the drawn picture has this light: after drawing, the arena's lamps are as
// they were set up.
#pragma once

#include "engine/base/Color.h"
#include "engine/base/Math.h"
#include "engine/base/Ref.h"
#include "engine/scene/SceneObject.h"

#include <optional>
#include <vector>

class Atmosphere;
class Light;

class HallLight
{
public:
    /// What is left of the usual light, as parts from 0 to 1.
    struct State
    {
        float surroundings = 1.0f; // light that comes from everywhere
        float hall = 1.0f;         // everything but the fighters, with the screens and lamps that glow by themselves
        float cone = 1.0f;         // width of the light from above
        Color mat;                 // colour by which the mat is multiplied
        float figures = 1.0f;      // factor on the lamps that light the fighters
        bool operator==(const State&) const = default;
    };

    /// What a spotlight follows, and where it comes from; without a place, it hangs where the arena's lamp does.
    struct Aim
    {
        Vec3 middle{0.0f};
        std::optional<Vec3> from;
    };
    /// Lights the arena for one picture. The light goes on fading to the state `goal`.
    void Shine(Atmosphere& air, const State& goal, const Aim& aim, bool hasCut, float seconds);
    void PutBack();
    const State& Now() const { return m_now; }

private:
    struct Lamp // a light of the arena as it was set up
    {
        Ref<Light> light;
        float intensity, angle;
        Pose pose;
    };
    void ChangeLamps(const Aim& aim);

    State m_from, m_now, m_goal;
    float m_share = 1.0f; // how far the light has come from m_from to m_goal
    Ref<Atmosphere> m_air;
    Color m_above, m_below, m_front;
    float m_exposure = 1.0f;
    std::vector<Lamp> m_lamps;
};
