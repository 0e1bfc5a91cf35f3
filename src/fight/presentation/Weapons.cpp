// The weapons in a model's hands. Each is made when a move first shows it, and kept for the rest of the fight.
#include "determinism/snapshot/FightObjects.h"
#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/ObjectTemplate.h"
#include "fight/cards/Card.h"
#include "fight/combat/CustomEventParam.h"
#include "fight/controller/ControlsScript.h"
#include "fight/flow/LevelManager.h"
#include "fight/moves/MoveInfo.h"
#include "fight/presentation/Limb.h"
#include "fight/presentation/ModifierManager.h"
#include "fight/presentation/QuickCharacterController.h"
#include "fight/presentation/SpecialGuestController.h"
#include "fight/presentation/WeaponScript.h"
#include "roster/CharacterDetails.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

std::string NameFor(const CustomEventParam& param, eRarity rarity)
{
    if (!param.m_isRaritySpecificWeapon) return param.m_strValue;
    switch (rarity) {
    case eRarity::STAR_1:
        return param.m_Star_1;
    case eRarity::STAR_2:
        return param.m_Star_2;
    case eRarity::STAR_3:
        return param.m_Star_3;
    case eRarity::STAR_4:
        return param.m_Star_4;
    case eRarity::HERO:
        return param.m_Hero;
    case eRarity::STAR_5:
        return param.m_Star_5;
    case eRarity::STAR_6:
        return param.m_Star_6;
    case eRarity::STAR_7:
        return param.m_Star_7;
    case eRarity::RISING_STAR:
        return param.m_RisingStar;
    default:
        return {};
    }
}

/// Returns who holds the weapon: if a guest takes part in the special of the fighter's card, the guest, otherwise the
/// fighter.
const QuickCharacterController& HolderFor(const ControlsScript& fighter, const QuickCharacterController& own)
{
    const Ptr<Card> card = fighter.GetCurrentCard();
    const LevelManager* level = LevelManager::_instance.Get();
    const SceneObject* guest =
        card && level && level->m_guestController ? level->m_guestController->GetGuestObject(*card) : nullptr;
    const auto* looks = guest ? guest->Get<QuickCharacterController>() : nullptr;
    return looks ? *looks : own;
}

/// Raises a flat weapon that would cut through the opponent's head, until it lies on the head. For this, the weapon is
/// turned about the line between both fists. `share` is how far it is raised, from 0 to 1. A weapon that strikes the
/// head comes down on it, as far as `landed` says: 0 not at all, 1 completely.
void StopAt(const std::vector<Vec3>& head, SceneObject& weapon, const SceneObject& otherHand, float share, float landed)
{
    // metres: the weapon's length; how far beyond the weapon's end a head still raises it, the less the farther away it
    // is; and how far the weapon stays from the head, except when it strikes
    constexpr float length = 0.7f, fading = 0.1f, distant = 0.07f, touching = 0.05f;
    const float thickness = std::lerp(distant, touching, landed);
    constexpr float steepest = 1.5f; // radians above the horizon to which the weapon is raised at most
    const Vec3 fist = weapon.Position(), across = otherHand.Position() - fist;
    Vec3 ahead = glm::cross(across, Vec3(0.0f, 1.0f, 0.0f));
    if (head.empty() || glm::length(ahead) < 0.01f) return;
    ahead = glm::normalize(ahead) * (glm::dot(ahead, head.front() - fist) < 0.0f ? -1.0f : 1.0f);
    Vec3 up = glm::normalize(glm::cross(ahead, across));
    if (up.y < 0.0f) up = -up;
    const Vec3 along = weapon.ToWorld(Vec3(0.0f, 1.0f, 0.0f)) - fist;
    const float lean = std::atan2(glm::dot(along, up), glm::dot(along, ahead));
    float wanted = lean, lowest = -steepest;
    for (const Vec3& point : head) {
        const float far = glm::dot(point - fist, ahead), high = glm::dot(point - fist, up);
        const float distance = std::hypot(far, high);
        if (far <= 0.0f || distance >= length + fading) continue;
        const float reached = std::min((length + fading - distance) / fading, 1.0f) * share;
        const float free = std::min(std::atan2(high, far) + thickness / std::max(distance, thickness), steepest);
        wanted = std::max(wanted, lean + (free - lean) * reached);
        lowest = std::max(lowest, free);
    }
    if (lowest > -steepest) wanted = std::lerp(wanted, lowest, landed);
    if (wanted == lean) return;
    const Vec3 way = weapon.ToLocal(fist + ahead * std::cos(wanted) + up * std::sin(wanted));
    weapon.SetLocalRotation(weapon.LocalRotation() * glm::angleAxis(std::atan2(way.z, way.y), Vec3(1.0f, 0.0f, 0.0f)));
}

/// Turns a weapon on its fist, so that its place for the other hand is where that hand is: the arm that carries the
/// weapon may be bent for drawing, and its hand turns with it. `share` is how far the weapon is turned, from 0 to 1.
void TurnTo(const SceneObject& palm, SceneObject& weapon, const SceneObject& otherHand, float share)
{
    const Vec3 own = glm::normalize(otherHand.LocalPosition()),
               wanted = glm::normalize(weapon.ToLocal(palm.Position()));
    const Quat none(1.0f, 0.0f, 0.0f, 0.0f);
    weapon.SetLocalRotation(weapon.LocalRotation() * glm::slerp(none, Quat(own, wanted), share));
}

/// Turns the hand's palm towards this place on a carried thing, and lays it there.
void LayPalm(const Limb& arm, const SceneObject& palm, Vec3 place, Vec3 inwards)
{
    const Vec3 wrist = arm.end->Position(), facing = arm.end->Rotation() * HandAxes(*arm.end).palm;
    PointTo(*arm.end, wrist + facing, wrist + inwards);
    arm.Reach(arm.end->Position() + place - palm.Position());
}

/// Puts a thing that a hand carries to this place, with its y and z axes in these directions.
void PutInHand(SceneObject& thing, Vec3 place, Vec3 up, Vec3 along)
{
    // measured in the hand that carries the thing, since that of the second player's fighter is mirrored
    const SceneObject& hand = *thing.Parent();
    const Vec3 origin = hand.ToLocal(place);
    const Vec3 y = glm::normalize(hand.ToLocal(place + up) - origin),
               z = glm::normalize(hand.ToLocal(place + along) - origin);
    thing.SetLocalPosition(origin);
    thing.SetLocalRotation(glm::quat_cast(glm::mat3(glm::cross(y, z), y, z)));
}

/// Carries a thing upright between both palms, whatever the size of the arms. `side` is the place of a palm on one of
/// its ends. Hands that are closer together than the thing is long hold its flat sides instead.
void CarryBetween(const std::array<Limb, 2>& arms, const std::array<const SceneObject*, 2>& palms,
                  const SceneObject& side)
{
    // metres: the distance between hands on the flat sides, and on the ends; from the middle to a flat side; and from
    // the bone in a palm to the skin
    constexpr float close = 0.3f, apart = 0.46f, flat = 0.075f, skin = 0.015f;
    SceneObject& thing = *side.Parent();
    const Vec3 left = palms[0]->Position(), right = palms[1]->Position(), middle = (left + right) * 0.5f;
    const Vec3 level = (left - right) * Vec3(1.0f, 0.0f, 1.0f), up(0.0f, 1.0f, 0.0f);
    if (glm::length(level) < 0.01f) return;
    const Vec3 across = glm::normalize(level), end = side.LocalPosition();
    const float share = glm::smoothstep(close, apart, glm::length(level));
    const float half = std::lerp(flat, std::abs(end.z), share) + skin;
    LayPalm(arms[0], *palms[0], middle + across * half, -across);
    LayPalm(arms[1], *palms[1], middle - across * half, across);
    const Vec3 along = glm::angleAxis((1.0f - share) * glm::half_pi<float>(), up) * across;
    PutInHand(thing, middle - up * end.y, up, along);
}

/// Hangs a belt between both fists, which hold its upper edge, with its front to where the wrestler looks.
void HangBetween(const SceneObject& left, const SceneObject& right, SceneObject& belt, Vec3 ahead)
{
    const Vec3 across = left.Position() - right.Position(), level = glm::cross(across, Vec3(0.0f, 1.0f, 0.0f));
    if (glm::length(level) < 0.01f) return;
    const Vec3 front = glm::normalize(level) * (glm::dot(level, ahead) < 0.0f ? -1.0f : 1.0f);
    const Vec3 steep = glm::normalize(glm::cross(front, across)), up = steep.y < 0.0f ? -steep : steep;
    PutInHand(belt, (left.Position() + right.Position()) * 0.5f, up, -front);
}

int LastFrame(const MoveInfo& move, const std::string& weapon)
{
    const auto putsAway = [&](const CustomEvent& event) {
        return event.isActive && event.m_event == eEventNames::OnWeaponOFF && event.stringValue == weapon;
    };
    const auto found = std::ranges::find_if(move.customEvents, putsAway);
    return found == move.customEvents.end() ? move.totalFrames : found->startFrame;
}

}

void QuickCharacterController::SetWeaponBones()
{
    m_weaponNodes.clear();
    for (const char* name : {"zpl L Hand", "zpl R Hand"})
        if (SceneObject* bone = Object().FindDeep(name)) m_weaponNodes.emplace_back(*bone);
}

SceneObject* QuickCharacterController::GetNodeForWeapon(std::string_view bone) const
{
    const auto found =
        std::ranges::find_if(m_weaponNodes, [&](const Ref<SceneObject>& node) { return node && node->Name() == bone; });
    return found == m_weaponNodes.end() ? nullptr : found->Get();
}

void QuickCharacterController::EnableWeapon(ControlsScript& fighter, const CustomEventParam& param)
{
    const Ptr<MoveInfo>& move = fighter.currentMove;
    const std::string name = NameFor(param, fighter.m_CharacterDetailsRef->m_characterRarity);
    if (!move || name.empty()) return;
    WeaponScript* weapon = FindWeapon(name);
    if (!weapon) weapon = LoadWeapon(name, fighter.m_CharacterDetailsRef->m_IsMale);
    if (!weapon) return;
    weapon->Show(param.m_weaponOnGuest ? HolderFor(fighter, *this) : *this, m_isPlayer,
                 {move, LastFrame(*move, name), move->m_basicType == eBasicMoveType::TAUNT, param.m_WeaponVFXList});
}

WeaponScript* QuickCharacterController::FindWeapon(std::string_view name) const
{
    const auto found = std::ranges::find_if(
        m_weaponsList, [&](const Ref<WeaponScript>& weapon) { return weapon && weapon->Name() == name; });
    return found == m_weaponsList.end() ? nullptr : found->Get();
}

/// Creates the weapon, and registers it with the fight's objects, so that a rewind restores it or removes it. Women
/// have a belt of their own.
WeaponScript* QuickCharacterController::LoadWeapon(const std::string& name, bool isMans)
{
    const auto original = ModifierManager::LoadProp("Weapons", name == "Belt" && !isMans ? "Belt_F" : name);
    auto* weapon = original ? original->Instantiate().Get<WeaponScript>() : nullptr;
    if (!weapon) return nullptr;
    weapon->Object().SetName(name);
    FightObjects::Add(weapon->Object());
    return m_weaponsList.emplace_back(weapon).Get();
}

void QuickCharacterController::DisableWeapon(std::string_view name)
{
    if (WeaponScript* weapon = FindWeapon(name)) weapon->Hide();
}

void QuickCharacterController::DisableAllWeapons()
{
    for (const Ref<WeaponScript>& weapon : m_weaponsList)
        if (weapon) weapon->Hide();
}

void QuickCharacterController::DisableTauntWeaponsOnAnimEnd()
{
    for (const Ref<WeaponScript>& weapon : m_weaponsList)
        if (weapon && weapon->IsForTaunt()) weapon->Hide();
}

void QuickCharacterController::HoldWithBothHands(const std::vector<Vec3>& opponentsHead, float landed) const
{
    const auto shown = std::ranges::find_if(
        m_weaponsList, [](const Ref<WeaponScript>& weapon) { return weapon && weapon->IsShown(); });
    if (shown == m_weaponsList.end()) return;
    const std::array<const SceneObject*, 2> palms{GetNodeForWeapon("zpl L Hand"), GetNodeForWeapon("zpl R Hand")};
    const SceneObject *edge = (*shown)->Object().FindDeep("HeldEdge"), *chest = Object().FindDeep("Chest");
    if (edge && chest && palms[0] && palms[1])
        return HangBetween(*palms[0], *palms[1], *edge->Parent(), chest->Forward());
    if (const SceneObject* end = (*shown)->Object().FindDeep("CarriedEnd")) {
        const std::array arms{Limb(Object(), "HandL"), Limb(Object(), "HandR")};
        if (arms[0] && arms[1] && palms[0] && palms[1]) CarryBetween(arms, palms, *end);
        return;
    }
    const SceneObject* hold = (*shown)->Object().FindDeep("OtherHand");
    const std::string side = m_isPlayer ? "L" : "R";
    const SceneObject* palm = GetNodeForWeapon("zpl " + side + " Hand");
    const Limb arm(Object(), "Hand" + side);
    if (!hold || !palm || !arm || !hold->Parent()) return;
    // Metres by which the distance between both hands differs from that of their places on the weapon, at which the
    // second hand holds the weapon and lets go of it. Neither hand holds a weapon that is still on its way.
    constexpr float holding = 0.15f, free = 0.35f, caught = 0.02f;
    SceneObject& weapon = *hold->Parent();
    if (glm::length(weapon.LocalPosition()) > caught) return;
    const float apart = glm::distance(palm->Position(), weapon.Position()),
                differs = std::abs(apart - glm::length(hold->LocalPosition()));
    const float share = std::clamp((free - differs) / (free - holding), 0.0f, 1.0f);
    if (share <= 0.0f) return;
    TurnTo(*palm, weapon, *hold, share);
    arm.Reach(arm.end->Position() + (hold->Position() - palm->Position()) * share);
    StopAt(opponentsHead, weapon, *hold, share, landed);
}

void QuickCharacterController::PullDown(SceneObject& hanging, const ControlsScript& fighter, float now) const
{
    const SceneObject* end = hanging.FindDeep("CarriedEnd");
    const SceneObject *left = GetNodeForWeapon("zpl L Hand"), *right = GetNodeForWeapon("zpl R Hand");
    const Ptr<MoveInfo>& move = fighter.currentMove;
    if (!end || !left || !right || !move) return;
    const auto takes = std::ranges::find_if(move->customEvents, [&](const CustomEvent& event) {
        return event.isActive && event.m_event == eEventNames::OnWeaponON && event.stringValue == end->Parent()->Name();
    });
    if (takes == move->customEvents.end()) return;
    constexpr float pullSeconds = 0.4f;
    const float untilTaken = static_cast<float>(takes->startFrame) / static_cast<float>(move->fps) - now;
    const float share = glm::smoothstep(0.0f, 1.0f, 1.0f - untilTaken / pullSeconds);
    SceneObject& prize = *end->Parent();
    const Vec3 held = (left->Position() + right->Position()) * 0.5f - Vec3(0.0f, end->LocalPosition().y, 0.0f);
    prize.SetPosition(glm::mix(prize.Position(), held, share));
}

void QuickCharacterController::StepWeapons(const ControlsScript& fighter)
{
    for (const Ref<WeaponScript>& weapon : m_weaponsList)
        if (weapon && weapon->IsShown()) weapon->Step(fighter);
}
