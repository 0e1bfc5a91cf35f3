// The stage behind the menus: the ring, with the player's wrestler on a stand, or two who wait for the bell. Screens
// ask for them through MenuManager. From where it is seen, and where they stand, is laid out in
// content/scenes/MenuStage.xml.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/SceneObject.h"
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
    /// In the scene that is being built.
    static void Build();

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnLateFrame() override;

private:
    using View = MenuManager::CameraState;
    using Shake = MenuManager::CameraShake;

    /// The player's, and the other. Who was there stays until the next one has come.
    struct Side
    {
        Ref<MenuCharacterBase> base; // none: nobody is shown
        Ref<MenuCharacterController> unit;
        RoutineHandle loading;
    };
    /// Whom a screen has asked for.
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

    void FollowLanguage();
    void AddCamera();
    void Listen();
    void PreviewPlayer(const SquadInfo& who, eCharOutFitIDs outfit, View view);
    void PreviewOpponent(const SquadInfo& who, eCharOutFitIDs outfit, View view);
    void PreviewOutfit(const SquadInfo& who, const std::string& mesh);
    std::string LookOfOpponent() const;
    /// Nobody for null.
    void Preview(size_t side, const CharacterDetails* who, const std::string& mesh, View view);
    Routine Load(size_t side, std::string path, std::string mesh, bool isHeavy);
    void SetUnit(size_t side);
    void ShowBases();
    void LetThemLook();

    MenuCamera* CameraOf(View view) const;
    Pose WantedPose() const;
    void OnCameraTransition(View view);
    void CutTo(const MenuCamera& camera);
    Vec3 ShakeNow(float step);

    std::array<Side, 2> m_sides;
    Guest m_player, m_opponent;
    std::string m_opponentLook; // told apart from the player's
    Ref<LockerRoomController> m_lockerRoom;
    Ref<FightStageController> m_fightStage;
    Ref<SceneObject> m_camera;
    View m_view = View::NONE;
    Ref<MenuCamera> m_viewpoint; // of this view
    Pose m_pose, m_velocity;
    float m_smoothing = 0.0f; // seconds
    double m_time = 0.0;      // it grows for days
    Shake m_shake = Shake::NONE;
    float m_shakeTime = 0.0f; // since it began
    bool m_isMirrored = false;
    Connections m_listening;
};

void RegisterMenuStageTypes();
