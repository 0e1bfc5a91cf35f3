#include "localmp/lockstep/timing/LocalMpLockstepJitter.h"

#include "engine/base/Random.h"
#include "engine/data/Text.h"
#include "localmp/session/LocalMpLog.h"

#include <algorithm>
#include <fmt/format.h>
#include <utility>

constexpr int shortestStall = 20; // shortest halt of the link that is simulated, in milliseconds

void LocalMpLockstepJitter::Arm(const std::vector<std::string>& words, int localPlayer)
{
    *this = {};
    if (words.size() < 3) return;
    const std::string who = Text::ToLower(words[0]);
    const std::optional<int> percent = Text::ToInt(words[1]), longest = Text::ToInt(words[2]);
    if (!percent || !longest)
        return LocalMpLog::Error("[LocalMP][lockstep] jitter switch unreadable - off: " + Text::Join(words, " "));
    if ((who != "both" && who != (localPlayer == 1 ? "host" : "joiner")) || *percent < 1 || *longest < 1) return;
    m_percent = *percent;
    m_longestMs = std::max(*longest, shortestStall);
    m_drops = words.size() > 3 && Text::ToLower(words[3]) == "drop";
    m_random.seed(Random::NewSeed());
}

bool LocalMpLockstepJitter::HoldsBack(const LocalMpLockstepFrame& packet, double now)
{
    if (!IsOn()) return false;
    if (now >= m_stallUntil && RandomBetween(0, 99) < m_percent) {
        m_stallUntil = now + RandomBetween(shortestStall, m_longestMs) / 1000.0;
        ++JitterStalls;
    }
    if (now >= m_stallUntil) return false;
    ++(m_drops ? JitterPacketsDropped : JitterPacketsHeld);
    if (!m_drops) m_stalled.push_back(packet);
    return true;
}

std::vector<LocalMpLockstepFrame> LocalMpLockstepJitter::Release(double now)
{
    return now < m_stallUntil ? std::vector<LocalMpLockstepFrame>() : std::exchange(m_stalled, {});
}

std::string LocalMpLockstepJitter::Describe() const
{
    return IsOn() ? fmt::format(" jitterStalls={} jitterHeld={} jitterDropped={}", JitterStalls, JitterPacketsHeld,
                                JitterPacketsDropped)
                  : std::string();
}
