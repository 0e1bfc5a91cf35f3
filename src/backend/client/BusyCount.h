// The number of requests for which the game waits. At rest: a sign on the screen that the game is waiting.
#pragma once

#include "engine/base/Event.h"

namespace BusyCount {

int Get();
[[clang::no_destroy]] inline constinit Event<> OnStarted; // raised when the game begins to wait for requests
[[clang::no_destroy]] inline constinit Event<> OnStopped; // raised when the game no longer waits for any request

/// Created before a request is sent, and kept until then. Decides whether the request may be sent: the gate converts to
/// false if there is no network. Also decides whether Get() counts the request, so that the game waits for its answer.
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
    // forbidden for a gate that isn't stored in a variable: it would be destroyed before the request is sent
    explicit operator bool() const&& = delete;

private:
    const Kind m_kind;
    const Kind m_before;
};

/// One request. If it is created while a gate of the kind Counted exists, the game waits for it until Leave() is called
/// or this object is destroyed.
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
