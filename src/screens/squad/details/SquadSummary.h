// How far a wrestler has come, and his numbers; beside them what a training would make of them.
#pragma once

#include "engine/scene/SceneObject.h"
#include "roster/teams/SquadInfo.h"

#include <string>

class CharacterDetails;
class Label;
class ProgressBar;

class SquadSummary : public Component
{
public:
    Ref<Label> labelRank, labelLevel, labelExperience, labelOverDriveInfo;
    Ref<ProgressBar> barExperience, barExperienceProj; // now, and behind it with what is chosen
    Ref<Label> labelHealth, labelFight, labelDefence;
    Ref<Label> labelCrit;                                       // how likely such hits are, and how hard
    Ref<SceneObject> HealthBag, AttackBag, DefenseBag, CritBag; // where the player's talents help him: a tap says how

    void Describe(Fields& f) override;
    /// With his projected numbers.
    void Show(const CharacterDetails& details);
    /// Also with what he is about to gain.
    static std::string RatingOf(const CharacterDetails& details);
    static void ExplainOverdrive();
    void OnButton_Stat(const std::string& name);
    void OnButton_OverDriveInfo() { ExplainOverdrive(); }

private:
    void ShowProgress(const CharacterDetails& details);
    void ShowTalents();

    SquadInfo m_who;
};
