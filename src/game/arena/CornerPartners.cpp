#include "game/arena/CornerPartners.h"

#include "core/helpers/StringIdentifier.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/anim/MotionSmoother.h"
#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/scene/Time.h"
#include "engine/ui/layout/ObjectTemplate.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/moves/MoveInfo.h"
#include "fight/presentation/WaitingFighter.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagPlayer.h"
#include "game/arena/HandsOnRope.h"
#include "game/arena/WatchfulHead.h"
#include "roster/CharacterDetails.h"

#include <algorithm>
#include <cmath>
#include <limits>

// in metres: from the ring's middle to the row in which partners wait; along this row, from its middle to the place
// nearest to the corner; between two partners
constexpr float besideRopes = 3.29f, nearCorner = 2.5f, apart = 0.8f;
constexpr Vec3 topRope{0.0f, 1.3f, 3.05f}; // the middle of the one that they hold

void CornerPartners::Describe(Fields& f) { SKIPPED(f, m_listening, m_areCalled, m_winner, m_partners); }

void CornerPartners::OnCreated()
{
    m_listening.Add(KRN::OnHit, this,
                    [this](const HitBox*, const Ptr<MoveInfo>& move, const KRNCharacterInfo* attacker) {
                        const bool isThrow = move && move->m_reversalType == eReversalResult::SUCCESS;
                        if (isThrow && !DeterminismMode::IsResimulating()) ReactToThrow(attacker);
                    });
    m_listening.Add(KRN::OnDecided, this, [this](int winner) { m_winner = winner; });
}

void CornerPartners::ReactToThrow(const KRNCharacterInfo* thrower)
{
    for (const Partner& partner : m_partners) {
        const bool isGlad = KRN::GetControlsScript(partner.player)->myInfo.get() == thrower;
        if (partner.figure && partner.place >= 0)
            partner.figure->Get<WaitingFighter>()->Show((isGlad ? "apron/cheers/" : "apron/fears/") + partner.kind);
    }
}

/// Lets the figure walk along the ropes to this place, and then turns it to the ring. Returns whether it is there.
static bool WalkTo(SceneObject& figure, Vec3 place)
{
    // metres a second, and the part of the remaining angle that is turned in a second
    constexpr float pace = 1.5f, turning = 8.0f;
    const float way = place.x - figure.Position().x, step = pace * Time::Delta();
    const bool isThere = std::abs(way) <= step;
    const Quat facing = FromEuler({0.0f, isThere ? 180.0f : std::copysign(90.0f, way), 0.0f});
    figure.SetPosition(isThere ? place : figure.Position() + Vec3(std::copysign(step, way), 0.0f, 0.0f));
    figure.SetRotation(glm::slerp(figure.Rotation(), facing, std::min(turning * Time::Delta(), 1.0f)));
    if (!isThere) figure.Get<WaitingFighter>()->Walk(true);
    return isThere;
}

/// Whether a fighter wants to be relieved by this partner: one who has little health left, lies on the mat or
/// comes near.
static bool NeedsTag(const ControlsScript& fighter, const SceneObject& partner)
{
    // metres from the fighter to the partner, and from the mat to the hips of one who lies; part of the health
    constexpr float near = 1.7f, lying = 0.45f, little = 0.35f;
    const SceneObject* hips = fighter.Object().FindDeep("Hips");
    if (!hips || !fighter.m_healthManager) return false;
    return fighter.m_healthManager->FactorHealth() < little || hips->Position().y < lying ||
           glm::distance(hips->Position() * Vec3(1.0f, 0.0f, 1.0f), partner.Position()) < near;
}

void CornerPartners::StandAtRopes(Partner& partner) const
{
    constexpr float secondsAfter = 2.0f; // for which the partner still calls when there is no need any more
    if (!WalkTo(*partner.figure, WithRoomBeside(partner))) return;
    const bool isNeeded = NeedsTag(*KRN::GetControlsScript(partner.player), *partner.figure);
    partner.calling = isNeeded ? secondsAfter : std::max(partner.calling - Time::Delta(), 0.0f);
    std::string mood = partner.calling > 0.0f ? "calls/" : "";
    if (m_winner) mood = m_winner == partner.player ? "cheers/" : "fears/";
    partner.figure->Get<WaitingFighter>()->Repeat(mood.empty() ? "" : "apron/" + mood + partner.kind);
}

/// The fighter's hips, if the fighter is outside the ropes, coming in or going out below them; otherwise null.
static const SceneObject* HipsOutside(const ControlsScript& fighter)
{
    constexpr float atRopes = 2.4f;
    const SceneObject* hips = fighter.Object().FindDeep("Hips");
    return hips && hips->Position().z > atRopes ? hips : nullptr;
}

/// A partner has two bodies: one stands outside the ring, the other one fights. Moves one to where the other is, so
/// that the player doesn't notice the change.
static void TakePlaceOfOtherBody(SceneObject& body, const SceneObject& other)
{
    constexpr float seconds = 0.5f;
    if (auto* smoother = body.Get<MotionSmoother>()) smoother->GlideFrom(other, seconds);
}

void CornerPartners::OnFrame()
{
    if (!KRN::p1ControlsScript || !KRN::p2ControlsScript) return;
    if (!std::exchange(m_areCalled, true))
        for (int player : {1, 2}) Call(player);
    for (Partner& partner : m_partners) {
        // the figure and the fighter are destroyed when the match ends
        if (!partner.figure || !partner.fighter) continue;
        SceneObject &figure = *partner.figure, &fighter = partner.fighter->Object();
        const bool isWaiting = !fighter.IsActive(), hasChanged = isWaiting != (partner.place >= 0);
        figure.SetActive(isWaiting);
        if (!isWaiting) partner.place = -1;
        if (isWaiting && hasChanged) MoveToCorner(partner);
        if (isWaiting) StandAtRopes(partner);
        if (hasChanged && HipsOutside(*partner.fighter))
            isWaiting ? TakePlaceOfOtherBody(figure, fighter) : TakePlaceOfOtherBody(fighter, figure);
        partner.figure->Get<WatchfulHead>()->watched = KRN::GetControlsScript(3 - partner.player)->Object();
    }
}

Vec3 CornerPartners::PlaceOf(const Partner& partner)
{
    const float side = partner.player == 1 ? -1.0f : 1.0f;
    return {side * (nearCorner - apart * static_cast<float>(partner.place)), 0.0f, besideRopes};
}

/// The partner's place, or one further along the ropes while a team mate goes out or comes in there.
Vec3 CornerPartners::WithRoomBeside(const Partner& partner) const
{
    constexpr float atPost = 3.05f; // metres from the row's middle to the ring's post
    Vec3 place = PlaceOf(partner);
    for (const Partner& other : m_partners) {
        const bool isInRing = other.player == partner.player && other.place < 0 && other.fighter;
        const SceneObject* hips = isInRing ? HipsOutside(*other.fighter) : nullptr;
        if (!hips || std::abs(place.x - hips->Position().x) >= apart) continue;
        place.x = hips->Position().x + std::copysign(apart, place.x - hips->Position().x);
    }
    place.x = std::clamp(place.x, -atPost, atPost);
    return place;
}

/// Puts a partner into the place outside the ring that the tagged one has left. A partner who has gone out below the
/// ropes walks there.
void CornerPartners::MoveToCorner(Partner& partner) const
{
    int place = 0;
    while (std::ranges::any_of(
        m_partners, [&](const Partner& other) { return other.player == partner.player && other.place == place; }))
        ++place;
    partner.place = place;
    const SceneObject* hips = HipsOutside(*partner.fighter);
    partner.figure->SetPosition(hips ? Vec3(hips->Position().x, 0.0f, besideRopes) : PlaceOf(partner));
    partner.figure->SetRotation(FromEuler({0.0f, 180.0f, 0.0f}));
}

/// Makes figures for all members of a team, since each may have to wait.
void CornerPartners::Call(int player)
{
    const TagTeam& team = *TagManager::Current().TeamOf(player);
    for (int member = 0; team.GetSize() > 1 && member < team.GetSize(); ++member) {
        const CharacterDetails& partner = *team.GetPlayerDetails(member);
        const auto looks =
            Resources::Load<ObjectTemplate>("06_CharacterAssets/" + StringIdentifier::GetMaleFemaleString(partner) +
                                            "/" + partner.GetCharacterPrefab(true));
        if (!looks) continue;
        SceneObject& figure = SceneObject::Create("Partner");
        figure.SetActive(false); // the partner stays inactive until its figure is set
        auto& fighter = figure.Add<WaitingFighter>();
        fighter.looks = looks;
        fighter.StandAs(partner.m_characterColors);
        const std::string kind(EnumText(partner.m_characterColors));
        fighter.stance = "apron/" + kind;
        fighter.isMirrored = player == 1; // the free hand is that towards the middle
        constexpr float later = 0.37f;    // so that two of one class don't move in step
        fighter.guardStart = std::fmod(later * static_cast<float>(member), 1.0f);
        fighter.secondsToFirst = fighter.secondsBetween = std::numeric_limits<float>::infinity();
        figure.Add<WatchfulHead>().widestTurn = 60.0f;
        figure.Add<HandsOnRope>().rope = topRope;
        m_partners.push_back({.figure = figure,
                              .player = player,
                              .fighter = team.m_playerList[static_cast<size_t>(member)]->m_controlScript,
                              .kind = kind});
    }
}
