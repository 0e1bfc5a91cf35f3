// What both players of a lockstep match press and decide in each step, as far as this device knows. Steps count from
// the round's beginning, and the first one is 1. What is known of a step never changes.
#pragma once

#include "localmp/protocol/LocalMpLockstepFrame.h"

#include <map>
#include <optional>

class LocalMpLockstepBuffer
{
public:
    enum class PutResult : int
    {
        Added,
        Same,
        Conflict, // this device knows other presses for the same step already
        Ignored
    };
    using Events = std::vector<LocalMpLockstepEvent>;

    /// Makes an empty buffer. In the first `delay` steps, no buttons are pressed.
    explicit LocalMpLockstepBuffer(int delay);

    PutResult Put(int player, int frame, uint16_t mask);
    PutResult PutEvents(int player, int frame, Events events);

    std::optional<uint16_t> TryGet(int player, int frame) const;
    const Events& EventsAt(int player, int frame) const;
    /// The last step up to which the player's presses are known without a gap.
    int ContiguousThrough(int player) const { return Of(player).contiguous; }

    const int Delay;

private:
    struct Player
    {
        std::vector<std::optional<uint16_t>> masks; // buttons pressed in each step, from step 1 on
        std::map<int, Events> events;
        int contiguous = 0;
    };
    Player& Of(int player) { return m_players[static_cast<size_t>(player - 1)]; }
    const Player& Of(int player) const { return m_players[static_cast<size_t>(player - 1)]; }

    std::array<Player, 2> m_players;
};
