// What an alliance's members have earned in a set of an event, and how well it did altogether: that is how the next set
// begins.
#pragma once

#include <map>
#include <string>
#include <vector>

class BattleGroupData;

class EventSetScoring
{
public:
    double Prestige = 0.0;
    double PrestigeDifferential = 0.0;                    // what the set before has added
    double Points = 0.0;                                  // of all members
    double Performance = 0.0;                             // once the set is over
    std::map<std::string, double> UserPointsContribution; // by user names

    /// The set follows one that is over; null for the first one, which begins with the alliance's own prestige.
    void Begin(const EventSetScoring* before, double prestige);
    double EffectivePrestige() const { return Prestige + PrestigeDifferential; }
    /// At least 1. Points don't go by it: maps have a factor of their own.
    double GetDifficultyMultiplier(double baseDifficulty) const;
    static double GetPoints(double diffMultiplier, double fightPoints);

    /// What members have done at the nodes of its groups.
    void TakeNodes(const std::vector<BattleGroupData>& groups);
    /// Whatever he was called when he earned them.
    double PointsOf(const std::string& userName) const;
    /// Whatever isn't finished costs two thirds of what it would have been worth.
    static double PrestigeOf(double worth, bool isFinished);
    void OnEventSetCompleted(const std::vector<BattleGroupData>& groups);

    std::string Pack(int set) const;
    /// Nobody's points fall.
    void Load(const std::string& text);
};
