#include "ui/framework/PanelNotification.h"

#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/data/Texts.h"
#include "engine/render/Screen.h"
#include "engine/render/Texture.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Time.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/tweens/Tweens.h"
#include "engine/ui/widgets/Grid.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "engine/ui/widgets/Sprite.h"
#include "engine/ui/widgets/UiBounds.h"
#include "game/GameManager.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/UIManager.h"

#include <algorithm>
#include <utility>

LISTED_COMPONENT(PanelNotification);

void PanelNotification::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, widgetContent, labelTitle, labelMessage, spriteReward, spriteFrame, textureCharacter, buttonOpen,
            &PanelNotification::OnButton_Open);
    SKIPPED(f, m_margin, m_place, m_open, m_isPressed, m_isInPassing);
}

void PanelNotification::InitializePanel()
{
    _instance = this;
    FitWindow();
    untilDestroyed.Add(Screen::SizeChanged(), this, &PanelNotification::FitWindow);
}

void PanelNotification::FitWindow() { m_margin.KeepFromEdges({widgetContent->Object().Parent()}); }

void PanelNotification::DestroyPanel()
{
    if (_instance == this) _instance = nullptr;
}

NotificationMessage& PanelNotification::AddMessage(const std::string& tag, const std::string& title,
                                                   const std::string& message, float duration, int priority)
{
    auto same = std::ranges::find(queuedMessages, tag, &NotificationMessage::Tag);
    if (tag.empty() || same == queuedMessages.end()) same = queuedMessages.emplace(queuedMessages.end());
    return *same = {tag, title, message, duration, priority};
}

void PanelNotification::AddRewardMessage(const std::string& message, const std::string& sprite,
                                         const std::string& texture)
{
    queuedMessages.push_back({.Title = message, .Duration = 1.75f, .Picture = sprite, .Texture = texture});
}

void PanelNotification::AddAnnouncement(const std::string& title, const std::string& message,
                                        const std::string& texture, const std::string& frame, Color frameColor)
{
    queuedMessages.push_back({.Title = title,
                              .Message = message,
                              .Duration = 4.0f,
                              .Texture = texture,
                              .Frame = frame,
                              .FrameColor = frameColor});
}

bool PanelNotification::IsWaiting(const std::string& tag)
{
    return std::ranges::find(queuedMessages, tag, &NotificationMessage::Tag) != queuedMessages.end();
}

void PanelNotification::RemoveNotifications(const std::string& tag)
{
    std::erase_if(queuedMessages, [&](const NotificationMessage& message) { return message.Tag == tag; });
}

void PanelNotification::ShowPendingNotifications()
{
    if (!_instance || _instance->GetActive() || queuedMessages.empty()) return;
    _instance->Enable(true);
    _instance->StartRoutine(_instance->Display());
}

/// Takes the most important message from the queue. If others have the same title, their texts are added to it.
NotificationMessage PanelNotification::TakeNextMessage()
{
    constexpr int most = 2;
    const auto take = [](auto place) {
        NotificationMessage message = std::move(*place);
        queuedMessages.erase(place);
        return message;
    };
    NotificationMessage message = take(std::ranges::max_element(queuedMessages, {}, &NotificationMessage::Priority));
    for (int lines = 1; lines < most && !message.Message.empty(); ++lines) {
        const auto more = std::ranges::find(queuedMessages, message.Title, &NotificationMessage::Title);
        if (more == queuedMessages.end()) break;
        message.Message += "\n" + take(more).Message;
    }
    return message;
}

/// Takes all messages that are left, but returns only one: about the amounts that the player has earned, or else the
/// most important message. Badges tell of the others.
NotificationMessage PanelNotification::TakeAllMessages()
{
    constexpr size_t most = 2; // lines of amounts that a banner has room for
    std::vector<std::string> amounts;
    for (const NotificationMessage& message : queuedMessages)
        if (message.IsSum && amounts.size() < most) amounts.push_back(message.Message);
    NotificationMessage told = TakeNextMessage();
    queuedMessages.clear();
    if (!amounts.empty())
        told = {.Title = Texts::Get("k_REWARDS"), .Message = Text::Join(amounts, "\n"), .Duration = told.Duration};
    return told;
}

/// Whether the player couldn't see a banner now, since something covers the menu or the window is minimised.
static bool IsHidden() { return Loop::IsPaused() || UIManager::IsCovered(); }

/// Whether a fight is running or loading, in which case nothing may open.
static bool IsInFight()
{
    return GameManager::m_state == eGameState::GAME || UIManager::GetState() == UIManager::UIState::GAME;
}

/// Whether the screen leaves a place free for banners.
static bool HasPlace(const MenuScreens::Row& screen)
{
    return screen.freeBelowBar && (screen.freeIn.empty() || Contains(screen.freeIn, UIManager::GetStateMenu()));
}

/// Whether a banner would cover something on the present screen.
static bool IsInTheWay()
{
    const MenuScreens::Row* screen = MenuScreens::Uppermost();
    return screen && !HasPlace(*screen);
}

/// Waits while the player reads the notification. If the player opens a screen on which the notification would cover
/// something, it moves to another place, or leaves if it isn't important.
Until PanelNotification::ReadFor(float seconds)
{
    return Until([this, left = seconds]() mutable {
        if (m_isInPassing && IsInTheWay()) return true;
        MoveToScreensPlace();
        if (!IsHidden()) left -= Time::UnscaledDelta();
        return left <= 0.0f || m_isPressed || IsInFight();
    });
}

void PanelNotification::OnButton_Open()
{
    m_isPressed = true;
    if (IsInFight()) return;
    if (const auto open = std::exchange(m_open, nullptr)) open();
}

/// Whether the row of tabs leaves no room for a banner beside it: if it has many, or the window is narrow.
static bool AreTabsInTheWay()
{
    constexpr float widthOfBanner = 400.0f; // with its distance from the edge
    const UIManager* screens = UIManager::GetInstance();
    const PanelBase* row = screens ? screens->_pnlMenuSubNavigation.Get() : nullptr;
    if (!row || !row->GetActive()) return false;
    const Vec4 tabs = UiBounds::OfChildren(row->Object().Get<PanelMenuSubNavigation>()->gridNav->Object());
    return UiRoot::Width() - (tabs.z - tabs.x) < 2.0f * widthOfBanner;
}

/// Returns the place of the notification: the one that the present screen leaves free, or else over the player's name
/// in the top bar. In narrow windows, that place is too small, so it is right below the bar and its tabs.
static Vec3 PlaceOfBanner()
{
    constexpr float heightOfTabs = 72.0f;
    constexpr Vec3 overTheName{114.0f, 102.0f, 0.0f};
    const MenuScreens::Row* screen = MenuScreens::Uppermost();
    if (IsInTheWay() && !UIManager::GetLowWidth()) return overTheName;
    const float free = screen && HasPlace(*screen) ? *screen->freeBelowBar : 0.0f;
    return {0.0f, -std::max(free, AreTabsInTheWay() ? heightOfTabs : 0.0f), 0.0f};
}

/// Waits until no popup has been open for a moment; popups that follow each other leave shorter gaps. On a screen
/// without a free place for notifications, also waits a while for the player to open another one.
static Until UntilVisible()
{
    // enough: seconds for which no popup must have been open; patience: seconds to wait at most for a screen with a
    // free place
    constexpr float enough = 0.35f, patience = 8.0f;
    return Until([free = 0.0f, waited = 0.0f]() mutable {
        free = IsHidden() ? 0.0f : free + Time::UnscaledDelta();
        waited += Time::UnscaledDelta();
        return free >= enough && (!IsInTheWay() || waited >= patience);
    });
}

/// Returns the place from which the notification slides in.
static Vec3 OffScreen(Vec3 place) { return {-900.0f, place.y, 0.0f}; }

void PanelNotification::MoveToScreensPlace()
{
    constexpr float seconds = 0.2f;
    if (IsInFight() || PlaceOfBanner() == m_place) return;
    m_place = PlaceOfBanner();
    TweenPosition::Begin(widgetContent->Object(), seconds, m_place, {.ease = Ease::Out});
    buttonOpen->SetLocalPosition(m_place);
}

/// Places the title above the message. If there is none, the title fills the banner and may take two lines.
void PanelNotification::PlaceTitle(bool isAlone)
{
    constexpr float aboveMessage = 32.0f;
    constexpr int width = 300, line = 42;
    const int lines = isAlone ? 2 : 1;
    labelTitle->SetMaxLines(lines);
    labelTitle->SetSize(width, lines * line);
    labelTitle->Object().SetLocalPosition(Vec3(0.0f, isAlone ? 0.0f : aboveMessage, 0.0f));
}

Routine PanelNotification::Display()
{
    constexpr float comes = 0.4f, goes = 0.3f, toSeeThat = 0.3f;
    // after this many messages, only one more is shown, so that the player doesn't wait long
    constexpr int oneByOne = 2;
    std::vector<std::string> told; // titles of the messages that were shown
    const auto isDispensable = [&told](const NotificationMessage& message) {
        // a message with this title was shown before, so the player knows where to look
        const bool isKnown = std::ranges::find(told, message.Title) != told.end();
        return message.IsInPassing() || (isKnown && !message.IsSum);
    };
    SceneObject& banner = widgetContent->Object();
    banner.SetLocalPosition(OffScreen(PlaceOfBanner()));
    buttonOpen->SetActive(false);
    for (int shown = 0; !queuedMessages.empty(); ++shown) {
        co_await UntilVisible();
        if (IsInFight()) break; // the other messages wait until the fight is over
        std::erase_if(queuedMessages, [](const auto& message) { return message.Holds && !message.Holds(); });
        if (IsInTheWay()) std::erase_if(queuedMessages, &NotificationMessage::IsInPassing);
        if (shown >= oneByOne) std::erase_if(queuedMessages, isDispensable);
        if (queuedMessages.empty()) break;
        const NotificationMessage message =
            shown < oneByOne || queuedMessages.size() == 1 ? TakeNextMessage() : TakeAllMessages();
        told.push_back(message.Title);
        m_isInPassing = message.IsInPassing();
        labelTitle->SetText(message.Title);
        labelMessage->SetText(message.Message);
        PlaceTitle(message.Message.empty());
        spriteReward->Object().SetActive(!message.Picture.empty());
        if (!message.Picture.empty()) spriteReward->SetSpriteName(message.Picture);
        spriteFrame->Object().SetActive(!message.Frame.empty());
        if (!message.Frame.empty()) spriteFrame->SetSpriteName(message.Frame);
        spriteFrame->SetColor(message.FrameColor);
        textureCharacter->Object().SetActive(!message.Texture.empty());
        if (!message.Texture.empty()) textureCharacter->SetTexture(Resources::Load<Texture>(message.Texture));
        const int margin = message.Picture.empty() && message.Frame.empty() && message.Texture.empty() ? 16 : 90;
        labelMessage->leftAnchor.absolute = margin;
        labelMessage->rightAnchor.absolute = -margin;
        labelMessage->UpdateAnchors();
        m_place = PlaceOfBanner();
        banner.SetLocalPosition(OffScreen(m_place));
        m_isPressed = false;
        TweenPosition::Begin(banner, comes, m_place, {.ease = Ease::Out});
        // the notification can't be pressed before it has arrived, since earlier presses are meant for what lies below
        co_await ReadFor(comes);
        m_open = message.Open;
        buttonOpen->SetLocalPosition(m_place);
        buttonOpen->SetActive(true);
        co_await ReadFor(message.Duration);
        TweenPosition::Begin(banner, goes, OffScreen(m_place), {.ease = Ease::In});
        // A press still counts while the notification leaves, and for a moment after that, since players react late.
        // Once a fight has begun, it doesn't.
        co_await Until([left = goes + toSeeThat]() mutable {
            left -= Time::UnscaledDelta();
            return left <= 0.0f || IsInFight();
        });
        buttonOpen->SetActive(false);
    }
    Disable(true);
}
