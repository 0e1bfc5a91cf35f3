// Damages some answers of a server that has done what was asked: the game gets another page, half of the answer, too
// much, a wrong word in it, or nothing at all.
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
    /// Damages the reply with a chance of 1 in `one`; otherwise returns it unchanged.
    StandInReply Spoil(StandInReply reply, unsigned one = 5);

private:
    std::mutex m_lock;
    std::mt19937 m_dice;
};
