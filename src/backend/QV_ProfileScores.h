// A player's scores at the backend: matches, levels, and twenty numbers that belong to the modes. The save and the
// records of matches keep them as JSON.
#pragma once

#include "backend/async/QV_Enums.h"
#include "engine/base/OrderedMap.h"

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
    std::string loggedInOn; // when the player logged in, in seconds since 1970
    std::string name;
    int rank = 0, level = 0, wins = 0, losses = 0, played = 0;
    int aWins = 0, aLosses = 0; // wins and losses in matches that the player has started
    int pWins = 0, pLosses = 0; // wins and losses in matches of others against the player's team
    std::string country;
    double latitude = 0.0, longitude = 0.0;
    double days = 0.0; // days since the player has joined, as reported by the player's game
    double xp = 0.0, hp = 0.0, rp = 0.0;
    std::array<double, 20> x{}; // the scores "x1" to "x20", whose meaning the modes decide
    bool IsClanBased = false;   // always false, since clans have a record of their own

    double BestFive() const { return x[5]; }    // sum of the ratings of the player's five best wrestlers
    double Invitations() const { return x[7]; } // number of the player's open invitations to alliances
    double Loyalty() const { return x[10]; }    // points that the player has won for alliances

    void Describe(Fields& f);
    void CopyFrom(const VXUser& user);

    /// Returns changes of scores, such as "+5", with one sign each, as the backend expects them. Callers may have
    /// written the sign twice.
    static OrderedMap<std::string, std::string> PlainChanges(OrderedMap<std::string, std::string> changes);
    /// Returns the league's id for the backend; empty for leagues that the backend doesn't run.
    static std::string LeagueOfBackend(const std::string& league_id);
};

/// Copies the scores that the backend has sent into the members of `record`.
void FillScores(const FieldTable& fields, void* record, const ScoreValues& told);
