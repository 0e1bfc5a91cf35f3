// Names what the code is busy with; every record that it logs contains the name. The name stays valid when a routine
// continues in a later frame, and in work that is handed to another thread.
//
//     LogScope scope = LogScope::Begin("login");
#pragma once

#include "engine/base/Flow.h"

#include <string>
#include <string_view>

class [[nodiscard]] LogScope
{
public:
    /// Returns the names of all current scopes, "login:profile"; empty if there are none.
    static std::string Current();
    /// Begins a scope inside the current one. An empty name changes nothing.
    static LogScope Begin(std::string_view scope);

    LogScope(LogScope&& other) noexcept;
    LogScope& operator=(LogScope&&) = delete;
    ~LogScope() { Dispose(); }
    /// Ends this scope, and makes the previous one current again. Only the first call has an effect.
    void Dispose();

private:
    LogScope() = default;
    Flow::Scope m_previous;
    bool m_isOpen = false;
};
