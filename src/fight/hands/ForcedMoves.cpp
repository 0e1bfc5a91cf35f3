// Attacks that an ability forces a fighter to begin.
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

constexpr float runUpSeconds = 1.0f;
constexpr int mostRunUps = 8;
constexpr float runInSeconds = 0.2f; // seconds of running before a special
constexpr float busySeconds = 0.96f; // seconds until the fighter can act freely again

bool Stands(const ControlsScript& fighter) { return fighter.currentState == PossibleStates::Stand; }

void StopFighter(ControlsScript& fighter)
{
    fighter.isCinematic = fighter.special.isInSpecialMoveFlow = false;
    fighter.KillCurrentMove(false);
    fighter.SetCurrentCard(nullptr);
}

/// An attack that an ability forces on a side after a while. The fighter who is in the ring by then makes it, since
/// partners may have changed places.
struct ForcedMove : StepRoutine
{
    int player = 0;
    eButton button = eButton::MAX;
    int runUps = 0;

    ControlsScript& Fighter() const { return *KRN::GetControlsScript(player); }

    bool IsFar() const { return Fighter().DistancePercent() > Hands::DISTANCE_SWIPE_FAR; }

    void PressForcedButton() const
    {
        if (button == eButton::CHARGE && !DeterminismMode::IsResimulating())
            AudioManager::Instance().PlayAudio(eAudioSource::UI, "Ability_Charge_Attack");
        Presses::Play(player, eButton::DASH_FORWARD_FAR);
    }

    Wait Step() override
    {
        ROUTINE_BEGIN;
        for (; IsFar() && runUps < mostRunUps && !KRN::config->lockMovements; ++runUps) {
            PressForcedButton();
            ROUTINE_WAIT(Seconds(runUpSeconds));
        }
        DeterminismMode::NoteLockstepEvent(button == eButton::CHARGE ? "forcedCharge" : "forcedSpecial");
        if (button != eButton::CHARGE) {
            Presses::Play(player, eButton::DASH_FORWARD_FAR);
            ROUTINE_WAIT(Seconds(runInSeconds));
        }
        ROUTINE_WAIT_UNTIL(Stands(Fighter()) && Stands(*Fighter().opControlsScript));
        if (!KRN::config->lockMovements) { // no forced move once the round is over, since movements are locked then
            StopFighter(Fighter());
            StopFighter(*Fighter().opControlsScript);
            ControlsScript::ForgetInputs();
            Presses::Play(player, button, false);
            ROUTINE_WAIT(Seconds(busySeconds));
        }
        ROUTINE_END;
    }
    void Describe(Fields& f) override
    {
        StepRoutine::Describe(f);
        MEMBERS(f, player, button, runUps);
    }
};

}

bool Hands::MustAttack() const { return m_forcedMove && m_forcedMove->IsGoingOn(); }

void Hands::ForceAttack(eButton attack)
{
    if (IComputerOpponent* computer = IComputerOpponent::Of(m_player)) computer->ResetInputs();
    const Ptr<ForcedMove> forced = KRN::Objects().Make<ForcedMove>();
    forced->player = m_player;
    forced->button = attack;
    m_forcedMove = forced;
    Det::StartCoroutine(KRN::MyLevelManager, forced, "ForcedMove");
}
