// Pins, holds and damage bars of a lockstep match. The attacker decides them on his device; his verdict travels with
// his presses, and both devices carry it out in the same step.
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
    // Kinds of events.
    static constexpr uint8_t EventPinVerdict = 1;
    static constexpr uint8_t EventQteBreak = 2; // of one that can't be played in such a match
    static constexpr uint8_t EventTapHit = 4;
    static constexpr uint8_t EventTapEnd = 6; // and that of a hold
    static constexpr uint8_t EventDamageBarVerdict = 8;

    static constexpr int LongestBar = 360;   // steps; nobody has answered it then
    static constexpr int NormalDamage = 100; // percent

    struct Outcome
    {
        QuickTimeEvents::EventType type;
        QuickTimeEvents::EventResult result;
        int count;
    };
    /// What that player's device has told, as the fight takes it. None when the moment is over, or isn't his.
    static std::optional<Outcome> Judge(int player, const Outcome& told);

    static void Register();
    static void ResetForMatch();

    /// Once a frame: the screens show what the fight has come to.
    static void FollowFight();
    /// False for anything but the verdict of a quick-time event.
    static bool TakeVerdict(const Decision& decision);
    /// In each step: a damage bar that nobody answers ends by itself.
    static void EndOverdue();
    /// The one that runs belongs to this device's player.
    static bool IsOwn();

    /// For the log: how many have counted, and how many came when their moment was over.
    static std::string Describe();

private:
    static void Apply(int player, const LocalMpLockstepEvent& event);
};
