// Shows one figure from all sides: the pointer turns the camera around it, the wheel brings it closer, the second
// button moves the point that it looks at, and buttons swing it to a part of the body. Such a button has a component of
// this class without a camera, which only names the place.
// At rest: no scene uses this yet.
#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

#include <string>
#include <string_view>
#include <vector>

class CameraController : public Component
{
public:
    /// A view of the figure, with a name by which buttons ask for it. It has nothing to do with pins in a fight.
    struct Pin
    {
        bool isDefault = false;
        std::string name;
        float distance = 3.0f;
        float mouseX = 0.0f; // mouseX: degrees around the figure; mouseY: degrees above it
        float mouseY = 0.0f;
        std::string bodyPart; // a joint of the figure
        // the point that the camera looks at: an offset from the joint, or a place in the scene if there is no joint
        Vec3 focusPoint{0.0f};

        void Describe(Fields& f);
    };

    Ref<SceneObject> targetLookAt; // the object that is placed where the camera looks; null on buttons
    Ref<SceneObject> character;
    std::vector<Pin> pins;
    std::string pinName; // name of the pin to which a button swings the camera
    float DistanceMin = 3.0f;
    float DistanceMax = 10.0f;

    /// Called by a button: swings the camera to the view that the button's `pinName` names.
    void Play() const;
    /// Swings to the pin; does nothing if there is no such pin.
    void Play(std::string_view pin);
    void Reset();

    void OnActivated() override;
    void OnStarted() override;
    void OnLateFrame() override;
    void Describe(Fields& f) override;

private:
    /// Where the camera is and looks: m_now is the current view, m_wanted the one to which the camera moves.
    struct View
    {
        float yaw = 0.0f; // degrees around the figure
        float pitch = 10.0f;
        float distance = 2.5f;
        Vec3 lookAt{0.0f};
    };
    void HandlePlayerInput(float seconds);
    void UpdatePosition(float seconds);

    static inline Ref<CameraController> instance; // the camera in use
    View m_now, m_wanted;
    float m_distanceSpeed = 0.0f;
    Vec3 m_lookAtSpeed{0.0f};
    Vec3 m_speed{0.0f};
};
