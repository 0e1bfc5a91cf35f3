#include "fight/engine/KRN.h"

#include "determinism/services/DeterminismMode.h"
#include "engine/base/Fields.h"
#include "engine/scene/Time.h"
#include "fight/engine/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/input/KRNController.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveSetScript.h"

#include <cmath>

namespace {

void StepFighter(const Ref<ControlsScript>& fighter)
{
    if (!fighter) return;
    if (fighter->myMoveSetScript && fighter->myMoveSetScript->animatorControl)
        fighter->myMoveSetScript->animatorControl->DoFixedUpdate();
    fighter->DoFixedUpdate();
}

/// The newest first; what an action delays in turn is counted from the next run on.
void RunDelayed(std::vector<DelayedAction>& queue)
{
    for (size_t i = queue.size(); i-- > 0;) {
        if (--queue[i].steps >= 1) continue;
        const Action action = queue[i].action; // it may delay others, which moves the queue
        action();
        if (i < queue.size()) queue.erase(queue.begin() + static_cast<ptrdiff_t>(i));
    }
}

int StepsFor(float seconds)
{
    return Time::FixedDelta() > 0.0f ? static_cast<int>(std::floor(seconds * KRN::config->fps)) : 1;
}

}

void DelayedAction::Describe(Fields& f) { MEMBERS(f, action, steps); }

Event<int>& KRN::OnRoundBegins = *new Event<int>;
Event<const KRNCharacterInfo*, const KRNCharacterInfo*>& KRN::OnGameEnds =
    *new Event<const KRNCharacterInfo*, const KRNCharacterInfo*>;

KRNController* KRN::GetController(int player)
{
    return player == 1 ? p1Controller.Get() : player == 2 ? p2Controller.Get() : nullptr;
}

const KRNCharacterInfo* KRN::GetPlayer1() { return config ? config->player1Character.get() : nullptr; }
const KRNCharacterInfo* KRN::GetPlayer2() { return config ? config->player2Character.get() : nullptr; }

void KRN::SetCPU(int player, bool isCpu)
{
    if (KRNController* controller = GetController(player)) controller->isCPU = isCpu;
}

bool KRN::GetCPU(int player)
{
    const KRNController* controller = GetController(player);
    return controller && controller->isCPU;
}

bool KRN::isPaused() { return Time::Scale() == 0.0f; }

void KRN::DelaySynchronizedAction(const Action& action, float seconds)
{
    delayedSynchronizedActions.push_back({action, StepsFor(seconds)});
}

void KRN::DelayLocalAction(const Action& action, float seconds)
{
    delayedLocalActions.push_back({action, StepsFor(seconds)});
}

void KRN::FireGameEnds(const KRNCharacterInfo* winner, const KRNCharacterInfo* loser)
{
    gameRunning = false;
    newRoundCasted = false;
    OnGameEnds(winner, loser);
    OnGameEnds.Clear();
}

void KRN::DeterminismRunFixedStep()
{
    const Ref<KRNController> first = p1Controller, second = p2Controller;
    if (!first || !second || !first->IsReady() || !second->IsReady()) return;
    if (DeterminismMode::HoldsFixedStep()) return;

    DeterminismMode::OnFixedStepBegin();
    StepFighter(p1ControlsScript);
    StepFighter(p2ControlsScript);
    RunDelayed(delayedLocalActions);
    RunDelayed(delayedSynchronizedActions);
    first->DoFixedUpdate();
    second->DoFixedUpdate();
    DeterminismMode::OnFixedStepEnd();
}

void KRN::OnFrame()
{
    const Ref<KRNController> first = p1Controller, second = p2Controller;
    if (!first || !second || !first->IsReady() || !second->IsReady()) return;
    first->DoUpdate();
    second->DoUpdate();
    if (!isPaused()) return;

    RunDelayed(delayedLocalActions);
    first->DoFixedUpdate();
    second->DoFixedUpdate();
}

void KRN::DescribeStatics(Fields& f)
{
    MEMBERS(f, timer, intTimer, pauseTimer, newRoundCasted, delayedLocalActions, delayedSynchronizedActions, freeCamera,
            freezePhysics);
}
