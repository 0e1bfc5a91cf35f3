#include "screens/inbox/PanelMenuSocialInbox.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"
#include "items/ItemInfo.h"
#include "screens/frame/CurrencyLimits.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/inbox/PanelMenuSocialInboxMessage.h"
#include "screens/inbox/PanelMenuSocialInboxObject.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/lists/UIListWrap.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuSocialInbox);

void PanelMenuSocialInbox::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, scrollInbox, gridList, labelEmpty, buttonClaimAll, inboxMessage,
            &PanelMenuSocialInbox::OnButton_ClaimAll);
    SKIPPED(f, m_messages, m_read, m_rows);
}

void PanelMenuSocialInbox::InitializePanel()
{
    constexpr size_t rows = 8; // a window full of them, and some
    m_rows = Templates::MakeMany<PanelMenuSocialInboxObject>("03_UI_Assets/Prefabs/Menu/PanelMenuSocialInboxObject",
                                                             gridList->Object(), rows, "Inbox_{0:D2}");
}

void PanelMenuSocialInbox::PrepareEnablePanel(bool instant)
{
    PanelMenuSubNavigation::OnSubNavigationNavEvent(-1, {}, {});
    UIManager::OnMenuSubstateChangeEvent(1);
    if (UIManager* manager = UIManager::GetInstance()) manager->ToggleBackground(true, false);
    m_read = nullptr;
    LoadList();
    scrollInbox->ResetPosition();
    sinceFilled.Add(PlayerInbox::OnChanged, this, &PanelMenuSocialInbox::LoadList);
}

void PanelMenuSocialInbox::LoadList()
{
    constexpr float window = 780.0f;
    m_messages = PlayerInbox::Current().GetMessages();
    const int count = static_cast<int>(m_messages.size());
    gridList->Init(count, window, [this](int row, int index) { ShowRow(row, index); });
    for (size_t i = 0; i < m_rows.size(); ++i) ShowRow(static_cast<int>(i), static_cast<int>(i));
    if (std::ranges::find(m_messages, m_read) == m_messages.end()) m_read = nullptr;
    labelEmpty->Object().SetActive(count == 0);
    buttonClaimAll->SetActive(PlayerInbox::Current().GetMessageRewardsValid());
    inboxMessage->Object().SetActive(count > 0);
    inboxMessage->EnableMessage(m_read);
}

void PanelMenuSocialInbox::ShowRow(int row, int index)
{
    const auto place = static_cast<size_t>(row), message = static_cast<size_t>(index);
    if (place >= m_rows.size()) return;
    m_rows[place]->EnableMessage(message < m_messages.size() ? m_messages[message] : nullptr);
    m_rows[place]->Highlight(message < m_messages.size() && m_messages[message] == m_read);
}

void PanelMenuSocialInbox::Read(const PlayerInbox::MessagePtr& message)
{
    m_read = message;
    PlayerInbox::Current().Read(*message);
    for (const auto& row : m_rows) row->Highlight(row->Message() == message);
    inboxMessage->EnableMessage(message);
}

void PanelMenuSocialInbox::Delete(const PlayerInbox::MessagePtr& message) { PlayerInbox::Current().Delete(*message); }

void PanelMenuSocialInbox::OnButton_ClaimAll() { Claim(m_messages); }

void PanelMenuSocialInbox::Claim(const PlayerInbox::Messages& messages)
{
    if (messages.size() == 1 && !messages[0]->version.empty()) return PlayerInbox::Current().Restore(*messages[0]);
    const PlayerInbox::Messages claimed = PlayerInbox::Claimable(messages); // what comes while he is asked waits
    std::vector<RewardItem> rewards;
    for (const auto& message : claimed)
        rewards.insert(rewards.end(), message->m_RewardItem.begin(), message->m_RewardItem.end());
    CurrencyLimits::Ask(rewards, Bind(this, [claimed] {
                            PanelMenuPlayer::OnToggleTallyEvent(false);
                            const std::vector<RewardItem> given = PlayerInbox::Current().Claim(claimed);
                            if (given.empty()) return PanelMenuPlayer::OnToggleTallyEvent(true);
                            Popups::Open<PanelPopupItemReward>(Texts::Get("k_INBOX_REWARDS"), "",
                                                               std::vector<ItemInfo>(given.begin(), given.end()));
                        }));
}
