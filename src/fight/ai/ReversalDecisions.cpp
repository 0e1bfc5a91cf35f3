// Whether the computer opponent reverses a special.
#include "core/balancing/GameVariables.h"
#include "fight/ai/TindraRandomAI.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/Decisions.h"
#include "fight/flow/Reversals.h"
#include "fight/flow/TutorialManager.h"

namespace {

constexpr float desperateHealth = 0.25f;
constexpr float nearlyFull = 0.95f; // energy counts as nearly full from this part of the full value on

}

void TindraRandomAI::OnOppReversalWindowOpen(float)
{
    if (Self().currentMove && !Self().IsInSpecialMoveStart()) DelayReverseTillEnd();
}

void TindraRandomAI::DelayReverseTillEnd()
{
    if (m_DEBUG_disableAllDecisions || m_DEBUG_disableReactionDecisions || !KRN::GetCPU(GetPlayer())) return;
    const bool isTried = IsAwake() && !TutorialManager::TutorialActive() && WantsReversal();
    ForgetDecisions();
    // decided a moment later, since the time window for reversals opens only after this call
    PlanLater(0.0f, &TindraRandomAI::SetReversal, isTried);
}

/// Whether the computer tries to reverse a special, which is mostly left to chance. It often refrains if its opponent
/// could reverse that in turn. Fighters with little health always try, but not twice in a row: otherwise a fighter who
/// comes into the ring with wounds would be harder to beat than a fresh one.
bool TindraRandomAI::WantsReversal()
{
    if (Self().m_healthManager->FactorHealth() < desperateHealth && !Self().special.hasTurnedLast) return true;
    if (m_isForeseen) return true;
    if (Rank(Opponent(), true) <= Rank(Self(), false) && Chance() < tuning.m_avoidReversalPercent) return false;
    const bool isFull = EnergyOf(Self()) > nearlyFull * GameVariables::Instance().GameplayVariables.m_MaxEnergy;
    return Chance() <= (isFull ? tuning.m_spReversalPercentFullEnergy : tuning.m_spReversalPercentage);
}

void TindraRandomAI::SetReversal(int isTried)
{
    std::vector<eButton> answers = isTried ? Reversals::Offered(Self()) : std::vector<eButton>();
    if (const eButton last = SpecialToWinWith(); last != eButton::MAX)
        std::erase_if(answers, [=](eButton answer) { return answer != last; });
    if (answers.empty())
        DecideTo(Hands::Act::LeaveLoop);
    else
        Decisions::AddPress(GetPlayer(), answers.front());
}
