#include "online/AsyncAlliance.h"

#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;

bool AsyncAlliance::AsyncSetting::IsInCharacterLimit(const std::string& input) const
{
    const auto length = static_cast<int>(Text::Length(input));
    return length >= minimumCharacters && length <= maximumCharacters;
}

bool AsyncAlliance::CanAcceptClanJoinRequest()
{
    const Backend* backend = Backend::Instance();
    return backend && backend->player && backend->player->LeadsClan() && backend->player->bIsClanOwner;
}

std::string AsyncAlliance::ClanIcon(const QV_Clan& clan) { return ClanIcon(clan.customData); }

std::string AsyncAlliance::ClanIcon(const std::string& customData)
{
    const Json chosen = Json::Parse(customData).ValueOr(Json())["IconName"];
    if (chosen.IsNull()) return {};
    const int number = chosen.IsText() ? Text::ToInt(chosen.Text()).value_or(1) : chosen.Int();
    return Text::Format("{0:00}", std::clamp(number, 1, iconCount));
}

std::string AsyncAlliance::RoleText(ClanRole role)
{
    const char* key = role == ClanRole::owner       ? "k_ALLIANCE_AL_ROLE_LEADER"
                      : role == ClanRole::co_leader ? "k_ALLIANCE_AL_ROLE_CO_LEADER"
                      : role == ClanRole::rookie    ? "k_ALLIANCE_AL_ROLE_ROOKIE"
                                                    : "k_ALLIANCE_AL_ROLE_MEMBER";
    return Texts::Get(key);
}
