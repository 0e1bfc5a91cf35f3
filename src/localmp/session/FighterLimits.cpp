#include "localmp/session/FighterLimits.h"

#include "roster/CharacterDetails.h"

#include <algorithm>

LocalMpProtocol::FighterSpec HeldToLimits(const LocalMpProtocol::FighterSpec& spec, const CharacterDetails* who)
{
    LocalMpProtocol::FighterSpec held = spec;
    held.overDriveLevel = who ? std::clamp(spec.overDriveLevel, 0, who->MostOverdrive()) : 0;
    if (!who || spec.rank < 0 || spec.level < 0 || who->m_characterRankList.empty()) {
        held.rank = held.level = -1;
        return held;
    }
    held.rank = std::min(spec.rank, who->MaxRank());
    held.level = std::min(spec.level, who->m_characterRankList[static_cast<size_t>(held.rank)].MaxLevel());
    return held;
}
