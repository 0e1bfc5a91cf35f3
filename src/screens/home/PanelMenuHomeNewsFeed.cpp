/*
 * Keeps one card visible and moves on when m_untilNext runs out. The timer, swipes, dots and
 * reactivation all go through SetNews(), which switches the cards and dots, counts tracked views
 * and restarts the timer. newsIndex is the visible card, or -1 if there is none, and a dot has the
 * same index as its card.
 */
#include "screens/home/PanelMenuHomeNewsFeed.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "game/RemoteSwitches.h"
#include "screens/home/PanelMenuHomeNewsObject.h"
#include "screens/home/UIFeed.h"
#include "services/analytics/Reports.h"
#include "ui/shared/Rows.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuHomeNewsFeed);

void PanelMenuHomeNewsFeed::Describe(Fields& f)
{
    MEMBERS(f, gridNews, gridMarkers);
    SKIPPED(f, newsIndex, m_untilNext, m_trackingCount, newsObjects, m_presses);
}

void PanelMenuHomeNewsFeed::LoadFeed(const std::vector<UIFeed>& feeds)
{
    for (const auto& news : newsObjects) news->Object().Destroy();
    newsObjects = Templates::MakeMany<PanelMenuHomeNewsObject>("03_UI_Assets/Prefabs/Menu/PanelMenuHomeNewsObject",
                                                               *gridNews, feeds.size(), "News_{0:D2}");
    for (size_t i = 0; i < newsObjects.size(); ++i) newsObjects[i]->EnableNews(feeds[i]);
    const auto markers =
        Rows::MakeRows<Button>(*gridMarkers, "Component/NewsMarker", feeds.size() > 1 ? feeds.size() : 0);
    m_presses.clear();
    for (size_t i = 0; i < markers.size(); ++i)
        m_presses.push_back(markers[i]->clicked.Connect([this, i] { ShowCard(static_cast<int>(i)); }));
    gridMarkers->Reposition();
    // Keeps the player's place when the news are loaded again. An index beyond the new list goes
    // back to the start: 5 with 3 cards is limited to 3, and 3 % 3 = 0. The initial -1 becomes 0
    // too.
    const int shown = std::clamp(newsIndex, 0, static_cast<int>(newsObjects.size()));
    // The old index must go before SetNews(), which would otherwise try to hide a card that the
    // new list may not have.
    newsIndex = -1;
    SetNews(newsObjects.empty() ? -1 : shown % static_cast<int>(newsObjects.size()), true);
}

void PanelMenuHomeNewsFeed::SetNews(int index, bool instant)
{
    constexpr float seconds = 0.25f, secondsEach = 6.0f, pale = 0.4f;
    SceneObject& markers = gridMarkers->Object();
    auto show = [&](int which, bool isShown) {
        if (which < 0) return;
        newsObjects[static_cast<size_t>(which)]->ToggleNews(isShown, instant);
        if (which >= markers.ChildCount()) return;
        TweenAlpha::Begin(markers.Child(which), instant ? 0.0f : seconds, isShown ? 1.0f : pale);
        markers.Child(which).Get<Button>()->SetEnabled(!isShown);
    };
    if (instant)
        for (int i = 0; i < static_cast<int>(newsObjects.size()); ++i) show(i, false);
    // Hides before it shows, because both are the same card when OnActivated() shows the current
    // one again.
    show(newsIndex, false);
    show(index, true);
    const int tracked = RemoteSwitches::Get().TrackNewsFeedID;
    const bool isSeen = index >= 0 && Object().IsActive();
    // Adds 1 for each showing while the feed is active, so a tracked card that comes round twice
    // counts twice.
    m_trackingCount += isSeen && tracked > 0 && newsObjects[static_cast<size_t>(index)]->Feed().newFeed == tracked;
    newsIndex = index;
    m_untilNext = secondsEach;
}

void PanelMenuHomeNewsFeed::NextNews(int direction)
{
    int count = static_cast<int>(newsObjects.size());
    // Adding `count` keeps the remainder from being negative: with 3 cards, one back from 0 is (0
    // - 1 + 3) % 3 = 2.
    if (count > 1) SetNews((newsIndex + direction + count) % count, false);
}

void PanelMenuHomeNewsFeed::Swipe(int direction)
{
    const int count = static_cast<int>(newsObjects.size());
    if (count > 1) ShowCard((newsIndex + direction + count) % count);
}

void PanelMenuHomeNewsFeed::ShowCard(int index)
{
    constexpr float moreSeconds = 3.0f;
    SetNews(index, false);
    // SetNews() has just set 6 seconds, so the card stays for 9.
    m_untilNext += moreSeconds;
}

void PanelMenuHomeNewsFeed::ReportTrackedNews()
{
    // Set to zero as it is read, so that no view is reported twice.
    const int count = std::exchange(m_trackingCount, 0);
    if (count > 0)
        Reports::Record("OnNewsFeedTrackCount", {{"banner", RemoteSwitches::Get().TrackNewsFeedID}, {"count", count}});
}

void PanelMenuHomeNewsFeed::OnFrame()
{
    m_untilNext -= Time::Delta();
    if (m_untilNext <= 0.0f) NextNews(1);
}
