// Names what a flow is busy with; every record it logs carries the name. It follows a routine across its waits, and
// work handed to another thread.
//
//     LogScope scope = LogScope::Begin("login");
#pragma once

#include "engine/base/Flow.h"

#include <string>
#include <string_view>

class [[nodiscard]] LogScope
{
public:
    /// The whole path of the calling flow, "login:profile"; empty when there is none.
    static std::string Current();
    /// Nested in the current one; with an empty name nothing changes.
    static LogScope Begin(std::string_view scope);

    LogScope(LogScope&& other) noexcept;
    LogScope& operator=(LogScope&&) = delete;
    ~LogScope() { Dispose(); }
    /// Brings back, the first time, what was current when this was begun.
    void Dispose();

private:
    LogScope() = default;
    Flow::Scope m_previous;
    bool m_isOpen = false;
};
