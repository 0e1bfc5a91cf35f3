// A lockstep match is played by the host's balancing numbers. The joiner uses them for as long as the match lasts, and
// never stores them.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Result.h"

#include <cstdint>
#include <string>
#include <string_view>

class LocalMpMatchTuning
{
public:
    // largest size of the host's balancing numbers after unpacking, in bytes
    static constexpr size_t MaxPayloadBytes = 262144;

    static void InstallProviders();

    /// On the host: returns the host's balancing numbers, packed. From then on until the match is over, they can't
    /// change.
    static std::string CaptureForMatch();
    /// On the joiner: uses the host's balancing numbers from now on. If that fails, the result has the reason, and the
    /// joiner's own numbers stay in use.
    static Result<void> ApplyFromHost(std::string_view data);
    /// Goes back to this device's own balancing numbers.
    static void EndMatch();
    static bool Installed();
    /// Whether a match has been agreed on. Until it is over, nothing may change the balancing numbers, on either
    /// device.
    static bool IsInUse() { return isInUse; }
    [[clang::no_destroy]] static inline constinit Event<> OnEnd;
    /// The hash of the balancing numbers that are in use now.
    static uint64_t LiveHash();

private:
    static inline bool isInUse = false;
};
