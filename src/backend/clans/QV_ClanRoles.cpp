#include "backend/clans/QV_ClanRoles.h"

#include "backend/client/groups/ClanRecords.h"

bool QV_ClanRoles::AddRole(const VXClanRole& role)
{
    const std::optional<ClanRole> known = EnumFrom<ClanRole>(role.name);
    if (!known) return false;
    std::vector<ClanPermissions>& permissions = roles[*known];
    if (!role.perms.empty()) permissions.clear();
    for (const std::string& name : role.perms)
        if (const auto permission = EnumFrom<ClanPermissions>(name)) permissions.push_back(*permission);
    return true;
}

const std::vector<ClanPermissions>* QV_ClanRoles::GetPermissions(ClanRole role) const
{
    const auto known = roles.find(role);
    return known == roles.end() ? nullptr : &known->second;
}
