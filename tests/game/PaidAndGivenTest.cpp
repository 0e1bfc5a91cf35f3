// Buys, opens, claims and sells everything there is, on many days: the player pays and gets exactly what the screens
// say, once. For a longer run:
//     SEED=7 STEPS=4000 build/game_tests --gtest_filter=PaidAndGiven.*
#include "engine/data/DateTime.h"
#include "game/StartedGame.h"
#include "items/ItemEvents.h"
#include "items/kinds/eBundleCollectionType.h"
#include "items/tables/ItemTables.h"
#include "modes/events/EventManager.h"
#include "modes/quests/DailyQuestManager.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/calendars/QV_DailyReward.h"
#include "player/inbox/PlayerInbox.h"
#include "player/inventory/PlayerInventory.h"
#include "player/inventory/StackKind.h"
#include "player/rewards/LootOpening.h"
#include "player/rewards/RewardAnalyser.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "screens/store/StoreWords.h"
#include "shop/StoreDataManager.h"
#include "shop/Till.h"
#include "support/Asked.h"
#include "support/Dice.h"

#include <fmt/format.h>
#include <map>

using enum eItemCategory;

class PaidAndGiven : public GameTest
{
protected:
    using Goods = std::map<std::string, int64_t>;

    PaidAndGiven()
    {
        DateTime::SetClock([this] { return DateTime::FromUnixSeconds(now); });
    }
    ~PaidAndGiven() override { DateTime::SetClock({}); }

    static PlayerData& Player() { return PlayerData::Current(); }
    static PlayerInventory& Inventory() { return *Player().m_inventory; }
    static LootCases& Cases() { return Inventory().m_ItemsInventory.m_LootCases; }
    size_t Draw(size_t count) { return std::uniform_int_distribution<size_t>(0, count - 1)(m_dice); }

    // --- Goods

    static std::string NameOf(ItemId id)
    {
        if (StackKind::Of(id.category)) id = StackKind::Normalized(id);
        // counts all chances to draw again from a loot case (rerolls) as one item, since they belong to one pass
        if (id.category == GACHA_REROLL) id.subtype1 = id.subtype2 = 0;
        const bool hasSecond = id.category == CHARACTERS || StackKind::Of(id.category);
        return fmt::format("{} {} {}", EnumText(id.category), id.subtype1, hasSecond ? id.subtype2 : 0);
    }

    /// Returns what the player owns, as far as this test compares it: all but titles, pictures and passes.
    static Goods Owned()
    {
        Goods all;
        for (int currency = 0; currency < static_cast<int>(eCurrency::Max); ++currency)
            all[NameOf({CURRENCY, currency})] = Player().m_wallet.Balance(static_cast<eCurrency>(currency));
        for (const StackKind& kind : StackKind::All())
            for (const auto& stack : Inventory().m_ItemsInventory.StacksOf(kind.category))
                all[NameOf(stack->m_id)] += stack->GetQuantity();
        for (const auto& stack : Inventory().GetStashList()) all[NameOf(stack->m_id)] += stack->GetQuantity();
        for (const Gacha& gacha : ItemTables::Current().m_GachaCollection)
            if (!gacha.m_UsesOnlySharedKeys)
                all[NameOf(KeysOf(gacha))] = gacha.m_IsShardGacha
                                                 ? Cases().GetGachaShards(gacha.m_eGachaCollectionType)
                                                 : Cases().GetGachaQuantity(gacha.m_eGachaCollectionType);
        for (const GachaSharedKeys& keys : ItemTables::Current().m_GachaSharedKeysCollection)
            all[NameOf({GACHA_SHARED_KEYS, static_cast<int>(keys.m_eGachaSharedKeysType)})] =
                Cases().GetGachaSharedKeysCount(keys.m_eGachaSharedKeysType);
        for (const auto& [key, owned] : Player().m_ownedCharacters)
            all[NameOf({CHARACTERS, static_cast<int>(owned->m_CharacterName), static_cast<int>(owned->m_RarityType)})] =
                owned->GetQuantity();
        all[NameOf({XP, 0})] = Player().m_XpLevels.m_CurrentTotalXp;
        return all;
    }

    /// The item that is counted in place of a case: the shards or keys that it takes to open the case.
    static ItemId KeysOf(const Gacha& gacha)
    {
        if (gacha.m_UsesOnlySharedKeys) return {GACHA_SHARED_KEYS, static_cast<int>(gacha.m_UsesSharedKeyType)};
        return {gacha.m_IsShardGacha ? GACHA_SHARDS : GACHA, static_cast<int>(gacha.m_eGachaCollectionType)};
    }
    static int CountOfKeys(const Gacha& gacha)
    {
        return gacha.m_UsesOnlySharedKeys || gacha.m_IsShardGacha ? gacha.m_MaxShardLimit : 1;
    }

    /// Notes what the player must get: money with the bonuses of boosts, the contents of a bundle, and what copies of
    /// wrestlers bring.
    void Promise(const ItemId& id, int64_t count)
    {
        const ItemTables& tables = ItemTables::Current();
        const ItemInfo money(id.category, id.subtype1, 0, static_cast<int>(count), 0);
        if (id.category == CURRENCY || id.category == XP) {
            m_promised[NameOf(id)] += RewardAnalyser::WithBonuses(money);
        } else if (id.category == ITEM_BUNDLE) {
            const auto type = static_cast<eBundleCollectionType>(id.subtype1);
            for (const GachaItem& item :
                 tables.m_BundleCollection.Find(&BundlePack::m_eBundleCollectionType, type)->m_BundleItems)
                Promise({item.m_ItemCategory, item.m_subType1, item.m_subType2}, count * item.m_quantity);
        } else if (const Gacha* gacha = tables.GetGacha(static_cast<GachaType>(id.subtype1));
                   id.category == GACHA && gacha) {
            m_promised[NameOf(KeysOf(*gacha))] += count * CountOfKeys(*gacha);
        } else {
            m_promised[NameOf(id)] += count;
            if (id.category == CHARACTERS) PromiseForCopies(id, count);
            // Another copy of an owned manager brings cards for that manager's first promotion. `grades`: kinds of
            // cards for each manager; `first`: cards that the first promotion takes.
            constexpr int grades = 4, first = 5;
            if (id.category == TEAM_MANAGER && RewardAnalyser::OwnsForGood(id.category, id.subtype1))
                Promise({MGR_RANKUP_CARDS, grades * id.subtype1}, count * first);
        }
    }
    void PromiseForCopies(const ItemId& id, int64_t count)
    {
        const auto rarity = static_cast<eRarity>(id.subtype2);
        const CharacterDetails* who =
            Warehouse::Current().m_CharMasterCollection.GetCharacter(static_cast<eCharacterNames>(id.subtype1), rarity);
        const int64_t copies = m_before[NameOf(id)] + m_promised[NameOf(id)] > count ? count : count - 1;
        const auto& rewards = ItemTables::Current().m_OverDriveRwdData;
        if (copies < 1) return;
        for (const RewardItem& item : rewards->GetRewardForRarity(rarity, who->m_characterColors)->m_ItemList)
            Promise({item.m_ItemCategory, item.m_subType1, item.m_subType2}, copies * item.m_quantity);
    }
    template <class Items> void PromiseAll(const Items& items, int64_t times = 1)
    {
        for (const auto& item : items)
            Promise({item.m_ItemCategory, item.m_subType1, item.m_subType2}, times * item.m_quantity);
    }

    void Begin()
    {
        m_before = Owned();
        m_level = PlayerData::Level();
        m_promised.clear();
        m_byQuests.clear();
    }
    /// Compares what the player owns with what was promised. Rewards of new levels, and of quests that were completed
    /// on the way, don't count.
    void Check(const std::string& deed)
    {
        if (PlayerData::Level() != m_level) return;
        const Goods after = Owned();
        for (const auto& [name, count] : after)
            EXPECT_EQ(count - m_before[name] - m_byQuests[name], m_promised[name])
                << name << ", after the player " << deed;
    }

    /// A player who buys a membership again also gets the items of the days that were missed in the last one.
    void PromiseMissedDays(const StoreDataItem& product)
    {
        constexpr double day = 86'400.0;
        if (product.m_inhouseSubscriptionDays == 0) return;
        const auto last = m_memberSince.find(product.m_ItemID);
        const int missed = last == m_memberSince.end() ? 0 : static_cast<int>((now - last->second) / day);
        for (const GachaItem& item : product.Bundle()->m_BundleItems)
            if (item.isRecursive)
                Promise({item.m_ItemCategory, item.m_subType1, item.m_subType2},
                        std::min(missed, product.m_inhouseSubscriptionDays - 1) * item.m_quantity);
        m_memberSince[product.m_ItemID] = now;
    }

    // --- Actions

    void Buy()
    {
        std::vector<const StoreDataItem*> all;
        for (const StoreSection& section : StoreDataManager::Current().Sections())
            for (const StoreSectionGroup& group : section.m_StoreSectionGroup)
                for (const StoreDataItem& product : group.m_StoreDataItemList) all.push_back(&product);
        const StoreDataItem& product = *all[Draw(all.size())];
        const int count = Draw(3) == 0 ? static_cast<int>(1 + Draw(6)) : 1;
        const Currency cost = product.CostOf(count);
        if (cost.Type == eCurrency::InApp || product.m_ItemCategory == SEASON_PASS) return;
        const bool isFree = cost.Type == eCurrency::Reward;
        const auto price = static_cast<int>(cost.Amount);
        if (!isFree && Player().m_wallet.Balance(cost.Type) < price)
            Player().m_wallet.AttemptCredit(cost.Type, price, "test");
        Begin();
        const bool can = Till::CanBuy(product, count);
        if (can) PromiseAll(StoreWords::ItemsIn(product), product.Bundle() ? product.Quantity() * count : count);
        if (can) PromiseMissedDays(product);
        if (can && !isFree) m_promised[NameOf({CURRENCY, static_cast<int>(cost.Type)})] -= price;
        std::optional<bool> isBought;
        Till::Buy(product, count, [&](bool answer) { isBought = answer; });
        for (int frame = 0; frame < 200 && !isBought; ++frame) UiPlayer::RunFrames();
        EXPECT_EQ(isBought, can) << product.m_ItemID;
        Check(fmt::format("bought {} of {}", count, product.m_ItemID));
    }

    void Open()
    {
        const auto& all = ItemTables::Current().m_GachaCollection.All();
        const Gacha& gacha = all[Draw(all.size())];
        const GachaType type = gacha.m_eGachaCollectionType;
        if (gacha.m_eGachaCategory != eGachaCategory::TIME_BASED && Cases().GetGachaQuantity(type) == 0)
            Cases().AddGacha(type, 1);
        const std::vector<Loot> offer =
            gacha.IsChosenFrom() ? LootOpening::ItemsToChooseFrom(type) : std::vector<Loot>();
        Begin();
        std::optional<Loot> loot;
        if (!gacha.IsChosenFrom())
            loot = LootOpening::ClaimGacha(type);
        else if (!offer.empty() && LootOpening::ClaimChosen(offer[Draw(offer.size())]))
            return; // once the player has chosen something from a case, the case can't be drawn again
        if (loot) {
            PromiseAll(std::vector{loot->item});
            m_promised[NameOf(KeysOf(gacha))] -= CountOfKeys(gacha);
        }
        Check("opened " + EnumText(type));
    }

    void TakeFromCalendar()
    {
        const QV_DailyReward::Calendar calendar = QV_DailyReward::all[Draw(QV_DailyReward::all.size())];
        Begin();
        if (const auto shown = QV_DailyReward::Current().CurrentReward(calendar)) PromiseAll(std::vector{*shown});
        QV_DailyReward::Current().ClaimReward(calendar);
        Check("looked at a calendar");
    }

    void ReadMessage()
    {
        const auto messages = PlayerInbox::Claimable(PlayerInbox::Current().GetMessages());
        if (messages.empty()) return;
        const PlayerInbox::MessagePtr& message = messages[Draw(messages.size())];
        Begin();
        PromiseAll(message->m_RewardItem);
        PlayerInbox::Current().Claim({message, message});
        Check("claimed " + message->m_RefRewardMsg.rewardName);
    }

    void EndTask()
    {
        Quest* quest = DailyQuestManager::Current().GetQuest(eQuestType::DAILY_QUEST);
        const size_t place = Draw(quest->m_QuestTasks.size());
        TaskBase& task = quest->m_QuestTasks[place];
        task.m_iTaskCompletionCount = 1;
        Begin();
        const std::vector<RewardItem> shown = DailyQuestManager::GetRewards(eQuestType::DAILY_QUEST, task);
        const auto claimed = DailyQuestManager::Current().Claim(eQuestType::DAILY_QUEST, place);
        if (claimed) PromiseAll(shown);
        if (!claimed || claimed->filledLootCases.empty()) Check("ended a task");
    }

    void Sell()
    {
        const auto& stash = Inventory().GetStashList();
        if (stash.empty()) return;
        Begin();
        const size_t place = Draw(stash.size());
        const OwnedStack item = *stash[place];
        m_promised[NameOf(item.m_id)] -= item.GetQuantity();
        Promise({CURRENCY, static_cast<int>(eCurrency::Cash)}, PlayerInventory::CheckSellStashItem(item));
        Inventory().SellStashItems({place});
        Check("sold something");
    }

    void Wait()
    {
        constexpr size_t hour = 3600, longest = 40;
        now += static_cast<double>(hour * Draw(longest));
        EventManager::Current().Update(static_cast<int64_t>(now));
        Inventory().UpdateByClock();
        UiPlayer::RunFrames(3);
    }

    void Play(int steps)
    {
        using Deed = void (PaidAndGiven::*)();
        using P = PaidAndGiven;
        constexpr Deed deeds[] = {&P::Buy,  &P::Buy,  &P::Buy,         &P::Open,    &P::Open,
                                  &P::Sell, &P::Wait, &P::ReadMessage, &P::EndTask, &P::TakeFromCalendar};
        for (; steps > 0 && !HasFailure(); --steps) (this->*deeds[Draw(std::size(deeds))])();
    }

private:
    std::mt19937 m_dice = NewDice();
    double now = 1'798'480'800.0; // 28 December 2026, 18:00 UTC
    int m_level = 0;
    Goods m_before, m_promised, m_byQuests;
    std::map<std::string, double> m_memberSince; // time of the last purchase, by membership
    Connection m_money =
        ItemEvents::OnMoneyMoved.Connect([this](eCurrency currency, int64_t by, const std::string& what) {
            if (what == "REWARD_QUEST") m_byQuests[NameOf({CURRENCY, static_cast<int>(currency)})] += by;
        });
};

TEST_F(PaidAndGiven, WhatThePlayerIsToldOf)
{
    StartGame();
    Player().m_XpLevels.m_CurrentXpLevel = static_cast<int>(5 + Draw(50));
    UiPlayer::RunSeconds(1.0f);
    Play(Asked("STEPS", 200));
}
