// What players, the computer and quick-time events decide between the fight's steps: which card to play, whether a pin
// holds. It waits, and the next step begins with it. So whatever follows, down to the random numbers, belongs to that
// step, and a recording that notes the decision brings about the same.
#pragma once

#include "determinism/proof/InputRecording.h"

#include <optional>
#include <span>

enum class eButton : int;

namespace Decisions {

enum class Kind : int
{
    Button,         // A: eButton
    QuickTimeEvent, // A: its kind, B: its result, C: what it has counted
    Computer,       // A: Hands::Act
    Wish            // of a person, A: Hands::Wish, B and C: more of it
};

/// Takes the place of what is decided here: a match between two devices hears it, and begins each step with what both
/// players have decided.
class Exchange
{
public:
    virtual ~Exchange() = default;
    virtual void Send(const Decision& decision) = 0;
    virtual void CarryOut() = 0;
};

/// Of one fight.
struct Log
{
    std::vector<Decision> waiting; // in place of the frame, how many steps more
    int localDelay = 0;            // steps that those of this device's player wait, as if they came from afar
    std::vector<Decision> made;    // by fixed frame, for steps that run again
    std::vector<Decision> ofThisStep;
    std::optional<std::vector<Decision>> replayed; // by frames since the round began
    Exchange* exchange = nullptr;
};

/// Nothing while a recording is played.
void Make(int player, Kind kind, int a = 0, int b = 0, int c = 0);
/// The card on it, or any of its cards, is asked for and played as soon as the fighter can.
void Press(int player, eButton button);

/// At the beginning of a step.
void CarryOut();
/// The decisions that the running step began with.
std::span<const Decision> OfThisStep();

/// In place of what anybody decides; their frames count from the round's beginning.
void Replay(std::vector<Decision> decisions);
void EndReplay();

/// Null: each step begins again with what was decided here.
void Join(Exchange* exchange);

}
