// How many requests the game waits for: while there are any, an indicator turns and nothing else may be saved.
#pragma once

#include "engine/base/Event.h"

namespace BusyCount {

int Get();
[[clang::no_destroy]] inline constinit Event<> OnStarted; // the first one
[[clang::no_destroy]] inline constinit Event<> OnStopped; // the last one has ended

/// While it lives, requests that are sent count. It reads as false where none may be sent:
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
    explicit operator bool() const&& = delete; // it would close before anything is sent

private:
    const Kind m_kind;
    const Kind m_before;
};

/// One request. Made while a counting gate is open it counts until it leaves or goes away, whichever comes first.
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
