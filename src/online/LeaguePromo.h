// What an event's sponsor gets from the game: players who want to take part, their contact details, and their results.
#pragma once

#include <functional>
#include <string>

class QV_League;

namespace LeaguePromo {

struct Details
{
    std::string name, email, phone;
};

/// Sends the player's contact details to the event's sponsor, but only by https or to a server on this device.
void SendContactDetails(const QV_League& league, const Details& details, std::function<void(bool isTaken)> answer);

struct Result
{
    double score = 0.0;
    int wins = 0;
    float fightSeconds = 0.0f;
};
/// Sends the player's result to the event's sponsor without waiting for an answer.
void SendScore(const QV_League& league, const Result& result);
}
