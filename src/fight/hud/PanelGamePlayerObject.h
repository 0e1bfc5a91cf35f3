// One side's health: the name of the fighter in the ring, a bar that shows recently lost health for a moment, another
// bar for additional health by an ability, and the warning that the fighter can be beaten. Health goes from 0 to 1.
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

    /// Tells the rules of the match, since some matches have no pins. Called once per fight, before all other
    /// functions.
    void InitMatchType(eMatchType type);
    void InitPlayer(const std::string& name, float health);
    void DamagePlayer(float health);
    void ReInitHealthBarValueOnTag(float health);
    /// Warns that this fighter is so weak that a pin, a hold or the opponent's next special can end the match.
    void WarnOfPin(const ControlsScript& fighter);

    /// Shows the health that an ability adds, in points. A hit reduces it before the fighter's own health.
    void InitAbilityHealthBar(float health);
    void DamagePlayerAbilityHealthBar(float health);
    void DisableAbilityHealthBar();

    void Describe(Fields& f) override;

private:
    const char* DangerText(const ControlsScript& fighter) const;
    void ShowExtraHealth();
    Routine AnimateLostHealth(Ref<ProgressBar> trail, Ref<ProgressBar> bar, float* shown);
    Routine DelayedDamagePlayerAbilityHealthBar();
    Routine DelayedDamageShine();

    float healthCurrent = 0.0f; // the health that the second bar, behind the health bar, shows
    float healthAbilityCurrent = 0.0f;
    float m_extraHealth = 0.0f; // the points that the ability has added
    bool isSubmission = false;
    bool isDangerValid = false;
    RoutineHandle m_trail, m_shine, m_abilityTrail;
};
