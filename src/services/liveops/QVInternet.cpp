#include "services/liveops/QVInternet.h"

#include "engine/base/Fields.h"
#include "engine/data/JsonRecords.h"
#include "engine/net/WebRequest.h"
#include "engine/scene/Scenes.h"
#include "services/liveops/QVInternetConnection.h"
#include "services/liveops/QVTimer.h"
#include "services/remotedata/PluginsManager.h"
#include "services/utilities/ServiceSettings.h"
#include "services/utilities/Util.h"

static constexpr const char* fileName = "qv_internet_check_config.json";

void QVInternetConnection::StartInternetMonitoring() { QVInternet::Instance().InitializeInternetMonitoring(); }
void QVInternetConnection::StopInternetMonitoring() { QVInternet::Instance().TerminateInternetMonitoring(); }
bool QVInternetConnection::IsInternetConnected()
{
    return !QVInternet::HasServers() || QVInternet::Instance().IsInternetConnected();
}

QVInternetConfigData QVInternetConfigData::GetDefaultData()
{
    QVInternetConfigData data;
    const std::string& backend = ServiceSettings::Get().backendUrl;
    if (!backend.empty()) data.timeServersList = {backend + "/date.txt"};
    return data;
}

void QVInternetConfigData::Describe(Fields& f)
{
    MEMBERS(f, maxUpdateIntervalInMillis, timeoutInMillis, updateIntervalInMillisIfNotReachable, timeServersList);
    SKIPPED(f, invalidHttpCodes);
}

QVInternet& QVInternet::Instance()
{
    static auto& instance = *new Ref<QVInternet>;
    if (!instance) instance = SceneObject::Create("QVInternetPlugin").Add<QVInternet>();
    return *instance;
}

void QVInternet::Describe(Fields& f) { SKIPPED(f, configData, m_listening, m_monitor, m_isWanted, m_isConnected); }

void QVInternet::OnCreated()
{
    Scenes::KeepAcrossLoads(Object());
    UpdateConfigData();
    m_listening.Add(GameBalancingPlugin::OnGameBalancingInitializeComplete, this, &QVInternet::UpdateConfigData);
    m_listening.Add(GameBalancingPlugin::OnFileDownloadComplete, this, [this](const std::string& file) {
        if (file == fileName) UpdateConfigData();
    });
}

/// A file without servers keeps to the usual ones.
void QVInternet::UpdateConfigData()
{
    const QVInternetConfigData usual = QVInternetConfigData::GetDefaultData();
    configData = usual;
    const std::string text = PluginsManager::GetFileData(fileName);
    if (text.empty()) return;
    configData = ParseRecord<QVInternetConfigData>(text).ValueOr(usual);
    if (configData.timeServersList.empty()) configData.timeServersList = usual.timeServersList;
}

void QVInternet::InitializeInternetMonitoring()
{
    m_isWanted = true;
    if (!m_monitor.IsRunning() && HasServers()) m_monitor = StartRoutine(Monitor());
}

void QVInternet::TerminateInternetMonitoring()
{
    m_isWanted = false;
    m_monitor.Stop();
}

void QVInternet::OnPause(bool isPaused)
{
    if (isPaused)
        m_monitor.Stop();
    else if (m_isWanted)
        InitializeInternetMonitoring();
}

/// Each once, until one tells its time.
Routine QVInternet::AskServers(std::shared_ptr<Answer> answer)
{
    const std::vector<std::string> servers = configData.timeServersList;
    for (const std::string& server : servers) {
        WebRequest request = WebRequest::Head(server);
        request.headers.Add("Cache-Control", "no-cache, no-store");
        request.timeoutSeconds = static_cast<float>(configData.timeoutInMillis) / 1000.0f;
        auto transfer = request.Send();
        co_await transfer->Finished();
        const WebResponse& response = transfer->Response();
        *answer = {Util::GetMillisFromServerTime(response.headers.Get("Date")),
                   response.status ? response.status : 404};
        if (response.status >= 400) answer->millis = 0;
        if (answer->millis > 0) co_return;
        co_await RealSeconds(1.0f);
    }
}

void QVInternet::GetCurrentTimeMillisFromServer(OnTime callback) { StartRoutine(AskOnce(std::move(callback))); }

Routine QVInternet::AskOnce(OnTime callback)
{
    auto answer = std::make_shared<Answer>();
    co_await AskServers(answer);
    callback(answer->millis);
}

Routine QVInternet::Monitor()
{
    int interval = configData.updateIntervalInMillisIfNotReachable, increment = 0;
    for (;;) {
        auto answer = std::make_shared<Answer>();
        co_await AskServers(answer);
        m_isConnected = answer->millis > 0 && !configData.invalidHttpCodes.contains(answer->status);
        QVTimer::Take(answer->millis);
        if (answer->millis > 0) {
            interval = std::min(interval + increment, configData.maxUpdateIntervalInMillis);
            increment = 1000;
        } else {
            interval = configData.updateIntervalInMillisIfNotReachable;
            increment = 0;
        }
        co_await RealSeconds(static_cast<float>(interval) / 1000.0f);
    }
}
