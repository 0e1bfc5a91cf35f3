// Types of accounts, names and results. Their numbers are those of the backend and of stored settings.
#pragma once

#include "engine/base/NamedEnum.h"

// As in the enums below, no value is given a number: it follows from the place, counted from 0. A
// value put in the middle or moved would shift the later ones. With one more before Win, Loss
// would become 3, stored numbers would get another meaning, and the table in SendSession, which is
// indexed by QV_Result_Type, would pick the wrong result. Max must stay last.
NAMED_ENUM(QV_Login_Type, None, UserName, Guest, Facebook, Twitter, Google, Email, QV_ID, Apple, Max)
NAMED_ENUM(QV_Username_Type, None, Guest, Custom, Facebook, Google, Apple, Max)
NAMED_ENUM(QV_Role_Type, None, Normal, Bot, Admin, Test, Guest, Max)
NAMED_ENUM(QV_Result_Type, None, Win, Loss, Tie, Max)
NAMED_ENUM(QV_Session_State, None, CanTakeRevenge, CannotTakeRevenge, RevengeTaken, RevengeTakenAgainst, Max)
NAMED_ENUM(ClanRole, none, owner, co_leader, member, rookie, max)
NAMED_ENUM(QV_Friend_Status, None, Playing, NonPlaying, Max)
NAMED_ENUM(ItemRequestFrom, None, Friends, Users, Faction, Clan, Team, Max)
NAMED_ENUM(ClanPrivacy, none, open, invite, closed, max) // how players become members of a clan
NAMED_ENUM(ClanPermissions, none, update_attribs, invite, inventory_credit, inventory_debit, dissolve_group,
           initiate_event, update_group_message, demote, promote, kick, donate, ask_donate, max)
NAMED_ENUM(ActivityType, NONE, CLAN_JOINED, CLAN_LEFT, CLAN_MEMBER_PROMOTED, CLAN_MEMBER_DEMOTED,
           CLAN_OWNERSHIP_TRANSFER, CLAN_MEMBER_REMOVED, CLAN_EVENT_START, CLAN_EVENT_END, CLAN_MSG, CLAN_MATCH_SUMMARY,
           CLAN_REWARD_SUMMARY, GIFT_REQUESTED, GIFT_RECEIVED, CLAN_USER_MSG, CLAN_INFO_UPDATED, CLAN_CUSTOM_MSG, MAX)
