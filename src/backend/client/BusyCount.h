// The number of requests for which the game waits. At rest: a sign on the screen that the game is waiting.
#pragma once

#include "engine/base/Event.h"

namespace BusyCount {

int Get();
[[clang::no_destroy]] inline constinit Event<> OnStarted; // raised when the game begins to wait for requests
[[clang::no_destroy]] inline constinit Event<> OnStopped; // raised when the game no longer waits for any request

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
    // forbidden for a gate without a name, which would close before anything is sent
    explicit operator bool() const&& = delete;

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
