// Moves that an ability makes a fighter do, whatever he wants.
#include "core/audio/AudioManager.h"
#include "determinism/run/DeterminismMode.h"
#include "determinism/services/Det.h"
#include "engine/base/Fields.h"
#include "engine/scene/StepRoutine.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "fight/hands/Hands.h"
#include "fight/hands/IComputerOpponent.h"
#include "fight/hands/Presses.h"

namespace {

constexpr float runInSeconds = 0.2f; // before a special
constexpr float busySeconds = 0.96f; // until he is his own master again

eButton ButtonFor(eMoveType type)
{
    switch (type) {
    case eMoveType::CHARGE:
        return eButton::CHARGE;
    case eMoveType::SPECIAL_MOVE:
        return eButton::MOVE_3;
    case eMoveType::SIGNATURE:
        return eButton::MOVE_2;
    case eMoveType::SUPER:
        return eButton::MOVE_1;
    default:
        return eButton::MAX;
    }
}

bool Stands(const ControlsScript& fighter) { return fighter.currentState == PossibleStates::Stand; }

void Calm(ControlsScript& fighter)
{
    fighter.isCinematic = fighter.isInSpecialMoveFlow = false;
    fighter.KillCurrentMove(false);
    fighter.SetCurrentCard(nullptr);
}

void GiveBack()
{
    if (IComputerOpponent* computer = IComputerOpponent::Of(2)) computer->EnableDisableAIDecision(true);
    Hands::EnablePersons();
}

/// By whoever stands in the ring for his side, though partners may have changed places meanwhile.
struct ForcedMove : StepRoutine
{
    int player = 0;
    eButton button = eButton::MAX;

    ControlsScript& Fighter() const { return *KRN::GetControlsScript(player); }

    Wait Step() override
    {
        ROUTINE_BEGIN;
        if (button != eButton::CHARGE) {
            Presses::Play(player, eButton::DASH_FORWARD_FAR);
            ROUTINE_WAIT(Seconds(runInSeconds));
        }
        ROUTINE_WAIT_UNTIL(Stands(Fighter()) && Stands(*Fighter().opControlsScript));
        if (!KRN::config->lockMovements) {
            Calm(Fighter());
            Calm(*Fighter().opControlsScript);
            ControlsScript::ForgetInputs();
            Presses::Play(player, button, false);
            ROUTINE_WAIT(Seconds(busySeconds));
            GiveBack();
        } // else the round is over, and the next one gives everybody his hands back
        ROUTINE_END;
    }
    void Describe(Fields& f) override
    {
        StepRoutine::Describe(f);
        MEMBERS(f, player, button);
    }
};

}

bool Hands::CanPerformMoveAttack(eMoveType moveType)
{
    ControlsScript& fighter = Fighter();
    const eButton button = ButtonFor(moveType);
    if (button == eButton::MAX) return true;
    if (fighter.DistancePercent() > DISTANCE_SWIPE_FAR) {
        if (button == eButton::CHARGE && !DeterminismMode::IsResimulating())
            AudioManager::Instance().PlayAudio(eAudioSource::UI, "Ability_Charge_Attack");
        Presses::Play(fighter.playerNum, eButton::DASH_FORWARD_FAR);
        return false;
    }
    DeterminismMode::NoteLockstepEvent(button == eButton::CHARGE ? "forcedCharge" : "forcedSpecial");
    const Ptr<ForcedMove> move = KRN::Objects().Make<ForcedMove>();
    move->player = m_player;
    move->button = button;
    Det::StartCoroutine(KRN::MyLevelManager, move, "ForcedMove");
    return true;
}
