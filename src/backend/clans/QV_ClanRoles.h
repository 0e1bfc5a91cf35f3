// What members of each role may do, as the backend says.
#pragma once

#include "backend/async/QV_Enums.h"

#include <map>
#include <vector>

struct VXClanRole;

class QV_ClanRoles
{
public:
    /// Stores what members with a role may do. Returns false if the game doesn't know the role. Values that the backend
    /// doesn't mention stay unchanged.
    bool AddRole(const VXClanRole& role);
    /// Returns what members with this role may do; null if the backend hasn't told it. At rest: clans that decide
    /// themselves what each role may do.
    const std::vector<ClanPermissions>* GetPermissions(ClanRole role) const;
    size_t Count() const { return roles.size(); }
    void Clear() { roles.clear(); }

private:
    std::map<ClanRole, std::vector<ClanPermissions>> roles;
};
