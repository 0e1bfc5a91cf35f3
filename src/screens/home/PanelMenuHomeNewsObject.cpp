#include "screens/home/PanelMenuHomeNewsObject.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/TouchArea.h"
#include "screens/home/PanelMenuHomeNewsFeed.h"
#include "screens/home/PanelPopupMatch.h"
#include "screens/home/UIFeed.h"
#include "ui/framework/HomeClickTracker.h"

#include <cmath>

LISTED_COMPONENT(PanelMenuHomeNewsObject);

void PanelMenuHomeNewsObject::Describe(Fields& f)
{
    MEMBERS(f, texture, labelTitle, labelSubtitle);
    SKIPPED(f, m_screen, m_rivals, m_dragged);
}

void PanelMenuHomeNewsObject::EnableNews(const UIFeed& feed)
{
    m_screen = feed.screen;
    m_rivals = feed.rivals;
    texture->SetTexture(feed.banner);
    labelTitle->SetText(Texts::Get(feed.text));
    labelSubtitle->SetText(Texts::Get(feed.subtext));
}

void PanelMenuHomeNewsObject::ToggleNews(bool toggle, bool instant)
{
    constexpr float seconds = 0.25f;
    Object().Get<TouchArea>()->SetEnabled(toggle);
    TweenAlpha::Begin(Object(), instant ? 0.0f : seconds, toggle ? 1.0f : 0.0f);
}

void PanelMenuHomeNewsObject::OnClick()
{
    HomeClickTracker::Click(&ClickData::NewsFeed);
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Toggle");
    if (m_screen == UIManager::MenuState::NULL_)
        PanelPopupMatch::Open(m_rivals);
    else
        UIManager::OnMenuUITransitionEvent(m_screen);
}

void PanelMenuHomeNewsObject::OnDragEnd()
{
    constexpr float farEnough = 40.0f;
    auto* feed = Object().GetInParents<PanelMenuHomeNewsFeed>();
    if (feed && std::abs(m_dragged) > farEnough) feed->NextNews(m_dragged < 0.0f ? 1 : -1);
}
