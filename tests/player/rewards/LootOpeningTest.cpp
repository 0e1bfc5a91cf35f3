/*
 * Follows loot cases from the moment they are added until they are opened, and compares what
 * reaches the player with what was drawn, offered or promised. Tests put cases into the player's
 * items, claim them through LootOpening, and then look at the inventory, the characters or the
 * wallet. Time is the shared `now`, which tests move by hand before the timed cases catch up.
 * Where a test rewrites a case in the shared tables, it puts a copy back at the end. A case with a
 * choice takes two steps: ItemsToChooseFrom makes the offer, and ClaimChosen takes one of its
 * entries.
 */
#include "player/rewards/LootOpening.h"
#include "player/rewards/RewardAnalyser.h"

#include "items/ItemInfo.h"
#include "items/kinds/eCurrency.h"
#include "items/tables/ItemTables.h"
#include "player/COwnedCharacter.h"
#include "player/OnePlayer.h"
#include "player/save/TutorialProgressionData.h"
#include "roster/CharacterDetails.h"
#include "support/Asked.h"

#include <cmath>
#include <cstdlib>
#include <map>
#include <random>
#include <set>

class LootCaseOpening : public OnePlayer
{
protected:
    LootCases& Cases() { return Items().m_LootCases; }
};

TEST_F(LootCaseOpening, TakesTheCaseAndGivesWhatIsInIt)
{
    EXPECT_FALSE(LootOpening::ClaimGacha(GachaType::MAIN_EVENT));
    Cases().AddGacha(GachaType::MAIN_EVENT, 1);
    std::string opened;
    Connection listener = LootOpening::OnLootcaseOpened.Connect([&](const std::string& name) { opened = name; });
    std::optional<Loot> loot = LootOpening::ClaimGacha(GachaType::MAIN_EVENT);
    ASSERT_TRUE(loot);
    EXPECT_EQ(opened, "MAIN_EVENT");
    // The first claim used up the only case, so a second one gets nothing.
    EXPECT_FALSE(LootOpening::ClaimGacha(GachaType::MAIN_EVENT));
    ItemId id{loot->item.m_ItemCategory, loot->item.m_subType1, loot->item.m_subType2};
    bool isCharacter = id.category == eItemCategory::CHARACTERS;
    // Characters are kept apart from other items, so for them the number of owned characters is
    // compared. That works because the player starts with none.
    EXPECT_EQ(isCharacter ? static_cast<int>(Player().m_ownedCharacters.size()) : Items().Count(id),
              loot->item.m_quantity);
}

TEST_F(LootCaseOpening, WaitsForItsTimeAndHasSomethingForEveryLevel)
{
    std::vector<Gacha>& all = ItemTables::Current().m_GachaCollection.All();
    auto gacha = std::ranges::find(all, GachaType::MAIN_EVENT, &Gacha::m_eGachaCollectionType);
    // `gacha` points into the shared tables, so a full copy is needed to undo the changes below.
    const Gacha before = *gacha;
    std::vector<GachaPool>& pools = ItemTables::Current().m_GachaPoolCollection.All();
    ASSERT_FALSE(pools.empty());
    const GachaPool poolBefore = pools[0];
    // Puts the whole pool beyond the level 1 that is asked about below, so that the case has to
    // find something else.
    for (GachaItem& item : pools[0].m_GachaItem) item.XpLevelRequired = 50;
    // The pool becomes the only option, at 100 percent, so no other option can hide the effect of
    // the level.
    gacha->m_GachaOption = {{.m_eGachaItemOptionType = eGachaItemOptionType::OPTION_POOL,
                             .m_eGachaItemPoolType = pools[0].m_eGachaPoolType,
                             .m_probablity = 100}};
    gacha->m_UnlockAtSpecificTime = true;
    gacha->m_EpochTimeToUnlockLootCaseAt = now + 60;
    Cases().AddGacha(GachaType::MAIN_EVENT, 1);
    // A minute is still missing. The refused claim must leave the case in place, because the later
    // claim succeeds without another one being added.
    EXPECT_FALSE(LootOpening::ClaimGacha(GachaType::MAIN_EVENT));
    now += 60;
    // With the pool closed to this level, the odds must name a single thing at 100 percent, and
    // the claim must give exactly that thing.
    const std::vector<GachaItemInfoGroup> told = gacha->GetGachaProbabilityInfo(1);
    std::optional<Loot> loot = LootOpening::ClaimGacha(GachaType::MAIN_EVENT);
    ASSERT_TRUE(loot && told.size() == 1 && told[0].Info.size() == 1);
    EXPECT_EQ(told[0].Info[0].Info.ToString(), ItemInfo(loot->item).ToString());
    EXPECT_EQ(told[0].Info[0].Probability, 100.0f);
    pools[0] = poolBefore;
    *gacha = before;
}

TEST_F(LootCaseOpening, OffersTheSameUntilOneIsChosen)
{
    const auto offered = [] {
        std::string names;
        for (const Loot& loot : LootOpening::ItemsToChooseFrom(GachaType::CHOICE_WRESTLERS))
            names += ItemInfo(loot.item).ToString() + "\n";
        return names;
    };
    Cases().AddGacha(GachaType::CHOICE_WRESTLERS, 20);
    const std::string first = offered();
    EXPECT_FALSE(first.empty());
    for (int restart = 0; restart < 10; ++restart) {
        // Packing, clearing and loading act as a restart, so the offer has to come from the saved
        // text and not from memory.
        const std::string save = Cases().PackOwned();
        Cases().Clear();
        EXPECT_TRUE(Cases().LoadOwned(save));
        // Records an offered item as received. A fresh draw could react to that, but a stored
        // offer must not.
        Inventory().AddRecievedGachaItems(LootOpening::ItemsToChooseFrom(GachaType::CHOICE_WRESTLERS).front().item);
        EXPECT_EQ(offered(), first) << "the offer should stay the same, whatever else the player gets meanwhile";
    }
    // Replaces the stored offer with a character numbered 9999, who isn't in the tables. The claim
    // must still succeed and leave the player with one character.
    Cases().StoreOffer(GachaType::CHOICE_WRESTLERS, {{eItemCategory::CHARACTERS, 9999, 0, 1}});
    ASSERT_TRUE(LootOpening::ClaimChosen(LootOpening::ItemsToChooseFrom(GachaType::CHOICE_WRESTLERS).front()));
    EXPECT_EQ(Player().m_ownedCharacters.size(), 1u)
        << "the player should get somebody in place of the wrestler whom the game no longer has";
    std::set<std::string> later;
    // The loop ends only because each claim uses up a case. A claim also ends the current offer,
    // so the next round draws a new one, and the set counts the different ones.
    while (Cases().GetGachaQuantity(GachaType::CHOICE_WRESTLERS) > 0) {
        later.insert(offered());
        ASSERT_TRUE(LootOpening::ClaimChosen(LootOpening::ItemsToChooseFrom(GachaType::CHOICE_WRESTLERS).front()));
    }
    EXPECT_GT(later.size(), 5u) << "each case has its own";
}

TEST_F(LootCaseOpening, HasNoClothesTwice)
{
    const Gacha& gacha = *ItemTables::Current().GetGacha(GachaType::MAIN_EVENT);
    std::set<int> clothes;
    // So many draws make it practically certain that each piece of clothing turns up. Any repeat
    // fails at the insertion into the set.
    for (int i = 0; i < 3000; ++i) {
        const GachaItem item = LootOpening::DrawItem(gacha)->item;
        if (item.m_ItemCategory != eItemCategory::CHAR_OUTFIT) continue;
        EXPECT_TRUE(clothes.insert(item.m_subType1).second) << item.m_subType1;
        // DrawItem only draws and hands nothing over. The piece must be added here, or later draws
        // would still see it as new.
        Items().Add({item.m_ItemCategory, item.m_subType1}, 1);
    }
    EXPECT_EQ(clothes.size(), 3u);
    Gacha withClothesAlone = gacha;
    // Changes a copy, so the tables keep their odds. Only the options with clothes can be drawn
    // now, and the player owns all of those pieces, so the draw has to find a replacement.
    for (GachaItemOption& option : withClothesAlone.m_GachaOption)
        option.m_probablity = option.m_ItemCategory == eItemCategory::CHAR_OUTFIT ? 100 : 0;
    constexpr int ofClothes = 2;
    EXPECT_GE(LootOpening::DrawItem(withClothesAlone)->optionValue, ofClothes)
        << "in place of clothes, the player should get something as good";
}

/// A case that is promised every day must be full each evening, though a player's evenings aren't exactly 24 hours
/// apart.
TEST_F(LootCaseOpening, OneIsFullEachEvening)
{
    game.Make<TutorialProgressionData>().SetTutorialCompleteAll();
    constexpr int64_t day = 86'400, hour = 3600;
    // Rounds down to the start of the day: 200,000 would become 172,800, which is two full days.
    const int64_t midnight = now - now % day;
    Cases().FillTimedGacha(GachaType::DAILY);
    // The fixed seed gives the same evenings in each run.
    std::mt19937 random(3);
    for (int today = 0; today < 100; ++today) {
        // A random second from 17:00 until just before 23:00. Two claims can thus be little more
        // than 18 hours apart, which a timer of 24 hours from the last claim would not survive.
        now = midnight + today * day + 17 * hour + static_cast<int64_t>(random()) % (6 * hour);
        Cases().UpdateTimeGacha();
        ASSERT_TRUE(LootOpening::ClaimGacha(GachaType::DAILY, "")) << "on day " << today;
    }
}

/// The monthly calendar gives a case with clothes each time, so the case must contain something else for players who
/// have all clothes.
TEST_F(LootCaseOpening, AWardrobeHasSomethingForAPlayerWithAllClothes)
{
    for (int month = 0; month < 5; ++month) {
        Cases().AddGacha(GachaType::PICKER_STYLE, 1);
        const std::vector<Loot> offer = LootOpening::ItemsToChooseFrom(GachaType::PICKER_STYLE);
        const auto isNew = [](const Loot& loot) {
            return !RewardAnalyser::OwnsForGood(loot.item.m_ItemCategory, loot.item.m_subType1);
        };
        // The offer may include things the player has already, so the test takes the first one
        // that is new. Finding none is the failure this test looks for.
        const auto chosen = std::ranges::find_if(offer, isNew);
        ASSERT_NE(chosen, offer.end()) << "in month " << month;
        ASSERT_TRUE(LootOpening::ClaimChosen(*chosen));
    }
    // Clothes don't last for all five months: two of the choices end as 20 gold each.
    EXPECT_EQ(Player().m_wallet.Gold(), 2 * 20);
}

TEST_F(LootCaseOpening, SeveralOpenOneAfterAnother)
{
    // Limits how many cases one call of OpenAll may open.
    RemoteSwitches::Get().LootOpenAllCount = 4;
    Cases().SetTimedGacha();
    // An hour fills the hourly case once the clock update has run, which adds one to the five
    // cases below.
    now += 3600;
    Inventory().UpdateByClock();
    Cases().AddGacha(GachaType::MAIN_EVENT, 5);
    // Six cases are there. The first call opens the hourly one and three others, the second call
    // the remaining two, and the third finds nothing.
    std::vector<Loot> opened = LootOpening::OpenAll(eGachaTabType::ALL);
    ASSERT_EQ(opened.size(), 4u);
    EXPECT_EQ(opened[0].type, GachaType::HOURLY);
    EXPECT_EQ(Cases().GetGachaQuantity(GachaType::MAIN_EVENT), 2);
    EXPECT_EQ(LootOpening::OpenAll(eGachaTabType::ALL).size(), 2u);
    EXPECT_TRUE(LootOpening::OpenAll(eGachaTabType::ALL).empty());
}

TEST_F(LootCaseOpening, OthersHearOfTheWrestlerWhoIsKept)
{
    std::vector<Gacha>& all = ItemTables::Current().m_GachaCollection.All();
    const auto gacha = std::ranges::find(all, GachaType::MAIN_EVENT, &Gacha::m_eGachaCollectionType);
    // Rewrites the case so that it can give only this wrestler: one option at 100 percent with one
    // item at 100 percent. This makes both the claim and the reroll predictable.
    const auto holds = [&](eCharacterNames who) {
        GachaItem item(eItemCategory::CHARACTERS, static_cast<int>(who), static_cast<int>(eRarity::STAR_1), 1);
        item.m_probability = 100;
        GachaItemOption option;
        option.m_probablity = 100;
        option.m_GachaItem = {item};
        gacha->m_GachaOption = {option};
    };
    const Gacha before = *gacha;
    std::vector<eCharacterNames> told;
    const Connection hears =
        COwnedCharacter::OnReceived.Connect([&](const CharacterDetails& who) { told.push_back(who.m_eNames); });
    Cases().AddGacha(GachaType::MAIN_EVENT, 1);
    ASSERT_TRUE(Inventory().AddGachaReRoll(eSeasonPassType::PASS_1));
    {
        // While this object lives, the news of a received wrestler is held back. The closing brace
        // releases it, so the block must end before the final check.
        const LootOpening::Undecided undecided;
        holds(eCharacterNames::Titan);
        const auto first = LootOpening::ClaimGacha(GachaType::MAIN_EVENT);
        holds(eCharacterNames::Oak);
        ASSERT_TRUE(first && LootOpening::RerollGacha(*first));
        EXPECT_TRUE(told.empty());
    }
    // Titan was exchanged before the decision, so listeners never hear of him.
    EXPECT_EQ(told, std::vector{eCharacterNames::Oak});
    *gacha = before;
}

TEST_F(LootCaseOpening, NothingIsInACaseThatTheGameDoesntHave)
{
    for (const Gacha& gacha : ItemTables::Current().m_GachaCollection)
        for (const GachaItemOption& option : gacha.m_GachaOption)
            for (const GachaItem& item : option.Items()) {
                bool isCharacter = item.m_ItemCategory == eItemCategory::CHARACTERS;
                bool isCurrency = item.m_ItemCategory == eItemCategory::CURRENCY;
                // For a currency, this number isn't a character at all. It is cast on to eCurrency
                // below, and the value passes through unchanged.
                auto name = static_cast<eCharacterNames>(item.m_subType1);
                auto rarity = static_cast<eRarity>(item.m_subType2);
                // Each kind has its own store, and each of these calls returns false where it
                // doesn't accept the item, which reveals an entry that the game doesn't know.
                EXPECT_TRUE(isCharacter  ? Player().AddedCharactersToOwnedList(name, rarity, 1, "")
                            : isCurrency ? Player().m_wallet.AttemptCredit(static_cast<eCurrency>(name), 1, "")
                                         : Items().Add({item.m_ItemCategory, item.m_subType1, item.m_subType2}))
                    << ItemInfo(item).ToString();
            }
}

TEST_F(LootCaseOpening, AnHourlyCaseFillsUpAgain)
{
    Cases().SetTimedGacha();
    for (int round = 0; round < 2; ++round) {
        // In the second round this also shows that the claim just before emptied the case and
        // started the hour again.
        EXPECT_FALSE(LootOpening::ClaimGacha(GachaType::HOURLY));
        now += 3600;
        Inventory().UpdateByClock();
        EXPECT_TRUE(LootOpening::ClaimGacha(GachaType::HOURLY));
    }
}

namespace {

using Odds = std::map<std::string, double>;

std::string NameOf(const ItemInfo& item) { return item.ToString(); }

/// The odds that players are told, in percent.
Odds ToldOf(const Gacha& gacha, int level)
{
    Odds told;
    for (const GachaItemInfoGroup& group : gacha.GetGachaProbabilityInfo(level))
        if (!group.Featured)
            for (const GachaItemInfo& item : group.Info)
                told[NameOf(item.Info)] += static_cast<double>(item.Probability);
    return told;
}

/// The largest difference between an item's promised and real frequency, in standard deviations.
double FarthestFrom(const Odds& told, const std::map<std::string, int>& drawn, int draws)
{
    double farthest = 0.0;
    for (const auto& [name, perCent] : told) {
        // The deviation is that of a binomial count. With 20,000 draws at 1 percent, 200 are
        // expected with a deviation of about 14.1, so 230 would be about 2.1 deviations off.
        double expected = draws * perCent / 100.0, deviation = std::sqrt(expected * (1.0 - perCent / 100.0));
        auto count = drawn.find(name);
        // A thing that was never drawn counts as 0 and isn't skipped, or a promised item that
        // never comes would go unnoticed.
        farthest = std::max(farthest, std::abs((count == drawn.end() ? 0 : count->second) - expected) / deviation);
    }
    return farthest;
}

}

/// Draws from each case many times, and compares the results with the odds that players are told. tools/loot_odds asks
/// for more draws.
TEST_F(LootCaseOpening, GivesWithTheOddsThatPlayersAreTold)
{
    int draws = Asked("DRAWS", 20'000);
    for (const Gacha& gacha : ItemTables::Current().m_GachaCollection) {
        // DrawItem takes no level, so the odds are asked for the player's own.
        Odds told = ToldOf(gacha, PlayerData::Level());
        double sum = 0.0;
        for (const auto& [name, perCent] : told) sum += perCent;
        EXPECT_NEAR(sum, 100.0, 0.001);
        std::map<std::string, int> drawn;
        for (int i = 0; i < draws; ++i) ++drawn[NameOf(ItemInfo(LootOpening::DrawItem(gacha)->item))];
        // FarthestFrom goes through the promised things only, so a thing that was drawn without
        // being promised needs this check.
        for (const auto& [name, count] : drawn) EXPECT_TRUE(told.contains(name)) << name;
        double farthest = FarthestFrom(told, drawn, draws);
        // For a normal distribution, chance alone exceeds 4.5 deviations about seven times in a
        // million, so a failure points to wrong odds.
        EXPECT_LT(farthest, 4.5) << EnumText(gacha.m_eGachaCollectionType);
        std::printf("%-16s %8d draws, %2zu things, at most %.2f standard deviations off\n",
                    EnumText(gacha.m_eGachaCollectionType).c_str(), draws, told.size(), farthest);
    }
}
