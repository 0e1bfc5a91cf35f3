// A card of PanelMenuEvents: an event that runs or that comes next.
#pragma once

#include "engine/scene/SceneObject.h"

class CountdownLabel;
class EventData;
class Label;
class Picture;
class Widget;

// At rest: icons, stars and wrestlers on it, its prizes before one enters it, and what belongs to the road to glory.
class PanelMenuEventsObject : public Component
{
public:
    Ref<Widget> widgetCard;
    Ref<Picture> textureBkg;
    Ref<Label> labelName, labelDesc;
    Ref<SceneObject> objTimer;
    Ref<CountdownLabel> labelTimer;
    Ref<SceneObject> objUnavailable; // it is still to come
    Ref<SceneObject> objLocked;
    Ref<Label> labelLocked;
    Ref<SceneObject> objEnter;

    void Describe(Fields& f) override;
    void EnableEvent(const std::shared_ptr<EventData>& event);
    void DisableEvent();
    /// The one that the player most likely wants.
    void SetMain(bool isMain);
    bool IsOpen() const;
    void OnButton_Select();

private:
    std::shared_ptr<EventData> m_data; // null while the card is free
};
