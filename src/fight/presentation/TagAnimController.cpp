#include "fight/presentation/TagAnimController.h"

#include "engine/anim/Clip.h"
#include "engine/data/Resources.h"
#include "engine/scene/SceneObject.h"
#include "fight/cards/Card.h"
#include "fight/cards/Deck.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/teams/TagPlayer.h"
#include "fight/teams/TagTeam.h"
#include "services/logging/GameLog.h"

namespace {

const TagTeam& TeamOf(const ControlsScript& fighter) { return *fighter.m_myTagPlayer->m_myTeam; }
ControlsScript& Member(const TagTeam& team, int index)
{
    return *team.m_playerList[static_cast<size_t>(index)]->m_controlScript;
}

/// False where there is no such clip.
bool Learn(const ControlsScript& member, const std::string& clip)
{
    AnimatorControl* figure = member.myMoveSetScript->animatorControl.Get();
    if (!figure || figure->GetAnimationData(clip)) return figure != nullptr;
    const auto loaded = Resources::Load<Clip>("15_ThirdPersonAnimations/TandemTagActions/" + clip);
    if (loaded)
        figure->AddClip(loaded, clip);
    else
        GameLog::Error("A partner has no such clip: " + clip);
    return loaded != nullptr;
}

int MateFor(const Card& card, const TagTeam& team)
{
    if (card.isSpecial() && card.m_type == eMoveType::TAG_TRANSITION) return team.m_playerToBeTaggedIn;
    return card.m_tandemTagCat == eTandemTagCategory::Generic
               ? team.GetTagTandemMateIndexForGenericTandem()
               : team.GetTagTandemMateIndexForCharSpecific(card.m_teamMate);
}

/// From the middle of the ring, where the clips of all three were made.
void Start(const TagTeam& team, int mate, const std::string& clip, bool isPlayer)
{
    if (mate < 0 || mate == team.m_currentPlayerIndex) return;
    ControlsScript& partner = Member(team, mate);
    if (!Learn(partner, clip)) return;
    partner.Object().SetLocalPosition(Vec3(0.0f));
    partner.character->SetLocalPosition(Vec3(0.0f));
    partner.character->SetLocalRotation(FromEuler({0.0f, isPlayer ? 90.0f : -90.0f, 0.0f}));
    partner.Object().SetActive(true);
    partner.SetSkinnedMeshRenderer(true);
    partner.myMoveSetScript->animatorControl->Play(clip, 0.0f, 0.0f, !isPlayer);
}

}

void TagAnimController::Initialize(const TagTeam& team)
{
    for (const Ptr<TagPlayer>& member : team.m_playerList)
        for (const auto& [key, card] : member->m_currentDeck->m_cardDict)
            for (const Ptr<TagPlayer>& other : team.m_playerList)
                if (card->m_isTandemTagMove && other != member)
                    static_cast<void>(Learn(*other->m_controlScript, card->m_tandemTagAnimName));
}

void TagAnimController::StartTandemAction(const Card& card, const ControlsScript& fighter)
{
    const TagTeam& team = TeamOf(fighter);
    Start(team, MateFor(card, team), card.m_tandemTagAnimName, fighter.playerNum == 1);
}

void TagAnimController::StartTandemAction(const std::string& clip, const ControlsScript& fighter)
{
    const TagTeam& team = TeamOf(fighter);
    Start(team, team.SomeFunc2_3v3(0), clip, fighter.playerNum == 1);
}

void TagAnimController::StopTandemAction(const ControlsScript& fighter)
{
    const int mate = TandemMateIndex(fighter);
    if (mate < 0) return;
    ControlsScript& partner = Member(TeamOf(fighter), mate);
    partner.SetSkinnedMeshRenderer(false);
    partner.Object().SetActive(false);
}

int TagAnimController::TandemMateIndex(const ControlsScript& fighter)
{
    const TagTeam& team = TeamOf(fighter);
    for (int i = 0; i < static_cast<int>(team.m_playerList.size()); ++i)
        if (i != team.m_currentPlayerIndex && Member(team, i).Object().IsSetActive()) return i;
    return -1;
}

const ControlsScript& TagAnimController::PartnerOf(const ControlsScript& fighter)
{
    const int mate = fighter.m_myTagPlayer ? TandemMateIndex(fighter) : -1;
    return mate < 0 ? fighter : Member(TeamOf(fighter), mate);
}

void TagAnimController::Step(const ControlsScript& fighter)
{
    const ControlsScript& partner = PartnerOf(fighter);
    if (&partner != &fighter && partner.myMoveSetScript->animatorControl)
        partner.myMoveSetScript->animatorControl->DoFixedUpdate();
}
