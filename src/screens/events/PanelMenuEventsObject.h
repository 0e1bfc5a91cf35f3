// A card of PanelMenuEvents: an event that runs or that comes next.
#pragma once

#include "engine/scene/SceneObject.h"

class CountdownLabel;
class EventData;
class Label;
class Picture;
class PriceTag;
class ProgressBar;
class Sprite;
class Widget;

class PanelMenuEventsObject : public Component
{
public:
    static constexpr float cardWidth = 640.0f; // with the room around it

    Ref<Widget> widgetCard;
    Ref<Picture> textureBkg;
    Ref<Picture> textureIcon; // of its own, where its author has one
    Ref<Label> labelName, labelDesc;
    Ref<Sprite> spriteClass, spriteShow; // of the wrestler whose road it is
    Ref<SceneObject> objTimer;
    Ref<CountdownLabel> labelTimer;
    Ref<SceneObject> objUnavailable; // it is still to come
    Ref<SceneObject> objLocked;
    Ref<Label> labelLocked;
    Ref<SceneObject> objCompleted;
    Ref<SceneObject> objProgress; // where the way branches, there is more to be taken than one way
    Ref<ProgressBar> barProgress;
    Ref<Label> labelProgress;
    Ref<SceneObject> objEnter;
    Ref<SceneObject> objInfoEligibility; // not everybody may come
    Ref<PriceTag> ObjEntryCost;
    Ref<SceneObject> buttonRewards;

    void Describe(Fields& f) override;
    virtual void EnableEvent(const std::shared_ptr<EventData>& event);
    void DisableEvent();
    /// The one that the player most likely wants.
    virtual void SetMain(bool isMain);
    bool IsOpen() const;
    /// The room that it takes.
    virtual float Width() const { return cardWidth; }
    const std::shared_ptr<EventData>& Shown() const { return m_data; }

    virtual void OnButton_Select();
    /// The prizes of its difficulties.
    virtual void OnButton_Rewards();
    void OnButton_Info();

protected:
    /// From 0 to 1; absent where it isn't told.
    virtual std::optional<float> Progress() const;
    virtual int Percent(float progress) const;

    std::shared_ptr<EventData> m_data; // null while the card is free

private:
    void LoadSigns();
    void LoadStatus();
    void LoadCost();
    void ShowRewardPopup(int difficulty);
};
