// What developers can try out on a link. Every start of the game begins with these values.
#pragma once

#include <algorithm>
#include <string>

/// Keeps within its limits, whatever it is set to.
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

    bool AutoReconnectEnabled = false;                         // calls a lost host again without being asked ...
    Limited<float, 0.25f, 30.0f> ReconnectRetrySeconds = 1.0f; // ... that often
    Limited<float, 0.1f, 15.0f> SnapshotGapSeconds = 5.0f;     // of silence, after which a fight waits
    bool StrictResumeIdentity = false;                         // only whom a match lost may come back to it
    Limited<int, 0, 1000> ApplePeerKeepAliveHz = 0;
    bool LockstepFights = false; // whatever the game's own switch says

    // Of a joiner who only watches the host's fight.
    bool InputBurstMode = true;         // his presses go out in bursts, not one by one
    bool ClipStartFromFrameZero = true; // a new clip begins at its start, not where the host is in it
    bool JoinerStartPrediction = false; // his own moves begin before the host has said so ...
    Limited<float, 0.2f, 1.0f> PredictionConfirmWindowSeconds = 0.45f; // ... and wait that long for it
    bool HostInputDelay = false; // the host's presses wait, as the joiner's have to
    Limited<float, 0.02f, 0.25f> HostInputDelaySeconds = 0.1f;
    // Always so: his presses follow the rules of everybody's hands.
    static constexpr bool JoinerCardPinning = true, ReleaseDroppedSpecial = true;

    /// All in one line, for logs.
    std::string Describe() const;
};
