// Another player, as a server knows him.
#pragma once

#include "backend/QV_Account.h"

struct QV_User : QV_Account
{
    std::string clanId, clanName; // empty: he is in none
    ClanRole clanRole = ClanRole::none;

    static std::shared_ptr<const QV_User> Create(const VXUser& user);
};
