/*
 * Cleans the texts that players type for an alliance, and turns alliances, roles and members into
 * texts and colours for labels. The three filters share Keep and differ in the signs they let
 * through. Nothing is stored here, and a missing event or member gives an empty or substitute
 * text.
 */
#include "screens/alliance/AllianceNames.h"

#include "backend/QV_User.h"
#include "backend/UserNames.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/ClanTitle.h"
#include "backend/clans/QV_Clan.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/ui/text/Markup.h"
#include "modes/events/EventManager.h"

#include <algorithm>

static std::string Keep(const std::string& text, std::u32string_view signs)
{
    // Filtering whole characters rather than bytes keeps letters such as "é" and the Arabic
    // punctuation of descriptions intact.
    std::u32string characters = Text::ToCharacters(text);
    // Leading spaces are cut after this, since a dropped sign can expose one: "* Oak" becomes "
    // Oak", then "Oak". Spaces at the end stay.
    std::erase_if(characters, [signs](char32_t c) { return !Text::IsLetterOrDigit(c) && signs.find(c) == signs.npos; });
    while (characters.starts_with(U' ')) characters.erase(0, 1);
    return Text::FromCharacters(characters);
}

std::string AllianceNames::FilterName(const std::string& text) { return Keep(text, U" -'"); }
// Without extra signs even spaces go, so "o-a k" becomes "OAK".
std::string AllianceNames::FilterTag(const std::string& text) { return Text::ToUpper(Keep(text, U"")); }
std::string AllianceNames::FilterDescription(const std::string& text) { return Keep(text, U" -'.,:;!?()+&/،؟؛"); }

std::string AllianceNames::LimitText(const AsyncAlliance::AsyncSetting& setting)
{
    return Texts::Format("k_ALLIANCE_AL_CHAR_LIMIT", std::max(setting.minimumCharacters, 1), setting.maximumCharacters);
}

bool AllianceNames::IsRude(const std::string& text)
{
    return UserNames::HasWebAddress(text) || UserNames::HasRudeWord(text);
}

std::string AllianceNames::Whole(const QV_Clan& clan) { return ClanTitle::Of(clan.tag, clan.name); }

std::string AllianceNames::DescriptionOf(const QV_Clan& clan)
{
    if (!ClanTitle::IsOfStrangers(clan.name)) return clan.description;
    // A group of strangers keeps the ID of its event's league in the description.
    const EventManager::EventPtr event = EventManager::Current().GetEventWRTLeagueID(clan.description);
    return event ? event->league->name : "";
}

std::string AllianceNames::FoundedText(const QV_Clan& clan)
{
    return Texts::Format("k_ALLIANCE_FOUNDED", clan.creationTime.ToText(Texts::GetPlain("k_DATE_PATTERN")));
}

std::string AllianceNames::PrivacyText(ClanPrivacy privacy)
{
    return Texts::Get(privacy == ClanPrivacy::closed ? "k_ALLIANCE_AL_SORT_CLOSED" : "k_ALLIANCE_AL_SORT_OPEN");
}

Color AllianceNames::ColorOf(ClanRole role)
{
    // Roles below co_leader, such as member and rookie, share the last colour.
    if (role == ClanRole::owner) return {1.0f, 0.82f, 0.35f};
    return role == ClanRole::co_leader ? Color(0.83f, 0.87f, 0.97f) : Color(0.85f, 0.6f, 0.4f);
}

std::string AllianceNames::Of(const QV_User& user)
{
    if (QV_AsyncMultiplayer::IsMatched(user.userName)) return Texts::Get("k_ALLIANCE_AL_CHAT_YOU");
    return Markup::Escape(user.name.empty() ? user.userName : user.name);
}

std::string AllianceNames::OfMember(const QV_Clan* clan, const std::string& userName, const std::string& otherwise)
{
    const auto member = clan ? clan->GetMember(userName) : nullptr;
    // A member stored with an empty name is treated like a missing one. The result isn't escaped
    // for markup.
    if (member && !member->name.empty()) return member->name;
    return otherwise.empty() ? userName : otherwise;
}
