// Asks web servers for the date, one after the other until one answers: this tells whether the game is online, and what
// time it is. While monitoring is on, it asks again, at growing intervals. This also goes on during fights, since the
// main thread never waits for an answer. The device isn't asked whether it has a network: the servers may run on the
// device itself. There is one object, which survives all scene loads.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/Component.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

class Fields;

/// Which servers are asked, and how. The file "qv_internet_check_config.json" can contain other values.
struct QVInternetConfigData
{
    int maxUpdateIntervalInMillis = 20000;
    int timeoutInMillis = 5000;
    int updateIntervalInMillisIfNotReachable = 3000;
    /// Web addresses whose answers contain a date, and names of time servers. The default is the backend's address.
    std::vector<std::string> timeServersList;
    /// HTTP statuses that count as "not connected".
    std::vector<int> invalidHttpCodes = {400, 401, 404, 408, 410, 444, 451, 502, 504};

    static QVInternetConfigData GetDefaultData();
    void Describe(Fields& f);
};

class QVInternet : public Component
{
public:
    /// Returns the game's only object, which is created at the first call.
    static QVInternet& Instance();
    static bool HasServers() { return !Instance().configData.timeServersList.empty(); }

    void InitializeInternetMonitoring();
    bool IsInternetConnected() const { return m_isConnected; }

    /// Receives the time in milliseconds since 1970; 0 if no server has answered.
    using OnTime = std::function<void(int64_t)>;
    void GetCurrentTimeMillisFromServer(OnTime callback);

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnPause(bool isPaused) override;

private:
    struct Answer
    {
        int64_t millis = 0;
        int status = 404;
    };
    void UpdateConfigData();
    Routine AskServers(std::shared_ptr<Answer> answer);
    Routine AskByWeb(std::string server, std::shared_ptr<Answer> answer);
    Routine AskTimeServer(std::string server, std::shared_ptr<Answer> answer);
    Routine AskOnce(OnTime callback);
    Routine Monitor();

    QVInternetConfigData configData;
    Connections m_listening;
    RoutineHandle m_monitor;
    bool m_isWanted = false;
    bool m_isConnected = true;
};
