// How a special ends: in a pin, or with the opponent getting up.
#include "core/audio/AudioManager.h"
#include "core/balancing/GameVariables.h"
#include "core/helpers/StringIdentifier.h"
#include "determinism/run/DeterminismMode.h"
#include "determinism/services/Det.h"
#include "engine/base/Fields.h"
#include "engine/base/program/Log.h"
#include "engine/scene/StepRoutine.h"
#include "fight/cards/Card.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/FightBase.h"
#include "fight/events/NoticeEvents.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/flow/TutorialManager.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveLookUpInfo.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/moves/MoveSetScript.h"
#include "game/GameManager.h"

namespace {

// Shared by starting and stopping, so that StopGetUp finds the routine that ConnectGetUp has
// started.
constexpr std::string_view getUpKey = "ConnectGetUp";
constexpr float beforeCountSeconds = 0.5f;

/// Makes the fighter get up after the running move. Waits one step before that, since the move in question is only just
/// beginning.
struct GetUp : StepRoutine
{
    Ref<MoveSetScript> moveSet;
    Ptr<MoveInfo> move;

    Wait Step() override
    {
        ROUTINE_BEGIN;
        ROUTINE_WAIT(FixedStep());
        moveSet->CreateDynamicChainMove(move, 1);
        ROUTINE_END;
    }
    void Describe(Fields& f) override
    {
        StepRoutine::Describe(f);
        MEMBERS(f, moveSet, move);
    }
};

enum class PinKind
{
    None,
    ByMeter, // a quick-time event decides the pin
    Forced
};

/// Plays the tense sounds of a pin.
void PlayCountDown()
{
    // A step that is simulated again mustn't play its sound a second time.
    if (!DeterminismMode::IsResimulating()) AudioManager::Instance().PlayAudio(eAudioSource::ENVIRONMENT, "CountDown");
}

/// The pin type that counts now: usually the card's m_pinType, but its m_loopDamagePin while the card's move hurts the
/// pinned opponent again and again.
ePinType PinOf(const Card& card, const ControlsScript& fighter)
{
    // All three conditions are needed: before the fighter's running move is a pin, even a card
    // with loop damage still uses m_pinType.
    const bool isInLoop = card.m_loopDamageMove && fighter.currentMove && fighter.currentMove->m_isPinType;
    return isInLoop ? card.m_loopDamagePin : card.m_pinType;
}

PinKind PinFor(const ControlsScript& fighter, ePinType type)
{
    // This tutorial decides by its own progress alone, so neither health nor pin type matters in
    // it.
    if (TutorialManager::Tutorial() == eTutorial::GAMEPLAY_1)
        return TutorialManager::TutorialEnd ? PinKind::Forced : PinKind::None;
    const float health = fighter.opControlsScript->m_healthManager->FactorHealth();
    // The limit itself counts as beaten.
    const bool isBeaten = health <= GameVariables::Instance().GameplayVariables.PIN_HEALTH_WIN;
    const bool isAboutMeter = TutorialManager::Tutorial() == eTutorial::GAMEPLAY_2;
    // In GAMEPLAY_2 even a beaten opponent isn't pinned by force. The choice falls to CanBePinned
    // below, so the pin either goes through the meter or doesn't happen.
    if (isBeaten && !isAboutMeter) return PinKind::Forced;
    // A surprise pin skips CanBePinned, so it can be tried against an opponent who couldn't
    // otherwise be pinned.
    if (type == ePinType::Surprise && !isAboutMeter) return PinKind::ByMeter;
    return fighter.opControlsScript->CanBePinned() ? PinKind::ByMeter : PinKind::None;
}

Ptr<MoveInfo> PinMove(const MoveLookUpInfo& moves, ePinType type, bool isAggressive)
{
    // Prefers a random pin with the wanted aggressiveness. If there is none, the first pin of the
    // type will do, and null means that the type has no pin at all.
    const Ptr<MoveInfo> wanted = moves.GetInitMoveForPin(type, isAggressive);
    return wanted ? wanted : moves.GetInitMoveForPin(type);
}

}

void MoveSetScript::OnPinCheck()
{
    ControlsScript& fighter = *controlsScript;
    const Ptr<Card> card = fighter.GetCurrentCard();
    if (fighter.isReplaying || fighter.opControlsScript->isReplaying || !card) return;
    // Stands before the check of the pin type, so such a move ends the match even if its card has
    // no pin.
    if (fighter.currentMove && fighter.currentMove->m_strCustomData == StringIdentifier::QUIT_WITH_OUTRO)
        return OnForceGameEnd(); // the special decides the match by itself
    const ePinType type = PinOf(*card, fighter);
    if (type == ePinType::None || type == ePinType::MAX) return;
    const bool hasPins = FightBase::HasPins(FightBase::MatchTypeOf(GameManager::CurrentFight()));
    const PinKind pin = hasPins ? PinFor(fighter, type) : PinKind::None;
    // Must come before ConnectGetUp, or the fighter would be sent into getting up while the
    // partner comes in.
    if (pin == PinKind::None && fighter.IsTagTransitionCard(card)) return; // the partner comes in without a pin
    // prepares the move for getting up, which is needed after any result of the pin
    ConnectGetUp(eStandUpType::IsStanding, true);
    if (pin == PinKind::None) return;

    const bool isForced = pin == PinKind::Forced;
    // A pin by meter is always aggressive. A forced one is aggressive only if the opponent's
    // lastChanceNum isn't 0: with 0 it looks for a calm pin, with 1 for an aggressive one.
    const bool isAggressive = !isForced || fighter.opControlsScript->pins.lastChanceNum != 0;
    const Ptr<MoveInfo> move = PinMove(GetMoveLookUp(), type, isAggressive);
    // Returns with the get-up still waiting, so the fighter stands up even though no pin begins.
    if (!move) return Log::Error("Pin Move Not Found for: " + EnumText(type));
    if (isForced) fighter.special.m_isForcePin = true;
    // Takes back the scaling that ConnectGetUp has just requested for the fighter, and turns it
    // off for the opponent too.
    fighter.m_shouldScaleAtMoveStart = fighter.opControlsScript->m_shouldScaleAtMoveStart = false;
    // Without this, the waiting routine would chain the get-up one step later, on top of the pin.
    StopGetUp();
    CreateDynamicChainMove(move, 1);
    const auto event = isForced ? QTEInfo::EventType::PIN_FORCE_END : QTEInfo::EventType::PIN;
    QuickTimeEvents::OnQTEInit(QTEInfo(fighter, fighter.playerNum == 2, event, *card));
    // Asks again with a type that has no rule of its own. If an opponent isn't beaten and
    // CanBePinned is false, Surprise gives ByMeter but MAX gives None, so the notice appears just
    // when surprise alone made the pin possible.
    if (PinFor(fighter, ePinType::MAX) == PinKind::None) NoticeEvents::Show(fighter.playerNum, "k_SURPRISE_PIN");
    KRN::DelaySynchronizedAction({&PlayCountDown}, beforeCountSeconds);
}

void MoveSetScript::PinDownQTE_Start()
{
    const Ptr<Card> card = controlsScript->GetCurrentCard();
    if (card && card->m_isForceQte) return;
    // Once the match can end, the flow must not be turned on again for either fighter.
    if (controlsScript->special.m_canGameEnd) return Log::Error("DECISION TAKEN... GET OUT");
    controlsScript->SetFlow_ON();
    controlsScript->opControlsScript->SetFlow_ON();
}

void MoveSetScript::CheckGameEnd()
{
    // Ends the match only if the decision has been made. OnForceGameEnd itself doesn't ask, so
    // other callers must be sure.
    if (controlsScript->special.m_canGameEnd) OnForceGameEnd();
}

void MoveSetScript::OnForceGameEnd() { controlsScript->EndFightWithVictory(false); }

// --- Standing up

void MoveSetScript::ConnectGetUp(eStandUpType type, bool shouldOppOverride)
{
    const Ptr<MoveInfo> definition = GetMoveLookUp().GetStandupMove(type);
    // Returns before any change, so a get-up that is already waiting goes on.
    if (!definition) return;
    ControlsScript& fighter = *controlsScript;
    fighter.m_shouldScaleAtMoveStart = true;
    // Covers both fighters' moves; either may be null if nothing is running.
    for (Ptr<MoveInfo> running : {fighter.currentMove, fighter.opControlsScript->currentMove})
        if (running) running->m_isResetPositionOnEnd = false;

    const Ptr<GetUp> routine = KRN::Objects().Make<GetUp>();
    routine->moveSet = this;
    routine->move = definition;
    // The definition is shared, so opponentOverride is cleared on a copy. Clearing it in place
    // would change each later use of the move.
    if (!shouldOppOverride) {
        routine->move = InstantiateMove(definition);
        routine->move->opponentOverride.clear();
    }
    // Keeps one get-up waiting at most: a second call replaces the first, which would otherwise
    // chain its move as well.
    StopGetUp();
    m_getUp = Det::StartCoroutine(this, routine, getUpKey);
}

void MoveSetScript::StopGetUp()
{
    // Also runs when nothing is waiting, as on the first ConnectGetUp.
    Det::StopCoroutine(this, getUpKey);
    m_getUp.Stop();
}
