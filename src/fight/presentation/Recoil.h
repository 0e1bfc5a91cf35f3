// How the body of a struck fighter gives way in the drawn picture: in the blow's direction, from the struck place on,
// and as far as the blow is hard. It is added to the reaction's clip, which many blows share.
#pragma once

#include "engine/base/Math.h"
#include "engine/base/Ref.h"

#include <array>
#include <vector>

class SceneObject;

class Recoil
{
public:
    /// Finds the joints if the figure is another one than before.
    void BelongTo(SceneObject& figure);
    /// Begins to bend the figure for a blow that lands at this place. `push` points in the blow's direction, and is as
    /// long as the blow is hard: 1 is a punch among equals. For `pause` seconds, the body is only pressed in and
    /// trembles; then it gives way. If it `isHeld`, it isn't even pressed in until then.
    void BeginRecoil(Vec3 place, Vec3 push, float pause = 0.0f, bool isHeld = false);
    /// Bends the figure as far as the latest blows have moved it. Call once a frame, after the clip has posed the
    /// figure.
    void Bend(float seconds);

private:
    struct Bone
    {
        Ref<SceneObject> joint;
        Ref<SceneObject> hand; // for an arm's joint: its hand, which hangs back when a blow pushes the shoulder
        float looseness;       // radians for each metre between the joint and the blow
    };
    struct Jolt
    {
        struct Turn
        {
            Vec3 axis{0.0f}; // axis of the joint's turn; its length is the angle in radians
            float delay = 0.0f;
        };
        std::vector<Turn> turns; // turns of the bones
        Vec3 shift{0.0f};        // metres that the hips are moved
        Vec3 sweep{0.0f};        // metres that the struck leg's foot is moved
        std::string side;        // side of the struck leg
        float pause = 0.0f;      // seconds until the body gives way
        float pressed = 0.0f;    // how far the body is pressed in until then
        float held = 0.0f;       // seconds after this until the body comes back
        float passed = 0.0f;     // seconds since the blow

        /// How far a part of the body has given way if the blow reaches it `delay` seconds late: from 0 to 1, and back.
        float ShareAfter(float delay) const;
    };
    Ref<SceneObject> m_figure, m_hips;
    std::vector<Bone> m_bones;
    std::vector<Jolt> m_jolts;
};
