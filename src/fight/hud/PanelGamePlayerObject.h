// One side's health: the name of the fighter in the ring, a bar behind which what he has just lost stays for a moment,
// another one for health that an ability lends him, and the warning that he can be beaten. All health is a part of the
// full one, 0 to 1.
#pragma once

#include "engine/scene/Component.h"

class ControlsScript;
class Label;
class ProgressBar;
enum class eMatchType : int;

class PanelGamePlayerObject : public Component
{
public:
    Ref<Label> labelName;
    Ref<ProgressBar> barHealth;
    Ref<ProgressBar> barHealthDamage;
    Ref<ProgressBar> abilityBarHealth;
    Ref<ProgressBar> abilityBarHealthDamage;
    Ref<Label> labelDanger;
    Ref<Label> labelAbilityHealth;
    Ref<SceneObject> transThumbGlow;
    Ref<SceneObject> LowHealthWarning;

    /// Once per fight, before all else: some matches know no pins.
    void InitMatchType(eMatchType type);
    void InitPlayer(const std::string& name, float health);
    void DamagePlayer(float health);
    void ReInitHealthBarValueOnTag(float health);
    /// Says what the next special would come to, once he is weak.
    void FollowPins(const ControlsScript& fighter);

    void InitAbilityHealthBar(float health);
    void DamagePlayerAbilityHealthBar(float health);
    void DisableAbilityHealthBar();

    void Describe(Fields& f) override;

private:
    const char* DangerText(const ControlsScript& fighter) const;
    void ShowAbilityPercent();
    Routine Follow(Ref<ProgressBar> trail, Ref<ProgressBar> bar, float* shown);
    Routine DelayedDamagePlayerAbilityHealthBar();
    Routine DelayedDamageShine();

    float healthCurrent = 0.0f; // of the bars behind
    float healthAbilityCurrent = 0.0f;
    bool isSubmission = false;
    bool isDangerValid = false;
    RoutineHandle m_trail, m_shine, m_abilityTrail;
};
