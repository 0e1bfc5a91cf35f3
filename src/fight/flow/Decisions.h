// Decisions of players, the computer and quick-time events between the fight's steps: which card to play, whether a pin
// holds. They wait until the next step begins. So all consequences, down to the random numbers, belong to that step,
// and a recording of the decisions reproduces the fight.
#pragma once

#include "determinism/proof/InputRecording.h"

#include <optional>
#include <span>

enum class eButton : int;

namespace Decisions {

/// What was decided, and the meaning of the decision's numbers A, B and C.
enum class Kind : int
{
    Button, // a button is pressed. A: eButton
    // a quick-time event, such as a pin's meter, has a result. A: the event's kind, B: its result, C: the count reached
    QuickTimeEvent,
    Computer, // the computer opponent acts. A: what it does, as a Hands::Act, B: the action's argument
    Wish,     // a person acts. A: what the person does, as a Hands::Wish, B and C: the action's arguments
    // the last count of a pin has been called, so the pin can't fail any more. A, B and C are those of the
    // QuickTimeEvent that follows when the meter has run out
    PinHeld
};

/// Takes the decisions that are made on this device, and says with which ones each step begins. In a match between two
/// devices, these are the decisions of both players. Without an Exchange, each step begins with this device's own.
class Exchange
{
public:
    virtual ~Exchange() = default;
    virtual void Send(const Decision& decision) = 0;
    virtual void ApplyDecisions() = 0;
};

/// The decisions of one fight.
struct Log
{
    std::vector<Decision> waiting; // decisions that wait; `Frame` is the number of steps that they still wait
    // steps by which decisions of this device's player are delayed, as if they came from another device
    int localDelay = 0;
    std::vector<Decision> made; // decisions of earlier steps, by the number of the run's step, for steps that run again
    std::vector<Decision> ofThisStep;
    // decisions of a recording, by the number of steps since the round began
    std::optional<std::vector<Decision>> replayed;
    Exchange* exchange = nullptr;
};

/// Stores a decision for the next step. Has no effect while a recording is played.
void Make(int player, Kind kind, int a = 0, int b = 0, int c = 0);
/// Stores for the next step that the computer presses the button.
void AddPress(int player, eButton button);

/// Applies the decisions of the step that begins; then both sides' hands carry out the presses that wait.
void BeginStep();
/// The decisions with which the running step began.
std::span<const Decision> OfThisStep();

/// Replays these decisions instead of new ones. `Frame` counts steps from the beginning of the round.
void Replay(std::vector<Decision> decisions);
void EndReplay();

/// Lets `exchange` handle the decisions. Null: each step uses those of this device.
void SetExchange(Exchange* exchange);
}
