/*
 * Asks the service for its settings, reads the answer and puts it into the configuration. Fetch
 * fills the shared Answer and ends when the request is over, whether it succeeded or not; Apply is
 * then a separate step for the caller. The version of the event filter is kept in the player's
 * preferences between runs and sent with the next question.
 */
#include "services/analytics/pipeline/QVARemoteConfigService.h"

#include "engine/data/Json.h"
#include "engine/data/Text.h"
#include "engine/net/WebAddress.h"
#include "services/analytics/pipeline/QVALog.h"
#include "services/analytics/pipeline/QVAnalyticsConfig.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/utilities/NetworkUtil.h"
#include "services/utilities/ProjectManager.h"
#include "services/utilities/QVPlayerPref.h"

#include <algorithm>

constexpr const char* filterVersionKey = "QVA_EventFilterVersion";

Routine QVARemoteConfigService::Fetch(std::shared_ptr<Answer> answer)
{
    const ProjectManager& project = ProjectManager::GetInstance();
    // The answer keeps its defaults, so events stay enabled.
    if (project.qvaCheckUrl.empty()) co_return;
    const Json question = Json::Members{{"gameId", project.GameId()},
                                        {"gameVersion", DeviceInfoManager::GetBuildVersion()},
                                        {"eventFilterVersion", QVPlayerPref::GetString(filterVersionKey, "0.0")}};
    // Shared with the callback, which therefore doesn't depend on the routine's own variables.
    auto isDone = std::make_shared<bool>(false);
    const auto take = [answer, isDone](const NetworkUtil::Answer& text, const ResponseHeader& header) {
        if (text && header.IsSuccess()) *answer = Read(*text);
        *isDone = true;
    };
    constexpr int seconds = 10, attempts = 3;
    NetworkUtil::WebRequest_Post_Async(project.qvaCheckUrl, question.Write(), seconds, attempts,
                                       NetworkUtil::CONTENT_JSON, "QVARemoteConfigService", take);
    co_await Until([isDone] { return *isDone; });
}

QVARemoteConfigService::Answer QVARemoteConfigService::Read(const std::string& text)
{
    const Result<Json> told = Json::ParseObject(text);
    if (!told) QVALog::Warn("QVARemoteConfigService.FetchAsync", told.Error());
    // Without the status "ok", the default answer is returned, which leaves events enabled.
    if (!told || !Text::EqualsIgnoringCase((*told)["status"].Text(), "ok")) return {};
    if (const std::string& version = (*told)["eventFilterVersion"].Text(); !version.empty())
        QVPlayerPref::SetString(filterVersionKey, version);
    // Once the status is "ok", only "yes" keeps events enabled, in upper or lower case. A cap that
    // isn't a number becomes 0, which Apply ignores.
    return {.isEnabled = Text::EqualsIgnoringCase((*told)["enabled"].Text(), "yes"),
            .qvaUrl = (*told)["qvaUrl"].Text(),
            .bulkQvaEventCap = Text::ToInt((*told)["bulkQvaEventCap"].Text()).value_or(0)};
}

// Doesn't look at isEnabled; the caller has to do that.
void QVARemoteConfigService::Apply(const Answer& answer, QVAnalyticsConfig& config)
{
    constexpr int lowestCap = 20;
    if (WebAddress::KeepsSecrets(answer.qvaUrl)) config.Endpoint = answer.qvaUrl;
    // Caps up to 20 are ignored, including the 0 that stands for none.
    if (answer.bulkQvaEventCap <= lowestCap) return;
    config.MaxBatchSize = answer.bulkQvaEventCap;
    // The minimum may not exceed the maximum: with a minimum of 50 and a cap of 30, both become
    // 30.
    config.MinBatchSize = std::min(config.MinBatchSize, config.MaxBatchSize);
}
