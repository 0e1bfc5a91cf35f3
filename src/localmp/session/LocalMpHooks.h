// Callbacks by which a session informs the game's other parts about its matches, such as rewards and statistics.
#pragma once

#include <functional>
#include <string>
#include <string_view>

enum class LocalMpMatchEndReason : int
{
    Completed,
    DisconnectTimeout,
    Quit,
    VersionBlock
};

struct LocalMpMatchResult
{
    std::string SessionId;
    LocalMpMatchEndReason Reason = LocalMpMatchEndReason::Completed;
    bool HasWinner = false;
};

/// Each callback may be empty. At rest: parts of the game that set one
struct LocalMpHooks
{
    std::function<void(const LocalMpMatchResult& result)> OnMatchEnded;
    std::function<void(const std::string& sessionId)> OnRematchRequested;
    std::function<void(bool paused)> OnPauseChanged;
    /// Receives the name of an event for statistics, and its details, such as "reason=quit;has_winner=false".
    std::function<void(std::string_view event, const std::string& fields)> Track;
};
