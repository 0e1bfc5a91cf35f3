// Shows the home screen's news one after another, as cards that fade into each other. A swipe goes on at once, or back.
#pragma once

#include "engine/scene/SceneObject.h"

#include <vector>

class Grid;
class PanelMenuHomeNewsObject;
struct UIFeed;

class PanelMenuHomeNewsFeed : public Component
{
public:
    Ref<SceneObject> gridNews; // the cards lie on each other
    Ref<Grid> gridMarkers;     // a dot for each

    void Describe(Fields& f) override;
    void LoadFeed(const std::vector<UIFeed>& feeds);
    /// Forwards or back, around the end.
    void NextNews(int direction);
    /// The player does it: he has more time to look.
    void Swipe(int direction);
    int Index() const { return newsIndex; }
    void OnFrame() override;
    /// The player leaves the screen: reports how often he has seen the news that are counted.
    void TellOfTracked();

private:
    void SetNews(int index, bool instant);

    int newsIndex = -1;
    float m_untilNext = 0.0f; // seconds
    int m_trackingCount = 0;
    std::vector<Ref<PanelMenuHomeNewsObject>> newsObjects;
};
