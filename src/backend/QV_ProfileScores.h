// What the backend counts of a player, with what is needed to show it: matches, levels, and twenty numbers that belong
// to the modes. The save keeps the player's own as JSON, and so do matches that are sent.
#pragma once

#include "backend/async/QV_Enums.h"

#include <array>
#include <cstdint>
#include <string>

class Fields;
class FieldTable;
class VXUser;
struct ScoreValues;

struct QV_ProfileScores
{
    std::string type = "QV_Async.QV_ProfileScores";
    std::string userName;
    QV_Username_Type uType = QV_Username_Type::None;
    std::string loggedInOn; // in seconds since 1970
    std::string name;
    int rank = 0, level = 0, wins = 0, losses = 0, played = 0;
    int aWins = 0, aLosses = 0; // of matches that he began
    int pWins = 0, pLosses = 0; // of those in which others met his team
    std::string country;
    double latitude = 0.0, longitude = 0.0;
    double days = 0.0; // since he joined, as his own game has told the backend
    double xp = 0.0, hp = 0.0, rp = 0.0;
    std::array<double, 20> x{}; // "x1" to "x20"
    bool IsClanBased = false;   // never: clans have a record of their own

    double BestFive() const { return x[5]; }    // the rating of his best wrestlers together
    double Invitations() const { return x[7]; } // to alliances, that wait for him
    double Loyalty() const { return x[10]; }    // what he has done for alliances

    void Describe(Fields& f);
    void CopyFrom(const VXUser& user);
};

/// Into the members that the backend's scores mean.
void FillScores(const FieldTable& fields, void* record, const ScoreValues& told);
