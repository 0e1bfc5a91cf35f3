// A second player with another device nearby, who offers the player a match or joins the player's, chooses a fighter,
// gets ready, and leaves again at any time. The link between the two lies in memory, so that it causes no waiting.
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

    static inline auto& m_air = *new MemoryAir; // never destroyed, since the player's link ends after the neighbour
    LocalMpSessionService m_session{std::make_unique<MemoryTransport>(m_air)};
    std::mt19937 m_dice;
    Connection m_frames;
};
