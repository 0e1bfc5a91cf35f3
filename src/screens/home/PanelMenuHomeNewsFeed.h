// Shows the home screen's news one after another, as cards that fade into each other. A swipe shows the next or the
// previous card at once.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

#include <vector>

class Grid;
class PanelMenuHomeNewsObject;
struct UIFeed;

class PanelMenuHomeNewsFeed : public Component
{
public:
    Ref<SceneObject> gridNews; // contains the news cards, which lie on top of each other
    Ref<Grid> gridMarkers;     // one dot for each card, which leads there

    void Describe(Fields& f) override;
    void LoadFeed(const std::vector<UIFeed>& feeds);
    /// Shows the next card (1) or the previous one (-1). The last card is followed by the first.
    void NextNews(int direction);
    /// The player swipes to another card, which then stays for longer than usual.
    void Swipe(int direction);
    int Index() const { return newsIndex; }
    void OnActivated() override { SetNews(newsIndex, true); }
    void OnFrame() override;
    /// Reports how often the player has seen those news whose views are counted. Called when the player leaves the
    /// screen.
    void ReportTrackedNews();

private:
    /// Shows the card that the player wants, for longer than usual.
    void ShowCard(int index);
    void SetNews(int index, bool instant);

    int newsIndex = -1;
    float m_untilNext = 0.0f; // seconds until the next card
    int m_trackingCount = 0;
    std::vector<Ref<PanelMenuHomeNewsObject>> newsObjects;
    std::vector<Connection> m_presses; // of the dots
};
