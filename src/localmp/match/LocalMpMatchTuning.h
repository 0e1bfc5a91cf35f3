// The numbers that a lockstep match is played by are the host's. The joiner has them for as long as the match lasts,
// and never keeps them.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Result.h"

#include <cstdint>
#include <string>
#include <string_view>

class LocalMpMatchTuning
{
public:
    static constexpr size_t MaxPayloadBytes = 262144; // unpacked

    static void InstallProviders();

    /// On the host: his numbers, packed.
    static std::string CaptureForMatch();
    /// On the joiner. Fails with the reason, and then he has his own.
    static Result<void> ApplyFromHost(std::string_view data);
    /// Everybody has his own again.
    static void EndMatch();
    static bool Installed();
    /// On both, from when a match is agreed on: nothing may change them meanwhile.
    static bool IsInUse() { return isInUse; }
    [[clang::no_destroy]] static inline constinit Event<> OnEnd;
    /// The hash of the numbers that count now.
    static uint64_t LiveHash();

private:
    static inline bool isInUse = false;
};
