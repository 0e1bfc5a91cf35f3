/*
 * Builds a set of actions from JSON and passes calls on to the maps and actions in it. Parsing has
 * two steps: the text is read into plain records, and then the maps, their actions and their
 * bindings are created from these. Lookups return plain pointers to objects that the set owns, so
 * they must not outlive it. Enabling and disabling run from the set through its maps to the
 * actions, and a new list of devices makes every action look for its sources again.
 */
#include "engine/input/InputActionSet.h"

#include "engine/data/JsonRecords.h"
#include "engine/input/InputDevice.h"

#include <algorithm>

namespace {

struct ActionRecord
{
    std::string name, type = "Button", control;
    bool initialStateCheck = false;
    void Describe(Fields& f) { MEMBERS(f, name, type, control, initialStateCheck); }
};
struct MapRecord
{
    std::string name;
    std::vector<ActionRecord> actions;
    std::vector<InputBinding> bindings;
    void Describe(Fields& f) { MEMBERS(f, name, actions, bindings); }
};
struct SetRecord
{
    std::string name;
    std::vector<MapRecord> maps;
    void Describe(Fields& f) { MEMBERS(f, name, maps); }
};

// Only "Value" looks at the control: with "Vector2" it gives a stick, with anything else, even an
// empty control, an axis. Any other type gives nothing, which Parse turns into a failure.
std::optional<ActionKind> KindOf(const ActionRecord& record)
{
    if (record.type == "Button") return ActionKind::Button;
    if (record.type != "Value") return std::nullopt;
    return record.control == "Vector2" ? ActionKind::Stick : ActionKind::Axis;
}

// Returns the first match, so of two entries with the same name the later one can't be found by
// name. Names must match exactly, including case.
template <class List> auto* FindNamed(const List& list, std::string_view name)
{
    auto found = std::find_if(list.begin(), list.end(), [&](const auto& entry) { return entry->Name() == name; });
    return found == list.end() ? nullptr : found->get();
}

}

InputAction* InputActionMap::Find(std::string_view name) const { return FindNamed(m_actions, name); }
void InputActionMap::Enable()
{
    for (const auto& action : m_actions) action->Enable();
}
void InputActionMap::Disable()
{
    for (const auto& action : m_actions) action->Disable();
}
// A map without actions is never enabled, even after Enable.
bool InputActionMap::IsEnabled() const
{
    return std::any_of(m_actions.begin(), m_actions.end(), [](const auto& action) { return action->IsEnabled(); });
}

Result<std::shared_ptr<InputActionSet>> InputActionSet::Parse(std::string_view json)
{
    Result<SetRecord> record = ParseRecord<SetRecord>(json);
    if (!record) return record.Why();

    auto set = std::make_shared<InputActionSet>();
    set->SetName(record->name);
    for (const MapRecord& mapRecord : record->maps) {
        // The map lives on the heap, so this reference stays valid when m_maps grows.
        InputActionMap& map = *set->m_maps.emplace_back(std::make_unique<InputActionMap>(*set, mapRecord.name));
        for (const ActionRecord& action : mapRecord.actions) {
            std::optional<ActionKind> kind = KindOf(action);
            if (!kind) return Failure{"the action " + action.name + " has the unknown type " + action.type};
            map.m_actions.push_back(std::make_unique<InputAction>(map, action.name, *kind, action.initialStateCheck));
        }
        // Bindings come after all actions of the map because each is attached to the action it
        // names. The search stays within this map, and one unknown name fails the whole set.
        for (const InputBinding& binding : mapRecord.bindings) {
            InputAction* action = map.Find(binding.action);
            if (!action) return Failure{"a binding names the unknown action " + binding.action};
            action->m_bindings.push_back(binding);
        }
    }
    return set;
}

InputActionMap* InputActionSet::FindMap(std::string_view name) const { return FindNamed(m_maps, name); }

InputAction* InputActionSet::Find(std::string_view name) const
{
    // "Player/Tap" is split at the first slash into the map "Player" and the action "Tap". A name
    // with a slash is not searched for in other maps. Without a slash, the first map that has the
    // action wins.
    size_t slash = name.find('/');
    if (slash != std::string_view::npos) {
        InputActionMap* map = FindMap(name.substr(0, slash));
        return map ? map->Find(name.substr(slash + 1)) : nullptr;
    }
    for (const auto& map : m_maps)
        if (InputAction* action = map->Find(name)) return action;
    return nullptr;
}

std::vector<InputAction*> InputActionSet::AllActions() const
{
    std::vector<InputAction*> actions;
    for (const auto& map : m_maps)
        for (const auto& action : map->Actions()) actions.push_back(action.get());
    return actions;
}

void InputActionSet::Enable()
{
    for (const auto& map : m_maps) map->Enable();
}
void InputActionSet::Disable()
{
    for (const auto& map : m_maps) map->Disable();
}

void InputActionSet::SetDevices(std::optional<std::vector<Ref<InputDevice>>> devices)
{
    // The list is replaced first, so that Hears already answers for the new devices while the
    // actions search.
    m_devices = std::move(devices);
    FindSources();
}
void InputActionSet::FindSources()
{
    for (InputAction* action : AllActions()) action->FindSources();
}

bool InputActionSet::Hears(const InputDevice& device) const
{
    // An empty list differs from no list: with it, no device is heard.
    return !m_devices || std::any_of(m_devices->begin(), m_devices->end(), [&](auto& ref) { return ref == &device; });
}
