// The phone's own part of a radio link. It works on its own threads; its events wait in a queue, from which the game
// takes them. This base class stands for a device that has no such radio.
#pragma once

#include "engine/base/Result.h"
#include "localmp/transports/LocalTransportBlock.h"

#include <optional>
#include <string>
#include <string_view>

/// A byte with the event's type, and its text or bytes.
struct RadioEvent
{
    uint8_t kind = 0;
    std::string text;

    /// Reads an event of the phone; absent for an empty record.
    static std::optional<RadioEvent> Read(std::string_view record);
};

class IRadioNative
{
public:
    virtual ~IRadioNative() = default;

    /// Whether the link can work: permissions, services and the radio itself allow it. The failure's code is a
    /// LocalTransportBlock.
    virtual Result<void> CanWork() const { return Unavailable("this device has no such radio"); }
    /// Sends an encoded BtFrame to the other device. False if it can't be sent.
    virtual bool Send(std::string_view framed) { return false; }
    virtual std::optional<std::string> PollEvent() { return std::nullopt; }
    /// Ends the connection, and hosting or the search, too.
    virtual void Close() {}

protected:
    static Failure Unavailable(std::string why)
    {
        return {std::move(why), static_cast<int>(LocalTransportBlock::PluginUnavailable)};
    }
};
