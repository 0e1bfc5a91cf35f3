// Opponents on an event's map whom all members of an alliance wear down together, in their order on the map: each
// member's damage, and who has beaten them.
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
    int score = 0;    // damage that this member has done to the target
    std::string name; // the member's displayed name
    std::string country;
    bool bUGEDefeated = false; // whether this member has won a fight against the target

    std::string Pack() const;
    void Load(const std::string& text);
    void Pack(PackedText& f);
};

/// A member's contribution to all targets.
struct CoopPlayerStats
{
    std::string userName, name, country;
    int totalScore = 0, ugeDefeats = 0;
};

struct CooperativeTarget
{
    enum class eStatus : int
    {
        none = -1, // nobody has reached the target yet
        started,
        completed
    };

    std::string ID;     // the id by which rewards name the target
    int FightIndex = 0; // index of the target's node
    // the type of the target's node, which changes once the target is beaten
    eNodeType fight = eNodeType::ALLIANCE_COOP_NODE;
    RwdCondition condition; // set if the league asks for something other than a won fight
    eStatus Status = eStatus::none;
    std::vector<PlayerContribution> playerList;

    int Score() const;
    bool IsCompleted() const { return Status == eStatus::completed; }
    /// Whether the target is achieved: the league's condition is met or, if the league sets none, the opponent is
    /// beaten.
    bool IsAchieved() const;
    /// Returns the user's contribution; null if the user hasn't fought the target.
    const PlayerContribution* ContributionOf(const std::string& userName) const;
    /// Merges a member's contribution; scores never decrease. Returns false if nothing is new.
    bool UpdatePlayerList(const PlayerContribution& told);
    /// Resets the target, but keeps this member's contribution.
    void ResetAllBut(const std::string& userName);

    std::string PackCommonData() const;
    bool LoadCommonData(const std::string& text);
};

class CooperativeTargets
{
public:
    std::vector<CooperativeTarget> targets;

    /// Returns the first target that isn't beaten; null if all are beaten.
    const CooperativeTarget* CurrentTarget() const; // At rest: nothing calls this yet
    CooperativeTarget* GetTargetByFightIndex(int fight);
    const CooperativeTarget* GetTargetByFightIndex(int fight) const;
    std::vector<CoopPlayerStats> GetTotalPlayerList() const;
    /// Returns the user name under which the targets list this member; it may be an earlier name.
    std::string NameOf(const std::string& userName) const;

    /// Returns the text about all targets that the members share.
    std::string PackCommonData() const;
    /// Merges what other members have written. Returns false if nothing is new.
    bool LoadCommonData(const std::string& text);
};
