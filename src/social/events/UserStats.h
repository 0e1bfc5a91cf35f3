// A member's points and team in a battle group.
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
    int ItemUsageCount = 0; // how many of the items that are limited in a set the member has used

    /// Takes over the wrestlers of the member's team and their health. Called when the member joins a group, and after
    /// fights.
    void AssignTeam(Team& team);

    std::string Pack() const;
    void Load(const std::string& text);
    void Pack(PackedText& f);
};
