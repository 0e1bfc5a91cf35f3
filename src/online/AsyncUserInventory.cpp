#include "online/AsyncUserInventory.h"

#include "backend/QV_UserInventory.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "core/helpers/StringIdentifier.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/scene/UnscaledWait.h"
#include "game/GameManager.h"
#include "player/save/KeptSave.h"
#include "services/platform/Device.h"
#include "ui/framework/PanelNotification.h"

#include <algorithm>
#include <optional>

using Backend = QV_AsyncMultiplayer;
using Message = const std::string&;

static PlayerInbox::Gift Note(const QV_Item& gift)
{
    const auto user = gift.attributes.find("User");
    const bool isKnown = user != gift.attributes.end() && !user->second.empty();
    Inbox::Reward message{.rewardData = InboxMessage::RewardData({RewardItem(gift)}, false)};
    message.SetTexts([&] {
        const std::string giver = isKnown ? user->second : Texts::Get("k_INBOX_GIFT_TITLE_GENERIC_NAME");
        return Inbox::Words{Texts::Format("k_INBOX_GIFT_TITLE", giver), Texts::Get("k_INBOX_GIFT_MESSAGE")};
    });
    return {.key = Device::NewId(), .itemId = gift.id, .units = gift.quantity, .message = std::move(message)};
}

void AsyncUserInventory::Describe(Fields& f) { SKIPPED(f, m_hasNew, m_taking, m_listening); }

void AsyncUserInventory::OnCreated()
{
    m_listening.Add(Backend::OnUserInventoryUpdated, this, [this](const QV_UserInventory& inventory, Message tag) {
        // True if the player is about to give items away. They must stay in the inventory at the servers until they are
        // given.
        const bool isGiving = Text::Contains(tag, StringIdentifier::GIFTING_ITEM_TAG) ||
                              Text::Contains(tag, StringIdentifier::DONATION_REPLY_ITEM_TAG);
        if (!isGiving) ConsumeInventoryItems(inventory);
    });
    m_listening.Add(GameManager::OnGameInitializationCompleted, this, [this] {
        if (Backend::IsInitialized()) ConsumeInventoryItems(*Backend::Instance()->userInv);
    });
}

/// Notes the gifts in the player's inventory, and begins to take them out. Only one of each kind is handled at a time;
/// others wait at the servers.
void AsyncUserInventory::ConsumeInventoryItems(const QV_UserInventory& inventory)
{
    if (!GameManager::IsInitializationComplete()) return; // does nothing until the inbox is loaded
    PlayerInbox& inbox = PlayerInbox::Current();
    for (const QV_Item& item : inventory.items) {
        const bool isExpected = std::ranges::count(inbox.Expected(), item.id, &PlayerInbox::Gift::itemId) > 0;
        if (isExpected || item.quantity < 1 || RewardItem(item).m_ItemCategory == eItemCategory::NONE) continue;
        inbox.ExpectGift(Note(item));
        m_hasNew = true;
    }
    if (!inbox.Expected().empty() && !m_taking.IsRunning()) m_taking = StartRoutine(TakeOutGifts());
}

/// Takes the gifts out one after the other. If the servers fail at one, it is tried again later, and the others are
/// handled nevertheless.
Routine AsyncUserInventory::TakeOutGifts()
{
    constexpr double pause = 60.0;
    const auto isDone = [] { return PlayerInbox::Current().Expected().empty(); };
    for (bool isNoted = true; !isDone();) {
        const std::vector<PlayerInbox::Gift> noted = PlayerInbox::Current().Expected();
        if (std::exchange(m_hasNew, false) || !isNoted) co_await RememberInSave(isNoted);
        for (size_t i = 0; isNoted && i < noted.size(); ++i) {
            OpenQuestion question;
            TakeOutGift(noted[i], question);
            co_await Until([&question] { return !question; });
        }
        co_await Within(pause, [this, isDone] { return m_hasNew || isDone(); });
    }
}

Routine AsyncUserInventory::RememberInSave(bool& isNoted)
{
    const auto answer = std::make_shared<std::optional<bool>>();
    KeptSave::Write(*this, eSave::PENDING_REWARDS, [answer](bool isKept) { *answer = isKept; });
    co_await Until([answer] { return answer->has_value(); });
    isNoted = **answer;
}

void AsyncUserInventory::TakeOutGift(const PlayerInbox::Gift& gift, OpenQuestion& question)
{
    // the expected gifts are read again, since another save may have been loaded since the request
    const auto& expected = PlayerInbox::Current().Expected();
    const bool isExpected = std::ranges::count(expected, gift.key, &PlayerInbox::Gift::key) > 0;
    if (!isExpected || !Backend::IsInitialized() || !Backend::IsNetworkAvailable()) return;
    const auto why = std::make_shared<std::string>();
    const auto take = [gift](const auto&...) { End(gift, true); };
    const auto fail = [gift, why] {
        if (*why == "E_ITEM_TOO_FEW" || *why == "E_NO_ITEM") End(gift, false);
    };
    const ReplyTag tag =
        ReplyTag(Text::Format("CONSUME{0}`{1}", gift.itemId, gift.units))
            .Either(Backend::OnUserInventoryDebitedEvent, Bind(this, take), Bind(this, fail))
            .When(Backend::OnUserInventroyDebitFailureEvent, [why](int, Message message) { *why = message; });
    Backend::Instance()->DebitUserInventory({.name = {}, .quantity = gift.units, .id = gift.itemId},
                                            question.Begin(tag), gift.key);
}

void AsyncUserInventory::End(const PlayerInbox::Gift& gift, bool hasCome)
{
    if (!PlayerInbox::Current().EndExpecting(gift.key, hasCome) || !hasCome) return;
    PanelNotification::AddMessage("", gift.message.rewardName, gift.message.description)
        .Opens(UIManager::MenuState::SOCIAL);
}
