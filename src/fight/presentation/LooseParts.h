// What hangs loosely on a figure and swings after its moves: hair, hats, beards and bellies. Only for drawing.
// tools/art/lively.py gives figures the joints.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "fight/presentation/DrawnPoses.h"

class LooseParts final : public Component
{
public:
    int ExecutionOrder() const override { return 1; } // after the components that bend the figure for drawing
    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnDeactivated() override;
    void OnLateFrame() override;

private:
    struct Kind
    {
        const char* joint;
        float swings;   // swings in a second
        float damping;  // damping of the swings; 1: the part doesn't swing at all
        float farthest; // degrees
        bool isBehind;  // whether the part hangs behind the body
    };
    static const std::vector<Kind>& Kinds();
    struct Part
    {
        const Kind* kind;
        Ref<SceneObject> joint;
        Vec3 rest;        // place of the part's end at rest, seen from the joint
        Vec3 end{0.0f};   // current place of the part's end in the world
        Vec3 speed{0.0f}; // metres a second
        bool isMoving = false;
        void Swing(float seconds);
    };
    void Draw();

    std::vector<Part> m_parts;
    DrawnPoses m_poses;
    Connection m_draw, m_drawn;
};
