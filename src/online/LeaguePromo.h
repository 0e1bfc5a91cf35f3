// What the sponsor of an event learns from the game: who wants to take part, whom he may ask for that, and how he does.
#pragma once

#include <functional>
#include <string>

class QV_League;

namespace LeaguePromo {

struct Details
{
    std::string name, email, phone;
};

/// The details leave the device over a safe way only: by https, or to a server on this machine.
void Register(const QV_League& league, const Details& details, std::function<void(bool isTaken)> answer);

struct Result
{
    double score = 0.0;
    int wins = 0;
    float fightSeconds = 0.0f;
};
/// Nobody waits for an answer.
void TellScore(const QV_League& league, const Result& result);

}
