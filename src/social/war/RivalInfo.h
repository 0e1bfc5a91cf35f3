// The rival of the player's alliance in a war, and what is known of its members.
#pragma once

#include "social/war/ActiveMemberInfo.h"

#include <memory>

class QV_Clan;
class WarMapData;

struct RivalInfo
{
    std::string ClanID;
    std::shared_ptr<QV_Clan> ClanRef;                     // the rival alliance, as the war service describes it
    std::vector<ActiveMemberInfo> m_ActiveMemberInfoList; // the rival's defenders and attackers
    // the map that the rival attacks, with the defenders of the player's alliance
    std::shared_ptr<WarMapData> MapData;

    /// Returns the member of the rival whose defender stands at the node; null if there is none.
    const ActiveMemberInfo* GetMemberDefenderAtNode(int node) const
    {
        return ActiveMemberInfo::AtNode(m_ActiveMemberInfoList, node);
    }
};
