// Finds members that a class initialises but neither lists nor skips in Describe: they would be lost from a saved
// state.
#pragma once

#include "engine/base/Fields.h"

#include <functional>
#include <new>
#include <string>
#include <vector>

/// Offsets of the forgotten bytes, counted from the object. Empty when Describe is complete. The part that belongs to
/// the engine's own bases, which look after themselves, is left out.
std::vector<size_t> ForgottenBytes(size_t size, const std::function<Described*(void* memory)>& construct);
template <class T> std::vector<size_t> ForgottenBytes()
{
    return ForgottenBytes(sizeof(T), [](void* memory) -> Described* { return new (memory) T; });
}

/// Of every class of which the program makes objects, registered or not, and of the records in them: each as
/// "PanelPopupOk forgets something behind labelTitle".
std::vector<std::string> ForgottenMembers();
