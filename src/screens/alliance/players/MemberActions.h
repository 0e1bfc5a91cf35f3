// What those who lead an alliance do with its members, and everybody with his own place in it. Each asks him first.
#pragma once

#include "social/alliance/AllianceManager.h"

namespace MemberActions {

using User = AllianceManager::User;

struct Allowed
{
    bool kick = false, promote = false, demote = false, transfer = false;
};
/// What the player may do with him. Nothing with anybody who isn't in his alliance.
Allowed With(const QV_User& user);

/// What somebody in that role does.
std::string HelpOn(ClanRole role);

void Kick(const User& member);
void Promote(const User& member);
void Demote(const User& member);
void Transfer(const User& member);

void Leave();
void Dissolve();

}
