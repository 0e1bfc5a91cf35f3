#include "social/war/AllianceWarAPI.h"

#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/clans/QV_Clan.h"
#include "backend/client/Reply.h"
#include "engine/data/Text.h"
#include "engine/net/MainThread.h"
#include "engine/net/WebRequest.h"
#include "services/platform/ServerKeys.h"
#include "services/utilities/ServiceSettings.h"

using Backend = QV_AsyncMultiplayer;

/// The data that every request carries. The service knows its leagues and their boards by itself.
static Json RequestFields(const QV_Clan& clan, const std::string& leagueId)
{
    Json about = Json::Members{{"gameId", QV_ServerLayer::QV_GameID}, {"uniqueId", QV_ServerLayer::QV_DeviceID}};
    for (const auto& [key, value] : {std::pair("version", QV_ServerLayer::QV_Version),
                                     {"leagueId", leagueId},
                                     {"userName", Backend::userName},
                                     {"clanId", clan.id},
                                     {"clanName", clan.name},
                                     {"clanTag", clan.tag},
                                     {"clanPrivacy", EnumText(clan.privacy)},
                                     {"clanOwner", clan.owner ? clan.owner->userName : ""}})
        about.Set(key, value);
    return about;
}

static Result<Json> DataOf(const WebResponse& response)
{
    const Json reply = Json::Parse(response.body).ValueOr(Json());
    if (reply["status"].Text() == "ok" && reply["data"].Count() > 0) return reply["data"];
    const Json& error = reply["error"];
    if (reply["status"].Text() != "error") return Failure{"Invalid JSON in output", AllianceWarAPI::serverError};
    return Failure{error["message"].Text(), error["code"].Int()};
}

/// Sends the request, and once more if no useful answer comes, so it must be safe to repeat. A refusal is an answer.
static Routine SendUntilAnswered(WebRequest request, std::function<void(const WebResponse&)> take)
{
    std::shared_ptr<WebTransfer> transfer;
    const auto isOpen = [&] { return transfer->Response().IsLost() || transfer->Response().IsWorthAnotherTry(); };
    for (int tries = 2; tries > 0 && (!transfer || isOpen()); --tries) {
        transfer = request.Send();
        co_await transfer->Finished();
        if (const float rest = transfer->Response().SecondsToRest(); rest > 0.0f && tries > 1)
            co_await RealSeconds(rest);
    }
    take(transfer->Response());
}

/// Sends the request and reads the answer. An answer that makes no sense counts as a failure.
template <class Info> static void Ask(const std::string& path, const std::string& leagueId, const char* status,
                                      const std::function<Result<Info>(const Json&)>& read,
                                      AllianceWarAPI::Callback<Info> callback)
{
    const auto clan = Backend::PlayersClan();
    if (!clan || !Backend::IsNetworkAvailable())
        return MainThread::Post(
            [callback = std::move(callback)] { callback(Failure{"No Network Available", AllianceWarAPI::noNetwork}); });
    Json about = RequestFields(*clan, leagueId);
    if (status) about.Set("status", status);
    const std::string address = ServiceSettings::Get().gamesApiUrl + path;
    WebRequest request = WebRequest::Post(address, about.Write(), "application/json");
    ServerKeys::AddTo(request.headers);
    request.followsRedirects = false;
    const auto take = [read, callback = std::move(callback)](const WebResponse& response) {
        const Result<Json> data = DataOf(response);
        callback(data ? read(*data) : Result<Info>(data.Why()));
    };
    Backend::Instance()->StartRoutine(SendUntilAnswered(std::move(request), take));
}

static Failure InvalidReply() { return {"Invalid JSON in output", AllianceWarAPI::serverError}; }

static Result<QV_ParticipationInfo> ReadParticipation(const Json& told)
{
    return QV_ParticipationInfo{.isActive = Reply::Text(told["status"]) == "1",
                                .userName = told["userName"].Text(),
                                .timestamp = told["timestamp"].Int64()};
}

static Result<QV_OpponentInfo> ReadOpponent(const Json& told)
{
    const auto clan = std::make_shared<QV_Clan>();
    clan->id = told["clanId"].Text();
    clan->name = told["clanName"].Text();
    clan->tag = told["clanTag"].Text();
    clan->customData = told["customData"].Text();
    clan->privacy = EnumFrom<ClanPrivacy>(told["clanPrivacy"].Text()).value_or(ClanPrivacy::none);
    if (const std::string owner = told["clanOwner"].Text(); !owner.empty()) clan->owner = QV_User::Create(owner);
    if (clan->id.empty()) return InvalidReply();
    return QV_OpponentInfo{.clan = clan, .timestamp = told["timestamp"].Int64()};
}

static QV_ResultInfo ReadScores(const Json& told)
{
    using enum QV_ResultInfo::Result;
    const std::string word = Text::ToLower(told["warResult"].Text());
    return {.result = word == "win"    ? Win
                      : word == "lose" ? Lose
                      : word == "tie"  ? Tie
                                       : None,
            .score = told["lbScore"].Double(),
            .oppnScore = told["oppnScore"].Double()};
}

static Result<QV_ResultInfo> ReadResult(const Json& told)
{
    const QV_ResultInfo info = ReadScores(told);
    if (info.result == QV_ResultInfo::Result::None) return InvalidReply();
    return info;
}

static Result<QV_StandingInfo> ReadStanding(const Json& told)
{
    const Result<QV_OpponentInfo> rival = ReadOpponent(told["opponentInfo"]);
    if (!rival) return rival.Why();
    return QV_StandingInfo{ReadScores(told), rival->clan};
}

void AllianceWarAPI::Participate(const std::string& leagueId, bool participates,
                                 Callback<QV_ParticipationInfo> callback)
{
    const char* path = participates ? "userParticipate/participate" : "userParticipate/update";
    Ask<QV_ParticipationInfo>(path, leagueId, participates ? "1" : "0", ReadParticipation, std::move(callback));
}
void AllianceWarAPI::GetParticipation(const std::string& leagueId, Callback<QV_ParticipationInfo> callback)
{
    Ask<QV_ParticipationInfo>("userParticipate/get", leagueId, nullptr, ReadParticipation, std::move(callback));
}
void AllianceWarAPI::GetMatchMakeInfo(const std::string& leagueId, Callback<QV_OpponentInfo> callback)
{
    Ask<QV_OpponentInfo>("fetchOpponentInfo", leagueId, nullptr, ReadOpponent, std::move(callback));
}
void AllianceWarAPI::GetResultInfo(const std::string& leagueId, Callback<QV_ResultInfo> callback)
{
    Ask<QV_ResultInfo>("fetchWarResult", leagueId, nullptr, ReadResult, std::move(callback));
}
void AllianceWarAPI::GetStanding(const std::string& leagueId, Callback<QV_StandingInfo> callback)
{
    Ask<QV_StandingInfo>("fetchWarStanding", leagueId, nullptr, ReadStanding, std::move(callback));
}
