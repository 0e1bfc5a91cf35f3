// One card of the home screen's news.
#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/pointer/PointerTarget.h"
#include "screens/home/UIFeed.h"

class CountdownLabel;
class Label;
class Picture;

class PanelMenuHomeNewsObject : public Component, public PointerTarget
{
public:
    Ref<Picture> texture;
    Ref<Label> labelTitle, labelSubtitle;
    Ref<SceneObject> widgetTimer;
    Ref<CountdownLabel> labelTimer;

    void Describe(Fields& f) override;
    void EnableNews(const UIFeed& feed);
    const UIFeed& Feed() const { return _feed; }
    /// Shows or hides the card. Only the visible card takes touches.
    void ToggleNews(bool toggle, bool instant);

    void OnButton_News();
    void OnDragStart() override { m_dragged = 0.0f; }
    void OnDrag(Vec2 delta) override { m_dragged += delta.x; }
    void OnDragEnd(bool isLost) override;

private:
    UIFeed _feed;
    float m_dragged = 0.0f; // how far the player has dragged the card, in pixels to the right
};
