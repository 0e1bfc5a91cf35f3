// Component classes by name, so that layouts can make them. Each folder registers its own in one function.
#pragma once

#include "engine/base/TypeName.h"
#include "engine/scene/Component.h"

#include <map>
#include <memory>
#include <new>
#include <string>
#include <string_view>

namespace ComponentTypes {

struct Kind
{
    const std::type_info* type;
    std::unique_ptr<Component> (*make)();
    size_t size;
    // creates the component in the given memory, for tests that compare every byte
    Component* (*construct)(void* memory);
};
/// Registers a class under this name. If another class has the name already, the program ends.
void Register(std::string name, const Kind& kind);
template <class T> Kind MakeKind()
{
    return {&typeid(T), []() -> std::unique_ptr<Component> { return std::make_unique<T>(); }, sizeof(T),
            [](void* memory) -> Component* { return new (memory) T; }};
}
template <class T> void Register(std::string name) { Register(std::move(name), MakeKind<T>()); }
/// Registers the classes by their own names.
template <class... Types>
    requires(sizeof...(Types) > 0)
void Register()
{
    (Register<Types>(TypeName(typeid(Types))), ...);
}

/// The kind of a class that is only declared, so that long lists of screens needn't include their headers. See
/// ListedComponent.h.
template <class T> const Kind& KindOf();
template <class... Types> void RegisterListed() { (Register(TypeName(*KindOf<Types>().type), KindOf<Types>()), ...); }

/// All registered classes, by name.
const std::map<std::string, Kind, std::less<>>& All();
/// Creates a component of the class with that name; null if the name isn't registered.
std::unique_ptr<Component> Make(std::string_view name);
/// The name under which the component's class is registered; empty if it isn't.
const std::string& NameOf(const Component& component);

}
