// The player has got another copy of a wrestler: the popup shows how he becomes stronger, then what the copy has
// brought.
#pragma once

#include "player/rewards/RewardAnalyser.h"
#include "screens/frame/PanelPopupItemReward.h"

class PanelMenuSquadObject;
class StarBurst;

class PanelPopupOverdriveReward : public PanelPopupItemReward
{
public:
    Ref<SceneObject> objCharacter; // the wrestler, first in the middle, then at the side
    Ref<PanelMenuSquadObject> widgetCharacter;
    Ref<Label> labelOverdrive; // the wrestler's overdrive level, which further copies of him raise
    Ref<StarBurst> vfxOverdrive;
    Ref<SceneObject> objSkipButton; // shown if more copies wait to be shown

    /// Shows the copies of the next wrestler. False if there are none.
    static bool ShowNext();

    PanelPopupOverdriveReward() { stateAnim = true; }
    void Describe(Fields& f) override;
    void ShowPopup(const RewardAnalyser::OverdriveInfo& copies, const RewardAnalyser::RewardItems& rewards);
    /// Skips the copies of all other wrestlers.
    void OnButton_Skip();

protected:
    Routine Celebrate() override;
    void FinishCelebration() override;
    void FitPage() override;

private:
    void ShowLevel(int level);

    RewardAnalyser::OverdriveInfo m_who{};
    int m_levelBefore = 0, m_level = 0;
};
