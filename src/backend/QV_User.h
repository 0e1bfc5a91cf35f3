// Another player's record at the server.
#pragma once

#include "backend/QV_Account.h"

struct QV_User : QV_Account
{
    std::string clanId, clanName; // empty if the user is in no clan
    ClanRole clanRole = ClanRole::none;
    bool bIsClanOwner = false;

    static std::shared_ptr<QV_User> Create(const VXUser& user);
    /// Returns a record that contains only the user's name.
    static std::shared_ptr<QV_User> Create(const std::string& userName);
    std::shared_ptr<VXUser> GetVXUser() const;
};
