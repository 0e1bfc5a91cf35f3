// The alliance that the player's own meets in a war, and what is known of its members.
#pragma once

#include "social/war/ActiveMemberInfo.h"

#include <memory>

class QV_Clan;
class WarMapData;

struct RivalInfo
{
    std::string ClanID;
    std::shared_ptr<QV_Clan> ClanRef;                     // as the war service names it
    std::vector<ActiveMemberInfo> m_ActiveMemberInfoList; // who defends and attacks for it
    std::shared_ptr<WarMapData> MapData;                  // what it attacks: our own stand there

    /// Null where none of its members defends that node.
    const ActiveMemberInfo* GetMemberDefenderAtNode(int node) const
    {
        return ActiveMemberInfo::AtNode(m_ActiveMemberInfoList, node);
    }
};
