// The props of the ring that a fight's moves use, one of each kind. Sits in the fight scene; the match holds it.
#pragma once

#include "engine/scene/Component.h"
#include "fight/kinds/arena/eModifierTypes.h"

#include <memory>
#include <string>
#include <vector>

class ControlsScript;
class ModifierController;
class ObjectTemplate;
struct ModifierObject;
struct ModifierState;

class ModifierManager : public Component
{
public:
    /// On the side that the caster looks to. A kind without a prop is logged, and not seen.
    void SetModifier(const ModifierObject& object, const ModifierState& state, const ControlsScript& caster);
    /// The ring is whole again, too.
    void DisableAllModifiers();
    /// One step of the fight.
    void Step(float seconds);

    /// From the folder of that kind, where some arenas have props of their own. Null, and logged, without one.
    static std::shared_ptr<ObjectTemplate> LoadProp(const std::string& kind, const std::string& name);

    void Describe(Fields& f) override;

private:
    ModifierController* GetModifier(eModifierTypes type) const;
    ModifierController* LoadModifier(eModifierTypes type);

    std::vector<Ref<ModifierController>> m_modifiers; // that this fight has used
};
