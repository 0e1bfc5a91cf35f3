// Tests a phone's Nearby radio alone, without a session: whether other devices can see it, and which devices it sees.
#pragma once

#include "localmp/transports/radio/NearbyPluginLease.h"
#include "localmp/transports/radio/NearbyTransport.h"

// At rest: a place in the game that shows the test's result.
class NearbyPhase1Probe
{
public:
    explicit NearbyPhase1Probe(std::unique_ptr<INearbyNative> native);

    void Advertise();
    void Discover();
    void Stop();
    /// Handles the events of the phone's radio. Called once a frame.
    void Tick();
    /// Describes the test in one line: "nearby: finding peers=2 | what went wrong".
    std::string Status() const;

private:
    bool IsReady();
    void Forget();
    void HandleEvent(const RadioEvent& event);
    void HandleOutcome(const std::string& status, const char* what, bool& isOn);

    std::unique_ptr<INearbyNative> m_native;
    NearbyPluginLease m_lease;
    bool m_isAdvertising = false, m_isDiscovering = false, m_isConnected = false;
    std::set<std::string> m_endpoints;
    std::string m_failure;
};
