#include "screens/inbox/PanelMenuSocialInbox.h"

#include "core/balancing/GameVariables.h"
#include "core/helpers/Utility.h"
#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/input/Browser.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"
#include "items/ItemInfo.h"
#include "screens/alliance/PanelMenuAllianceBase.h"
#include "screens/frame/CurrencyLimits.h"
#include "screens/frame/NavigationBadges.h"
#include "screens/frame/PanelMenuNavigation.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/inbox/PanelMenuSocialInboxMessage.h"
#include "screens/inbox/PanelMenuSocialInboxObject.h"
#include "screens/settings/PanelMenuSettingsToggleObject.h"
#include "screens/settings/WebPages.h"
#include "services/analytics/Reports.h"
#include "social/alliance/InviteMessages.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/lists/UIListWrap.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>
#include <set>

LISTED_COMPONENT(PanelMenuSocialInbox);

void PanelMenuSocialInbox::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, scrollInbox, gridList, objEmpty, labelEmpty, buttonClaimAll, inboxMessage, gridLinks, objInvites,
            toggleInvites, &PanelMenuSocialInbox::OnButton_ClaimAll, &PanelMenuSocialInbox::OnSelectSocialLink,
            &PanelMenuSocialInbox::OnButton_ToggleInvites);
    SKIPPED(f, m_showsInvites, m_isForInvites, m_messages, m_read, m_told, m_rows);
}

void PanelMenuSocialInbox::ShowInvites()
{
    MenuScreens::Use<PanelMenuSocialInbox>([](PanelMenuSocialInbox& inbox) {
        inbox.m_isForInvites = true;
        if (inbox.IsOpen()) return inbox.Enable(true);
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SOCIAL);
    });
}

void PanelMenuSocialInbox::InitializePanel()
{
    constexpr size_t rows = 8; // rows that fit into the window, and some more for scrolling
    m_rows = Templates::MakeMany<PanelMenuSocialInboxObject>("03_UI_Assets/Prefabs/Menu/PanelMenuSocialInboxObject",
                                                             gridList->Object(), rows, "Inbox_{0:D2}");
    SceneObject& links = gridLinks->Object();
    for (int i = 0; i < links.ChildCount(); ++i)
        links.Child(i).SetActive(!WebPages::AddressOf(links.Child(i).Name()).empty());
    gridLinks->Reposition();
}

void PanelMenuSocialInbox::PrepareEnablePanel(bool instant)
{
    m_showsInvites = std::exchange(m_isForInvites, false);
    ShowTabs();
    UIManager::OnMenuSubstateChangeEvent(1);
    if (UIManager* manager = UIManager::GetInstance()) manager->ToggleBackground(true, false);
    m_read = nullptr;
    m_told.reset();
    LoadList();
    scrollInbox->ResetPosition();
    sinceFilled.Add(PlayerInbox::OnChanged, this, &PanelMenuSocialInbox::LoadList);
    sinceFilled.Add(AllianceManager::OnUpdateReceiveInvitesToggleEvent, this,
                    [this] { toggleInvites->Toggle(AllianceManager::Instance()->ReceiveInvites(), false); });
}

void PanelMenuSocialInbox::OnSelectSocialLink(const std::string& page) { Browser::Open(WebPages::AddressOf(page)); }

// --- Invitations

/// Shows the tab for invitations, but only to players who can join an alliance.
void PanelMenuSocialInbox::ShowTabs()
{
    const bool canBeInvited = GameVariables::Instance().m_allianceData.EnableInvites && AllianceManager::Instance() &&
                              PanelMenuAllianceBase::Player() && !NavigationBadges::IsLocked(NavigationState::ALLIANCE);
    m_showsInvites &= canBeInvited;
    if (!canBeInvited) return PanelMenuSubNavigation::ShowNoTabs();
    toggleInvites->Toggle(AllianceManager::Instance()->ReceiveInvites(), true);
    PanelMenuSubNavigation::OnSubNavigationNavEvent(
        m_showsInvites, {Texts::Get("k_INBOX_TEXT"), Texts::Get("k_INVITES_TITLE")}, [this](int tab) {
            m_showsInvites = tab == 1;
            m_read = nullptr;
            LoadList();
            return true;
        });
}

void PanelMenuSocialInbox::OnButton_ToggleInvites()
{
    AllianceManager& manager = *AllianceManager::Instance();
    if (const int64_t left = manager.ReceiveInviteToggleRemainingTime(); left > 0) {
        Popups::Open<PanelPopupOk>(Texts::Get("k_RECEIVE_INVITE_TOGGLE_ERR_TITLE"),
                                   Texts::Format("k_RECEIVE_INVITE_TOGGLE_ERR", Utility::GetTimeString(left)), false);
        return;
    }
    manager.SetReceiveInvites(!manager.ReceiveInvites());
    toggleInvites->Toggle(manager.ReceiveInvites(), false);
}

/// Removes invitations that can't be accepted any more, and all but the newest one of each alliance.
static void KeepInvites(PlayerInbox::Messages& messages)
{
    std::set<std::string> clans;
    std::erase_if(messages, [&](const PlayerInbox::MessagePtr& message) {
        return !InviteMessages::IsOpen(message->m_InviteID) || !clans.insert(message->m_ClanID).second;
    });
}

// --- The list

static PlayerInbox::Messages MessagesOfTab(bool showsInvites)
{
    PlayerInbox::Messages messages = PlayerInbox::Current().GetMessages();
    std::erase_if(messages, [=](const auto& it) { return it->m_InviteID.empty() == showsInvites; });
    if (showsInvites) KeepInvites(messages);
    const auto unread = std::ranges::count(messages, false, &InboxMessage::m_isVisited);
    PanelMenuSubNavigation::OnRefreshSubNavigationBadgeCount(showsInvites ? 1 : 0, static_cast<int>(unread));
    return messages;
}

void PanelMenuSocialInbox::LoadList()
{
    constexpr float window = 780.0f;
    PlayerInbox::Messages messages = MessagesOfTab(false), invites = MessagesOfTab(true);
    m_messages = std::move(m_showsInvites ? invites : messages);
    // the newest message is open until the player chooses another one
    if (!m_messages.empty() && !Contains(m_messages, m_read)) return Read(m_messages.front());
    objInvites->SetActive(m_showsInvites);
    labelEmpty->SetText(Texts::Get(m_showsInvites ? "k_INVITES_EMPTY" : "k_INBOX_EMPTY"));
    const int count = static_cast<int>(m_messages.size());
    const bool isRead = std::ranges::all_of(m_messages, [](const auto& message) { return message->m_isVisited; });
    if (const auto seen = std::pair(m_showsInvites, isRead); std::exchange(m_told, seen) != seen)
        Reports::Record("OnSocialInbox", {{"list", m_showsInvites ? "INVITES" : "MESSAGES"}, {"isRead", isRead}});
    for (size_t i = 0; i < m_rows.size(); ++i) ShowRow(static_cast<int>(i), static_cast<int>(i));
    gridList->Init(count, window, [this](int row, int index) { ShowRow(row, index); });
    objEmpty->SetActive(count == 0);
    buttonClaimAll->SetActive(!m_showsInvites && PlayerInbox::Claimable(m_messages).size() > 1);
    inboxMessage->Object().SetActive(count > 0);
    if (count > 0) inboxMessage->EnableMessage(m_read);
}

void PanelMenuSocialInbox::ShowRow(int row, int index)
{
    const auto place = static_cast<size_t>(row), message = static_cast<size_t>(index);
    if (place >= m_rows.size()) return;
    m_rows[place]->EnableMessage(message < m_messages.size() ? m_messages[message] : nullptr);
    m_rows[place]->Highlight(message < m_messages.size() && m_messages[message] == m_read);
}

/// Opens a message, and updates the list, since others may have come or gone.
void PanelMenuSocialInbox::Read(PlayerInbox::MessagePtr message)
{
    m_read = message;
    if (message->navigate != UIFeedNavigation::NONE) Reports::Record("OnInboxNavOpen", {{"message", *message}});
    PlayerInbox::Current().MarkAsRead(*message);
    LoadList();
}

/// Asks before an open invitation is deleted, since the alliance can't soon send another one.
void PanelMenuSocialInbox::AttemptDelete(const PlayerInbox::MessagePtr& message)
{
    if (!InviteMessages::IsOpen(message->m_InviteID)) return Delete(message);
    Popups::Ask<PanelPopupYesNo>(
        "DeleteInvite", IfYes([message] { Delete(message); }),
        PanelPopupYesNo::Question{.title = Texts::Get("k_INBOX_DELETE"), .info = Texts::Get("k_INVITE_DELETE_INFO")});
}

void PanelMenuSocialInbox::Delete(const PlayerInbox::MessagePtr& message)
{
    if (message->navigate != UIFeedNavigation::NONE)
        Reports::Record("OnInboxNav", {{"message", *message}, {"isFollowed", false}, {"place", ""}});
    PlayerInbox::Current().Delete(*message);
}

void PanelMenuSocialInbox::OnButton_ClaimAll() { Claim(m_messages); }

std::vector<RewardItem> PanelMenuSocialInbox::Pay(const PlayerInbox::Messages& messages)
{
    std::vector<RewardItem> given = PlayerInbox::Current().Claim(messages);
    if (!given.empty())
        for (const auto& message : messages)
            Reports::Record("OnInbox", {{"message", *message}, {"isAll", messages.size() > 1}});
    return given;
}

void PanelMenuSocialInbox::Claim(const PlayerInbox::Messages& messages)
{
    // messages that arrive while the player is asked aren't included
    const PlayerInbox::Messages claimed = PlayerInbox::Claimable(messages);
    std::vector<RewardItem> rewards;
    for (const auto& message : claimed)
        rewards.insert(rewards.end(), message->m_RewardItem.begin(), message->m_RewardItem.end());
    CurrencyLimits::WarnOfLimits(rewards, Bind(this, [claimed] {
                                     PanelMenuPlayer::OnToggleTallyEvent(false);
                                     const std::vector<RewardItem> given = Pay(claimed);
                                     if (given.empty()) return PanelMenuPlayer::OnToggleTallyEvent(true);
                                     Popups::Open<PanelPopupItemReward>(
                                         Texts::Get("k_INBOX_REWARDS"), "",
                                         std::vector<ItemInfo>(given.begin(), given.end()));
                                 }));
}
