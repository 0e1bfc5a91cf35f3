// The line between games and servers. It is cut while the servers are being serviced, and it may be dead: a cable, the
// web server in front, or a certificate that has run out.
#pragma once

#include <limits>
#include <mutex>
#include <optional>
#include <string>

namespace Servers {

/// Whether games can reach the servers now, and could until now.
enum class Reach
{
    Open,
    WasSilent,  // they couldn't: the line was dead
    WasStopped, // they couldn't: the servers weren't running, or were being serviced
    IsClosed    // they can't: the servers are being serviced
};

/// Finds out from their requests whether games can reach the servers. May be used on any thread.
class GameLine
{
public:
    /// Called for each request of a device, at a time in seconds that nobody can set. Returns whether the line has
    /// opened or closed with it.
    bool Hear(const std::string& device, bool isClosed, double now)
    {
        // Seconds: a silence that is longer than the first and shorter than the second was a dead line, if another
        // device had asked something shortly before; after a longer one, nobody is left who has waited. A fight is the
        // longest time for which the game of a player who is there asks nothing.
        constexpr double aWhile = 60.0, aNight = 3.0 * 3600.0, aFight = 300.0;
        std::lock_guard guard(m_lock);
        const double silence = now - m_heardAt;
        const bool wasDead = silence > aWhile && silence < aNight && m_heardAt - m_othersHeardAt < aFight;
        if (device != m_device) m_othersHeardAt = m_heardAt;
        m_device = device;
        m_heardAt = now;
        m_hasHeard = true;
        const Reach before = m_reach;
        if (isClosed)
            m_reach = Reach::IsClosed;
        else if (m_reach == Reach::IsClosed)
            m_reach = Reach::WasStopped;
        else if (m_reach == Reach::Open && wasDead)
            m_reach = Reach::WasSilent;
        return m_reach != before;
    }

    /// Returns what was heard since the last call; absent if nobody has asked anything.
    std::optional<Reach> HeardUntilNow()
    {
        std::lock_guard guard(m_lock);
        if (!std::exchange(m_hasHeard, false)) return std::nullopt;
        return m_reach == Reach::IsClosed ? m_reach : std::exchange(m_reach, Reach::Open);
    }

private:
    std::mutex m_lock;
    Reach m_reach = Reach::WasStopped;
    bool m_hasHeard = true; // the servers have started
    std::string m_device;   // who has asked last
    // when somebody has asked last, and when another device had before
    double m_heardAt = std::numeric_limits<double>::lowest(), m_othersHeardAt = m_heardAt;
};

}
