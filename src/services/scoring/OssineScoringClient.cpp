#include "services/scoring/OssineScoringClient.h"

#include "engine/data/JsonRecords.h"
#include "engine/net/WebAddress.h"
#include "engine/net/WebRequest.h"
#include "services/logging/Debug.h"
#include "services/utilities/ServiceSettings.h"

#include <cmath>

OssineScoringConfig OssineScoringConfig::FromSettings()
{
    const ServiceSettings& settings = ServiceSettings::Get();
    if (!WebAddress::KeepsSecrets(settings.offerScoringUrl)) return {};
    return {.baseUrl = settings.offerScoringUrl, .apiKey = settings.offerScoringKey};
}

void ScoringRequest::Describe(Fields& f)
{
    f("DeviceId", DeviceId).Key("device_id");
    f("LootDistinctTypes", LootDistinctTypes).Key("loot_distinct_types");
    f("SessDurationTotal", SessDurationTotal).Key("sess_duration_total");
    f("MatchAvgFightTime", MatchAvgFightTime).Key("match_avg_fight_time");
    f("MatchWins", MatchWins).Key("match_wins");
    f("InstallHour", InstallHour).Key("install_hour");
    f("VPayCount", VPayCount).Key("vpay_count");
}

void StarterOffer::Describe(Fields& f)
{
    f("Offer", Offer).Key("offer");
    f("PriceUsd", PriceUsd).Key("price_usd");
    f("Policy", Policy).Key("policy");
}

void ScoringData::Describe(Fields& f)
{
    f("Score", Score).Key("score");
    f("BucketRaw", BucketRaw).Key("bucket");
    f("Starter", Starter).Key("starter_offer");
    f("ModelVersion", ModelVersion).Key("model_version");
}

static ScoringResult Failed(int status, std::string code, std::string message)
{
    return {.StatusCode = status, .ErrorCode = std::move(code), .Message = std::move(message)};
}

static ScoringResult ReadAnswer(const std::string& body)
{
    constexpr int answered = 200;
    const Result<Json> envelope = Json::Parse(body);
    if (!envelope) return Failed(answered, "PARSE_ERROR", envelope.Error());
    const Json& data = (*envelope)["data"];
    ScoringResult result;
    result.Ok = (*envelope)["success"].Bool() && data.IsObject() && FromJson(data, result.Data);
    if (result.Ok) return result;
    const std::string code = (*envelope)["error"]["code"].Text();
    return Failed(answered, code.empty() ? "BAD_RESPONSE" : code, "200 without usable data");
}

static ScoringResult Read(const WebResponse& response)
{
    if (response.IsSuccess()) return ReadAnswer(response.body);
    if (response.failure != WebFailure::Refused) return Failed(response.status, "TRANSPORT_ERROR", response.message);
    switch (response.status) {
    case 401:
        return Failed(401, "UNAUTHORIZED", response.message);
    case 403:
        return Failed(403, "FORBIDDEN", response.message);
    case 422:
        return Failed(422, "VALIDATION_ERROR", response.message);
    case 503:
        return Failed(503, "MODEL_UNAVAILABLE", response.message);
    default:
        return Failed(response.status, "HTTP_" + std::to_string(response.status), response.message);
    }
}

static std::string WithoutSlashes(std::string address)
{
    while (address.ends_with("/")) address.pop_back();
    return address;
}

Routine OssineScoringClient::ScoreAsync(ScoringWindow window, ScoringRequest body, ScoringResult& result) const
{
    WebRequest request = WebRequest::Post(WithoutSlashes(m_config.baseUrl) + WithoutSlashes(m_config.pathPrefix) +
                                              (window == ScoringWindow::ThirtyMinutes ? "/30m" : "/12h"),
                                          ToJson(body).Write(), "application/json");
    request.headers = {{"X-API-Key", m_config.apiKey}, {"Accept", "application/json"}};
    request.timeoutSeconds = m_config.timeoutSeconds;
    int retries = 0;
    bool hasWaitedForModel = false;
    while (true) {
        const auto transfer = request.Send();
        co_await transfer->Finished();
        result = Read(transfer->Response());
        if (result.ErrorCode == "TRANSPORT_ERROR" && retries < m_config.maxNetworkRetries) {
            co_await RealSeconds(m_config.networkRetryBaseDelaySeconds * std::exp2(static_cast<float>(retries++)));
        } else if (result.StatusCode == 503 && !std::exchange(hasWaitedForModel, true)) {
            co_await RealSeconds(m_config.retryDelaySeconds);
        } else {
            break;
        }
    }
    if (!result.Ok) Debug::Log("No offer score: " + result.ErrorCode);
}
