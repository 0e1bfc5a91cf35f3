#include "core/input/ZPLKravixControls.h"

#include "engine/data/Resources.h"
#include "engine/input/InputActionSet.h"

static InputAction* Find(std::string_view map, std::string_view action)
{
    const InputActionMap* found = ZPLKravixControls::Asset()->FindMap(map);
    return found ? found->Find(action) : nullptr;
}

const std::shared_ptr<InputActionSet>& ZPLKravixControls::Asset()
{
    static const auto& asset = *new std::shared_ptr<InputActionSet>([] {
        auto loaded = Resources::Load<InputActionSet>("08_CharacterDataAssets/ZPLKravixControls");
        // without the file, whose failure was logged, there are no gamepad actions; keyboard and touches still work
        return loaded ? loaded : *InputActionSet::Parse("{}");
    }());
    return asset;
}

InputAction* ZPLKravixControls::Player(std::string_view action) { return Find("Player", action); }
InputAction* ZPLKravixControls::UI(std::string_view action) { return Find("UI", action); }
