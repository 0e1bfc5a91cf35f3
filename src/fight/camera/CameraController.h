// Looks at one figure from all sides: the pointer turns the camera around it, the wheel brings it closer, the second
// button moves what it looks at, and buttons swing it to a part of the body. On such a button sits one, too, without a
// camera: it only names the place.
// At rest: a scene in which a model is looked at.
#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

#include <string>
#include <string_view>
#include <vector>

class CameraController : public Component
{
public:
    /// A view with a name.
    struct Pin
    {
        bool isDefault = false;
        std::string name;
        float distance = 3.0f;
        float mouseX = 0.0f; // degrees around it, and above it
        float mouseY = 0.0f;
        std::string bodyPart;  // a joint of the figure
        Vec3 focusPoint{0.0f}; // from there; without the joint, the place itself

        void Describe(Fields& f);
    };

    Ref<SceneObject> targetLookAt; // goes where the camera looks; null on buttons
    Ref<SceneObject> character;
    std::vector<Pin> pins;
    std::string pinName; // that a button asks for
    float DistanceMin = 3.0f;
    float DistanceMax = 10.0f;

    /// What a button calls.
    void Play() const;
    /// Nowhere without such a pin.
    void Play(std::string_view pin);
    void Reset();

    void OnActivated() override;
    void OnStarted() override;
    void OnLateFrame() override;
    void Describe(Fields& f) override;

private:
    /// The view as it is, and as it is to be.
    struct View
    {
        float yaw = 0.0f; // degrees
        float pitch = 10.0f;
        float distance = 2.5f;
        Vec3 lookAt{0.0f};
    };
    void HandlePlayerInput(float seconds);
    void UpdatePosition(float seconds);

    static inline Ref<CameraController> instance; // the live camera
    View m_now, m_wanted;
    float m_distanceSpeed = 0.0f;
    Vec3 m_lookAtSpeed{0.0f};
    Vec3 m_speed{0.0f};
};
