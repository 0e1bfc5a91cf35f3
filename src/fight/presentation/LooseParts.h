// What hangs loosely on a figure and swings after its moves: hair, hats, beards, bellies and kilts. Only for drawing.
// tools/art/lively.py gives figures the joints.
#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/ForPicture.h"
#include "fight/presentation/DrawnPoses.h"

class LooseParts final : public Component
{
public:
    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnActivated() override;
    void OnDeactivated() override;

private:
    struct Kind
    {
        const char* joint;
        float swings;        // how often the part swings in a second
        float damping;       // how soon the part stops swinging; 1: it doesn't swing at all
        float farthest;      // degrees that the part swings at most
        float side;          // where the part hangs: 1 in front of the body, -1 behind it, 0 anywhere
        bool isLong = false; // reaches from the head to the small of the back, and lies on it when the figure bends
    };
    static const std::vector<Kind>& Kinds();
    struct Part
    {
        const Kind* kind;
        Ref<SceneObject> joint;
        Ref<SceneObject> hips;
        Vec3 rest;        // place of the part's end at rest, seen from the joint
        Vec3 end{0.0f};   // current place of the part's end in the world
        Vec3 speed{0.0f}; // speed of the part's end in metres a second
        bool isMoving = false;
        void Swing(float seconds);
    };
    void Draw();

    std::vector<Part> m_parts;
    DrawnPoses m_poses;
    ForPicture m_picture;
};
