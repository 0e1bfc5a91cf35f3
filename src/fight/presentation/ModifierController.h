// A prop that moves bring into the ring: a table that breaks, a ladder that falls. Its layout is in
// content/18_ModifierAssets/Modifiers; the fight's ModifierManager keeps it.
#pragma once

#include "engine/base/Heap.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"
#include "fight/kinds/arena/eModifierHelpers.h"

#include <string>
#include <vector>

class ControlsScript;
class LegacyAnimation;
class MoveInfo;
class MoveSetScript;
struct ModifierObject;
struct ModifierState;

class ModifierController : public Component
{
public:
    /// Has the clips "Clip_1" to "Clip_6", and "Opp_Clip_1" and so on for a fighter who looks to the left.
    Ref<LegacyAnimation> m_animation;

    /// Changes the state of the prop.
    void SetState(const ModifierObject& object, const ModifierState& state, const ControlsScript& caster);
    void DisableModifier();
    /// Moves the prop's clip on by one step of the fight.
    void Step(float seconds);

    void OnCreated() override;
    void Describe(Fields& f) override;

private:
    void EnableModifier(Vec3 position, Vec3 rotation, const ControlsScript& caster);
    void PlayAnim(const ModifierState& state);
    void PlayEffects(const ModifierState& state, const ControlsScript& caster);
    /// Returns the objects that mark this place on the prop. They have the place's name.
    std::vector<SceneObject*> GetModiferHelperTrns(eModifierHelpers place) const;

    /// The speed of the prop's clips: that of the move that uses the prop, and the usual one after that move's end.
    float Pace() const;

    std::string m_animIdentifier; // beginning of the names of the prop's clips
    Ref<MoveSetScript> m_caster;
    Ptr<MoveInfo> m_move;            // the move that uses the prop
    float m_secondsUntilGone = 0.0f; // seconds until the prop disappears; 0: it doesn't disappear by itself
};
