// Which move an input starts, and which one follows a move without input.
#include "determinism/services/Det.h"
#include "engine/base/Contains.h"
#include "fight/cards/Card.h"
#include "fight/combat/FrameLink.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"

#include <algorithm>

namespace {

using Buttons = MoveSetScript::Buttons;
using Moves = MoveSetScript::Moves;

bool Names(const Moves& moves, const std::string& moveName)
{
    return std::any_of(moves.begin(), moves.end(),
                       [&](Ptr<MoveInfo> move) { return move && move->moveName == moveName; });
}

template <class Matches> bool IsLinked(const MoveInfo& from, const MoveInfo& to, Matches matches)
{
    return std::any_of(from.frameLinks.begin(), from.frameLinks.end(),
                       [&](Ptr<FrameLink> link) { return matches(*link) && Names(link->linkableMoves, to.moveName); });
}

/// Whether the link is open at that frame. A link that accepts early presses counts as open a little earlier.
bool IsOpenFor(const FrameLink& link, int frame)
{
    const int early = link.allowBuffer ? KRN::config->executionBufferTime : 0;
    return link.activeFramesBegins - early <= frame && frame <= link.activeFramesEnds;
}

bool MayFollow(const MoveInfo& current, const MoveInfo& next)
{
    if (IsLinked(current, next, [&](const FrameLink& link) { return IsOpenFor(link, current.currentFrame); }))
        return true;
    const bool isStrict =
        current.m_isOverrideExecutionBuffer && current.m_executionBufferType == ExecutionBufferType::OnlyMoveLinks;
    return KRN::config->executionBufferType == ExecutionBufferType::AnyMove && !isStrict;
}

bool FollowsItsPrevious(const MoveInfo& move, const Ptr<MoveInfo>& current)
{
    return move.previousMoves.empty() || (current && Names(move.previousMoves, current->moveName));
}

bool MeetsConditions(const MoveInfo& move, const ControlsScript& fighter)
{
    const ControlsScript& opponent = *fighter.opControlsScript;
    return MoveSetScript::ValidateMoveStances(move.selfConditions, fighter) &&
           MoveSetScript::ValidateMoveStances(move.opponentConditions, opponent) &&
           MoveSetScript::ValidadeBasicMove(move.selfConditions, fighter) &&
           MoveSetScript::ValidadeBasicMove(move.opponentConditions, opponent);
}

bool IsJumping(const ControlsScript& fighter)
{
    return fighter.currentState == PossibleStates::StraightJump ||
           fighter.currentState == PossibleStates::ForwardJump || fighter.currentState == PossibleStates::BackJump;
}

// --- Sequences

bool WasCharged(const MoveInfo& move, const std::vector<ButtonSequenceRecord>& presses)
{
    return std::any_of(presses.begin(), presses.end(), [&](const ButtonSequenceRecord& press) {
        return press.buttonPress == move.buttonSequence.front() && press.chargeTime >= move.chargeTiming;
    });
}

/// The buttons whose presses can start the move. A button that was held counts only if the move may start when its
/// first button is released.
Buttons PressedFor(const MoveInfo& move, const std::vector<ButtonSequenceRecord>& presses)
{
    Buttons pressed;
    for (const ButtonSequenceRecord& press : presses)
        if (press.chargeTime == 0.0f || (move.allowNegativeEdge && press.buttonPress == move.buttonSequence.front()))
            pressed.push_back(press.buttonPress);
    return pressed;
}

/// Whether the presses contain the sequence in its order. Other buttons may be between them, and one press may count
/// for several equal buttons in a row.
bool ContainsInOrder(Buttons::const_iterator from, Buttons::const_iterator to, const Buttons& sequence)
{
    return std::all_of(sequence.begin(), sequence.end(), [&](ButtonPress button) {
        from = std::find(from, to, button);
        return from != to;
    });
}

bool EndsWithSequence(const MoveInfo& move, const std::vector<ButtonSequenceRecord>& presses)
{
    const Buttons& sequence = move.buttonSequence;
    if (sequence.empty() || (move.chargeMove && !WasCharged(move, presses))) return false;
    const Buttons pressed = PressedFor(move, presses);
    if (pressed.size() < sequence.size()) return false;
    const auto start = static_cast<int>(pressed.size() - sequence.size());
    if (!move.allowInputLeniency) return std::equal(sequence.begin(), sequence.end(), pressed.begin() + start);
    return ContainsInOrder(pressed.begin() + std::max(0, start - move.leniencyBuffer), pressed.end(), sequence);
}

// --- Following moves

/// Whether the fighter's special has been decided with this outcome.
bool IsDecided(const ControlsScript& fighter, eReversalResult outcome)
{
    const bool isWonSubmission = outcome == eReversalResult::INIT_1 &&
                                 fighter.special.m_reversalResult == eReversalResult::SUCCESS &&
                                 fighter.GetCurrentCard() && fighter.GetCurrentCard()->m_isSubmission;
    return isWonSubmission || outcome == fighter.special.m_reversalResult ||
           (fighter.special.m_qteResult != eReversalResult::NONE && outcome == fighter.special.m_qteResult);
}

bool LeavesLoop(ControlsScript& fighter, const FrameLink& link)
{
    if (fighter.currentMove->m_chargeType != eChargeType::NONE) return !fighter.m_ChargeStarted;
    if (!fighter.special.m_forceMode) return false;
    if (!IsDecided(fighter, link.m_isSuccessCase)) return link.m_isSuccessCase == eReversalResult::LOOP;
    fighter.currentMove->cancelable = true;
    fighter.SetFlow_OFF();
    fighter.opControlsScript->SetFlow_OFF();
    return true;
}

}

Ptr<MoveInfo> MoveSetScript::GetMove(Buttons buttonPress, float charge, Ptr<MoveInfo> currentMove, bool inputUp,
                                     bool forceExecution)
{
    if (buttonPress.empty()) return nullptr;
    std::sort(buttonPress.begin(), buttonPress.end());
    auto find = [&](bool fromSequence, bool isForced) -> Ptr<MoveInfo> {
        for (Ptr<MoveInfo> move : attackMoves)
            if (Ptr<MoveInfo> found =
                    TestMoveExecution(move, currentMove, buttonPress, inputUp, fromSequence, isForced))
                return found;
        return nullptr;
    };
    const float now = Det::Clock().Time(), patience = controlsScript->myInfo->executionTiming;
    if (now - lastTimePress > patience)
        ClearLastButtonSequence();
    else if (Ptr<MoveInfo> move = find(true, false))
        return move;
    if (!forceExecution) {
        lastTimePress = now;
        if (!inputUp || charge > patience) lastButtonPresses.push_back({buttonPress.front(), charge});
    }
    return find(false, forceExecution);
}

Ptr<MoveInfo> MoveSetScript::TestMoveExecution(Ptr<MoveInfo> move, Ptr<MoveInfo> currentMove,
                                               const Buttons& buttonPress, bool inputUp, bool fromSequence,
                                               bool forceExecution)
{
    const ControlsScript& fighter = *controlsScript;
    const Buttons& wanted = move->buttonExecution;
    if (!std::is_permutation(wanted.begin(), wanted.end(), buttonPress.begin(), buttonPress.end())) return nullptr;
    if (!(inputUp ? move->onReleaseExecution : move->onPressExecution)) return nullptr;
    if (!hasEnoughGauge(move->gaugeUsage) || !FollowsItsPrevious(*move, currentMove)) return nullptr;
    if (fighter.isAirRecovering && fighter.airRecoveryType == AirRecoveryType::CantMove) return nullptr;
    auto ignoresConditions = [](const FrameLink& link) { return link.cancelable && link.ignorePlayerConditions; };
    if (!(currentMove && IsLinked(*currentMove, *move, ignoresConditions)) && !MeetsConditions(*move, fighter))
        return nullptr;
    if (fromSequence ? !EndsWithSequence(*move, lastButtonPresses) : !move->buttonSequence.empty()) return nullptr;

    if (fighter.storedMove && fighter.storedMove->moveName == move->moveName) return fighter.storedMove;
    if (currentMove && !forceExecution && !MayFollow(*currentMove, *move)) return nullptr;
    const Ptr<MoveInfo> copy = InstantiateMove(move);
    KRN::FireMove(copy, fighter.myInfo.get());
    return IsJumping(fighter) && totalAirMoves >= fighter.myInfo->possibleAirMoves ? nullptr : copy;
}

Ptr<MoveInfo> MoveSetScript::GetNextMove(Ptr<MoveInfo> currentMove)
{
    const bool isLoop = currentMove->m_reversalType == eReversalResult::LOOP;
    for (Ptr<FrameLink> link : currentMove->frameLinks) {
        if (!link->cancelable && !link->counterCancelable) continue;
        for (Ptr<MoveInfo> move : link->linkableMoves) {
            if (!move || !(move->buttonExecution.empty() || link->ignoreInputs)) continue;
            if (isLoop && !LeavesLoop(*controlsScript, *link)) continue;
            return InstantiateMove(move);
        }
    }
    return nullptr;
}

void MoveSetScript::ClearLastButtonSequence()
{
    lastButtonPresses.clear();
    lastTimePress = 0.0f;
}

// --- Conditions

bool MoveSetScript::ValidateMoveStances(const PlayerConditions& conditions, const ControlsScript& fighter)
{
    auto isWithin = [](float part, int begins, int ends) {
        return part >= static_cast<float>(begins) / 100.0f && part <= static_cast<float>(ends) / 100.0f;
    };
    auto allowsSubState = [&](const PossibleMoveStates& allowed) {
        switch (fighter.currentSubState) {
        case SubStates::Resting:
            return allowed.standBy;
        case SubStates::MovingForward:
            return allowed.movingForward;
        case SubStates::MovingBack:
            return allowed.movingBack;
        default:
            return true;
        }
    };
    auto fits = [&](const PossibleMoveStates& allowed) {
        const bool stands = fighter.currentState == PossibleStates::Stand;
        const bool isBlocking = fighter.isBlocking || fighter.currentSubState == SubStates::Blocking;
        const bool isStunned = fighter.currentSubState == SubStates::Stunned;
        return allowed.possibleState == fighter.currentState &&
               isWithin(fighter.normalizedDistance, allowed.proximityRangeBegins, allowed.proximityRangeEnds) &&
               (!IsJumping(fighter) ||
                isWithin(fighter.normalizedJumpArc, allowed.jumpArcBegins, allowed.jumpArcEnds)) &&
               (!stands || allowsSubState(allowed)) && (!isBlocking || allowed.blocking) &&
               (!isStunned || allowed.stunned || allowed.possibleState == PossibleStates::Down);
    };
    const auto& states = conditions.possibleMoveStates;
    return states.empty() || std::any_of(states.begin(), states.end(), fits);
}

bool MoveSetScript::ValidadeBasicMove(const PlayerConditions& conditions, const ControlsScript& fighter)
{
    const auto& allowed = conditions.basicMoveLimitation;
    return allowed.empty() || Contains(allowed, fighter.currentBasicMove);
}

bool MoveSetScript::hasEnoughGauge(int gaugeNeeded) const
{
    return !KRN::config->gameGUI.hasGauge ||
           static_cast<float>(gaugeNeeded) <= controlsScript->myInfo->currentGaugePoints;
}

/// Whether the settings mean this button. `option` is a value of the settings for held or for tapped buttons, which
/// count the buttons from 3, while ButtonPress counts them from 4.
static bool IsConfigured(ButtonPress button, int option)
{
    const int value = static_cast<int>(button), first = static_cast<int>(ButtonPress::Button1);
    return value >= first && value < first + 50 && option == value - 1;
}

bool MoveSetScript::CompareBlockButtons(ButtonPress button)
{
    return IsConfigured(button, static_cast<int>(KRN::config->blockOptions.blockType));
}
bool MoveSetScript::CompareParryButtons(ButtonPress button)
{
    return IsConfigured(button, static_cast<int>(KRN::config->blockOptions.parryType));
}
