// The phone's own side of a radio link. It does its work on threads of its own; what happens there waits in a queue, of
// which the game takes what it wants. This one answers for a device that has no such radio.
#pragma once

#include "engine/base/Result.h"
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

    /// Whether its permissions, its services and the radio itself let it work. The code is a LocalTransportBlock.
    virtual Result<void> CanWork() const { return Unavailable("this device has no such radio"); }
    /// A frame for the other end. False when it can't go out.
    virtual bool Send(std::string_view framed) { return false; }
    virtual std::optional<std::string> PollEvent() { return std::nullopt; }
    /// Ends everything.
    virtual void Close() {}

protected:
    static Failure Unavailable(std::string why)
    {
        return {std::move(why), static_cast<int>(LocalTransportBlock::PluginUnavailable)};
    }
};
