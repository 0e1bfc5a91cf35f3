// The points of an alliance's members in a set of an event, and the alliance's overall performance, which decides the
// difficulty of the next set.
#pragma once

#include <map>
#include <string>
#include <vector>

class BattleGroupData;

class EventSetScoring
{
public:
    double Prestige = 0.0;
    // the alliance's performance in the previous set, which is added to its prestige to find the set's difficulty
    double PrestigeDifferential = 0.0;
    double Points = 0.0;                                  // sum of all members' points
    double Performance = 0.0;                             // the alliance's performance, known once the set is over
    std::map<std::string, double> UserPointsContribution; // points by user name

    /// Begins a new set with the results of the set `before`. The first set has none before it, and starts from the
    /// alliance's own prestige.
    void Begin(const EventSetScoring* before, double prestige);
    double EffectivePrestige() const { return Prestige + PrestigeDifferential; }
    /// Returns the factor for the set's difficulty, which is at least 1. It doesn't affect points, since each map has
    /// its own factor for them.
    double GetDifficultyMultiplier(double baseDifficulty) const; // At rest: nothing calls this yet
    static double GetPoints(double diffMultiplier, double fightPoints);

    /// Adds up what members have done at the nodes of the groups. Nothing else counts.
    void AddPointsOfNodes(const std::vector<BattleGroupData>& groups);
    /// Returns the user's points, also those earned under an earlier name.
    double PointsOf(const std::string& userName) const;
    /// Returns the prestige that a map brings; an unfinished map costs two thirds of it instead.
    static double PrestigeOf(double worth, bool isFinished);
    void OnEventSetCompleted(const std::vector<BattleGroupData>& groups);

    std::string Pack(int set) const;
    /// Merges the saved points; a member's points never decrease.
    void Load(const std::string& text);
};
