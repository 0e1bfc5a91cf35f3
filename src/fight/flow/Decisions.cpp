#include "fight/flow/Decisions.h"

#include "determinism/services/DeterminismMode.h"
#include "fight/ai/TindraRandomAI.h"
#include "fight/cards/Card.h"
#include "fight/combat/EnergySystem.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/MoveRelation.h"
#include "fight/flow/Reversals.h"
#include "fight/input/KRNController.h"
#include "fight/input/PanelGameInput.h"
#include "fight/moves/MoveMapBase.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

namespace {

Decisions::Log& TheLog() { return KRN::fight.decisions; }

std::vector<Decision> At(const std::vector<Decision>& all, int frame)
{
    std::vector<Decision> found;
    std::ranges::copy_if(all, std::back_inserter(found), [&](const Decision& each) { return each.Frame == frame; });
    return found;
}

/// What was decided since the last step now belongs to this one. Before the fight is live, nothing counts.
void TakeWaiting(Decisions::Log& log)
{
    if (!DeterminismMode::IsActive) log.made.clear(); // no step will run again
    if (!DeterminismMode::FightIsLive()) log.waiting.clear();
    for (Decision& decision : log.waiting) {
        decision.Frame = DeterminismMode::FixedFrame;
        log.made.push_back(decision);
    }
    log.waiting.clear();
}

std::vector<Decision> OfRunningStep(Decisions::Log& log)
{
    const int frame = DeterminismMode::FixedFrame, began = DeterminismMode::RoundBeganAt;
    if (log.replayed) return began < 0 ? std::vector<Decision>() : At(*log.replayed, frame - began);
    if (!DeterminismMode::IsResimulating()) TakeWaiting(log);
    return At(log.made, frame);
}

/// A special goes its way, whatever its fighter presses.
bool IsBusy(const ControlsScript& fighter)
{
    return fighter.isInSpecialMode() || fighter.isInSpecialMoveFlow || KRN::IsInCinematicMode();
}

bool CanPay(const ControlsScript& fighter, const Ptr<Card>& card)
{
    const EnergySystem* energy = fighter.MyEnergySystem();
    return !card || !card->isSpecial() || !energy || energy->m_energy >= card->m_cost;
}

/// What a charge that hits leads to: the special of the deck that is made for it, or any.
Ptr<Card> ChargeCard(const ControlsScript& fighter, MoveMapBase& map)
{
    Ptr<Card>& card = map.m_chargeSuccessCard;
    if (!card) card = map.GetExclusiveChargeCard();
    if (!card) card = map.GetAnySpecial();
    if (card) card->m_chargeType = MoveRelation::GetChargeTypeForLoop(*card, fighter.m_CharacterDetailsRef->m_IsMale);
    return card;
}

void PressInStep(int player, eButton button)
{
    ControlsScript* fighter = KRN::GetControlsScript(player);
    KRNController* controller = KRN::GetController(player);
    const Ptr<MoveMapBase> map = fighter ? fighter->GetMyMoveMap() : nullptr;
    if (!map || !controller || Reversals::Answer(*fighter, button)) return;
    if (IsBusy(*fighter)) return;
    const Ptr<Card> charge = button == eButton::CHARGE ? ChargeCard(*fighter, *map) : nullptr;
    if (!CanPay(*fighter, charge ? charge : map->GetCard(button))) return;
    const std::string name = map->GetButtonKey(button, true, charge, player);
    for (const Ptr<InputReferences>& reference : controller->GetInputReferences())
        if (reference->inputButtonName == name) return controller->Press(reference);
}

void CarryOut(const Decision& decision)
{
    switch (static_cast<Decisions::Kind>(decision.Kind)) {
    case Decisions::Kind::Button:
        return PressInStep(decision.Player, static_cast<eButton>(decision.A));
    case Decisions::Kind::QuickTimeEvent:
        return PanelGameInput::ApplyQTEResult(static_cast<QTEInfo::EventType>(decision.A),
                                              static_cast<PanelGameQTE::EventResult>(decision.B), decision.C);
    case Decisions::Kind::Computer:
        if (TindraRandomAI* ai = TindraRandomAI::Of(decision.Player))
            ai->CarryOut(static_cast<TindraRandomAI::Act>(decision.A));
    }
}

}

void Decisions::Make(int player, Kind kind, int a, int b, int c)
{
    if (!TheLog().replayed) TheLog().waiting.push_back({0, player, static_cast<int>(kind), a, b, c});
}

void Decisions::Press(int player, eButton button) { Make(player, Kind::Button, static_cast<int>(button)); }

void Decisions::CarryOut()
{
    Log& log = TheLog();
    log.ofThisStep = OfRunningStep(log);
    for (const Decision& decision : log.ofThisStep) ::CarryOut(decision);
}

std::span<const Decision> Decisions::OfThisStep() { return TheLog().ofThisStep; }

void Decisions::Replay(std::vector<Decision> decisions)
{
    TheLog().waiting.clear();
    TheLog().replayed = std::move(decisions);
}

void Decisions::EndReplay() { TheLog().replayed.reset(); }
