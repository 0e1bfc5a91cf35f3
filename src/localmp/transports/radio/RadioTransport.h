// The common part of links over a phone's radios: one stream of bytes to the other device, cut into messages, with the
// queues in which these wait.
#pragma once

#include "localmp/transports/ILocalTransport.h"
#include "localmp/transports/radio/BtLinkState.h"
#include "localmp/transports/radio/BtQueues.h"
#include "localmp/transports/radio/IRadioNative.h"

#include <limits>
#include <vector>

class RadioTransport : public ILocalTransport
{
public:
    void SendReliable(uint8_t channel, std::string_view payload) override { Send(channel, payload, true); }
    void SendUnreliable(uint8_t channel, std::string_view payload) override { Send(channel, payload, false); }
    void FlushSends() override;
    bool CanReconnect() const override { return !m_isHosting && !m_hostAddress.empty(); }

    bool PeerReachable() const override { return m_state.PeerReachable(); }
    float SecondsSincePeerPacket() const override;
    int SendsDropped() const override { return m_sendsDropped + m_send.SendsDropped(); }
    std::string DescribeLink() const override;

protected:
    static constexpr double Never = std::numeric_limits<double>::infinity();

    explicit RadioTransport(IRadioNative& native) : m_native(native) {}
    bool IsIn(BtLinkPhase phase) const { return m_state.Phase == phase; }
    /// Reports why this device can't join a host. Always returns false.
    bool Refuse(const std::string& why);
    /// Handles the events that the device's radio has reported.
    void HandleEvents();
    virtual void HandleEvent(const RadioEvent& event) = 0;
    /// Forgets all data that was on its way.
    void ResetStream();
    /// Handles all messages that have arrived completely.
    void ReadStream();
    virtual void Take(const BtFrame& frame);
    /// Called at the end of the frame: reads, sends, and closes a link whose stream can't be read any more.
    void UpdateLink();

    // Begins a search for hosts. Each host that was found is reported again every second, until it is withdrawn or the
    // search ends.
    void BeginSearch();
    void EndSearch() { m_found.clear(); }
    void ReportHost(DiscoveredPeer host);
    void RemoveHost(const std::string& hostAddress);
    std::vector<DiscoveredPeer> m_found;

    BtFrameReader m_reader;
    BtSendQueue m_send;
    BtLinkState m_state;
    int m_sendsDropped = 0; // messages that were too long, or sent without a link
    bool m_isHosting = false;
    std::string m_hostAddress; // address of the host that this device has called last

private:
    void FailLink(const std::string& why);
    void Send(uint8_t channel, std::string_view payload, bool isReliable);

    void ReportHostsAgain();

    IRadioNative& m_native;
    double m_nextOfferAt = 0.0;
    size_t m_oldNews = 0; // how many received messages were ignored, since newer ones had come, too
};
