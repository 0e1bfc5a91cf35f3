// An episode that an alliance plays in sets: each difficulty is a map of its own, and each group of members takes one
// of the maps.
#pragma once

#include "fight/episodes/EpisodeData.h"

class BattleGroupEpisodeData : public EpisodeData
{
public:
    static constexpr int maps = 13; // the largest number of maps that one episode can have

    /// Returns the episode with this name from its packaged table; null if there is none.
    static std::shared_ptr<BattleGroupEpisodeData> LoadFromFile(const std::string& name);
    static std::shared_ptr<BattleGroupEpisodeData> Create(const std::string& packed, const std::string& links,
                                                          const std::string& influences);

    // number of groups into which the alliance's members can divide in one set of the event; each plays a map
    int m_battleGroupCount = 3;
    int m_usersPerBattleGroup = 10;
    int m_eventSetDuractionInHours = 24;
    // members only get the event's reward if they joined the alliance within this first part of the event, in percent
    int m_restrictionPercentage = 12;
    int64_t m_battleGroupCompletionPoint = 500; // points for a finished map
    int m_fightPoints = 10;                     // At rest: points for a single fight, which no rule counts yet

    std::string Pack() const;
    void Load(const std::string& text);
    void Pack(PackedText& f);
    void Describe(Fields& f);
};
