// The phone's own side of a radio link. It does its work on threads of its own; what happens there waits in a queue, of
// which the game takes what it wants. This one answers for a device that has no such radio.
#pragma once

#include "localmp/transports/LocalTransportBlock.h"

#include <optional>
#include <string>
#include <string_view>

/// A byte that says what it is, and its text or bytes.
struct RadioEvent
{
    uint8_t kind = 0;
    std::string text;

    /// Absent for an empty record.
    static std::optional<RadioEvent> Read(std::string_view record);
};

class IRadioNative
{
public:
    virtual ~IRadioNative() = default;

    /// What keeps it from working: its permissions, its services, its radio.
    virtual LocalTransportBlock Block() const { return LocalTransportBlock::PluginUnavailable; }
    virtual std::string LastError() const { return "this device has no such radio"; }
    /// A frame for the other end. False when it can't go out.
    virtual bool Send(std::string_view framed) { return false; }
    virtual std::optional<std::string> PollEvent() { return std::nullopt; }
    /// Ends everything.
    virtual void Close() {}
};
