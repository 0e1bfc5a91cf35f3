// How the player does against other players, in all ways to meet them. The save keeps it.
#pragma once

#include "player/progress/EventSpecificData.h"
#include "player/progress/PvPStatsData.h"

class PvPProgressionData
{
public:
    PvPStatsData m_PvPStatsData;
    EventSpecificDataHandler m_EventSpecificDataHandler;
    int m_TagModeUnPlayed = 1; // until he looks at a match of one against one

    std::string Pack() const;
    /// False where some of it made no sense.
    bool Load(const std::string& text);
    void Pack(PackedText& f);
};
