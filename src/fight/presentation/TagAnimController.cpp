/*
 * Puts a team mate's figure next to the fighter for one move and takes it away again. ComeIn and
 * both forms of StartTandemAction differ in how they choose the mate, the clip and the place, and
 * then share Start. Start activates the mate's figure, and this is the only record of who helps:
 * TandemMateIndex searches for it, and StopTandemAction, PartnerOf and Step build on that search.
 */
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
    // A negative index would become a huge one in the cast, so callers rule out -1 first.
    return *team.m_playerList[static_cast<size_t>(index)]->m_controlScript;
}

/// Adds the clip to the member's figure if necessary. False if there is no such clip.
bool AddClip(const ControlsScript& member, const std::string& clip)
{
    AnimatorControl* figure = member.myMoveSetScript->animatorControl.Get();
    // Without an AnimatorControl the answer is false, and with the clip already there it is true;
    // neither case loads anything.
    if (!figure || figure->GetAnimationData(clip)) return figure != nullptr;
    const auto loaded = Resources::Load<Clip>("animations/" + clip);
    if (loaded)
        figure->AddClip(loaded, clip);
    else
        GameLog::Error("A partner has no such clip: " + clip);
    return loaded != nullptr;
}

int MateFor(const Card& card, const TagTeam& team)
{
    // Comes first, so such a card brings the chosen partner whatever its m_tandemTagCat says.
    if (card.isSpecial() && card.m_type == eMoveType::TAG_TRANSITION) return team.m_playerToBeTaggedIn;
    return card.m_tandemTagCat == eTandemTagCategory::Generic
               ? team.GetTagTandemMateIndexForGenericTandem()
               : team.GetTagTandemMateIndexForCharSpecific(card.m_teamMate);
}

constexpr const char* comesIn = "TagPartner";
constexpr Vec3 behind(0.0f, 0.0f, -2.0f); // place behind the team mate; the helpers' clips contain the sideways offset

void Start(const ControlsScript& fighter, int mate, const std::string& clip, Vec3 from = behind)
{
    const TagTeam& team = TeamOf(fighter);
    const float side = fighter.playerNum == 1 ? 1.0f : -1.0f;
    // The choice may have found nobody, or the fighter who is already in the ring; neither can
    // help.
    if (mate < 0 || mate == team.m_currentPlayerIndex) return;
    ControlsScript& partner = Member(team, mate);
    if (!AddClip(partner, clip)) return;
    partner.Object().SetPosition(fighter.Object().Position());
    const Quat facing = FromEuler({0.0f, side * 90.0f, 0.0f});
    // For `behind`, player 1's partner gets (-2, 0, 0) and the other side's (2, 0, 0). The factor
    // `side` mirrors x before the turn, which matters only for an offset with a sideways part.
    partner.character->SetLocalPosition(facing * (from * Vec3(side, 1.0f, 1.0f)));
    partner.character->SetLocalRotation(facing);
    // From here on, TandemMateIndex finds this partner.
    partner.Object().SetActive(true);
    partner.SetSkinnedMeshRenderer(true);
    partner.myMoveSetScript->animatorControl->Play(clip, 0.0f, 0.0f, side < 0.0f);
}

}

void TagAnimController::Initialize(const TagTeam& team)
{
    // Every other member gets the clip, since MateFor picks the helper only when the card is
    // played. A clip that fails to load doesn't stop the rest.
    for (const Ptr<TagPlayer>& member : team.m_playerList)
        for (const auto& [key, card] : member->m_currentDeck->m_cardDict)
            for (const Ptr<TagPlayer>& other : team.m_playerList)
                if (card->m_isTandemTagMove && other != member)
                    static_cast<void>(AddClip(*other->m_controlScript, card->m_tandemTagAnimName));
    if (team.GetSize() < 2) return;
    for (const Ptr<TagPlayer>& member : team.m_playerList)
        static_cast<void>(AddClip(*member->m_controlScript, comesIn));
}

void TagAnimController::ComeIn(const ControlsScript& fighter)
{
    // the partner's clip ends at the place of the fighter who leaves
    Start(fighter, TeamOf(fighter).m_playerToBeTaggedIn, comesIn, Vec3(0.0f));
}

void TagAnimController::StartTandemAction(const Card& card, const ControlsScript& fighter)
{
    Start(fighter, MateFor(card, TeamOf(fighter)), card.m_tandemTagAnimName);
}

void TagAnimController::StartTandemAction(const std::string& clip, const ControlsScript& fighter)
{
    // The clip needn't be one that Initialize has loaded: Start adds it if necessary.
    Start(fighter, TeamOf(fighter).FindBetterPartner(0), clip);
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
    // Depends on m_currentPlayerIndex: once that changes to the helper, a former fighter whose
    // figure is still active is found instead. With several active mates, the lowest index counts.
    for (int i = 0; i < static_cast<int>(team.m_playerList.size()); ++i)
        if (i != team.m_currentPlayerIndex && Member(team, i).Object().IsSetActive()) return i;
    return -1;
}

const ControlsScript& TagAnimController::PartnerOf(const ControlsScript& fighter)
{
    // TeamOf needs a tag player, so a fighter without one is treated as having no helper.
    const int mate = fighter.m_myTagPlayer ? TandemMateIndex(fighter) : -1;
    return mate < 0 ? fighter : Member(TeamOf(fighter), mate);
}

void TagAnimController::Step(const ControlsScript& fighter)
{
    const ControlsScript& partner = PartnerOf(fighter);
    // PartnerOf returns the fighter if nobody helps; comparing addresses keeps the fighter's own
    // clip from being moved on here.
    if (&partner != &fighter && partner.myMoveSetScript->animatorControl)
        partner.myMoveSetScript->animatorControl->DoFixedUpdate();
}
