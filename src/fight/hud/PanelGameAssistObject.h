// Beside the portrait of a team's member: how far the assist bar is filled, the button for the help once it is ready,
// and the effect of a partner's help on this member. Belongs to the portrait.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Heap.h"
#include "engine/scene/Component.h"

class AADetails;
class AssistAbilityElectricVfx;
class FightButtonHint;
class Label;
class ProgressBar;
class Sprite;
class TagPlayer;
struct AssistAbility;

class PanelGameAssistObject : public Component
{
public:
    Ref<SceneObject> AABar;
    Ref<ProgressBar> AAProgBar;
    Ref<SceneObject> buttonAssist;
    Ref<Sprite> spriteAssist;
    Ref<FightButtonHint> hint;
    Ref<Label> AATimerText; // seconds for which the help continues
    Ref<Label> AAFloatingText;
    Ref<SceneObject> AADefeated;

    /// Shows the member with that index of its team.
    void ShowMember(bool isLeft, int index);

    void OnButton_Assist();
    void OnActivated() override;
    void OnDeactivated() override { m_helps = {}; }
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    /// Returns the displayed member; null while there are no teams.
    Ptr<TagPlayer> Member() const;
    void UpdateProgress(const AADetails& details);
    void OnHelp(const AADetails& helper, const AssistAbility& ability);
    void ShowLightning();

    bool m_isLeft = false;
    int m_index = 0;
    Connection m_helps;
    Ref<AssistAbilityElectricVfx> m_lightning; // the lightning between helper and fighter, which is drawn in the arena
};
