// A wrestler's progress and numbers, and how the chosen training would change them.
#pragma once

#include "engine/scene/SceneObject.h"
#include "roster/teams/SquadInfo.h"

#include <memory>
#include <string>

class CharacterDetails;
class GainBar;
class Label;
class TrainingLadder;

class SquadSummary : public Component
{
public:
    Ref<TrainingLadder> ladder;
    Ref<Label> labelOverDriveInfo;
    Ref<Label> labelHealth, labelFight, labelDefence;
    Ref<GainBar> barHealth, barFight, barDefence; // a full bar is what the wrestler can reach
    // each is shown if the player's talents raise the number; a tap tells by how much
    Ref<SceneObject> HealthBag, AttackBag, DefenseBag, CritBag;

    void Describe(Fields& f) override;
    /// Shows the wrestler's numbers, and what they would be after the chosen training.
    void Show(const CharacterDetails& details);
    /// The wrestler's rating, with the gain from the chosen training.
    static std::string RatingOf(const CharacterDetails& details);
    static void ExplainOverdrive();
    void OnButton_Stat(const std::string& name);
    void OnButton_OverDriveInfo() { ExplainOverdrive(); }

private:
    void ShowProgress(const CharacterDetails& details);
    void ShowTalents();

    SquadInfo m_who;
    const CharacterDetails* m_shown = nullptr;      // belongs to the page
    std::shared_ptr<const CharacterDetails> m_best; // the wrestler at the highest rank and level
};
