// The props of the ring for the moves of a fight, one of each kind. Sits in the fight scene; the match holds it.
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
    /// Places the prop on the side to which the fighter looks who uses it. A missing prop is logged and not shown.
    void SetModifier(const ModifierObject& object, const ModifierState& state, const ControlsScript& caster);
    /// The prop of this kind; null if the fight hasn't used it yet.
    ModifierController* GetModifier(eModifierTypes type) const;
    /// This prop, such as a ladder; null if the ring doesn't show it.
    static SceneObject* InRing(eModifierTypes type);
    /// Hides all props, and restores the ring.
    void DisableAllModifiers();
    /// Moves the clips of all props on by one step of the fight.
    void Step(float seconds);

    /// Loads the layout from the folder of that kind; some arenas have their own props. Null if it is missing, which is
    /// logged.
    static std::shared_ptr<ObjectTemplate> LoadProp(const std::string& kind, const std::string& name);

    void Describe(Fields& f) override;

private:
    ModifierController* LoadModifier(eModifierTypes type);

    std::vector<Ref<ModifierController>> m_modifiers; // the props that this fight has used
};
