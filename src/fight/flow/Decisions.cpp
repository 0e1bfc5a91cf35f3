/*
 * Queues what Make receives and applies it when BeginStep opens the next step, before the hands of
 * both sides begin theirs. All state is in the log of KRN::fight. A decision goes to the exchange
 * if there is one, otherwise into `waiting`, or nowhere while a recording plays. Without an
 * exchange, steps draw from the recording or from `made`, where decisions stay under their step's
 * number, so a step that runs again finds the same ones.
 */
#include "fight/flow/Decisions.h"

#include "determinism/run/DeterminismMode.h"
#include "fight/engine/KRN.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/hands/Hands.h"
#include "fight/hands/Presses.h"

#include <algorithm>

namespace {

Decisions::Log& TheLog() { return KRN::fight.decisions; }

std::vector<Decision> At(const std::vector<Decision>& all, int frame)
{
    std::vector<Decision> found;
    std::ranges::copy_if(all, std::back_inserter(found), [&](const Decision& each) { return each.Frame == frame; });
    return found;
}

/// Moves the decisions since the last step into this one. Before the fight is live, they are dropped.
void MoveWaitingIntoStep(Decisions::Log& log)
{
    if (!DeterminismMode::IsActive) log.made.clear(); // no step will run again, so earlier decisions aren't needed
    if (!DeterminismMode::FightIsLive()) log.waiting.clear();
    for (Decision& decision : log.waiting) {
        // With a delay of 2, Frame goes from 2 to 1 and then to 0 in two steps; the third step
        // takes the decision and leaves -1, which marks it for removal below.
        if (decision.Frame-- > 0) continue; // the decision comes from another device and waits some more steps
        log.made.push_back(decision);
        log.made.back().Frame = DeterminismMode::FixedFrame;
    }
    std::erase_if(log.waiting, [](const Decision& decision) { return decision.Frame < 0; });
}

std::vector<Decision> OfRunningStep(Decisions::Log& log)
{
    const int frame = DeterminismMode::FixedFrame, began = DeterminismMode::RoundBeganAt;
    // If the round began at step 300, step 312 replays the decisions with Frame 12; before a round
    // has begun, there are none.
    if (log.replayed) return began < 0 ? std::vector<Decision>() : At(*log.replayed, frame - began);
    // A step that runs again leaves the queue alone, since what waits there belongs to later
    // steps, and reads what `made` holds.
    if (!DeterminismMode::IsResimulating()) MoveWaitingIntoStep(log);
    return At(log.made, frame);
}

void Apply(const Decision& decision)
{
    switch (static_cast<Decisions::Kind>(decision.Kind)) {
    case Decisions::Kind::Button:
        return Presses::ReverseOrPlay(decision.Player, static_cast<eButton>(decision.A));
    case Decisions::Kind::Wish:
        return Hands::Of(decision.Player).ApplyWish(static_cast<Hands::Wish>(decision.A), decision.B, decision.C);
    case Decisions::Kind::QuickTimeEvent:
        return QuickTimeEvents::ApplyQTEResult(static_cast<QTEInfo::EventType>(decision.A),
                                               static_cast<QuickTimeEvents::EventResult>(decision.B), decision.C);
    case Decisions::Kind::PinHeld:
        return QuickTimeEvents::ApplyPinHeld(static_cast<QTEInfo::EventType>(decision.A),
                                             static_cast<QuickTimeEvents::EventResult>(decision.B), decision.C);
    case Decisions::Kind::Computer:
        return Hands::Of(decision.Player).CarryOutAct(static_cast<Hands::Act>(decision.A), decision.B);
    }
}

}

void Decisions::Make(int player, Kind kind, int a, int b, int c)
{
    const int delay = KRN::IsLocal(player) ? TheLog().localDelay : 0;
    const Decision decision{delay, player, static_cast<int>(kind), a, b, c};
    if (TheLog().exchange)
        TheLog().exchange->Send(decision);
    else if (!TheLog().replayed)
        TheLog().waiting.push_back(decision);
}

void Decisions::AddPress(int player, eButton button) { Make(player, Kind::Button, static_cast<int>(button)); }

void Decisions::BeginStep()
{
    Log& log = TheLog();
    if (log.exchange) {
        log.exchange->ApplyDecisions();
    } else {
        log.ofThisStep = OfRunningStep(log);
        for (const Decision& decision : log.ofThisStep) Apply(decision);
    }
    for (int player : {1, 2}) Hands::Of(player).BeginStep();
}

std::span<const Decision> Decisions::OfThisStep() { return TheLog().ofThisStep; }

void Decisions::Replay(std::vector<Decision> decisions)
{
    // Steps don't empty `waiting` during a replay, so a leftover decision would be applied after
    // EndReplay.
    TheLog().waiting.clear();
    TheLog().replayed = std::move(decisions);
}

void Decisions::EndReplay() { TheLog().replayed.reset(); }

void Decisions::SetExchange(Exchange* exchange) { TheLog().exchange = exchange; }
