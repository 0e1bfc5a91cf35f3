#include "game/stage/MenuStage.h"

#include "core/graphics/PostProcessingScriptable.h"
#include "core/helpers/StringIdentifier.h"
#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "engine/data/Texts.h"
#include "engine/render/Camera.h"
#include "engine/render/lights/Atmosphere.h"
#include "engine/render/models/Rope.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"
#include "engine/ui/UiMirror.h"
#include "engine/ui/layout/ObjectTemplate.h"
#include "fight/flow/MatchSetUp.h"
#include "fight/presentation/WaitingFighter.h"
#include "fight/presentation/ropes/RopeController.h"
#include "fight/presentation/ropes/RopeScript.h"
#include "game/GameManager.h"
#include "game/arena/ArenaLook.h"
#include "game/assets/AssetBundleHandler.h"
#include "game/stage/FightStageController.h"
#include "game/stage/LockerRoomController.h"
#include "game/stage/MenuCamera.h"
#include "game/stage/MenuCharacterBase.h"
#include "game/stage/MenuCharacterController.h"
#include "game/stage/vault/LootController.h"
#include "game/stage/vault/VaultController.h"
#include "game/stage/vault/VaultDoor.h"
#include "game/stage/vault/VaultStage.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "services/logging/GameLog.h"
#include "ui/framework/UIManager.h"

#include <algorithm>
#include <cmath>

void RegisterMenuStageTypes()
{
    ComponentTypes::Register<FightStageController, LockerRoomController, LootController, MenuCamera, MenuCharacterBase,
                             MenuCharacterController, MenuStage, VaultController, VaultDoor, VaultStage>();
}

void MenuStage::Describe(Fields& f)
{
    SKIPPED(f, m_sides, m_player, m_opponent, m_opponentLook, m_lockerRoom, m_fightStage, m_camera, m_view, m_viewpoint,
            m_pose, m_velocity, m_smoothing, m_time, m_shake, m_shakeTime, m_isMirrored, m_listening);
}

void MenuStage::Build()
{
    if (auto stage = Resources::Load<ObjectTemplate>("scenes/MenuStage")) stage->Instantiate(nullptr, CopyName::Kept);
}

template <class T> static T* Find(const SceneObject& stage, MenuManager::CameraState view, bool isOpponent)
{
    auto places = stage.GetAllInChildren<T>(true);
    auto found = std::ranges::find_if(
        places, [&](const T* place) { return place->State == view && place->Opponent == isOpponent; });
    return found == places.end() ? nullptr : *found;
}

void MenuStage::OnCreated()
{
    MirrorForLanguage();
    AddCamera();
    m_lockerRoom = Object().GetInChildren<LockerRoomController>();
    m_fightStage = Object().GetInChildren<FightStageController>();
    auto* left = Find<MenuCharacterBase>(Object(), View::FIGHT, false);
    auto* right = Find<MenuCharacterBase>(Object(), View::FIGHT, true);
    if (m_fightStage && left && right) m_fightStage->SetSides(left->Object(), right->Object());
    ShowBases();

    // Hides the nearest ropes, over which the camera looks into the ring.
    if (auto* ropes = Scenes::FindComponent<RopeController>())
        for (const auto& rope : ropes->m_frontRope->m_ropes) rope->Object().SetActive(false);
    Listen();
}

/// Mirrors the stage, with its wrestlers and cameras, for languages whose screens are mirrored.
void MenuStage::MirrorForLanguage()
{
    if (m_isMirrored == UiMirror::IsOn()) return;
    m_isMirrored = !m_isMirrored;
    const auto toOtherSide = [](SceneObject& object) {
        const Vec3 place = object.LocalPosition();
        const Quat turn = object.LocalRotation();
        object.SetLocalPosition({-place.x, place.y, place.z});
        object.SetLocalRotation({turn.w, turn.x, -turn.y, -turn.z});
    };
    for (auto* place : Object().GetAllInChildren<MenuCharacterBase>(true)) {
        toOtherSide(place->Object());
        place->Mirror();
    }
    if (m_fightStage) m_fightStage->Mirror();
    for (auto* camera : Object().GetAllInChildren<MenuCamera>(true)) {
        toOtherSide(camera->Object());
        camera->at.x = -camera->at.x;
    }
}

void MenuStage::AddCamera()
{
    SceneObject& camera = SceneObject::Create("Camera", &Object());
    camera.SetTag("MainCamera");
    Camera& lens = camera.Add<Camera>();
    lens.fieldOfView = 40.0f;
    // the picture's background has the colour of the hall's far end
    if (const Atmosphere* air = Atmosphere::Current()) lens.background = air->haze;
    camera.Add<PostProcessingScriptable>();
    m_camera = camera;
}

void MenuStage::Listen()
{
    m_listening.Add(Texts::Changed(), this, &MenuStage::MirrorForLanguage);
    m_listening.Add(MenuManager::OnUnitPlayerPreviewEvent, this,
                    [this](const SquadInfo& who, View view) { PreviewPlayer(who, eCharOutFitIDs::None, view); });
    m_listening.Add(MenuManager::OnUnitPlayerPreviewWithOutfitEvent, this, &MenuStage::PreviewPlayer);
    m_listening.Add(MenuManager::OnUnitOpponentPreviewEvent, this, &MenuStage::PreviewOpponent);
    m_listening.Add(MenuManager::OnUnitOutfitPreviewEvent, this, &MenuStage::PreviewOutfit);
    m_listening.Add(MenuManager::OnUnitAnimEvent, this, [this](MenuManager::eCharAnimStates state) {
        if (m_sides[0].unit) m_sides[0].unit->AnimUnit(state);
    });
    m_listening.Add(MenuManager::OnUnitDragEvent, this, [this](float pixels) {
        if (m_sides[0].base) m_sides[0].base->SetRotation(pixels);
    });
    m_listening.Add(MenuManager::OnLockerRoomVFXEvent, this, [this](MenuManager::eLockerRoomVFX vfx) {
        if (m_lockerRoom) m_lockerRoom->PlayVFX(vfx);
    });
    m_listening.Add(MenuManager::OnStageBackgroundEvent, this, [this](eGameMode mode) {
        if (m_fightStage) m_fightStage->SetBackground(mode);
    });
    m_listening.Add(MenuManager::OnStageArenaEvent, this, [this](eScene look) {
        auto* arena = Scenes::FindComponent<ArenaLook>();
        if (!arena) return;
        arena->ApplyLook(look);
        m_camera->Get<Camera>()->background = arena->Object().Get<Atmosphere>()->haze;
    });
    m_listening.Add(MenuManager::OnStageAnimEvent, this, [this](const std::string& clip) {
        if (m_fightStage) m_fightStage->PlayAnim(clip);
    });
    m_listening.Add(MenuManager::OnCameraTransitionEvent, this, &MenuStage::OnCameraTransition);
    m_listening.Add(MenuManager::OnCameraShakeEvent, this, [this](Shake shake) {
        m_shake = shake;
        m_shakeTime = 0.0f;
    });
    m_listening.Add(MenuManager::OnStageCoveredEvent, this, [this](float part) {
        Camera& camera = *m_camera->Get<Camera>();
        camera.SetEnabled(part < 1.0f);
        camera.seenLeft = UiMirror::IsOn() ? part : 0.0f;
        camera.seenRight = UiMirror::IsOn() ? 1.0f : 1.0f - part;
    });
}

// --- The wrestlers

static const CharacterDetails* Master(const SquadInfo& who)
{
    return Warehouse::Current().m_CharMasterCollection.GetCharacter(who.ID, who.Rarity);
}

void MenuStage::PreviewPlayer(const SquadInfo& who, eCharOutFitIDs outfit, View view)
{
    const bool isInCage =
        UIManager::GetStateMenu() == UIManager::MenuState::VEXHOLD && GameManager::Mode() == eGameMode::VEXHOLD;
    const CharacterDetails* owned =
        isInCage ? nullptr : PlayerData::Current().GetOwnedCharacterDetails(who.ID, who.Rarity);
    const CharacterDetails* details = owned ? owned : Master(who);
    m_player = {who, owned ? owned->m_eAppliedOutFit : outfit, view};
    Preview(0, details, details ? details->GetCharacterPrefab(m_player.outfit) : "", view);
    // no wrestler of the player's is shown now, so the opponent can't look the same and needn't change clothes
    if (!details) return;
    if (LookOfOpponent() != m_opponentLook) PreviewOpponent(m_opponent.who, m_opponent.outfit, m_opponent.view);
}

void MenuStage::PreviewOpponent(const SquadInfo& who, eCharOutFitIDs outfit, View view)
{
    m_opponent = {who, outfit, view};
    m_opponentLook = LookOfOpponent();
    Preview(1, Master(who), m_opponentLook, view);
}

/// The looks of the opponent. If the opponent is the same character as the player's wrestler, the two wear different
/// outfits, as in the ring.
std::string MenuStage::LookOfOpponent() const
{
    const auto dressed = [](const Guest& guest) {
        auto details = Warehouse::Current().m_CharMasterCollection.MakeCharacter(guest.who.ID, guest.who.Rarity);
        if (details) details->m_eAppliedOutFit = guest.outfit;
        return details;
    };
    const std::shared_ptr<CharacterDetails> player = dressed(m_player), opponent = dressed(m_opponent);
    if (player && opponent && m_opponent.view == View::FIGHT) MatchSetUp::ChangeOpponentsLooks(*player, *opponent);
    return opponent ? opponent->GetCharacterPrefab(true) : "";
}

void MenuStage::PreviewOutfit(const SquadInfo& who, const std::string& mesh)
{
    Preview(0, Master(who), mesh, View::SQUAD);
}

void MenuStage::Preview(size_t index, const CharacterDetails* who, const std::string& mesh, View view)
{
    Side& side = m_sides[index];
    side.loading.Stop();
    side.base = who ? Find<MenuCharacterBase>(Object(), view, index == 1) : nullptr;
    if (!side.base) return ShowBases();
    if (side.unit && side.unit->IsUnit(mesh)) {
        SetUnit(index);
        if (index == 0 && m_fightStage && m_fightStage->IsPlayerOut()) m_fightStage->PlayAnim("PlayerSlideIn");
        return;
    }
    const std::string folder = "06_CharacterAssets/" + StringIdentifier::GetMaleFemaleString(*who) + "/";
    side.loading = StartRoutine(Load(index, folder + mesh, mesh, who->m_characterColors));
}

Routine MenuStage::Load(size_t index, std::string path, std::string mesh, eCharacterColors kind)
{
    auto looks = AssetBundleHandler::LoadAssetAsync<ObjectTemplate>(path);
    if (!looks->IsDone()) co_await looks->WaitUntilDone();
    if (!looks->Result()) {
        GameLog::Error("Invalid Unit UI! " + path);
        co_return;
    }
    Side& side = m_sides[index];
    const bool comesForOther = index == 0 && side.unit && side.unit->IsActive() && side.base->State == View::FIGHT;
    if (side.unit) side.unit->Object().DestroyNow();
    SceneObject& object = SceneObject::Create(mesh, &side.base->Object());
    object.SetActive(false); // the wrestler's object stays inactive until its figure is set
    side.unit = object.Add<MenuCharacterController>();
    side.unit->InitUnit(mesh, looks->Result(), kind);
    SetUnit(index);
    if (comesForOther && m_fightStage) m_fightStage->PlayAnim("PlayerSlideIn");
}

void MenuStage::SetUnit(size_t index)
{
    Side& side = m_sides[index];
    ShowBases();
    side.base->ResetRotation();
    side.unit->EnableUnit(side.base->Object());
    AimWrestlersLooks();
    MenuManager::OnSetUnit(index == 0);
}

/// Shows only those of the wrestlers' places that are in use.
void MenuStage::ShowBases()
{
    for (MenuCharacterBase* base : Object().GetAllInChildren<MenuCharacterBase>(true))
        base->Object().SetActive(base == m_sides[0].base.Get() || base == m_sides[1].base.Get());
}

void MenuStage::AimWrestlersLooks()
{
    for (size_t index : {0, 1}) {
        const Side &side = m_sides[index], &other = m_sides[1 - index];
        if (!side.unit || !side.base) continue;
        const bool hasOther = other.unit && other.base && other.base->State == side.base->State;
        side.unit->LookAt(hasOther ? &other.unit->Object() : nullptr, *m_camera);
    }
}

// --- The camera

MenuCamera* MenuStage::CameraOf(View view) const
{
    auto cameras = Object().GetAllInChildren<MenuCamera>();
    auto found = std::ranges::find(cameras, view, &MenuCamera::state);
    return found == cameras.end() ? nullptr : *found;
}

MenuStage::Pose MenuStage::WantedPose() const
{
    return m_viewpoint ? Pose{m_viewpoint->From(), m_viewpoint->at} : m_pose;
}

void MenuStage::OnCameraTransition(View view)
{
    // seconds of the camera's movement from the title and after an upgrade; metres beyond which the camera cuts instead
    // of moving
    constexpr float fromIntro = 1.0f, fromUpgrade = 0.25f, farthestFlight = 30.0f;
    MenuCamera* camera = CameraOf(view);
    // The big screen has the mode's colour only while the camera shows a fight. It loses the colour in all other views.
    if (view != View::FIGHT && m_fightStage) m_fightStage->SetBackground(eGameMode::NONE);
    if (view == m_view || !camera) return;
    const float seconds = m_view == View::INTRO                                  ? fromIntro
                          : m_view == View::SQUAD_UPGRADE && view == View::SQUAD ? fromUpgrade
                                                                                 : camera->transitionTime;
    // the camera needs about three times `m_smoothing` to arrive
    m_smoothing = m_view == View::NONE ? 0.0f : seconds / 3.0f;
    m_view = view;
    m_viewpoint = Ref(camera);
    if (glm::distance(m_pose.from, camera->From()) > farthestFlight) CutTo(*camera);
}

/// Cuts to a place that is far away; the camera then moves a little closer there.
void MenuStage::CutTo(const MenuCamera& camera)
{
    constexpr float comesCloser = 0.12f; // the camera starts farther away, by this part of its final distance
    m_pose = {glm::mix(camera.From(), camera.at, -comesCloser), camera.at};
    m_velocity = {};
}

/// Returns how the camera shakes now: with full strength for the first half of the time, then less and less.
Vec3 MenuStage::ShakeNow(float step)
{
    struct Strength
    {
        float metres, seconds;
    };
    constexpr Strength strengths[] = {{0.0f, 0.0f}, {0.03f, 0.2f}, {0.04f, 0.3f}, {0.05f, 0.4f}};
    const Strength& strength = strengths[static_cast<size_t>(m_shake)];
    m_shakeTime += step;
    if (m_shakeTime >= strength.seconds) return Vec3(0.0f);
    const float metres = strength.metres * std::min(2.0f - 2.0f * m_shakeTime / strength.seconds, 1.0f);
    return {Random::Range(-metres, metres), Random::Range(-metres, metres), 0.0f};
}

void MenuStage::OnLateFrame()
{
    // metres by which the camera moves to the side and up, as if it were held by hand
    constexpr float sway = 0.05f, lift = 0.03f;
    const Pose wanted = WantedPose();
    const float step = Time::Delta();
    if (m_smoothing > 0.0f) {
        m_pose.from = SmoothDamp(m_pose.from, wanted.from, m_velocity.from, m_smoothing, step);
        m_pose.at = SmoothDamp(m_pose.at, wanted.at, m_velocity.at, m_smoothing, step);
    } else {
        m_pose = wanted;
    }
    m_time += step;
    m_camera->SetPosition(m_pose.from + ShakeNow(step) +
                          Vec3(sway * std::sin(m_time * 0.35f), lift * std::sin(m_time * 0.5f), 0.0f));
    m_camera->LookAt(m_pose.at);
}
