// How a fighter leaves the ring and the partner comes in. The moves call these functions at the decisive frames. How
// far a tag has come is stored in the `Hands` object of the fighter's side.
#include "core/balancing/GameVariables.h"
#include "determinism/services/Det.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/StepRoutine.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/camera/CameraScript.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/events/ArenaEvents.h"
#include "fight/events/HealthEvents.h"
#include "fight/events/NoticeEvents.h"
#include "fight/flow/CallBackManager.h"
#include "fight/flow/LevelManager.h"
#include "fight/hands/Hands.h"
#include "fight/hands/IComputerOpponent.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/physics/HitBoxesScript.h"
#include "fight/presentation/TagAnimController.h"
#include "fight/teams/TagManager.h"
#include "roster/CharacterDetails.h"

namespace {

using TagStage = Hands::TagStage;

constexpr float pauseSeconds = 1.5f; // seconds in which the computer doesn't act while a fighter leaves

bool IsPlayers(const ControlsScript& fighter) { return fighter.playerNum == 1; }

TagTeam& TeamOf(bool isPlayer) { return *TagManager::Current().TeamOf(isPlayer ? 1 : 2); }

Hands& HandsOf(const ControlsScript& fighter) { return Hands::Of(fighter.playerNum); }

void ClearInputs(ControlsScript& fighter)
{
    ControlsScript::ForgetInputs();
    fighter.storedMove = fighter.opControlsScript->storedMove = nullptr;
}

/// Forgets that the fighter has called for a partner. Otherwise, the call would count until the next input.
void ForgetCall(const ControlsScript& fighter)
{
    if (const Ptr<MoveMapBase> map = fighter.GetMyMoveMap()) map->ForgetRequests();
}

/// Raises the event that a tag of this fighter's side is finished: the partner is in the ring.
void RaiseFinished(const ControlsScript& leaving)
{
    if (CallBackManager* calls = leaving.m_callBackMgr.Get())
        IsPlayers(leaving) ? calls->OnTagPlayerFinished() : calls->OnTagAIFinished();
}

/// Raises the event of a match's beginning again, so that its handlers continue with the new fighter.
void Refresh() { KRN::FireGameBegins(); }

void ShowPartner(bool isPlayer, const char* why = "k_TAG_COMES_IN")
{
    const TagTeam& team = TeamOf(isPlayer);
    const ControlsScript& active = *team.GetActivePlayer();
    HealthEvents::OnTagCharacterEvent3v3(isPlayer, team.m_currentPlayerIndex, team.m_playerIndexTaggedOut);
    const std::string name = active.m_CharacterDetailsRef->NameDisplay();
    HealthEvents::OnHealthInitEvent(isPlayer, name, active.m_healthManager->FactorHealth());
    NoticeEvents::OnUpdateMoveEvent(active.playerNum, Texts::Format(why, name), NoticeEvents::usualSeconds);
}

void Show(ControlsScript& fighter)
{
    // ends the special, in which the fighter may have left the ring
    fighter.isCinematic = fighter.special.isInSpecialMoveFlow = false;
    fighter.KillCurrentCard();
    ForgetCall(fighter); // forgets a call for this partner, which may still be waiting
    fighter.ResetMirrorsOnAnimEnd();
    fighter.myHitBoxesScript->ResetHit();
    fighter.SetSkinnedMeshRenderer(true);
    fighter.checkAbilityStart(false, false);
}

void BringIn(ControlsScript& fighter)
{
    fighter.ResetData(false); // puts both fighters into their places
    Show(fighter);
}

/// Exists during a tag, so that making room for the other team's partner doesn't start a second tag.
class Tagging
{
public:
    Tagging() { s_isGoingOn = true; }
    ~Tagging() { s_isGoingOn = false; }
    Tagging(const Tagging&) = delete;
    Tagging& operator=(const Tagging&) = delete;
    static bool IsGoingOn() { return s_isGoingOn; }

private:
    static inline bool s_isGoingOn = false;
};

/// Returns the member whom the other team sends so that men fight men and women fight women; -1 if its current fighter
/// stays. If nobody there suits, a man and a woman fight on.
int CounterpartOf(const TagTeam& mine, const TagTeam& theirs)
{
    const bool isMale = mine.GetPlayerDetails(mine.m_playerToBeTaggedIn)->m_IsMale;
    if (theirs.GetActivePlayer()->m_CharacterDetailsRef->m_IsMale == isMale) return -1;
    for (int i = 0; i < theirs.GetSize(); ++i)
        if (theirs.GetPlayerDetails(i)->m_IsMale == isMale && theirs.CanComeIn(i)) return i;
    return -1;
}

/// Lets the opponent's team change its fighter, too, during the same tag.
void LetCounterpartCome(bool isPlayer)
{
    TagTeam& theirs = TeamOf(!isPlayer);
    const int counterpart = CounterpartOf(TeamOf(isPlayer), theirs);
    if (counterpart < 0) return;
    ControlsScript& leaving = *theirs.GetActivePlayer();
    theirs.m_playerToBeTaggedIn = counterpart;
    TagAnimController::ComeIn(leaving);
    leaving.CastMove(leaving.myMoveSetScript->GetMoveByName("Make_Room"), true);
}

void AutoTagOpponent(bool isPlayer, bool isThere = false)
{
    const TagTeam& mine = TeamOf(isPlayer);
    TagTeam& theirs = TeamOf(!isPlayer);
    const int counterpart = CounterpartOf(mine, theirs);
    if (counterpart < 0) return;

    ControlsScript& leaving = *theirs.GetActivePlayer();
    leaving.storedMove = mine.GetActivePlayer()->storedMove = nullptr;
    leaving.KillCurrentMove(false);
    HandsOf(leaving).m_tagStage = TagStage::None;
    TagAnimController::StopTandemAction(leaving);
    CharacterAbilities::CancelAllAbilitiesOnTagOut(*leaving.m_CharacterDetailsRef);
    CharacterAbilities::CancelDebuffAbilitiesOnTagOut(*leaving.m_CharacterDetailsRef);
    theirs.m_playerToBeTaggedIn = counterpart;
    TagManager::Current().OnTag(!isPlayer);
    leaving.SetSkinnedMeshRenderer(false);
    isThere ? Show(*theirs.GetActivePlayer()) : BringIn(*theirs.GetActivePlayer());
    RaiseFinished(leaving);
    ShowPartner(!isPlayer);
    const bool isMale = theirs.GetActivePlayer()->m_CharacterDetailsRef->m_IsMale;
    // explains the change, since no player has called for it
    NoticeEvents::Show(leaving.playerNum, isMale ? "k_TAG_MEN" : "k_TAG_WOMEN");
}

/// Counts the tag. The computer waits a moment, so that players can get used to their new fighter.
void CountTag(const ControlsScript& leaving)
{
    HandsOf(leaving).CountTag();
    IComputerOpponent* ai = IsPlayers(leaving) ? IComputerOpponent::Of(2) : nullptr;
    if (ai) ai->PauseDecisions(GameVariables::Instance().GameplayVariables.m_AIEnableDelayPlayerTag);
}

/// Lets the team choose a partner if none was called for.
void ChoosePartner(TagTeam& team)
{
    if (team.m_playerToBeTaggedIn != team.m_currentPlayerIndex) return;
    if (const int partner = team.FindPartner(0); partner >= 0) team.m_playerToBeTaggedIn = partner;
}

/// Lets the fighters get up, two steps later, when the moves of both have begun.
struct GetUpAfterTag : StepRoutine
{
    Ref<ControlsScript> fighter;

    Wait Step() override
    {
        ROUTINE_BEGIN;
        ROUTINE_WAIT(FixedStep());
        ROUTINE_WAIT(FixedStep());
        fighter->myMoveSetScript->ConnectGetUp(eStandUpType::IsAfterTagReaction, true);
        ROUTINE_END;
    }
    void Describe(Fields& f) override
    {
        StepRoutine::Describe(f);
        MEMBERS(f, fighter);
    }
};

}

// --- Tags by a special that throws the opponent off first

void LevelManager::NewTagOutInit1Start(ControlsScript& fighter)
{
    ChoosePartner(TeamOf(IsPlayers(fighter)));
    // a pin after a strike by both partners calls this function, too, but belongs to the tag that has begun already
    if (HandsOf(fighter).m_tagStage != TagStage::FlowSuccess) HandsOf(fighter).m_tagStage = TagStage::Init1;
    ClearInputs(fighter);
}

void LevelManager::NewTagOutInit1Cancelled(ControlsScript& fighter, bool byHit)
{
    if (byHit && HandsOf(fighter).m_tagStage == TagStage::InputGiven && KRN::IsLocal(fighter.playerNum))
        NoticeEvents::Show(fighter.playerNum, "k_TAG_HELD_UP");
    HandsOf(fighter).EndTagUntil(TagStage::Init1);
    ForgetCall(fighter);
}

void LevelManager::NewTagOutInit2Start(ControlsScript& fighter) { HandsOf(fighter).m_tagStage = TagStage::FlowSuccess; }

void LevelManager::NewTagReversed(ControlsScript& fighter) { HandsOf(fighter).EndTagUntil(TagStage::FlowSuccess); }

void LevelManager::NewTagTagOutStart(ControlsScript& fighter)
{
    const Ptr<GetUpAfterTag> routine = KRN::Objects().Make<GetUpAfterTag>();
    routine->fighter = fighter.opControlsScript;
    Det::StartCoroutine(this, routine);
}

void LevelManager::NewTagOutKill3v3(ControlsScript& fighter)
{
    if (Tagging::IsGoingOn()) return;
    const Tagging tagging;
    const bool isPlayer = IsPlayers(fighter);
    AutoTagOpponent(isPlayer);
    // ends abilities that have begun since both partners struck together
    CharacterAbilities::CancelAllAbilities(*fighter.m_CharacterDetailsRef);
    TagManager::Current().OnTag(isPlayer);
    RaiseFinished(fighter);
    fighter.ResetMirrorsOnAnimEnd();
    fighter.SetSkinnedMeshRenderer(false);
    // the partner who comes in; if no partner is left, this is the same fighter as before
    ControlsScript& partner = *TeamOf(isPlayer).GetActivePlayer();
    BringIn(partner);
    // the camera jumps to its usual place, so that nobody sees how the fighters change places
    if (partner.cameraScript) partner.cameraScript->ResetCam();
    partner.opControlsScript->checkAbilityStart(false, true);
    // This notice reminds the player why the partner goes on: both had struck together, but that was long before the
    // pin.
    ShowPartner(isPlayer, "k_TAG_GOES_ON");
    ArenaEvents::EndSpecialMoment();
    CountTag(fighter);
    HandsOf(fighter).m_tagStage = TagStage::None;
    ForgetCall(fighter);
    Refresh();
    partner.TriggerAbilities(eAbilityTriggerType::TAG_SUCCESS);
}

// --- Tags by going to the corner

void LevelManager::StartTagOut(ControlsScript& fighter)
{
    ChoosePartner(TeamOf(IsPlayers(fighter)));
    TagAnimController::ComeIn(fighter);
    LetCounterpartCome(IsPlayers(fighter)); // must happen while the other side can still begin a move
    if (IComputerOpponent* ai = IComputerOpponent::Of(2)) ai->PauseDecisions(pauseSeconds);
    for (const ControlsScript* each : {&fighter, fighter.opControlsScript.Get()}) ForgetCall(*each);
    HandsOf(fighter).m_tagStage = TagStage::InTag;
    ClearInputs(fighter);
}

void LevelManager::KillingTagOut(ControlsScript& fighter)
{
    if (Tagging::IsGoingOn()) return;
    const Tagging tagging;
    const bool isPlayer = IsPlayers(fighter);
    TagTeam& team = TeamOf(isPlayer);
    ChoosePartner(team);
    AutoTagOpponent(isPlayer, true);
    // Must happen while the fighter is still the active one, since ending abilities act on the active fighter.
    CharacterAbilities::CancelAllAbilitiesOnTagOut(*fighter.m_CharacterDetailsRef);
    CharacterAbilities::CancelDebuffAbilitiesOnTagOut(*fighter.opControlsScript->m_CharacterDetailsRef);
    TagManager::Current().OnTag(isPlayer);
    RaiseFinished(fighter);
    fighter.ResetMirrorsOnAnimEnd();
    fighter.SetSkinnedMeshRenderer(false);
    Refresh();
    ControlsScript& partner = *team.GetActivePlayer();
    Show(partner);
    partner.CastMove(partner.myMoveSetScript->GetMoveByName("Tag_In"), true);
}

void LevelManager::StartTagIn(ControlsScript& fighter)
{
    fighter.SetSkinnedMeshRenderer(true);
    ShowPartner(IsPlayers(fighter));
    if (fighter.storedMove && fighter.storedMove->m_basicType == eBasicMoveType::TAG_TRANSITION_IN)
        fighter.storedMove = nullptr;
    ControlsScript::ForgetInputs();
}

void LevelManager::KillingTagIn(ControlsScript& fighter)
{
    fighter.SetSkinnedMeshRenderer(true);
    fighter.ResetMirrorsOnAnimEnd();
    fighter.myHitBoxesScript->ResetHit();
    HandsOf(fighter).m_tagStage = TagStage::None;
    CountTag(fighter);
    fighter.TriggerAbilities(eAbilityTriggerType::TAG_SUCCESS);
}
