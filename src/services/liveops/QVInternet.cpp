#include "services/liveops/QVInternet.h"

#include "engine/base/Fields.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Text.h"
#include "engine/net/MainThread.h"
#include "engine/net/ThreadPool.h"
#include "engine/net/UdpSocket.h"
#include "engine/net/WebRequest.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"
#include "services/liveops/QVInternetConnection.h"
#include "services/liveops/QVTimer.h"
#include "services/remotedata/PluginsManager.h"
#include "services/utilities/ServiceSettings.h"
#include "services/utilities/Util.h"

#include <algorithm>

static constexpr const char* fileName = "qv_internet_check_config.json";

void QVInternetConnection::StartInternetMonitoring() { QVInternet::Instance().InitializeInternetMonitoring(); }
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
    MEMBERS(f, invalidHttpCodes);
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

/// Reads from the configuration file which servers are asked. If it names none, the usual ones are kept.
void QVInternet::UpdateConfigData()
{
    const QVInternetConfigData usual = QVInternetConfigData::GetDefaultData();
    const std::string text = PluginsManager::GetFileData(fileName);
    configData = text.empty() ? usual : ParseRecord<QVInternetConfigData>(text).ValueOr(usual);
    if (configData.timeServersList.empty()) configData.timeServersList = usual.timeServersList;
    // starts to ask now if that was requested earlier, when no servers were known
    if (m_isWanted) InitializeInternetMonitoring();
}

void QVInternet::InitializeInternetMonitoring()
{
    m_isWanted = true;
    if (!m_monitor.IsRunning() && HasServers()) m_monitor = StartRoutine(Monitor());
}

void QVInternet::OnPause(bool isPaused)
{
    if (isPaused)
        m_monitor.Stop();
    else if (m_isWanted)
        InitializeInternetMonitoring();
}

/// Returns the number in four bytes, of which the highest comes first.
static int64_t NumberIn(std::string_view bytes)
{
    int64_t number = 0;
    for (const char byte : bytes.substr(0, 4)) number = number << 8 | static_cast<uint8_t>(byte);
    return number;
}

/// Runs in the background. Returns the time of a time server in milliseconds since 1970, or 0 if it doesn't answer.
static int64_t AskByNtp(const std::string& server, int timeoutInMillis)
{
    constexpr uint16_t port = 123;
    constexpr int64_t secondsUntil1970 = 2'208'988'800; // the protocol counts seconds from 1900, not from 1970
    const size_t colon = server.find(':');
    const bool hasPort = colon != std::string::npos;
    const auto found =
        Socket::LookUp(server.substr(0, colon),
                       hasPort ? static_cast<uint16_t>(Text::ToInt(server.substr(colon + 1)).value_or(port)) : port);
    if (!found || found->empty()) return 0;
    std::string question(48, '\0');
    question[0] = 0x1b; // the first byte of a question to a time server says: protocol version 3, sent by a client
    UdpSocket socket;
    const bool isIp6 = Text::Contains(found->front().host, ":");
    if (!socket.Open({isIp6 ? "::" : "0.0.0.0", 0}) || !socket.Send(found->front(), question)) return 0;
    if (!socket.Wait(timeoutInMillis)) return 0;
    const std::optional<Datagram> answer = socket.Receive();
    if (!answer || answer->bytes.size() < question.size()) return 0;
    const std::string_view sentAt = std::string_view(answer->bytes).substr(40);
    const int64_t seconds = NumberIn(sentAt), fraction = NumberIn(sentAt.substr(4));
    return std::max<int64_t>((seconds - secondsUntil1970) * 1000 + (fraction * 1000 >> 32), 0);
}

/// Asks each server once, until one tells its time. If the device has slept during a request, the answer is outdated
/// and the server is asked again.
Routine QVInternet::AskServers(std::shared_ptr<Answer> answer)
{
    // longest time that a request can take, in seconds: if it took longer, the device has slept, and the answer is
    // outdated
    constexpr double longest = 30.0;
    const std::vector<std::string> servers = configData.timeServersList;
    for (const std::string& server : servers) {
        double askedAt = 0.0;
        do {
            askedAt = Time::RealSinceStart();
            co_await (server.starts_with("http") ? AskByWeb(server, answer) : AskTimeServer(server, answer));
        } while (answer->millis > 0 && Time::RealSinceStart() - askedAt > longest);
        if (answer->millis > 0) co_return;
        co_await RealSeconds(1.0f);
    }
}

Routine QVInternet::AskByWeb(std::string server, std::shared_ptr<Answer> answer)
{
    WebRequest request = WebRequest::Head(server);
    request.headers.Add("Cache-Control", "no-cache, no-store");
    request.timeoutSeconds = static_cast<float>(configData.timeoutInMillis) / 1000.0f;
    auto transfer = request.Send();
    co_await transfer->Finished();
    const WebResponse& response = transfer->Response();
    if (response.IsSuccess())
        *answer = {Util::GetMillisFromServerTime(response.headers.Get("Date")), response.status};
    else
        *answer = {};
}

Routine QVInternet::AskTimeServer(std::string server, std::shared_ptr<Answer> answer)
{
    auto told = std::make_shared<std::optional<int64_t>>();
    ThreadPool::RunApart([server, timeout = configData.timeoutInMillis, told] {
        MainThread::Post([told, millis = AskByNtp(server, timeout)] { *told = millis; });
    });
    co_await Until([told] { return told->has_value(); });
    *answer = {**told, **told > 0 ? 200 : 404};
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
        // Each answer shows that there is a connection, unless the configuration lists its status as "not connected".
        // An answer without a date counts, too, although it doesn't tell the time.
        m_isConnected = std::ranges::count(configData.invalidHttpCodes, answer->status) == 0;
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
