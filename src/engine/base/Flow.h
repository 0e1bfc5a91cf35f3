// The log scope of a piece of work. A routine keeps it across its waits, and work that is handed to another thread
// takes it along.
#pragma once

#include <memory>
#include <string>

namespace Flow {

/// The log scope of the running flow; empty until a scope is set.
using Scope = std::shared_ptr<const std::string>;
const Scope& CurrentScope();
void SetScope(Scope scope);

/// Sets the log scope for a block. Runners use it to resume a piece of work within its own scope.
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
