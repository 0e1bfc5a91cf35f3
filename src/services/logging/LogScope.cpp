#include "services/logging/LogScope.h"

#include <utility>

std::string LogScope::Current()
{
    const Flow::Scope& scope = Flow::CurrentScope();
    return scope ? *scope : std::string();
}

LogScope LogScope::Begin(std::string_view scope)
{
    LogScope begun;
    if (scope.empty()) return begun;
    begun.m_previous = Flow::CurrentScope();
    begun.m_isOpen = true;
    std::string outer = Current();
    Flow::SetScope(std::make_shared<const std::string>(outer.empty() ? scope : outer + ":" + std::string(scope)));
    return begun;
}

LogScope::LogScope(LogScope&& other) noexcept
    : m_previous(std::move(other.m_previous)), m_isOpen(std::exchange(other.m_isOpen, false))
{}

void LogScope::Dispose()
{
    if (std::exchange(m_isOpen, false)) Flow::SetScope(std::move(m_previous));
}
