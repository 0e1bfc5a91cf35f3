/*
 * Translates a clan between the backend's record and the game's, and keeps its members, owner and
 * chat in step. CopyFrom merges a received record into the clan: first the plain fields, then the
 * attributes, then what is derived from both. ToBackend builds a fresh record for requests.
 * Members arrive as a whole list in CopyMembersFrom or singly in AddMember; both end in
 * AddNewMember, which marks the owner, finds the player's own entry and drops the user's join
 * requests. Custom attributes carry a prefix at the backend, which ReadAttributes strips.
 */
#include "backend/clans/QV_Clan.h"

#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/UserNameRules.h"
#include "backend/chat/QV_ChatHandler.h"
#include "backend/clans/ClanTitle.h"
#include "backend/client/Reply.h"
#include "backend/client/VXUser.h"
#include "backend/client/groups/VXClan.h"
#include "engine/data/OneLine.h"
#include "engine/data/Text.h"
#include "engine/scene/Time.h"

#include <algorithm>

static constexpr std::string_view custom = "_custom_"; // prefix of attributes that the game adds

/// Whether the name is one of the backend's own fields. All others are attributes.
static bool IsReserved(std::string_view name)
{
    constexpr std::string_view names[] = {"image_url",    "npc",
                                          "description",  "max_member_count",
                                          "member_count", "activity_credits",
                                          "resources",    "join_taxes",
                                          "name",         "join_credits",
                                          "membership",   "activity_taxes",
                                          "attributes",   "min_member_count"};
    return std::ranges::find(names, name) != std::end(names);
}

/// Calls `copy` for each text that the game's record and the backend's record have in common. Used to copy in both
/// directions.
template <class Clan, class Group, class Copy> static void EachText(Clan& clan, Group& group, Copy copy)
{
    copy(clan.name, group.name);
    copy(clan.description, group.description);
    copy(clan.picUrl, group.image_url);
    copy(clan.resources, group.resources);
    copy(clan.joinCredits, group.join_credits);
    copy(clan.joinTaxes, group.join_taxes);
    copy(clan.activityCredits, group.activity_credits);
    copy(clan.activityTaxes, group.activity_taxes);
}

// --- Conversion from and to the backend's records

void QV_Clan::Describe(Fields& f)
{
    MEMBERS(f, tag, country, latitude, longitude, joinCriteria, leaveCriteria, customData, extras, existingEventsData);
}

std::shared_ptr<QV_Clan> QV_Clan::Create(const VXClan& clan)
{
    auto made = std::make_shared<QV_Clan>();
    made->CopyFrom(clan);
    return made;
}

void QV_Clan::CopyFrom(const VXClan& clan)
{
    constexpr size_t longest = 500;
    const auto plain = [](const std::string& text) { return OneLine(Text::Replace(text, "\"", ""), longest); };
    id = clan.id;
    // An empty text counts as not sent, so the clan keeps the one it has.
    EachText(*this, clan, [](std::string& own, const std::string& told) {
        if (!told.empty()) own = told;
    });
    creationTime = clan.creation_time;
    privacy = EnumFrom<ClanPrivacy>(Text::ToLower(plain(clan.membership))).value_or(privacy);
    bIsBot = clan.npc;
    IsDeleted = clan.deleted;
    if (clan.max_member_count > 0) { // a limit of 0 means that the backend has sent only a part of the record
        // Taking zeros from a partial record would make IsFull true, as 0 >= 0, and CanBeDissolved
        // too.
        memberMin = static_cast<int>(clan.min_member_count);
        memberMax = static_cast<int>(clan.max_member_count);
        memberCount = static_cast<int>(clan.member_count);
    }
    // Must come before the cleaning below, since the tag comes from the attributes, and before
    // membersStartEvents, which is read from extras.
    ReadAttributes(clan.attributes);
    for (std::string* shown : {&name, &tag, &description, &picUrl}) *shown = plain(*shown);
    isOfStrangers = ClanTitle::IsOfStrangers(name);
    membersStartEvents = extras == ClanTitle::membersStartEvents;
    if (!clan.scores.scores.empty()) profileScores.CopyFrom(clan);
    wallet.CopyFrom(clan.wallet);
    // Comes before UpdateOwnMember, whose MarkOwner compares the player with this owner. A record
    // without an owner's name keeps the known owner.
    if (clan.owner && !clan.owner->UserName().empty()) owner = MakeMember(*clan.owner, "owner");
    UpdateOwnMember(clan);
}

void QV_Clan::ReadAttributes(const Json& told)
{
    // No attributes means that none were sent, so the old ones stay. Otherwise customAttributes is
    // rebuilt from nothing, and one that is missing from the record disappears, while a missing
    // member of Describe keeps its value.
    if (told.Count() == 0) return;
    customAttributes = Json::Object();
    for (const auto& [key, value] : told.AllMembers()) {
        if (key.starts_with(custom)) customAttributes.Set(key.substr(custom.size()), value);
        if (!value.IsNull()) (void)QV_Account::FillAttribute(FieldsOf<QV_Clan>(), this, key, Reply::Text(value));
    }
}

void QV_Clan::UpdateOwnMember(const VXClan& clan)
{
    const auto* backend = QV_AsyncMultiplayer::Instance();
    // The own entry is created once, when the player's record says that they have joined this
    // clan. Later calls don't change its role, except that MarkOwner can raise it to owner.
    if (!you && backend && backend->player && backend->player->IsJoinedToClan(id)) {
        you = backend->player->CreateUser();
        you->clanId = id;
        you->clanName = name;
        you->clanRole = EnumFrom<ClanRole>(clan.member_role.name).value_or(ClanRole::member);
    }
    if (you) MarkOwner(*you);
}

std::shared_ptr<VXClan> QV_Clan::ToBackend() const
{
    auto clan = std::make_shared<VXClan>(id);
    EachText(*this, *clan, [](const std::string& own, std::string& told) { told = own; });
    clan->creation_time = creationTime;
    clan->membership = EnumText(privacy);
    clan->npc = bIsBot;
    clan->deleted = IsDeleted;
    clan->min_member_count = memberMin;
    clan->max_member_count = memberMax;
    clan->member_count = memberCount;
    for (const auto& [name, value] : customAttributes.AllMembers())
        clan->attributes.Set(std::string(custom) + name, value);
    if (!profileScores.id.empty()) profileScores.CopyTo(clan->scores);
    if (owner) clan->owner = owner->GetVXUser();
    return clan;
}

void QV_Clan::Clear()
{
    for (std::string* text :
         {&id, &name, &tag, &description, &country, &resources, &joinCredits, &joinTaxes, &activityCredits,
          &activityTaxes, &joinCriteria, &leaveCriteria, &customData, &extras, &picUrl})
        text->clear();
    isOfStrangers = membersStartEvents = false;
    existingEventsData.clear();
    savedData.clear();
    customAttributes = Json::Object();
    members.clear();
    owner = you = nullptr;
    MembersRefreshTimestamp = 0;
    profileScores = {};
    wallet = {};
    rewards.Clear();
    requests.Empty();
    activities.Clear();
    locks.Clear();
    lockData.reset();
    chatHandler = nullptr;
    chatChannel = nullptr;
}

// --- Members

QV_Clan::User QV_Clan::MakeMember(const VXUser& user, const std::string& role) const
{
    const User made = QV_User::Create(user);
    made->clanId = id;
    made->clanName = name;
    // A text that names no role leaves the role from the user's record. If that is none, the user
    // becomes a plain member, so nobody made here is without a role.
    made->clanRole = EnumFrom<ClanRole>(role).value_or(made->clanRole);
    if (made->clanRole == ClanRole::none) made->clanRole = ClanRole::member;
    made->bIsClanOwner = made->clanRole == ClanRole::owner;
    return made;
}

void QV_Clan::MarkOwner(QV_User& member) const
{
    // Without a known owner, the flag and role that the member came with stay.
    if (!owner) return;
    member.bIsClanOwner = member.IsMatched(owner->userName);
    // Only raises the role: a member who isn't the owner loses the flag above but keeps the role.
    if (member.bIsClanOwner) member.clanRole = ClanRole::owner;
}

/// Returns a member's role as the member's profile tells it, for replies without roles. A profile doesn't tell who is
/// the clan's owner.
static std::string RoleInProfile(const VXUser& user)
{
    const Json misc = Json::Parse(user.Attribute("clanMiscData")).ValueOr(Json::Object());
    const std::string& role = misc["clan_role"].Text();
    // An empty role makes CopyMembersFrom leave the user out of the list.
    return Text::Contains(role, "owner") ? "" : role;
}

void QV_Clan::CopyMembersFrom(const Members& users)
{
    // An empty list is taken as no answer and leaves the known members in place.
    if (users.empty()) return;
    members.clear();
    for (const auto& [user, told] : users) {
        const std::string role = told.empty() ? RoleInProfile(*user) : told;
        if (!role.empty()) AddNewMember(MakeMember(*user, role));
    }
    // AddNewMember only lets the count grow. With a count of 30 and 28 users in the list, it would
    // stay at 30, so it is set to 28 here.
    memberCount = static_cast<int>(members.size());
    // How many seconds ago the list of members was requested. Members may have changed since then, so the list gets the
    // time of the request.
    const double onTheWay = membersAskedAt > 0.0 ? Time::RealSinceStart() - membersAskedAt : 0.0;
    // Example: at 1000, with 2.7 seconds on the way, this gives 1000 - 2 - 1 = 997. The extra
    // second makes up for the fraction that the cast cuts off, so that the list doesn't seem newer
    // than it is.
    MembersRefreshTimestamp = QV_AsyncMultiplayer::TimeInSeconds() - static_cast<int64_t>(onTheWay) - 1;
    if (activities.latestActivityTimeStamp < MembersRefreshTimestamp) {
        activities.latestActivityTag.clear();
        activities.latestActivityTimeStamp = 0;
    }
}

void QV_Clan::AddNewMember(const User& member)
{
    // Doesn't look for duplicates: AddMember checks before it calls this, and CopyMembersFrom
    // starts from an emptied list.
    MarkOwner(*member);
    members.push_back(member);
    // the list may lack members whom the backend has counted
    memberCount = std::max(memberCount, static_cast<int>(members.size()));
    // The own entry and the one in the list are the same object, so a change of role through
    // either shows in both.
    if (QV_AsyncMultiplayer::IsMatched(member->userName)) you = member;
    requests.RemoveRequests(member->userName);
}

void QV_Clan::AddMember(const User& user, ClanRole role)
{
    if (!user || user->userName.empty() || HasMember(user->userName)) return;
    if (role != ClanRole::none) {
        user->clanId = id;
        user->clanName = name;
        user->clanRole = role;
    }
    AddNewMember(user);
}

void QV_Clan::RemoveMember(const std::string& uName)
{
    // For an unknown name GetMember returns null, which matches no entry, so the count stays. The
    // list may be shorter than the count: with 30 counted and 28 listed, removing one gives
    // max(29, 27) = 29.
    if (std::erase(members, GetMember(uName)) > 0)
        memberCount = std::max(memberCount - 1, static_cast<int>(members.size()));
}

QV_Clan::User QV_Clan::GetMember(const std::string& uName) const
{
    const auto member = std::ranges::find_if(members, [&](const User& each) { return each->IsMatched(uName); });
    return member == members.end() ? nullptr : *member;
}

int QV_Clan::GetCount(ClanRole role) const
{
    return static_cast<int>(std::ranges::count(members, role, [](const User& member) { return member->clanRole; }));
}

// --- Chat

bool QV_Clan::IsChatConnected() const { return chatHandler && chatHandler->IsConnected() && chatChannel; }

size_t QV_Clan::MembersOnline() const { return IsChatConnected() ? chatChannel->usersOnline.size() : 0; }

bool QV_Clan::IsMemberOnline(const std::string& uName) const
{
    return IsChatConnected() && std::ranges::any_of(chatChannel->usersOnline, [&](const std::string& online) {
               return UserNameRules::IsMatched(online, uName);
           });
}

bool QV_Clan::SendChatMessage(const std::string& message)
{
    return chatChannel && QV_AsyncMultiplayer::Instance()->SendChatMessage(*chatChannel, message);
}

void QV_Clan::DissconnectChat()
{
    // The handler is cleared first, since others may still share it after the clan lets go of it.
    if (chatHandler) chatHandler->Clear();
    chatHandler = nullptr;
    chatChannel = nullptr;
    activities.RemoveActivities(ActivityType::CLAN_USER_MSG);
}

// --- Attributes that the game adds

Json QV_Clan::PopulateClanAttribs(const Json& attribs)
{
    // For example, {name: "A", tag: "B"} becomes {name: "A", attributes: {tag: "B"}}. An incoming
    // "attributes" is skipped, so it can't mix with the object built here.
    Json fields = Json::Object(), attributes = Json::Object();
    for (const auto& [key, value] : attribs.AllMembers()) {
        if (value.IsNull() || key == "attributes") continue;
        if (IsReserved(key))
            fields.Set(key, value);
        else
            attributes.Set(key, value.IsText() ? value : Json());
    }
    if (attributes.Count() > 0) fields.Set("attributes", attributes);
    return fields;
}

static std::string CustomKey(const std::string& name)
{
    return name.starts_with(custom) ? name : std::string(custom) + name;
}

void QV_Clan::UpdateCustomAttributes(const Json& attribs, const ReplyTag& tag) const
{
    // Changes nothing in the clan itself: customAttributes gets the new values when a record with
    // them is copied in.
    Json added = Json::Object();
    for (const auto& [key, value] : attribs.AllMembers())
        if (!IsReserved(key) && !value.IsNull()) added.Set(CustomKey(key), value.IsText() ? value : Json());
    const auto* backend = QV_AsyncMultiplayer::Instance();
    if (added.Count() == 0 || !backend || !backend->currentPlayerUser) return;
    // The gate stays in scope until the request has been handed over. If the check refuses,
    // nothing is sent.
    if (const BusyCount::Gate gate = QV_AsyncMultiplayer::InitialCheck(tag))
        ToBackend()->Update(backend->currentPlayerUser, Json::Members{{"attributes", added}}, false, tag);
}

void QV_Clan::DeleteCustomAttributes(const std::vector<std::string>& names, const ReplyTag& tag) const
{
    std::vector<std::string> keys;
    // The backend's own fields can't be deleted this way. If no other names are left, no request
    // is sent.
    for (const std::string& name : names)
        if (!IsReserved(name)) keys.push_back(CustomKey(name));
    const auto* backend = QV_AsyncMultiplayer::Instance();
    if (keys.empty() || !backend || !backend->currentPlayerUser) return;
    if (const BusyCount::Gate gate = QV_AsyncMultiplayer::InitialCheck(tag))
        ToBackend()->DeleteAttrs(*backend->currentPlayerUser, keys, tag);
}
