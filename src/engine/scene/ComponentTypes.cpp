#include "engine/scene/ComponentTypes.h"

#include <map>
#include <typeindex>
#include <unordered_map>

namespace {

struct Registry
{
    std::map<std::string, ComponentTypes::Maker, std::less<>> byName;
    std::unordered_map<std::type_index, std::pair<std::string, ComponentTypes::Maker>> byType;
};
Registry& Get()
{
    static Registry* registry = new Registry;
    return *registry;
}

}

void ComponentTypes::Register(std::string name, const std::type_info& type, Maker maker)
{
    Get().byName[name] = maker;
    Get().byType[type] = {std::move(name), maker};
}

std::unique_ptr<Component> ComponentTypes::Make(std::string_view name)
{
    auto found = Get().byName.find(name);
    return found == Get().byName.end() ? nullptr : found->second();
}

std::unique_ptr<Component> ComponentTypes::MakeSame(const Component& original)
{
    auto found = Get().byType.find(typeid(original));
    return found == Get().byType.end() ? nullptr : found->second.second();
}

const std::string& ComponentTypes::NameOf(const Component& component)
{
    static const std::string none;
    auto found = Get().byType.find(typeid(component));
    return found == Get().byType.end() ? none : found->second.first;
}
