// The stage behind the menus: the ring, with the player's wrestler on a stand, or two who wait for the bell. Screens
// ask for them through MenuManager.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/SceneObject.h"
#include "player/PlayerData.h"
#include "ui/shared/MenuManager.h"

#include <array>

class MenuStage : public Component
{
public:
    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnFrame() override;
    void OnLateFrame() override;

private:
    using View = MenuManager::CameraState;

    /// One who stands there. He stays while he is wanted elsewhere, or not at all.
    struct Unit
    {
        SquadInfo who;
        Ref<SceneObject> base; // turns
        Ref<SceneObject> figure;
        View view = View::NONE;
    };
    struct Pose
    {
        Vec3 from{0.0f};
        Vec3 at{0.0f};
    };

    void Preview(size_t side, const SquadInfo& who, View view);
    void Place(size_t side, View view);
    void LetThemLook();
    static Pose PoseOf(View view);
    void OnCameraTransition(View view);
    void OnUnitDrag(float pixels);

    std::array<Unit, 2> m_units; // the player's, and whom he meets
    Ref<SceneObject> m_stand;
    Ref<SceneObject> m_camera;
    View m_view = View::NONE;
    Pose m_pose, m_velocity;
    float m_smoothing = 0.0f; // seconds
    float m_time = 0.0f;
    float m_turning = 0.0f; // degrees a second
    Connections m_listening;
};
