// What members of each role may do, as the backend says.
#pragma once

#include "backend/async/QV_Enums.h"

#include <map>
#include <vector>

struct VXClanRole;

class QV_ClanRoles
{
public:
    /// False for a role that the game doesn't know. What the backend doesn't tell of one stays.
    bool AddRole(const VXClanRole& role);
    /// Null for a role that isn't known.
    const std::vector<ClanPermissions>* GetPermissions(ClanRole role) const;
    size_t Count() const { return roles.size(); }
    void Clear() { roles.clear(); }

private:
    std::map<ClanRole, std::vector<ClanPermissions>> roles;
};
