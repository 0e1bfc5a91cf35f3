/*
 * Builds a complete alliance of five members in memory, with a new object on each call.
 */
#include "screens/alliance/MadeUpAlliance.h"

#include "backend/QV_ProfileScores.h"
#include "backend/QV_User.h"
#include "backend/clans/QV_Clan.h"

std::shared_ptr<QV_Clan> MadeUpAlliance::Clan()
{
    auto clan = std::make_shared<QV_Clan>();
    clan->id = "0123456789abcdef0123456789abcdef";
    clan->name = "Oak Street Wrestlers";
    clan->tag = "OAK";
    clan->description = "We fight on Mondays, and we bring cake.";
    clan->country = "DE";
    // Leads to index 14 in AlliancePictures, and so to the crest "Alliance_15".
    clan->customData = R"({"IconName": "15"})";
    clan->creationTime = DateTime::FromUnixSeconds(1'780'000'000.0);
    clan->privacy = ClanPrivacy::closed;
    clan->memberMin = 1;
    clan->memberMax = 30;
    // The first entry spells out std::pair because the type of the other entries is taken from it.
    // The owner must come first, since the code after the loop takes the front member as owner.
    for (const auto& [name, role] : {std::pair("Ann", ClanRole::owner),
                                     {"Beth", ClanRole::co_leader},
                                     {"Carl", ClanRole::member},
                                     {"Dora", ClanRole::member},
                                     {"Emil", ClanRole::rookie}}) {
        const auto member = QV_User::Create(std::string(name));
        member->name = name;
        member->clanId = clan->id;
        member->clanRole = role;
        member->profileScores = std::make_shared<QV_ProfileScores>();
        member->profileScores->level = 10 - static_cast<int>(role);
        clan->members.push_back(member);
    }
    // Counted after the loop, so that it matches the list.
    clan->memberCount = static_cast<int>(clan->members.size());
    clan->owner = clan->members.front();
    return clan;
}
