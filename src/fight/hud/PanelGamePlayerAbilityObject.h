// An ability of a fighter on the screen: its icon in the colours of its category, an arrow that tells whether it helps
// or harms, the remaining time, the number of stacks, the pauses in which it has no effect, a glow when a passive
// ability takes effect, and its name when it is tapped. The fighter panel owns five for each side.
#pragma once

#include "engine/base/Color.h"
#include "engine/scene/Component.h"
#include "fight/events/AbilityEvents.h"

class Label;
class Sprite;
enum class eAbilityCategoryType : int;
enum class eCharacterAbility : int;

class PanelGamePlayerAbilityObject : public Component, public AbilityEvents
{
public:
    Ref<Sprite> spriteFill;
    Ref<Sprite> spriteGlow;
    Ref<Sprite> spriteCooldownInner;
    Ref<Sprite> spriteCooldownOuter;
    Ref<Sprite> spriteCenter;
    Ref<Sprite> spriteIcon;
    Ref<Sprite> spriteArrow; // up if the ability helps the fighter beside whom it stands, down if it harms
    Ref<SceneObject> objCount;
    Ref<Label> labelCount;

    /// Shows the ability and its number of stacks. Can be called again when one of them changes.
    void EnableAbility(Ptr<AbilityBase> ability, int num);
    void DisableAbility();
    void SetCount(int c);

    bool Active() const { return _active; }
    Ptr<AbilityBase> abilityRef() const { return _ability; }
    eCharacterAbility Ability() const;
    float Timer() const;

    static Color GetAbilityFrameColor(eAbilityCategoryType abilityType);
    static Color GetAbilityFillColor(eAbilityCategoryType abilityType);
    static std::string GetAbilitySpriteName(eAbilityCategoryType abilityType);
    static std::string GetAbilitySprite(const AbilityBase& ability);
    /// The same hue, but lighter and more saturated.
    static Color BrightenColor(Color src, float valueBoost, float saturationBoost);

    void OnButton_Select();
    void Describe(Fields& f) override;

private:
    void PopUp();
    void ShowLook();
    Routine DelayedUpdateAbility();
    void ShowCooldown();
    void PassiveAbilityGlow(bool enable, Ptr<AbilityBase> ability, bool isContinuous, bool isFlashing, float duration);
    Routine Pulse(float duration);
    Routine Flash(float duration);
    void ShowGlow(float strength);

    bool _active = false;
    int _num = 0; // the side of the screen: 1 left, 2 right
    Ptr<AbilityBase> _ability;
    Connection m_passive;       // the connection to OnPassiveGlowConditionsMet, while the icon shows a passive ability
    bool _isContinuous = false; // whether the last requested glow stays on after it has flashed
    bool _isFlashing = false;
    RoutineHandle _glowLoopRoutine;
};
