// Promotes a running event on the home screen: its picture, its remaining time and its rewards. The player can go there
// at once.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

#include <memory>

class CountdownLabel;
class EventData;
class Grid;
class Label;
class Picture;
class ScrollView;

class PanelPopupNewsEvent : public PopUpBase
{
public:
    Ref<Label> labelTitle, labelEvent, labelInfo;
    Ref<Picture> textureEvent;
    Ref<CountdownLabel> labelTimer; // the time until the event ends; hidden if it has no end
    Ref<SceneObject> enterButton;
    Ref<Label> actEventInfo;       // replaces the button to the event while the player has begun another one
    Ref<SceneObject> buttonReward; // opens the list of all rewards
    Ref<Label> DifficultyRewardTxt;
    Ref<ScrollView> scrollViewRewards;
    Ref<Grid> gridDifficultyRewards;

    /// Opens the popup, and leads to the event if the player wants to. `info` is the key of its text.
    static void Promote(const std::shared_ptr<EventData>& event, const std::string& info);

    void Describe(Fields& f) override;
    void ShowPopup(const std::shared_ptr<EventData>& event, const std::string& info);
    void OnButton_Rewards();

private:
    void ShowEntry();

    std::shared_ptr<EventData> promoEvent;
};
