// Settings of the link that developers can change for tests. Every start of the game resets them.
#pragma once

#include <algorithm>
#include <string>

/// A number that is always kept within its limits.
template <class Number, Number least, Number most> class Limited
{
public:
    constexpr Limited(Number value) : m_value(std::clamp(value, least, most)) {}
    constexpr operator Number() const { return m_value; }

private:
    Number m_value;
};

struct LocalMpQaSwitches
{
    static LocalMpQaSwitches& Get();

    /// Connects to a lost host again without asking the player.
    bool AutoReconnectEnabled = false;
    Limited<float, 0.25f, 30.0f> ReconnectRetrySeconds = 1.0f; // seconds between two attempts to connect again
    // the fight stops if the other device is silent for this number of seconds
    Limited<float, 0.1f, 15.0f> SnapshotGapSeconds = 5.0f;
    /// whether only the player with whom the link was lost may return to the match
    bool StrictResumeIdentity = false;
    Limited<int, 0, 1000> ApplePeerKeepAliveHz = 0;
    bool LockstepFights = false; // plays in lockstep even if the game's own switch is off

    // The settings from here on are for matches that only the host's device computes: the joiner's device sends the
    // joiner's presses to it and shows the fight that it reports.
    bool InputBurstMode = true;         // the joiner's presses are sent in bursts, not one by one
    bool ClipStartFromFrameZero = true; // a new clip starts at its beginning, not at the host's current position in it
    bool JoinerStartPrediction = false; // the joiner's own moves begin before the host has confirmed them
    /// How long a predicted move waits for the host's confirmation.
    Limited<float, 0.2f, 1.0f> PredictionConfirmWindowSeconds = 0.45f;
    bool HostInputDelay = false; // the host's presses are delayed like those of the joiner
    Limited<float, 0.02f, 0.25f> HostInputDelaySeconds = 0.1f;
    // Always on: the joiner's presses follow the same rules as the host's.
    static constexpr bool JoinerCardPinning = true, ReleaseDroppedSpecial = true;

    /// All settings in one line, for logs.
    std::string Describe() const;
};
