// The log scope of a piece of work: a name that stands in its log lines. A routine keeps the scope while it waits, and
// work that is handed to another thread takes it along.
#pragma once

#include <memory>
#include <string>

namespace Flow {

/// The name of a log scope, which stands in its log lines; null until a scope is set.
using Scope = std::shared_ptr<const std::string>;
const Scope& CurrentScope();
void SetScope(Scope scope);

/// Sets the log scope until the end of a block. The code that resumes routines uses this, so that each runs in its own
/// scope.
class Within
{
public:
    explicit Within(Scope scope) : m_previous(CurrentScope()) { SetScope(std::move(scope)); }
    ~Within() { SetScope(std::move(m_previous)); }
    Within(const Within&) = delete;
    Within& operator=(const Within&) = delete;

private:
    Scope m_previous;
};

}
