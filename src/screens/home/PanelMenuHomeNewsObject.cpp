/*
 * Fills a card from one piece of news and turns touches into actions. A press goes to the
 * UIFeedController on the home screen, while a drag is summed up in m_dragged and, at its end,
 * handed to the news feed as a swipe. The feed decides which card follows, since a card doesn't
 * know its own place.
 */
#include "screens/home/PanelMenuHomeNewsObject.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/UiMirror.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/TouchArea.h"
#include "screens/home/PanelMenuHome.h"
#include "screens/home/PanelMenuHomeNewsFeed.h"
#include "screens/home/UIFeedController.h"
#include "ui/framework/HomeClickTracker.h"
#include "ui/shared/CountdownLabel.h"

#include <cmath>

LISTED_COMPONENT(PanelMenuHomeNewsObject);

void PanelMenuHomeNewsObject::Describe(Fields& f)
{
    MEMBERS(f, texture, labelTitle, labelSubtitle, widgetTimer, labelTimer, &PanelMenuHomeNewsObject::OnButton_News);
    SKIPPED(f, _feed, m_dragged);
}

void PanelMenuHomeNewsObject::EnableNews(const UIFeed& feed)
{
    _feed = feed;
    texture->SetTexture(feed.banner);
    labelTitle->SetText(feed.text);
    labelSubtitle->SetText(feed.subtext);
    const bool isTimed = feed.showtimer && feed.endTime > 0;
    widgetTimer->SetActive(isTimed);
    if (isTimed) labelTimer->Show(feed.endTime);
}

void PanelMenuHomeNewsObject::ToggleNews(bool toggle, bool instant)
{
    constexpr float seconds = 0.25f;
    // The cards lie on top of each other, and one that has faded out is still there. Without this,
    // it could catch touches meant for the visible card.
    Object().Get<TouchArea>()->SetEnabled(toggle);
    TweenAlpha::Begin(Object(), instant ? 0.0f : seconds, toggle ? 1.0f : 0.0f);
}

void PanelMenuHomeNewsObject::OnButton_News()
{
    HomeClickTracker::CountClick(&ClickData::NewsFeed);
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Toggle");
    const UIFeed feed = _feed; // a copy, since the answer may destroy this card
    Object().GetInParents<PanelMenuHome>()->Get<UIFeedController>()->OnFeedClick(feed);
}

void PanelMenuHomeNewsObject::OnDragEnd(bool)
{
    constexpr float farEnough = 40.0f;
    auto* feed = Object().GetInParents<PanelMenuHomeNewsFeed>();
    // Dragging to the left shows the next card: -50 gives 1, or -1 if the UI is mirrored. A drag
    // of exactly 40 is still too short.
    if (feed && std::abs(m_dragged) > farEnough) feed->Swipe((m_dragged < 0.0f) != UiMirror::IsOn() ? 1 : -1);
}
