// The evening that a fight belongs to. Whoever begins a fight sets it.
#pragma once

#include "roster/kinds/eShowType.h"

// At rest: its difficulties, with the fights on their ways.
class EpisodeData
{
public:
    static constexpr int cageArena = 6;
    int m_arenaType = 0; // 0 to 10, each with a scene of its own
    eShowType m_showType = eShowType::TORVEL;

    bool IsSpecialShow() const { return m_showType >= eShowType::SPECIAL_1; }
};
