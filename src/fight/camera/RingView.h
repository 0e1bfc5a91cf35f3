// The picture of the fight while no move has a camera of its own. The camera comes as near as both fighters allow,
// looks past the shoulder of the fighter who strikes more often at the other's face, and goes closer for a moment when
// a hard blow lands.
#pragma once

#include "engine/base/Math.h"

#include <array>

class ControlsScript;
class SceneObject;

class RingView
{
public:
    static constexpr float fieldOfView = 36.0f;

    /// Follows the fighters. `aspect` is the picture's width divided by its height. If `isNew`, the picture shows them
    /// for the first time, and the camera is at once where it would otherwise go.
    void Follow(const std::array<const ControlsScript*, 2>& fighters, float aspect, bool isNew, float seconds);
    /// Lets the camera go closer for a moment, since this fighter's blow has landed. It then looks more past this
    /// fighter at the other one.
    void CloseInForBlow(const ControlsScript& striker);
    Vec3 Place() const;
    Quat Facing() const;

private:
    struct Aim // what the camera looks at, and from where
    {
        Vec3 middle{0.0f};
        float half = 0.0f; // metres that the picture shows above the middle
        Vec2 turn{0.0f};   // degrees by which the camera is higher than the middle, and further to the left
    };
    Aim WantedAim(const std::array<const ControlsScript*, 2>& fighters, float aspect);

    Aim m_aim, m_speed;
    std::array<const SceneObject*, 2> m_figures{}; // the fighters in the last picture
    float m_height = 0.0f;                         // height of the taller one in metres, with hair and hat
    float m_initiative = 0.0f; // above zero if the left fighter has struck more often of late, otherwise below
    float m_push = 0.0f, m_pushWanted = 0.0f; // how much nearer the camera is because of a hard blow, from 0 to 1
};
