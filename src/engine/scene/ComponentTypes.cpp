/*
 * Keeps each registered class in two indexes: by name, to create components from text, and by
 * type, to find the name of an existing component. Register fills both, and the other functions
 * only read them.
 */
#include "engine/scene/ComponentTypes.h"

#include "engine/base/program/Log.h"

#include <map>
#include <unordered_map>

namespace ComponentTypes {
namespace {

struct Registry
{
    std::map<std::string, ComponentTypes::Kind, std::less<>> byName;
    std::unordered_map<const std::type_info*, std::pair<std::string, ComponentTypes::Kind>> byType;
};
Registry& Get()
{
    // Never deleted, so that it outlives static objects that may still use it while the program
    // ends.
    static Registry* registry = new Registry;
    return *registry;
}

}
}

void ComponentTypes::Register(std::string name, const Kind& kind)
{
    // An existing entry stays as it is, so the check below compares the first class of that name
    // with the new one. Registering the same class twice passes.
    auto known = Get().byName.emplace(name, kind).first;
    ASSERT(*known->second.type == *kind.type, "two classes are registered as " + name);
    Get().byType[kind.type] = {std::move(name), kind};
}

const std::map<std::string, ComponentTypes::Kind, std::less<>>& ComponentTypes::All() { return Get().byName; }

std::unique_ptr<Component> ComponentTypes::Make(std::string_view name)
{
    auto found = Get().byName.find(name);
    return found == Get().byName.end() ? nullptr : found->second.make();
}

const std::string& ComponentTypes::NameOf(const Component& component)
{
    // Static, since the caller gets a reference.
    static const std::string none;
    auto found = Get().byType.find(&typeid(component));
    return found == Get().byType.end() ? none : found->second.first;
}
