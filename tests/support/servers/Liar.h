// Stands before a server that does what it is asked, and lets the game hear something else now and then: another page,
// half of the answer, too much, a wrong word in it, or nothing more at all.
//
//     Liar liar;
//     server.StandBetween([&](const auto& request, const auto& answer) { return liar.Spoil(answer(request)); });
#pragma once

#include "support/servers/StandInServer.h"

#include <random>

class Liar
{
public:
    Liar();
    /// One out of so many, on average.
    StandInReply Spoil(StandInReply reply, unsigned one = 5);

private:
    std::mutex m_lock;
    std::mt19937 m_dice;
};
