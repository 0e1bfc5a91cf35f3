// Finds members that a class initialises but neither lists nor skips in Describe. They would be missing from a saved
// state.
#pragma once

#include "engine/base/Fields.h"

#include <functional>
#include <new>
#include <string>
#include <vector>

/// Offsets of the forgotten bytes within the object; empty if Describe is complete. Leaves out the engine's base
/// classes, which save themselves.
std::vector<size_t> ForgottenBytes(size_t size, const std::function<Described*(void* memory)>& construct);
template <class T> std::vector<size_t> ForgottenBytes()
{
    return ForgottenBytes(sizeof(T), [](void* memory) -> Described* { return new (memory) T; });
}

/// Looks through all classes of which the program creates objects, and the records in them. Returns a line for each
/// member that Describe forgets, such as "PanelPopupOk forgets something behind labelTitle".
std::vector<std::string> ForgottenMembers();
