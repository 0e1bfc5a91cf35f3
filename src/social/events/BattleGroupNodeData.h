// A node of a map as all members of a battle group know it: who has taken how much from its opponents, and who fights
// there now.
#pragma once

#include "modes/story/eStatus.h"

#include <cstdint>
#include <string>
#include <vector>

class PackedText;

/// What one member has done there.
struct PlayerContribution_BG
{
    std::string userName;
    int score = 0;
    std::string name; // as others read it

    std::string Pack() const;
    void Load(const std::string& text);
    void Pack(PackedText& f);
};

struct BattleGroupNodeData
{
    eStatus Status = eStatus::LOCKED;
    std::vector<PlayerContribution_BG> userContributionList;
    std::string activeUserName;                               // empty for nobody
    int64_t activeUserStartTime = -1, activeUserEndTime = -1; // of his lock, in seconds since 1970

    bool IsCompleted() const { return Status == eStatus::COMPLETED; }
    /// Somebody fights there now.
    bool IsTaken() const;
    int TotalScore() const;
    /// Null for who hasn't fought there.
    const PlayerContribution_BG* Of(const std::string& userName) const;
    void UpdateUserContribution(const std::string& userName, const std::string& name, int points, eStatus status);
    void UpdateActiveuserDetails(const std::string& userName, int64_t start, int64_t end);
    /// Nobody's score falls, and what is won stays so. Who fights is what the other one knows.
    void Merge(const BattleGroupNodeData& other);

    std::string PackNodeData() const;
    static BattleGroupNodeData LoadNodeData(const std::string& text);
    void Pack(PackedText& f);
};
