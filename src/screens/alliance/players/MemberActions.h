// What leaders can do with members of their alliance, and members with their own membership. Each function asks the
// player first.
#pragma once

#include "social/alliance/AllianceManager.h"

namespace MemberActions {

using User = AllianceManager::User;

struct Allowed
{
    bool kick = false, promote = false, demote = false, transfer = false;
};
/// What the player may do with another player; nothing if they aren't in the same alliance.
Allowed With(const QV_User& user);

/// Explains what members in that role can do.
std::string HelpOn(ClanRole role);

void Kick(const User& member);
void Promote(const User& member);
void Demote(const User& member);
void Transfer(const User& member);

void Leave();
void Dissolve();

}
