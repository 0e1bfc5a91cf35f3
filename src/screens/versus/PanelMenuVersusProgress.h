// The results after a fight: whether the player has won, and what this has brought. One gain after the other is added
// to the numbers that the versus screen shows about the player.
#pragma once

#include "ui/framework/PanelBase.h"

class Label;
class LiveFigure;
class PanelMenuVersusStatObject;
class PanelPopupEventRewardsObject;
class StarBurst;
struct RwdData;

class PanelMenuVersusProgress : public PanelBase
{
public:
    /// Raised when the player leaves the results; true: to play the same mode again, false: to go back to the cards.
    [[clang::no_destroy]] static inline constinit Event<bool> OnNextEvent;

    Ref<Label> labelStatus;
    Ref<LiveFigure> figure; // the wrestler who has fought
    Ref<Label> labelStat;   // counts up what the player has gained
    Ref<SceneObject> objButtons;
    Ref<SceneObject> objMilestone; // an event's next prize
    Ref<Label> labelMilestoneEvent;
    Ref<PanelPopupEventRewardsObject> milestoneObject;
    Ref<StarBurst> vfxSuccess;
    Color colorGain, colorBoost;

    void Describe(Fields& f) override;
    void SetProgress(bool success);
    /// Celebrates a won fight.
    void Celebrate();
    /// Lets the gain fly to its number, which then changes. Without a gain, the number changes at once. The part that a
    /// boost has added is green.
    Routine DelayedTallyStat(Ref<PanelMenuVersusStatObject> stat, std::string gain, std::string value,
                             bool isBoost = false);
    /// Shows the progress to the event's next prize in place of the fight's result.
    void ShowMilestone(const std::string& event);
    /// Moves the bar from the score `from` to the score `to`, but not beyond the prize at this index.
    Routine DelayedTallyMilestone(int index, const RwdData& reward, double from, double to, float seconds);
    void HideMilestone();
    void ShowButtons();

    void OnButton_Versus();
    void OnButton_Next();
};
