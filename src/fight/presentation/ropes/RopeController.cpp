/*
 * Connects the moves of fighters with the four sides of one set of ropes. ExtractRopeAnimInfo goes
 * through a team's moves and fills m_ropeAnimDict, from which SetAnimatorsToValue later takes the
 * clip and hands it to the sides that the move's entry names. An animation that wasn't loaded this
 * way is ignored, so the extraction has to come first. The remaining methods pass visibility,
 * opacity, speed and contact with bodies on to each side that is set, through ForAll.
 */
#include "fight/presentation/ropes/RopeController.h"

#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/presentation/ropes/RopeScript.h"
#include "fight/teams/TagPlayer.h"
#include "fight/teams/TagTeam.h"
#include "game/GameManager.h"
#include "services/logging/GameLog.h"

namespace {

// Builds the resource key from the kind of ropes and the animation's name, so renaming a value of
// eRopeAnimations also changes the key that is looked up. Returns null after logging if nothing is
// found.
std::shared_ptr<const RopeAnim> Load(const RopeObject& entry)
{
    const bool isDense = entry.m_ropeControllerType == eRopeControllerType::ROPES_DENSE;
    const std::string key =
        std::string("11_RopeAnimations/") + (isDense ? "DenseRopes/" : "StandardRopes/") + EnumText(entry.m_ropeAnim);
    std::shared_ptr<const RopeAnim> clip = Resources::Load<RopeAnim>(key);
    if (!clip) GameLog::Error("The ropes have no such animation: " + key);
    return clip;
}

// Both bounds are exclusive: RESET is a command to come to rest and has no clip to load.
bool IsClip(eRopeAnimations value) { return value > eRopeAnimations::RESET && value < eRopeAnimations::MAX; }

}

void RopeController::ExtractRopeAnimInfo(const TagTeam& team)
{
    for (const Ptr<TagPlayer>& player : team.m_playerList) {
        const ControlsScript* fighter = player->m_controlScript.Get();
        if (!fighter || !fighter->myMoveSetScript) continue;
        for (const Ptr<MoveInfo>& move : fighter->myMoveSetScript->attackMoves) Extract(*move);
        // The outro isn't reached by the loop over attackMoves, so its ropes need their own call.
        if (fighter->myMoveSetScript->outro) Extract(*fighter->myMoveSetScript->outro);
    }
    // Sets of other kinds start hidden, but only after their clips are loaded.
    if (m_ropeControllerType != eRopeControllerType::ROPES_DEFAULT) Object().SetActive(false);
}

// Loads each animation once, for the first entry that names it. A failed load stays in the map as
// null, so later moves neither try it nor log it again.
void RopeController::Extract(const MoveInfo& move)
{
    for (const RopeObject& entry : move.ropes)
        if (IsClip(entry.m_ropeAnim) && !m_ropeAnimDict.contains(entry.m_ropeAnim))
            m_ropeAnimDict[entry.m_ropeAnim] = Load(entry);
}

void RopeController::SetAnimatorsToValue(eRopeAnimations value, const ControlsScript* fighter, const RopeObject& entry)
{
    if (value == eRopeAnimations::RESET) return ResetAnimators();
    const auto found = m_ropeAnimDict.find(value);
    // Covers both an animation that was never extracted and one whose load has failed.
    if (found == m_ropeAnimDict.end() || !found->second) return;
    // Mirrors left and right for the second player. For example, an entry with only m_leftSide set
    // shakes the right rope if playerNum is 2 and m_switchSide is set. Front and back are never
    // exchanged.
    const bool isSwitched = fighter && fighter->playerNum == 2 && entry.m_switchSide;
    const std::pair<bool, RopeScript*> sides[] = {
        {isSwitched ? entry.m_leftSide : entry.m_rightSide, m_rightRope.Get()},
        {entry.m_frontSide, m_frontRope.Get()},
        {isSwitched ? entry.m_rightSide : entry.m_leftSide, m_leftRope.Get()},
        {entry.m_backSide, m_backRope.Get()},
    };
    for (const auto& [isShaken, side] : sides)
        if (isShaken && side) side->PlayAnimation(found->second);
}

template <class Do> void RopeController::ForAll(Do what) const
{
    for (const Ref<RopeScript>& side : {m_rightRope, m_leftRope, m_frontRope, m_backRope})
        if (side) what(*side);
}

void RopeController::SetAnimatorSpeed(float speed)
{
    ForAll([&](RopeScript& side) { side.speed = speed; });
}

void RopeController::ResetAnimators()
{
    ForAll([](RopeScript& side) { side.ResetAnimator(); });
}

// Decides for each side separately. The opacity returns to 1 as well, which ends an earlier fade
// by SetOpacity.
void RopeController::OpenTowards(Vec3 eye)
{
    ForAll([eye](RopeScript& side) {
        side.ShowRopes(side.IsInFront(eye));
        side.SetOpacity(1.0f);
    });
}

void RopeController::GiveWay(Vec3 place, const Capsules& trunk) const
{
    ForAll([&](const RopeScript& side) { side.GiveWay(place, trunk); });
}

void RopeController::LetThrough(const Capsules& trunk) const
{
    ForAll([&](const RopeScript& side) { side.LetThrough(trunk); });
}

void RopeController::SetOpacity(float opacity)
{
    ForAll([opacity](RopeScript& side) {
        // At zero opacity the ropes are disabled altogether instead of being drawn fully
        // transparent.
        side.ShowRopes(opacity > 0.0f);
        side.SetOpacity(opacity);
    });
}

void RopeController::OnStarted()
{
    const GameManager* game = GameManager::m_instance;
    // behind the menus, the player may just have come back from such an episode
    const bool isInFight = GameManager::m_state == eGameState::GAME;
    if (m_ZOVMat && isInFight && game && game->m_currentEpisode && game->m_currentEpisode->IsSpecialShow())
        ForAll([this](RopeScript& side) { side.SetMaterial(m_ZOVMat); });
    // Runs on every start, in a fight or not, so that no side begins with a clip.
    ResetAnimators();
}

void RopeController::Describe(Fields& f)
{
    MEMBERS(f, m_ropeControllerType, m_rightRope, m_leftRope, m_frontRope, m_backRope, m_ZOVMat);
    SKIPPED(f, m_ropeAnimDict);
}
