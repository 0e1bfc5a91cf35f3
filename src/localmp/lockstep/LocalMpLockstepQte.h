// Pins, holds and damage bars of a lockstep match. The attacker's device decides them; its verdict is sent with the
// attacker's presses, and both devices apply it in the same step.
#pragma once

#include "fight/flow/QuickTimeEvents.h"

#include <cstdint>
#include <optional>
#include <string>

struct Decision;
struct LocalMpLockstepEvent;

class LocalMpLockstepQte
{
public:
    // The constants below are the kinds of events that the two devices exchange.
    static constexpr uint8_t EventPinVerdict = 1;
    static constexpr uint8_t EventQteBreak = 2; // ends a quick-time event that can't be played in a lockstep match
    static constexpr uint8_t EventTapHit = 4;
    static constexpr uint8_t EventTapEnd = 6; // the player's tapping during a hold has ended
    static constexpr uint8_t EventDamageBarVerdict = 8;
    static constexpr uint8_t EventPinHeld = 10; // the pin will succeed; the event with its result follows

    static constexpr int LongestBar = 360;   // steps after which a damage bar ends although the player hasn't pressed
    static constexpr int NormalDamage = 100; // damage of a blow without a damage bar, in percent

    struct Outcome
    {
        QuickTimeEvents::EventType type;
        QuickTimeEvents::EventResult result;
        int count;
    };
    /// Translates the verdict that the device of `player` has sent about a quick-time event into the event's result in
    /// the fight. Absent if the event is over, or belongs to the other player.
    static std::optional<Outcome> ResultOfVerdict(int player, const Outcome& told);

    static void Register();
    static void ResetForMatch();

    /// Called once a frame: the screens show the current state of the fight's events.
    static void UpdateScreens();
    /// Sends the decision to the other device if it is the verdict of a quick-time event; otherwise returns false.
    static bool SendIfVerdict(const Decision& decision);
    /// Ends damage bars at which the player hasn't pressed in time. Called in each step.
    static void EndOverdue();
    /// Whether the running quick-time event belongs to this device's player.
    static bool IsOwn();

    /// Returns a line for the log: how many results of pins and holds have counted, and how many arrived too late.
    static std::string Describe();

private:
    static void Apply(int player, const LocalMpLockstepEvent& event);
    static void ApplyPinHeld(int player, const LocalMpLockstepEvent& event);
};
