// The number of requests for which the game waits. While there are any, an indicator is shown, and no other save may be
// sent.
#pragma once

#include "engine/base/Event.h"

namespace BusyCount {

int Get();
[[clang::no_destroy]] inline constinit Event<> OnStarted; // the first request was sent
[[clang::no_destroy]] inline constinit Event<> OnStopped; // the last request has ended

/// Requests that are sent while a gate exists are counted. Converts to false if no request may be sent:
///
///     if (const BusyCount::Gate gate = InitialCheck(tag)) user->RefreshProfile(tag);
class [[nodiscard]] Gate
{
public:
    enum class Kind : int
    {
        Closed,
        Uncounted,
        Counted
    };

    explicit Gate(Kind kind);
    ~Gate();
    Gate(const Gate&) = delete;
    Gate& operator=(const Gate&) = delete;
    explicit operator bool() const& { return m_kind != Kind::Closed; }
    explicit operator bool() const&& = delete; // forbidden, since a temporary gate would close before anything is sent

private:
    const Kind m_kind;
    const Kind m_before;
};

/// One request. If a counting gate was open at its creation, it counts until Leave() or its destruction.
class Entry
{
public:
    Entry();
    Entry(Entry&& other) noexcept;
    Entry& operator=(Entry&&) = delete;
    ~Entry() { Leave(); }
    void Leave();
    bool Counts() const { return m_counts; }

private:
    bool m_counts;
};

}
