// Kinds of accounts, names and results, numbered as the backend and stored settings have them.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(QV_Login_Type, None, UserName, Guest, Facebook, Twitter, Google, Email, QV_ID, Apple, Max)
NAMED_ENUM(QV_Username_Type, None, Guest, Custom, Facebook, Google, Apple, Max)
NAMED_ENUM(QV_Role_Type, None, Normal, Bot, Admin, Test, Guest, Max)
NAMED_ENUM(QV_Result_Type, None, Win, Loss, Tie, Max)
NAMED_ENUM(QV_Session_State, None, CanTakeRevenge, CannotTakeRevenge, RevengeTaken, RevengeTakenAgainst, Max)
NAMED_ENUM(ClanRole, none, owner, co_leader, member, rookie, max)
NAMED_ENUM(QV_Friend_Status, None, Playing, NonPlaying, Max)
NAMED_ENUM(ItemRequestFrom, None, Friends, Users, Faction, Clan, Team, Max)
