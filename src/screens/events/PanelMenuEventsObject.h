// A running or upcoming event's card in PanelMenuEvents.
#pragma once

#include "engine/scene/SceneObject.h"

class CountdownLabel;
class EventData;
class Label;
class Picture;
class PriceTag;
class ProgressBar;
class Sprite;

class PanelMenuEventsObject : public Component
{
public:
    static constexpr float cardWidth = 640.0f; // the card's width with the space around it, in units of the layout

    Ref<Picture> textureBkg;  // grey while the player can't enter
    Ref<Picture> textureIcon; // the event's own icon, if it has one
    Ref<Label> labelName, labelDesc;
    // If the event is a road to glory, which is for a single wrestler: that wrestler's class and show.
    Ref<Sprite> spriteClass, spriteShow;
    Ref<SceneObject> objTimer;
    Ref<CountdownLabel> labelTimer;
    Ref<SceneObject> objUnavailable; // shows when the event opens, if it is still to come
    Ref<CountdownLabel> labelOpening;
    Ref<SceneObject> objLocked;
    Ref<Label> labelLocked;
    Ref<SceneObject> objCompleted;
    // the player's progress; shown for maps with branches, which can't be completed on a single way
    Ref<SceneObject> objProgress;
    Ref<ProgressBar> barProgress;
    Ref<Label> labelProgress;
    Ref<SceneObject> objEnter;
    Ref<SceneObject> objInfoEligibility; // shown if not all wrestlers are admitted
    Ref<PriceTag> ObjEntryCost;
    Ref<SceneObject> buttonRewards;

    void Describe(Fields& f) override;
    virtual void EnableEvent(const std::shared_ptr<EventData>& event);
    void DisableEvent();
    /// Highlights this card, or stops highlighting it. The highlighted card is the one that the player most likely
    /// wants.
    void SetMain(bool isMain);
    bool IsOpen() const;
    /// The width that the card needs.
    virtual float Width() const { return cardWidth; }
    const std::shared_ptr<EventData>& Shown() const { return m_data; }

    virtual void OnButton_Select();
    /// Shows the rewards of the event's difficulties.
    virtual void OnButton_Rewards();
    void OnButton_Info();

protected:
    /// The player's progress, from 0 to 1; absent if the card doesn't show it.
    virtual std::optional<float> Progress() const;
    virtual int Percent(float progress) const;

    std::shared_ptr<EventData> m_data; // the event on this card; null while the card isn't used

private:
    void LoadSigns();
    void LoadStatus();
    void LoadCost();
    void ShowRewardPopup(int difficulty);
};
