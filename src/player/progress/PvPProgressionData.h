// The player's record against other players in all versus modes. The save keeps it.
#pragma once

#include "player/progress/EventSpecificData.h"
#include "player/progress/PvPStatsData.h"

class PvPProgressionData
{
public:
    PvPStatsData m_PvPStatsData;
    EventSpecificDataHandler m_EventSpecificDataHandler;
    int m_TagModeUnPlayed = 1; // 1 until the player has opened a match of one against one

    std::string Pack() const;
    /// Reads the saved record. Returns false if some of the text was invalid.
    bool Load(const std::string& text);
    void Pack(PackedText& f);
};
