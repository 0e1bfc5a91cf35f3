/*
 * Turns a backend user's attributes into the game's account record. Describe ties each attribute
 * key to a member, and CopyFrom looks every attribute up in that table through FillAttribute
 * before it sorts the rest by prefix. The flags, scores and visible name are derived afterwards,
 * since they depend on the copied members. QV_User::Create builds on this and adds the clan.
 */
#include "backend/QV_Account.h"

#include "backend/QV_ProfileScores.h"
#include "backend/QV_User.h"
#include "backend/async/UserNameRules.h"
#include "backend/client/VXUser.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Text.h"

#include <algorithm>

void QV_Account::Describe(Fields& f)
{
    // Keys that differ from the member's name are spelled out; MEMBERS takes the name itself as
    // the key, so renaming such a member changes which attribute it reads.
    f("username", userName);
    f("uType", uType);
    f("prev_username", prevUserName);
    f("former_names", formerNames);
    f("vxid", vx_id);
    f("first_name", firstName);
    f("last_name", lastName);
    MEMBERS(f, email, country, language, roles, latitude, longitude, display_name, customData, extras, event_group_id);
    f("picture_url", picUrl);
    f("device_id", deviceID);
    MEMBERS(f, device, qv_game_id, qv_device_id, qv_version, qv_game_name);
    MEMBERS(f, QV_ID, APPLE_ID, APPLE_Email, FB_ID, FB_Email, FB_PicUrl, GP_ID, GP_Email, GP_PicUrl);
    MEMBERS(f, existingLeagues, pastLeagues, existingEventsData, clanMiscData);
    f("blocked", bIsBlocked);
}

bool QV_Account::FillAttribute(const FieldTable& fields, void* record, const std::string& key, const std::string& text)
{
    const Field* field = fields.FindKey(key);
    if (!field) return false;
    // Map members arrive as JSON inside a text and are parsed first; text that can't be parsed
    // counts as an empty object.
    const Json value = field->type->kind == FieldKind::Map ? Json::Parse(text).ValueOr(Json::Object()) : Json(text);
    (void)FromJson(value, *field->type, field->In(record)); // an invalid value leaves the field as it is
    // True even if the value was invalid, because the key is known and CopyFrom needn't try the
    // prefixes.
    return true;
}

void QV_Account::CopyFrom(const VXUser& user)
{
    const FieldTable& fields = FieldsOf<QV_Account>();
    // Unlike the other members, these two maps are rebuilt, so entries that the user no longer has
    // disappear.
    gameData.clear();
    customAttributes.clear();
    for (const auto& [key, value] : user.attribs()) {
        if (FillAttribute(fields, this, key, value)) continue;
        // The prefix is cut off: "gameData_level" is stored under "level".
        if (key.starts_with("gameData_"))
            gameData[key.substr(9)] = value;
        else if (key.starts_with("_custom_"))
            customAttributes[key.substr(8)] = value;
    }
    userName = user.UserName();
    if (!user.vx_id.empty()) vx_id = user.vx_id;
    // Older versions of the game used these names for the attributes.
    for (auto [older, field] : {std::pair("fbid", &FB_ID),
                                {"googleid", &GP_ID},
                                {"Email", &email},
                                {"fname", &firstName},
                                {"lname", &lastName}})
        if (field->empty()) *field = user.Attribute(older);
    bIsBot = user.is_bot.value_or(bIsBot);
    bIsDeleted = user.deleted.value_or(bIsDeleted);
    // Needs bIsBlocked from the loop above. A missing lock flag counts as unlocked, whereas the
    // two flags before it keep their old value.
    bIsLocked = user.locked.value_or(false) || bIsBlocked;
    if (!profileScores) profileScores = std::make_shared<QV_ProfileScores>();
    profileScores->CopyFrom(user);
    // Comes last, since GetName reads the members filled above.
    name = profileScores->name = UserNameRules::GetName(*this);
}

bool QV_Account::IsGuest() const { return Text::Contains(roles, EnumText(QV_Role_Type::Guest)); }

bool QV_Account::IsMatched(const std::string& other) const
{
    return UserNameRules::IsMatched(userName, other) ||
           std::ranges::any_of(Text::SplitWithoutEmpty(formerNames, ","),
                               [&](const std::string& former) { return UserNameRules::IsMatched(former, other); });
}

std::shared_ptr<QV_User> QV_User::Create(const VXUser& user)
{
    auto made = std::make_shared<QV_User>();
    made->CopyFrom(user);
    const auto clan = made->clanMiscData.find("clan_id");
    // Only "0" marks a clan that the player has left.
    if (clan != made->clanMiscData.end() && made->clanMiscData["currently_joined"] != "0") {
        made->clanId = clan->second;
        made->clanName = made->clanMiscData["clan_name"];
        made->clanRole = EnumFrom<ClanRole>(made->clanMiscData["clan_role"]).value_or(ClanRole::none);
    }
    return made;
}

std::shared_ptr<QV_User> QV_User::Create(const std::string& userName)
{
    auto made = std::make_shared<QV_User>();
    made->userName = userName;
    made->name = UserNameRules::GetName(*made);
    return made;
}

std::shared_ptr<VXUser> QV_User::GetVXUser() const { return VXUser::Make("username", userName); }
