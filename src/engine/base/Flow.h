// What follows a logical flow of execution: a routine across its waits, and work handed to another thread.
#pragma once

#include <memory>
#include <string>

namespace Flow {

/// The log scope of the running flow; absent until somebody begins one.
using Scope = std::shared_ptr<const std::string>;
const Scope& CurrentScope();
void SetScope(Scope scope);

/// Puts a scope in force for a block: a runner wraps each resumed piece of work in the one it keeps.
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
