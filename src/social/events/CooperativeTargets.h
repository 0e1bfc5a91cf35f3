// Opponents of an event's map whom all members of an alliance wear down together, in their order: what each has taken
// from them, and who has beaten them for all.
#pragma once

#include "engine/data/Json.h"
#include "fight/episodes/eNodeType.h"
#include "modes/events/RwdCondition.h"

#include <string>
#include <vector>

class PackedText;

struct PlayerContribution
{
    std::string userName;
    int score = 0;    // that the member has taken
    std::string name; // as others read it
    std::string country;
    bool bUGEDefeated = false; // the member has won the last fight

    std::string Pack() const;
    void Load(const std::string& text);
    void Pack(PackedText& f);
};

/// A member's part in all of them.
struct CoopPlayerStats
{
    std::string userName, name, country;
    int totalScore = 0, ugeDefeats = 0;
};

struct CooperativeTarget
{
    enum class eStatus : int
    {
        none = -1, // nobody has got to it yet
        started,
        completed
    };

    std::string ID;                                  // by which rewards name it
    int FightIndex = 0;                              // its node
    eNodeType fight = eNodeType::ALLIANCE_COOP_NODE; // what that is until he is beaten
    RwdCondition condition;                          // of a league that asks for something else than a won fight
    eStatus Status = eStatus::none;
    std::vector<PlayerContribution> playerList;

    int Score() const;
    bool IsCompleted() const { return Status == eStatus::completed; }
    /// What the league asks for, whether or not the opponent is beaten.
    bool IsAchieved() const;
    /// Null for who hasn't fought it.
    const PlayerContribution* Of(const std::string& userName) const;
    /// Nobody's score falls. False for nothing new.
    bool UpdatePlayerList(const PlayerContribution& told);
    /// Nobody has beaten it, and nobody else has fought it.
    void KeepOnly(const std::string& userName);

    std::string PackCommonData() const;
    bool LoadCommonData(const std::string& text);
};

class CooperativeTargets
{
public:
    std::vector<CooperativeTarget> targets;

    /// The first one that stands. Null once all are beaten.
    const CooperativeTarget* CurrentTarget() const;
    CooperativeTarget* GetTargetByFightIndex(int fight);
    const CooperativeTarget* GetTargetByFightIndex(int fight) const;
    std::vector<CoopPlayerStats> GetTotalPlayerList() const;
    /// As whom that member has begun with them, whatever he is called by now.
    std::string NameOf(const std::string& userName) const;

    /// As members share it.
    std::string PackCommonData() const;
    /// Adds what others know. False for nothing new.
    bool LoadCommonData(const std::string& text);
};
