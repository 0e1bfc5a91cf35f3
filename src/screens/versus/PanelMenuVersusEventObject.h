// A card of the versus hub, for an event that runs or that comes next: what is asked, what comes next of its prizes,
// and how long it goes on.
#pragma once

#include "engine/scene/SceneObject.h"

class CountdownLabel;
class EventData;
class Grid;
class Label;
class PanelMenuRewardObject;
class Picture;
class PriceTag;
class ProgressBar;

class PanelMenuVersusEventObject : public Component
{
public:
    Ref<Picture> textureBackground;
    Ref<Label> labelName, labelDesc;
    Ref<SceneObject> objTimer;
    Ref<CountdownLabel> labelTimer;
    Ref<SceneObject> objReward; // the next prize
    Ref<Label> labelReward, labelScore;
    Ref<ProgressBar> barScore;
    Ref<PanelMenuRewardObject> objRewardItem;
    Ref<SceneObject> objSponsor; // his first prize, in its place
    Ref<Picture> textureSponsorReward1;
    Ref<Label> labelSponsorReward1;
    Ref<SceneObject> objLocked;
    Ref<Label> labelLocked;
    Ref<SceneObject> objUnavailable; // it is still to come
    Ref<SceneObject> buttonEnter, buttonRewards, buttonLeaderboard;
    Ref<SceneObject> objInfoEligibility; // whom it admits
    Ref<Grid> gridEligibility;           // pictures of them
    Ref<PriceTag> ObjEntryCost;

    void Describe(Fields& f) override;
    /// At that place of the strip.
    void EnableEvent(std::shared_ptr<EventData> event, float offset);
    void DisableEvent();
    void OnButton_Info();
    void OnButton_Select();
    void OnButton_Rewards();
    void OnButton_Leaderboard();

private:
    void LoadReward();
    void LoadSponsorReward();
    void LoadStatus();

    std::shared_ptr<EventData> m_data; // null while the card is free
};
