// An event that runs now, told to whoever comes home: its picture, how long it is there, and what there is to win. He
// can go there at once.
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
    Ref<CountdownLabel> labelTimer; // for those that end
    Ref<SceneObject> enterButton;
    Ref<Label> actEventInfo;       // in its place, while he is on his way through another one
    Ref<SceneObject> buttonReward; // to all of its rewards
    Ref<Label> DifficultyRewardTxt;
    Ref<ScrollView> scrollViewRewards;
    Ref<Grid> gridDifficultyRewards;

    /// Leads there on demand. With the key of what is said of it.
    static void Promote(const std::shared_ptr<EventData>& event, const std::string& info);

    void Describe(Fields& f) override;
    void ShowPopup(const std::shared_ptr<EventData>& event, const std::string& info);
    void OnButton_Rewards();

private:
    void ShowEntry();

    std::shared_ptr<EventData> promoEvent;
};
