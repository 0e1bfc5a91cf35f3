/*
 * Shows up to two wrestlers behind the menus and moves the camera between fixed poses. OnCreated
 * builds the objects and subscribes to the events of MenuManager; from then on those events drive
 * everything. A preview replaces the figure if needed, places its base and then decides where the
 * heads look. Drags and camera changes merely store a speed or a target, which OnFrame and
 * OnLateFrame turn into motion.
 */
#include "game/arena/MenuStage.h"

#include "engine/base/Fields.h"
#include "engine/render/Atmosphere.h"
#include "engine/render/Camera.h"
#include "engine/render/Rope.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"
#include "fight/presentation/ropes/RopeController.h"
#include "fight/presentation/ropes/RopeScript.h"
#include "game/arena/ArenaStand.h"
#include "game/arena/CrowdMood.h"
#include "game/arena/WaitingFighter.h"
#include "game/arena/WatchfulHead.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"

#include <algorithm>
#include <cmath>

void MenuStage::Describe(Fields& f)
{
    SKIPPED(f, m_units, m_stand, m_camera, m_view, m_pose, m_velocity, m_smoothing, m_time, m_turning, m_listening);
}

void MenuStage::OnCreated()
{
    SceneObject& camera = SceneObject::Create("Camera", &Object());
    camera.SetTag("MainCamera");
    Camera& lens = camera.Add<Camera>();
    lens.fieldOfView = 40.0f;
    if (const Atmosphere* air = Atmosphere::Current()) lens.background = air->haze; // the far end of the hall
    m_camera = camera;
    m_stand = ArenaStand::Make(Object());
    // Hidden until Place shows it for a wrestler who stands alone.
    m_stand->SetActive(false);
    for (Unit& unit : m_units) unit.base = SceneObject::Create("Base", &Object());

    // The camera looks in over the nearest ropes.
    if (auto* ropes = Scenes::FindComponent<RopeController>())
        for (const auto& rope : ropes->m_frontRope->m_ropes) rope->Object().SetActive(false);

    m_listening.Add(MenuManager::OnUnitPlayerPreviewEvent, this,
                    [this](const SquadInfo& who, View view) { Preview(0, who, view); });
    m_listening.Add(MenuManager::OnUnitOpponentPreviewEvent, this,
                    [this](const SquadInfo& who, View view) { Preview(1, who, view); });
    m_listening.Add(MenuManager::OnCameraTransitionEvent, this, &MenuStage::OnCameraTransition);
    m_listening.Add(MenuManager::OnUnitDragEvent, this, &MenuStage::OnUnitDrag);
    // The part is the share of the stage that a screen covers: at 0.25 the camera still sees a
    // width of 0.75, and at 1 it is switched off, as nothing would show.
    m_listening.Add(MenuManager::OnStageCoveredEvent, this, [this](float part) {
        m_camera->Get<Camera>()->SetEnabled(part < 1.0f);
        m_camera->Get<Camera>()->seenWidth = 1.0f - part;
    });
}

// --- Who stands there

/// The player's own one in what he wears.
static const CharacterDetails* DetailsOf(const SquadInfo& who, bool isPlayers)
{
    const CharacterDetails* owned =
        isPlayers ? PlayerData::Current().GetOwnedCharacterDetails(who.ID, who.Rarity) : nullptr;
    // Somebody the player does not own, and any opponent, appears as the general collection
    // describes him.
    return owned ? owned : Warehouse::Current().m_CharMasterCollection.GetCharacter(who.ID, who.Rarity);
}

static SceneObject& MakeFigure(const CharacterDetails& details, SceneObject& base)
{
    bool isHeavy = details.m_characterColors == eCharacterColors::POWERHOUSE ||
                   details.m_characterColors == eCharacterColors::BRAWLER;
    SceneObject& object = SceneObject::Create(details.GetCharacterPrefab(true), &base);
    object.SetActive(false); // until it knows who it is
    WaitingFighter& fighter = object.Add<WaitingFighter>();
    fighter.figure = object.Name();
    fighter.idleClip = isHeavy ? "IdleHeavy" : "IdleLight";
    fighter.gestures = {isHeavy ? "TauntHeavy" : "TauntLight", "Taunt"};
    fighter.secondsBetween = 14.0f;
    fighter.secondsToFirst = 9.0f;
    fighter.crowd = Scenes::FindComponent<CrowdMood>(true);
    object.Add<WatchfulHead>();
    object.SetActive(true);
    return object;
}

void MenuStage::Preview(size_t side, const SquadInfo& who, View view)
{
    const CharacterDetails* details = DetailsOf(who, side == 0);
    Unit& unit = m_units[side];
    // Compares the object's name with the prefab's, which works because MakeFigure creates the
    // figure under that name. The same figure stays, so a repeated preview does not start his
    // idling and gestures afresh.
    bool isSame = unit.figure && details && unit.figure->Name() == details->GetCharacterPrefab(true);
    if (!isSame && unit.figure) {
        unit.figure->SetActive(false);
        unit.figure->Destroy();
        unit.figure = nullptr;
    }
    unit.who = who;
    if (!isSame && details) unit.figure = MakeFigure(*details, *unit.base);
    // Without details the old figure is already gone, and NONE hides the base as well.
    Place(side, details ? view : View::NONE);
    LetThemLook();
}

// Puts a base on the stand or on its side of the ring. For a pair, the player's side stands at x =
// -0.85 turned by 118 degrees, the opponent at x = 0.85 turned by -118.
void MenuStage::Place(size_t side, View view)
{
    constexpr float apart = 0.85f, towardsEachOther = 118.0f; // and a little to the camera
    constexpr float toCamera = 168.0f;
    Unit& unit = m_units[side];
    unit.view = view;
    float sign = side == 0 ? -1.0f : 1.0f;
    bool isAlone = view == View::HOME || view == View::SQUAD;
    unit.base->SetPosition(isAlone ? Vec3(0.0f, ArenaStand::height, 0.0f) : Vec3(sign * apart, 0.0f, 0.0f));
    unit.base->SetRotation(FromEuler({0.0f, isAlone ? toCamera : -sign * towardsEachOther, 0.0f}));
    unit.base->SetActive(view != View::NONE);
    // The stand and the turning belong to the player's side, so placing the opponent must not
    // touch them.
    if (side == 0) {
        m_turning = 0.0f;
        m_stand->SetActive(isAlone);
    }
}

/// At each other, or at the player.
void MenuStage::LetThemLook()
{
    for (size_t side : {0, 1}) {
        SceneObject* figure = m_units[side].figure.Get();
        if (!figure) continue;
        auto& head = *figure->Get<WatchfulHead>();
        const Unit& other = m_units[1 - side];
        // The other one counts if he was placed for the same view. An opponent left over from an
        // earlier screen therefore does not draw the gaze of a wrestler who stands alone.
        bool hasOther = other.figure && other.view == m_units[side].view;
        head.watched = hasOther ? other.figure : m_camera;
        head.widestTurn = hasOther ? 10.0f : 45.0f; // players want to see their faces too
    }
}

void MenuStage::OnUnitDrag(float pixels)
{
    constexpr float degreesPerPixel = -35.0f, fastest = 5000.0f;
    // A drag of 10 pixels gives -350 degrees a second; from about 143 pixels on, the limit of 5000
    // holds.
    m_turning = std::clamp(pixels * degreesPerPixel, -fastest, fastest);
}

void MenuStage::OnFrame()
{
    constexpr float slowing = 10.0f; // a second
    if (m_turning == 0.0f) return;
    // At 60 frames a second about a sixth of the speed is lost per frame. The clamp stops the
    // turning in a frame longer than 0.1 seconds, where the factor would otherwise become negative
    // and reverse it.
    m_turning *= 1.0f - std::clamp(slowing * Time::Delta(), 0.0f, 1.0f);
    // Multiplying alone would hardly ever reach zero, and the early return above waits for exactly
    // zero.
    if (std::abs(m_turning) < 0.1f) m_turning = 0.0f;
    SceneObject& base = *m_units[0].base;
    base.SetRotation(FromEuler({0.0f, m_turning * Time::Delta(), 0.0f}) * base.Rotation());
}

// --- From where it is seen

/// On narrow screens from farther away, so that as much shows from side to side.
MenuStage::Pose MenuStage::PoseOf(View view)
{
    constexpr float designedFor = 16.0f / 9.0f;
    Pose pose;
    switch (view) {
    case View::HOME:
        pose = {{0.35f, 1.25f, -4.1f}, {0.66f, 1.04f, 0.0f}};
        break;
    case View::SQUAD:
        pose = {{0.55f, 1.25f, -4.3f}, {1.12f, 1.06f, 0.0f}};
        break;
    default:
        pose = {{0.0f, 1.2f, -4.6f}, {0.0f, 1.05f, 0.0f}};
    }
    // A 4:3 screen gives 1.33, so the camera stands a third farther from the point it looks at;
    // screens of 16:9 or wider keep the designed distance.
    float farther = std::max(designedFor / Screen::Aspect(), 1.0f);
    pose.from = pose.at + (pose.from - pose.at) * farther;
    return pose;
}

void MenuStage::OnCameraTransition(View view)
{
    constexpr float seconds = 1.0f;
    // The same view again must not touch the smoothing: the first view would otherwise turn from a
    // jump into a glide.
    if (view == m_view) return;
    // There is no earlier picture to glide from when the first view arrives, so zero makes
    // OnLateFrame take the pose directly.
    m_smoothing = m_view == View::NONE ? 0.0f : seconds / 3.0f; // it takes about three times as long to arrive
    m_view = view;
}

void MenuStage::OnLateFrame()
{
    constexpr float sway = 0.05f, lift = 0.03f; // metres: somebody holds the camera
    Pose wanted = PoseOf(m_view);
    float step = Time::Delta();
    if (m_smoothing > 0.0f) {
        m_pose.from = SmoothDamp(m_pose.from, wanted.from, m_velocity.from, m_smoothing, step);
        m_pose.at = SmoothDamp(m_pose.at, wanted.at, m_velocity.at, m_smoothing, step);
    } else {
        m_pose = wanted;
    }
    m_time += step;
    // The sway is added to the position alone and never stored in m_pose, so the smoothing does
    // not chase it.
    m_camera->SetPosition(m_pose.from + Vec3(sway * std::sin(m_time * 0.35f), lift * std::sin(m_time * 0.5f), 0.0f));
    m_camera->LookAt(m_pose.at);
}
