// The player has got a wrestler once more whom he had already: he sees him become stronger, then comes what the copy
// has brought.
#pragma once

#include "player/rewards/RewardAnalyser.h"
#include "screens/frame/PanelPopupItemReward.h"

class PanelMenuSquadObject;
class StarBurst;

class PanelPopupOverdriveReward : public PanelPopupItemReward
{
public:
    Ref<SceneObject> objCharacter; // in the middle, then aside
    Ref<PanelMenuSquadObject> widgetCharacter;
    Ref<Label> labelOverdrive; // how often he has been overdriven
    Ref<StarBurst> vfxOverdrive;
    Ref<SceneObject> objSkipButton; // where others wait behind him

    /// Of the next wrestler. False where nobody waits.
    static bool ShowNext();

    PanelPopupOverdriveReward() { stateAnim = true; }
    void Describe(Fields& f) override;
    void ShowPopup(const RewardAnalyser::OverdriveInfo& copies, const RewardAnalyser::RewardItems& rewards);
    /// The others needn't be shown.
    void OnButton_Skip();

protected:
    Routine Celebrate() override;
    void FinishCelebration() override;

private:
    void ShowLevel(int level);

    RewardAnalyser::OverdriveInfo m_who{};
    int m_levelBefore = 0, m_level = 0;
};
