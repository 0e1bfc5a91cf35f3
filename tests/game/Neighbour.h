// A simulated nearby player with another device: offers the player a match or joins one, chooses a fighter, gets ready,
// and leaves again at any time. The link between the two lies in memory, so that nobody waits.
#pragma once

#include "engine/base/Event.h"
#include "localmp/session/LocalMpSessionService.h"
#include "support/links/MemoryTransport.h"

#include <random>

class Neighbour
{
public:
    explicit Neighbour(unsigned seed);
    ~Neighbour();

private:
    void Play();
    void Meet(const LocalMpSessionService& player);

    static inline auto& m_air = *new MemoryAir; // never destroyed, since the player's link still needs it at the end
    LocalMpSessionService m_session{std::make_unique<MemoryTransport>(m_air)};
    std::mt19937 m_dice;
    Connection m_frames;
};
