// What hangs loosely on a figure and swings after its moves: hair, hats, beards and bellies. Only for drawing.
// tools/art/lively.py gives figures the joints.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "fight/presentation/DrawnPoses.h"

class LooseParts final : public Component
{
public:
    int ExecutionOrder() const override { return 1; } // after those that bend the figure for drawing
    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnDeactivated() override;
    void OnLateFrame() override;

private:
    struct Kind
    {
        const char* joint;
        float swings;   // a second
        float damping;  // 1: none at all
        float farthest; // degrees
        bool isBehind;  // the body is in front of it
    };
    static const std::vector<Kind>& Kinds();
    struct Part
    {
        const Kind* kind;
        Ref<SceneObject> joint;
        Vec3 rest;        // its end, seen from the joint
        Vec3 end{0.0f};   // where it is now, in the world
        Vec3 speed{0.0f}; // metres a second
        bool isMoving = false;
        void Swing(float seconds);
    };
    void Draw();

    std::vector<Part> m_parts;
    DrawnPoses m_poses;
    Connection m_draw, m_drawn;
};
