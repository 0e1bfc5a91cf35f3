// Stand-ins for phones' radios, all within one test. Each behaves as the game expects it of a phone's system.
#pragma once

#include "localmp/transports/radio/ApplePeerTransport.h"
#include "localmp/transports/radio/BluetoothRfcommTransport.h"
#include "localmp/transports/radio/NearbyTransport.h"

#include <deque>

template <class Native> class StandInRadio : public Native
{
public:
    StandInRadio() { all.push_back(this); }
    ~StandInRadio() override
    {
        // Leaves the peer without a pointer to this radio. TellLost runs on the peer, so it
        // doesn't matter that the derived part of this object is already destroyed.
        Part();
        std::erase(all, this);
    }

    Result<void> CanWork() const override { return {}; }
    std::optional<std::string> PollEvent() override
    {
        // Events come out in the order in which they were told, one per call, and nullopt means
        // that none is waiting.
        if (m_events.empty()) return std::nullopt;
        std::string event = std::move(m_events.front());
        m_events.pop_front();
        return event;
    }
    /// Delivers the message in two pieces, as a stream may do.
    bool Send(std::string_view framed) override
    {
        if (!m_peer) return false;
        // Five bytes arrive as two and then three; a single byte arrives as an empty piece and
        // then the byte. The receiver has to join them.
        size_t half = framed.size() / 2;
        m_peer->Tell(0, framed.substr(0, half));
        m_peer->Tell(0, framed.substr(half));
        return true;
    }

protected:
    template <class Kind> void Tell(Kind kind, std::string_view text = {})
    {
        // The first character is the kind and the rest is the text, which may contain any bytes.
        // Kind 0 with "ab" gives three characters.
        m_events.push_back(static_cast<char>(kind) + std::string(text));
    }
    template <class Radio> static Radio* Find(const std::string& name)
    {
        for (StandInRadio* radio : all)
            if (radio->m_name == name) return static_cast<Radio*>(radio);
        // Null if no radio has this name, for example because it has been destroyed.
        return nullptr;
    }
    void Meet(StandInRadio& other)
    {
        // Doesn't end earlier links, so callers check first that the host is free where that can
        // happen.
        m_peer = &other;
        other.m_peer = this;
    }
    /// Ends the connection. The other end hears of this after everything that was sent before.
    void Part()
    {
        // Both pointers are cleared before the peer is told, so calling this again, from either
        // end, does nothing.
        if (StandInRadio* peer = std::exchange(m_peer, nullptr)) {
            peer->m_peer = nullptr;
            peer->TellLost();
        }
    }
    virtual void TellLost() {}

    static inline std::vector<StandInRadio*> all;
    // Set before the constructor adds this radio to the list, so the first one is "radio0" and the
    // next "radio1".
    std::string m_name = "radio" + std::to_string(all.size());
    StandInRadio* m_peer = nullptr;

private:
    std::deque<std::string> m_events;
};

class StandInBluetooth final : public StandInRadio<IBtNative>
{
public:
    std::vector<BtPeer> ListBonded() override;
    void StartServer(const std::string&, const std::string&) override { m_isServing = true; }
    void Connect(const std::string& address, const std::string&) override;
    void ProbeHosts(const std::string&) override;
    void Close() override;
    static inline bool answersProbes = true;

private:
    void TellLost() override { Tell(BtNativeEventKind::Disconnected, "gone"); }
    bool m_isServing = false;
};

class StandInNearby final : public StandInRadio<INearbyNative>
{
public:
    /// `phone`: another radio of the same phone; null for a phone of its own.
    explicit StandInNearby(const void* phone = nullptr) : m_phone(phone ? phone : this) {}
    const void* Phone() const override { return m_phone; }
    void StartAdvertising(const std::string& localName) override;
    void StopAdvertising() override;
    void StartDiscovery() override;
    void StopDiscovery() override { m_isLooking = false; }
    void RequestConnection(const std::string& endpointId, const std::string& localName) override;
    void DisconnectPeer() override { Part(); }
    void SetQueueJoins(bool on) override { m_queuesJoins = on; }
    bool Admit(const std::string& endpointId) override;
    void Refuse(const std::string& endpointId) override;
    void Close() override;

private:
    void TellLost() override { Tell(NearbyEventKind::Disconnected, "gone"); }
    void Connect(StandInNearby& joiner);
    const void* m_phone;
    // m_advertised is empty unless this radio advertises, and a new connection empties it. That is
    // how a host with a peer turns further joiners away.
    std::string m_advertised, m_joinName;
    bool m_isLooking = false, m_queuesJoins = false;
};

class StandInApplePeer final : public StandInRadio<IApplePeerNative>
{
public:
    void StartAdvertising(const std::string& instanceName, const std::string& txtRecord) override;
    void StopAdvertising() override;
    void StartBrowsing() override;
    void StopBrowsing() override { m_isLooking = false; }
    void Dial(const std::string& instanceName, bool opensFight) override;
    void OpenFight() override;
    void DropPeer() override { Part(); }
    bool Send(std::string_view framed) override;
    bool SendUnreliable(std::string_view framed) override;
    void SetQueueJoins(bool on) override { m_queuesJoins = on; }
    bool AdmitHeld(int id) override;
    void RefuseHeld(int id, std::string_view framed) override;
    void Close() override;

private:
    void TellLost() override { Tell(ApplePeerEventKind::Disconnected, "gone"); }
    void TellServices(StandInApplePeer& to, ApplePeerEventKind kind) const;
    // Empty unless this radio advertises. It stays set while connected, so Dial checks for a peer
    // as well.
    std::string m_record;
    bool m_isLooking = false, m_queuesJoins = false;
    StandInApplePeer* m_heldBy = nullptr; // the host that has yet to accept this radio
    // Counts only while m_heldBy is set; admission and refusal leave the old number here.
    int m_heldId = 0;
};
