// What an alliance plays in sets: each difficulty is a map of its own, and each group of members takes one of them.
#pragma once

#include "fight/episodes/EpisodeData.h"

class BattleGroupEpisodeData : public EpisodeData
{
public:
    static constexpr int maps = 13; // at most

    /// As for other episodes.
    static std::shared_ptr<BattleGroupEpisodeData> LoadFromFile(const std::string& name);
    static std::shared_ptr<BattleGroupEpisodeData> Create(const std::string& packed, const std::string& links,
                                                          const std::string& influences);

    int m_battleGroupCount = 3; // that a set may have
    int m_usersPerBattleGroup = 10;
    int m_eventSetDuractionInHours = 24;
    int m_restrictionPercentage = 12;           // of the event: who joins the alliance later isn't paid for its place
    int64_t m_battleGroupCompletionPoint = 500; // that a finished map is worth
    int m_fightPoints = 10;

    std::string Pack() const;
    void Load(const std::string& text);
    void Pack(PackedText& f);
    void Describe(Fields& f);
};
