// A card of the versus hub for an event that is running or still to come: which wrestlers it admits, its next prize,
// and how long it lasts.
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
    Ref<SceneObject> objSponsor; // the first prize of a sponsor's event, shown in place of the next prize
    Ref<Picture> textureSponsorReward1;
    Ref<Label> labelSponsorReward1;
    Ref<SceneObject> objLocked;
    Ref<Label> labelLocked;
    Ref<SceneObject> objUnavailable; // shows when the event opens, if it is still to come
    Ref<CountdownLabel> labelOpening;
    Ref<SceneObject> buttonEnter, buttonRewards, buttonLeaderboard;
    Ref<SceneObject> objInfoEligibility; // tells which wrestlers the event admits
    Ref<Grid> gridEligibility;           // pictures of the wrestlers or kinds that the event admits
    Ref<PriceTag> ObjEntryCost;

    void Describe(Fields& f) override;
    /// Shows the card. `offset` is its place in the strip of cards, in units.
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

    std::shared_ptr<EventData> m_data; // the event on this card; null while the card isn't used
};
