// A node of a map that some members of an alliance (a battle group) play together: how much damage each of them has
// done to the opponents at the node, and who fights there now.
#pragma once

#include "modes/story/eStatus.h"

#include <cstdint>
#include <string>
#include <vector>

class PackedText;

/// One member's result at the node.
struct PlayerContribution_BG
{
    std::string userName;
    int score = 0;
    std::string name; // the member's displayed name

    std::string Pack() const;
    void Load(const std::string& text);
    void Pack(PackedText& f);
};

struct BattleGroupNodeData
{
    eStatus Status = eStatus::LOCKED;
    std::vector<PlayerContribution_BG> userContributionList;
    std::string activeUserName; // user name of the member who fights at the node; empty if nobody does
    // when that member's time at the node begins and ends, in seconds since 1970; nobody else can fight there until
    // then
    int64_t activeUserStartTime = -1, activeUserEndTime = -1;

    bool IsCompleted() const { return Status == eStatus::COMPLETED; }
    /// Whether a member fights on this node now.
    bool IsTaken() const;
    int TotalScore() const;
    /// Returns the user's result at the node; null if the user hasn't fought there.
    const PlayerContribution_BG* ResultOf(const std::string& userName) const;
    void UpdateUserContribution(const std::string& userName, const std::string& name, int points, eStatus status);
    void UpdateActiveuserDetails(const std::string& userName, int64_t start, int64_t end);
    /// Lowers scores that nobody can have won.
    void Limit(int most);
    /// Merges both records: scores never decrease, and a completed node stays completed. Who fights there is taken from
    /// `other`.
    void Merge(const BattleGroupNodeData& other);

    std::string PackNodeData() const;
    static BattleGroupNodeData LoadNodeData(const std::string& text);
    void Pack(PackedText& f);
};
