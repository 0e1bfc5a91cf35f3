// Another player, as a server knows him.
#pragma once

#include "backend/QV_Account.h"

struct QV_User : QV_Account
{
    std::string clanId, clanName; // empty: he is in none
    ClanRole clanRole = ClanRole::none;
    bool bIsClanOwner = false;

    static std::shared_ptr<QV_User> Create(const VXUser& user);
    /// A user of whom only the name is known.
    static std::shared_ptr<QV_User> Create(const std::string& userName);
    std::shared_ptr<VXUser> GetVXUser() const;
};
