/*
 * Runs a phone's radio for a test and sums up the result in one line. Advertise and Discover take
 * the lease through IsReady before they start the radio. Tick then takes the phone's events, which
 * update the flags, the endpoints and the failure that Status shows. The lease is kept until Stop,
 * or until another user takes the radio away.
 */
#include "localmp/transports/radio/NearbyPhase1Probe.h"

#include "services/platform/Device.h"

// The lambda runs when another lease preempts this one. The radio has already changed hands by
// then, so it calls Close itself; Stop would skip that.
NearbyPhase1Probe::NearbyPhase1Probe(std::unique_ptr<INearbyNative> native)
    : m_native(std::move(native)), m_lease(m_native->Phone(), "the Nearby probe", [this] {
          Forget();
          m_failure = "stopped - the transport is using Nearby";
          m_native->Close();
      })
{}

void NearbyPhase1Probe::Forget()
{
    m_isAdvertising = m_isDiscovering = m_isConnected = false;
    m_endpoints.clear();
}

bool NearbyPhase1Probe::IsReady()
{
    m_failure.clear();
    if (!m_lease.TryAcquire())
        m_failure =
            m_lease.HolderName() + " is using the plugin - switch transport, or use the lobby Host/Discover instead";
    else if (Result<void> works = m_native->CanWork(); !works)
        m_failure = "plugin unavailable: " + works.Error();
    return m_failure.empty();
}

void NearbyPhase1Probe::Advertise()
{
    if (!IsReady()) return;
    // Set before the phone answers; its Advertising event later confirms or clears the flag.
    m_isAdvertising = true;
    m_native->StartAdvertising(Device::Model());
}

void NearbyPhase1Probe::Discover()
{
    if (!IsReady()) return;
    m_isDiscovering = true;
    m_endpoints.clear();
    m_native->StartDiscovery();
}

void NearbyPhase1Probe::Stop()
{
    Forget();
    // Without the lease, the radio may be serving another user, whose connection must stay open.
    // The check has to come before Release, which gives the lease up.
    if (m_lease.IsHeld()) m_native->Close();
    m_lease.Release();
}

void NearbyPhase1Probe::Tick()
{
    while (m_lease.IsHeld()) {
        std::optional<std::string> record = m_native->PollEvent();
        if (!record) return;
        // An empty record is skipped, while an absent one ends the loop.
        if (std::optional<RadioEvent> event = RadioEvent::Read(*record)) HandleEvent(*event);
    }
}

void NearbyPhase1Probe::HandleEvent(const RadioEvent& event)
{
    // The id ends at the first tab. Without a tab, find returns npos, and the whole text is the
    // id.
    std::string id = event.text.substr(0, event.text.find('\t'));
    switch (static_cast<NearbyEventKind>(event.kind)) {
    case NearbyEventKind::Connected:
        m_isConnected = true;
        break;
    case NearbyEventKind::Disconnected:
        m_isConnected = false;
        m_failure = event.text;
        break;
    case NearbyEventKind::Error:
        m_failure = event.text;
        break;
    case NearbyEventKind::EndpointFound:
        m_endpoints.insert(id);
        break;
    case NearbyEventKind::EndpointLost:
        m_endpoints.erase(id);
        break;
    case NearbyEventKind::Advertising:
        return HandleOutcome(event.text, "advertising", m_isAdvertising);
    case NearbyEventKind::Discovering:
        return HandleOutcome(event.text, "discovering", m_isDiscovering);
    default:
        break;
    }
}

// `isOn` is the flag of the action that `what` names. The status "1" sets it and clears the
// failure; a code, a tab and "busy" clear it and give "advertising failed: busy".
void NearbyPhase1Probe::HandleOutcome(const std::string& status, const char* what, bool& isOn)
{
    std::optional<std::string> failure = NearbyFailureIn(status);
    isOn = !failure;
    m_failure = failure ? std::string(what) + " failed: " + *failure : "";
}

std::string NearbyPhase1Probe::Status() const
{
    std::string doing = std::string(m_isAdvertising ? "advertising " : "") + (m_isDiscovering ? "finding " : "");
    return "nearby: " + (doing.empty() ? "idle " : doing) + "peers=" + std::to_string(m_endpoints.size()) +
           (m_isConnected ? " connected" : "") + (m_failure.empty() ? "" : " | " + m_failure);
}
