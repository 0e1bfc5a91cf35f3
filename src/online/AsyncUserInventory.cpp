#include "online/AsyncUserInventory.h"

#include "backend/QV_UserInventory.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "core/helpers/StringIdentifier.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "game/GameManager.h"
#include "player/inbox/PlayerInbox.h"
#include "ui/framework/PanelNotification.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;
using Message = const std::string&;

static std::string TagOf(const QV_Item& gift) { return Text::Format("CONSUME{0}`{1}", gift.id, gift.quantity); }

static void PutIntoInbox(const QV_Item& gift)
{
    const auto user = gift.attributes.find("User");
    const bool isKnown = user != gift.attributes.end() && !user->second.empty();
    const std::string giver = isKnown ? user->second : Texts::Get("k_INBOX_GIFT_TITLE_GENERIC_NAME");
    const std::string title = Texts::Format("k_INBOX_GIFT_TITLE", giver), words = Texts::Get("k_INBOX_GIFT_MESSAGE");
    PlayerInbox::Current().PushLocalRewardData(
        {.rewardName = title, .description = words, .rewardData = InboxMessage::RewardData({RewardItem(gift)}, false)});
    PanelNotification::AddMessage("", title, words);
}

void AsyncUserInventory::Describe(Fields& f) { SKIPPED(f, m_asked, m_isUnclear, m_listening); }

void AsyncUserInventory::OnCreated()
{
    m_listening.Add(Backend::OnUserInventoryUpdated, this, [this](const QV_UserInventory& inventory, Message tag) {
        // What he is about to give isn't for him.
        const bool isGiving = Text::Contains(tag, StringIdentifier::GIFTING_ITEM_TAG) ||
                              Text::Contains(tag, StringIdentifier::DONATION_REPLY_ITEM_TAG);
        if (!isGiving) ConsumeInventoryItems(inventory);
    });
    m_listening.Add(GameManager::OnGameInitializationCompleted, this, [this] {
        if (Backend::IsInitialized()) ConsumeInventoryItems(*Backend::Instance()->userInv);
    });
    m_listening.Add(Backend::OnUserInventoryDebitedEvent, this,
                    [this](const QV_UserInventory&, const QV_Item&, Message tag) {
                        if (IsAbout(tag)) PutIntoInbox(*std::exchange(m_asked, {}));
                    });
    m_listening.Add(Backend::OnUserInventroyDebitFailureEvent, this, [this](int, Message, Message tag) {
        if (IsAbout(tag) && !m_isUnclear) m_asked.reset();
    });
    for (auto* failure : {&Backend::OnServerErrorEvent, &Backend::OnNetworkFailureEvent})
        m_listening.Add(*failure, this, [this](int, Message, Message tag) { m_isUnclear |= IsAbout(tag); });
}

bool AsyncUserInventory::IsAbout(const std::string& tag) const { return m_asked && tag == TagOf(*m_asked); }

void AsyncUserInventory::ConsumeInventoryItems(const QV_UserInventory& inventory)
{
    if (!GameManager::IsInitializationComplete()) return; // his inbox comes with the save
    if (m_asked) {
        if (!m_isUnclear) return;
        const QV_Item asked = *std::exchange(m_asked, {});
        const auto left = std::ranges::find(inventory.items, asked.id, &QV_Item::id);
        if (left != inventory.items.end() && left->quantity >= asked.quantity) return; // until the next time
        PutIntoInbox(asked);
    }
    const auto gift = std::ranges::find_if(inventory.items, [](const QV_Item& item) {
        return item.quantity > 0 && RewardItem(item).m_ItemCategory != eItemCategory::NONE;
    });
    if (gift == inventory.items.end()) return;
    m_isUnclear = false;
    m_asked = *gift;
    Backend::Instance()->DebitUserInventory(*gift, TagOf(*gift));
}
