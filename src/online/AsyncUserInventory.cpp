#include "online/AsyncUserInventory.h"

#include "backend/QV_UserInventory.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "core/helpers/StringIdentifier.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "game/GameManager.h"
#include "player/inbox/PlayerInbox.h"
#include "player/save/KeptSave.h"
#include "services/platform/Device.h"
#include "ui/framework/PanelNotification.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;
using Message = const std::string&;

static PlayerInbox::Gift Note(const QV_Item& gift)
{
    const auto user = gift.attributes.find("User");
    const bool isKnown = user != gift.attributes.end() && !user->second.empty();
    const std::string giver = isKnown ? user->second : Texts::Get("k_INBOX_GIFT_TITLE_GENERIC_NAME");
    return {.key = Device::NewId(),
            .itemId = gift.id,
            .units = gift.quantity,
            .message = {.rewardName = Texts::Format("k_INBOX_GIFT_TITLE", giver),
                        .description = Texts::Get("k_INBOX_GIFT_MESSAGE"),
                        .rewardData = InboxMessage::RewardData({RewardItem(gift)}, false)}};
}

void AsyncUserInventory::Describe(Fields& f) { SKIPPED(f, m_isAsking, m_listening); }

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
}

void AsyncUserInventory::ConsumeInventoryItems(const QV_UserInventory& inventory)
{
    if (!GameManager::IsInitializationComplete() || m_isAsking) return; // his inbox comes with the save
    PlayerInbox& inbox = PlayerInbox::Current();
    if (!inbox.Expected()) {
        const auto gift = std::ranges::find_if(inventory.items, [](const QV_Item& item) {
            return item.quantity > 0 && RewardItem(item).m_ItemCategory != eItemCategory::NONE;
        });
        if (gift == inventory.items.end()) return;
        inbox.Expect(Note(*gift));
    }
    m_isAsking = true;
    KeptSave::Write(*this, eSave::PENDING_REWARDS, [this](bool isNoted) {
        if (isNoted)
            Ask();
        else
            m_isAsking = false;
    });
}

void AsyncUserInventory::Ask()
{
    const PlayerInbox::Gift* gift = PlayerInbox::Current().Expected();
    m_isAsking = gift && Backend::IsInitialized();
    if (!m_isAsking) return;
    const QV_Item item{.name = {}, .quantity = gift->units, .id = gift->itemId};
    const auto why = std::make_shared<std::string>();
    const auto end = [this, key = gift->key](bool isOver, bool hasCome) {
        m_isAsking = false;                                                    // until the next time
        const PlayerInbox::Gift* expected = PlayerInbox::Current().Expected(); // another save may have come meanwhile
        if (isOver && expected && expected->key == key) End(hasCome);
    };
    const auto take = [end](const auto&...) { end(true, true); };
    const auto fail = [end, why] { end(*why == "E_ITEM_TOO_FEW" || *why == "E_NO_ITEM", false); };
    const ReplyTag tag =
        ReplyTag(Text::Format("CONSUME{0}`{1}", gift->itemId, gift->units))
            .Either(Backend::OnUserInventoryDebitedEvent, Bind(this, take), Bind(this, fail))
            .When(Backend::OnUserInventroyDebitFailureEvent, [why](int, Message message) { *why = message; });
    Backend::Instance()->DebitUserInventory(item, tag, gift->key);
}

void AsyncUserInventory::End(bool hasCome)
{
    const Inbox::Reward message = PlayerInbox::Current().Expected()->message;
    PlayerInbox::Current().EndExpecting(hasCome);
    if (hasCome)
        PanelNotification::AddMessage("", message.rewardName, message.description).Opens(UIManager::MenuState::SOCIAL);
}
