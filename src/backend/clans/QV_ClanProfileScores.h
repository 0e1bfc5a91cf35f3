// A clan's scores at the backend. The game decides what "e1" to "e5" and "x1" to "x20" mean.
#pragma once

#include <array>
#include <string>

class Fields;
class VXClan;
struct VXGroupProfileScores;

struct QV_ClanProfileScores
{
    std::string id, name, tag; // the clan's id, name and tag
    int rank = 0, level = 0, wins = 0, losses = 0, played = 0;
    int aWins = 0, aLosses = 0; // wins and losses in fights that the clan's members have started
    int pWins = 0, pLosses = 0;
    std::string country;
    double latitude = 0.0, longitude = 0.0;
    double xp = 0.0, hp = 0.0, rp = 0.0;
    std::array<double, 5> e{};
    std::array<double, 20> x{};

    double WarRating() const { return x[8]; }
    double Loyalty() const { return x[10]; }  // points that the members have won for the clan
    double Prestige() const { return x[12]; } // average strength of the members

    void Describe(Fields& f);
    void CopyFrom(const VXClan& clan);
    /// Copies everything that is counted, but not the clan's location.
    void CopyTo(VXGroupProfileScores& scores) const;
};
