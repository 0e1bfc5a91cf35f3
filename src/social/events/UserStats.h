// What a member of a battle group has done in it, and with whom.
#pragma once

#include "roster/CharacterDataSummary.h"

#include <vector>

class Team;

struct PlayerSummaryData : CharacterDataSummary
{
    float m_health = 0.0f;

    std::string Pack() const;
    void Load(const std::string& text);
    void Pack(PackedText& f);
};

struct UserStats
{
    double Points = 0.0;
    std::vector<PlayerSummaryData> CharacterList;
    int ItemUsageCount = 0; // of those that a set restricts

    /// As he sets out, or comes back from a fight.
    void AssignTeam(Team& team);

    std::string Pack() const;
    void Load(const std::string& text);
    void Pack(PackedText& f);
};
