// The stage behind the menus: the ring, with the player's wrestler on a stand, or two wrestlers who wait for the bell.
// Screens control it through MenuManager. Its views and the places of the wrestlers are defined in
// content/scenes/MenuStage.xml.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/SceneObject.h"
#include "items/kinds/eCharacterColors.h"
#include "roster/teams/SquadInfo.h"
#include "ui/shared/MenuManager.h"

#include <array>

class CharacterDetails;
class FightStageController;
class LockerRoomController;
class MenuCamera;
class MenuCharacterBase;
class MenuCharacterController;
enum class eCharOutFitIDs : int;

class MenuStage : public Component
{
public:
    /// Builds the stage in the scene that is being built.
    static void Build();

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnLateFrame() override;

private:
    using View = MenuManager::CameraState;
    using Shake = MenuManager::CameraShake;

    /// One side of the stage, the player's or the opponent's. The old wrestler stays until the next one is loaded.
    struct Side
    {
        Ref<MenuCharacterBase> base; // the wrestler's place; null if nobody is shown
        Ref<MenuCharacterController> unit;
        RoutineHandle loading;
    };
    /// The wrestler that a screen has requested.
    struct Guest
    {
        SquadInfo who;
        eCharOutFitIDs outfit{};
        View view = View::NONE;
    };
    struct Pose
    {
        Vec3 from{0.0f};
        Vec3 at{0.0f};
    };

    void MirrorForLanguage();
    void AddCamera();
    void Listen();
    void PreviewPlayer(const SquadInfo& who, eCharOutFitIDs outfit, View view);
    void PreviewOpponent(const SquadInfo& who, eCharOutFitIDs outfit, View view);
    void PreviewOutfit(const SquadInfo& who, const std::string& mesh);
    std::string LookOfOpponent() const;
    /// Shows the wrestler on this side; nobody if `who` is null.
    void Preview(size_t side, const CharacterDetails* who, const std::string& mesh, View view);
    Routine Load(size_t side, std::string path, std::string mesh, eCharacterColors kind);
    void SetUnit(size_t side);
    void ShowBases();
    void AimWrestlersLooks();

    MenuCamera* CameraOf(View view) const;
    Pose WantedPose() const;
    void OnCameraTransition(View view);
    void CutTo(const MenuCamera& camera);
    Vec3 ShakeNow(float step);

    std::array<Side, 2> m_sides;
    Guest m_player, m_opponent;
    std::string m_opponentLook; // the opponent's looks, which differ from those of the player's wrestler
    Ref<LockerRoomController> m_lockerRoom;
    Ref<FightStageController> m_fightStage;
    Ref<SceneObject> m_camera;
    View m_view = View::NONE;
    Ref<MenuCamera> m_viewpoint; // the camera's place in the current view
    Pose m_pose, m_velocity;
    float m_smoothing = 0.0f; // SmoothDamp's time for the camera's movement, which takes about three times as long
    double m_time = 0.0;      // running time in seconds; a double, since the game may run for days
    Shake m_shake = Shake::NONE;
    float m_shakeTime = 0.0f; // seconds since the camera began to shake
    bool m_isMirrored = false;
    Connections m_listening;
};

void RegisterMenuStageTypes();
