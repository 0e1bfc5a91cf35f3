#include "online/AsyncAlliance.h"

#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;
using Message = const std::string&;

bool AsyncAlliance::AsyncSetting::IsInCharacterLimit(const std::string& input) const
{
    const auto length = static_cast<int>(Text::Length(input));
    return length >= minimumCharacters && length <= maximumCharacters;
}

AsyncAlliance::AsyncAlliance()
    : m_network(Backend::OnNetworkFailureEvent.Connect(
          [this](int code, Message text, Message tag) { OnError(AllianceAPIs::NetworkError, code, text, tag); })),
      m_server(Backend::OnServerErrorEvent.Connect(
          [this](int code, Message text, Message tag) { OnError(AllianceAPIs::ServerError, code, text, tag); }))
{}

void AsyncAlliance::OnError(AllianceAPIs kind, int code, const std::string& text, const std::string& tag)
{
    if (Text::Contains(tag, callTag) && currentRunningAPI != kind)
        AddResponse({.apiType = kind, .isSuccess = false, .response = {code, text, tag}});
}

// --- The player's alliance

bool AsyncAlliance::CanAcceptClanJoinRequest()
{
    const Backend* backend = Backend::Instance();
    return backend && backend->player && backend->player->HasJoinedClan() && backend->player->bIsClanOwner;
}

std::vector<std::shared_ptr<QV_ClanActivity>> AsyncAlliance::GetRequestActivity()
{
    const auto clan = Backend::Instance() ? Backend::Instance()->PlayersClan() : nullptr;
    if (!clan) return {};
    return clan->activities.GetActivities(ActivityType::GIFT_REQUESTED);
}

std::string AsyncAlliance::ClanIcon(const QV_Clan& clan)
{
    constexpr int icons = 132;
    const Json chosen = Json::Parse(clan.customData).ValueOr(Json())["IconName"];
    if (chosen.IsNull()) return {};
    const int number = chosen.IsText() ? Text::ToInt(chosen.Text()).value_or(1) : chosen.Int();
    return Text::Format("{0:00}", std::clamp(number, 1, icons));
}

std::string AsyncAlliance::RoleText(ClanRole role)
{
    const char* key = role == ClanRole::owner       ? "k_ALLIANCE_AL_ROLE_LEADER"
                      : role == ClanRole::co_leader ? "k_ALLIANCE_AL_ROLE_CO_LEADER"
                      : role == ClanRole::rookie    ? "k_ALLIANCE_AL_ROLE_ROOKIE"
                                                    : "k_ALLIANCE_AL_ROLE_MEMBER";
    return Texts::Get(key);
}

// --- Requests and their results

std::string AsyncAlliance::SetTag(const std::string& tag) const
{
    return Text::Format("{0}@{1}@{2}", callTag, tag, EnumText(currentRunningAPI));
}

std::string AsyncAlliance::GetTag(const std::string& tag)
{
    const std::vector<std::string> parts = Text::Split(tag, "@");
    return parts.size() > 1 ? parts[1] : tag;
}

/// A request to join goes on while others are answered.
void AsyncAlliance::AddResponse(const AllianceServerRespond& response)
{
    using enum AllianceAPIs;
    if (response.apiType != JoinRequest && currentRunningAPI != JoinRequest) {
        const AllianceAPIs before = std::exchange(currentRunningAPI, None);
        OnAllianceWaitServerResponse(response.apiType != before, None);
    }
    OnAllianceServerResponse(response);
}
