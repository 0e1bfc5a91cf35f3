// Drills without objectives have rules of their own: which actions count, and how many of them win.
#include "engine/base/Contains.h"
#include "fight/controller/ControlsScript.h"
#include "fight/drills/ObjectiveEvaluator.h"
#include "fight/engine/KRN.h"
#include "fight/moves/MoveInfo.h"

#include <algorithm>

// Ids of the drills that don't simply count all moves: `differentMoves` counts each move only once, and those in
// `notByMoves` count other things, such as hits in a row.
static constexpr std::string_view differentMoves = "basic_controls", combo = "combo_10_hit";
static constexpr std::string_view notByMoves[] = {"specials_signatures", combo, "grapple_counter"};

// Compares just one of the two counters with its target, chosen by the success condition. It can
// be called after every event, because Pass ignores repeated calls.
void ObjectiveEvaluator::CheckRules()
{
    const ConstraintSet& rules = _activeScenario->constraints;
    const bool isStreak = _activeScenario->successCondition == SuccessCondition::Streak;
    if (isStreak ? _currentStreak >= rules.targetStreak : _currentCount >= rules.targetCount) Pass(false);
}

void ObjectiveEvaluator::JudgeMove(const MoveInfo& move)
{
    const ConstraintSet& rules = _activeScenario->constraints;
    const auto isIt = [&move](const std::string& name) { return Text::ToLower(name) == Text::ToLower(move.moveName); };
    // Names are compared without regard to case. With an empty list no move is allowed, since
    // none_of is true for an empty range.
    if (rules.requireSpecificMove && std::ranges::none_of(rules.allowedMoveNames, isIt))
        return Fail(FailReason::WrongMoveType);
    if (_activeScenario->id == differentMoves) {
        // A name that is already in the set ends the judgement here: for the moves A, A, B the
        // set's size goes 1, 1, 2.
        if (!_uniqueMovesExecuted.insert(move.moveName).second) return;
        SetCount(static_cast<int>(_uniqueMovesExecuted.size()));
    } else if (!Contains(notByMoves, _activeScenario->id)) {
        SetCount(_currentCount + 1);
        ++_currentStreak;
    }
    CheckRules();
}

void ObjectiveEvaluator::JudgeHit()
{
    const ConstraintSet& rules = _activeScenario->constraints;
    if (_activeScenario->id == combo) {
        // The count is copied from the fighter instead of being raised by one, so it follows the
        // combo as the fight itself reckons it.
        SetCount(static_cast<int>(KRN::p1ControlsScript->streak.comboCount));
        _currentStreak = std::max(_currentStreak, _currentCount);
        if (_currentCount < rules.targetCount) return;
    } else if (rules.requireSpecificMove) {
        // Hits add nothing if a specific move is required, since JudgeMove has already judged that
        // move when it started.
        return;
    } else if (_activeScenario->successCondition == SuccessCondition::Streak) {
        ++_currentStreak;
    } else {
        SetCount(_currentCount + 1);
    }
    CheckRules();
}

void ObjectiveEvaluator::JudgeReversal()
{
    // Raises both counters, so that a reversal helps whichever of them CheckRules looks at.
    SetCount(_currentCount + 1);
    ++_currentStreak;
    CheckRules();
}

void ObjectiveEvaluator::CheckCombo()
{
    if (_activeScenario->id != combo) return;
    // The combo has dropped once the live number falls below the count already reached, for
    // example from 4 to 0. Before the first hit both are 0, so nothing fails.
    if (_objectivePassed || static_cast<int>(KRN::p1ControlsScript->streak.comboCount) >= _currentCount) return;
    _currentStreak = 0;
    Fail(FailReason::ComboDropped);
}
