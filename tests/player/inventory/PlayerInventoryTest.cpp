#include "player/inventory/PlayerInventory.h"

#include "engine/data/Resources.h"
#include "items/kinds/eHealKitType.h"
#include "items/tables/ItemTables.h"
#include "player/COwnedCharacter.h"
#include "player/OnePlayer.h"
#include "roster/CharacterDetails.h"

#include <gmock/gmock.h>

using enum eItemCategory;

namespace {

ItemId Boost(eBoostID id) { return {BOOSTS, static_cast<int>(id)}; }
constexpr ItemId healKit{HEAL_REVIVE_KIT, static_cast<int>(eHealKitType::HEAL_KIT)};
constexpr int kits = 50; // the most kits of one size that a player may hold

}

class Inventories : public OnePlayer
{};

TEST_F(Inventories, WhatIsTooMuchWaitsInTheStashUntilThereIsRoom)
{
    for (int i = 0; i < kits + 3; ++i) Inventory().Add(healKit);
    EXPECT_EQ(Items().Count(healKit), kits);
    ASSERT_EQ(Inventory().GetStashList().size(), 3u);

    Items().Consume(healKit);
    const auto& stash = Inventory().GetStashList();
    EXPECT_THAT(Inventory().CheckClaimStashItems({stash[0]}), testing::IsEmpty());
    EXPECT_THAT(Inventory().CheckClaimStashItems({stash[0], stash[1]}), testing::ElementsAre(healKit));
    Inventory().MaxClaimStashItems();
    EXPECT_EQ(Items().Count(healKit), kits);
    ASSERT_EQ(Inventory().GetStashList().size(), 2u);
    EXPECT_EQ(Inventory().SellStashItems({0}), 10);
    Items().Add(Boost(eBoostID::CASH_MULTIPLIER_1));
    ASSERT_TRUE(Inventory().UseBoost(Boost(eBoostID::CASH_MULTIPLIER_1)));
    const int64_t before = Player().m_wallet.Cash();
    const int said = Inventory().SellingPrice(10);
    Inventory().SellStashItems({0});
    EXPECT_EQ(Player().m_wallet.Cash() - before, said);
    EXPECT_GT(said, 10);

    now += 100LL * 86'400;
    Inventory().UpdateByClock();
    EXPECT_TRUE(Inventory().GetStashList().empty());
}

TEST_F(Inventories, ASecondChanceIsOnlyOfferedWhereItCanBeTaken)
{
    const int most = GameVariables::Instance().m_SeasonPassVariable.m_MaxGachaReRollCount;
    for (int i = 0; i <= most; ++i) Inventory().AddGachaReRoll(eSeasonPassType::PASS_1);
    ASSERT_EQ(Inventory().GetStashList().size(), 1u);
    const PlayerInventory::Stack waiting = Inventory().GetStashList().front();
    const auto isOffered = [&] { return Inventory().CheckClaimStashItems({waiting}).empty(); };
    EXPECT_FALSE(isOffered()) << "the player has as many as allowed";
    ASSERT_TRUE(Items().Consume(waiting->m_id));
    EXPECT_TRUE(isOffered());
    now = waiting->m_TimeStamp;
    EXPECT_FALSE(isOffered()) << "its season is over";
}

/// Restarts the game, on the same or another day.
static void StartAgain(GameManager& game, PlayerInventory& inventory)
{
    const std::string packed = inventory.Pack();
    ASSERT_TRUE(inventory.LoadData(packed));
    game.StoreLastDayOfPlay();
    PlayerData::Current().m_LaunchDate = std::to_string(GameManager::TimeInSeconds());
    inventory.UpdateByClock();
}

TEST_F(Inventories, AWrongClockTakesNothingAway)
{
    constexpr int64_t day = 86'400;
    for (int i = 0; i < kits + 8; ++i) Inventory().Add(healKit);
    EXPECT_TRUE(Items().AddBadge(2));
    StartAgain(game, Inventory());
    now += 40 * day;
    for (int starts = 0; starts < 2; ++starts) {
        StartAgain(game, Inventory());
        EXPECT_TRUE(Inventory().GetStashList().empty());
        EXPECT_EQ(Items().Count({BADGE, 2}), 0);
    }
    now -= 39 * day;
    StartAgain(game, Inventory());
    EXPECT_EQ(Inventory().GetStashList().size(), 8u);
    EXPECT_EQ(Items().Count({BADGE, 2}), 1);

    for (int days = 0; days < 2; ++days, now += day) { // lets days pass, which confirm that the time was right
        now += 40 * day;
        StartAgain(game, Inventory());
    }
    now -= 80 * day;
    StartAgain(game, Inventory());
    EXPECT_TRUE(Inventory().GetStashList().empty());
    EXPECT_EQ(Items().Count({BADGE, 2}), 0);
}

TEST_F(Inventories, ADamagedNumberCostsNoMemory)
{
    EXPECT_FALSE(Inventory().LoadData("~~0_2000000000|-1"));
    Inventory().ValidateFromSeasonPassCollection();
    EXPECT_EQ(Items().Count(healKit), kits);
    EXPECT_LT(Inventory().GetStashList().size(), 10'000u);
}

TEST_F(Inventories, WhatDoesntExistIsLost)
{
    Inventory().Add({HEAL_REVIVE_KIT, 77});
    Inventory().Add({HEAL_REVIVE_KIT, -3});
    EXPECT_TRUE(Inventory().GetStashList().empty());
    EXPECT_EQ(Items().Remove({HEAL_REVIVE_KIT, 77}), 0);
    EXPECT_FALSE(Items().Consume(healKit));
}

TEST_F(Inventories, ABoostRunsForItsTimeAndOnePerKind)
{
    EXPECT_FALSE(Inventory().UseBoost(Boost(eBoostID::HP_BOOST_1)));
    for (eBoostID id : {eBoostID::HP_BOOST_1, eBoostID::XP_BOOST_1, eBoostID::SUPER_BOOST_1}) {
        Inventory().Add(Boost(id));
        EXPECT_TRUE(Inventory().UseBoost(Boost(id)));
    }
    // The first boost, which is for health, has ended: the third one is for health and damage, and has replaced it.
    EXPECT_FALSE(Inventory().GetActiveBoostOfType(eBoostType::HP_BOOST));
    EXPECT_EQ(Inventory().GetActiveBoostsOfTypes(BoostBase::GetBoostTypesOverridden(eBoostType::ATK_BOOST)).size(), 1u);
    EXPECT_EQ(Inventory().GetActiveBoostFactor(eBoostType::XP_BOOST), 1.5f);

    now += 3600;
    Inventory().UpdateByClock();
    EXPECT_TRUE(Inventory().GetActiveBoostOfType(eBoostType::SUPER_BOOST));
    now += 1;
    Inventory().UpdateByClock();
    EXPECT_FALSE(Inventory().GetActiveBoostOfType(eBoostType::SUPER_BOOST));
    EXPECT_EQ(Inventory().GetActiveBoostFactor(eBoostType::XP_BOOST), 1.0f);
}

TEST_F(Inventories, AnHourlyCaseIsFullAfterAnHour)
{
    LootCases& cases = Items().m_LootCases;
    cases.SetTimedGacha();
    for (auto [seconds, full] : {std::pair{0, 0}, {3599, 0}, {1, 1}, {9000, 1}}) {
        now += seconds;
        Inventory().UpdateByClock();
        EXPECT_EQ(cases.GetGachaQuantity(GachaType::HOURLY), full) << seconds;
    }
    constexpr int64_t year = 365 * 86'400;
    now += year; // the clock is ahead while the player opens the case
    EXPECT_TRUE(cases.RemoveGacha(GachaType::HOURLY));
    cases.SetTimedGacha();
    now -= year;
    Inventory().UpdateByClock();
    now += 3600;
    Inventory().UpdateByClock();
    EXPECT_EQ(cases.GetGachaQuantity(GachaType::HOURLY), 1);
}

TEST_F(Inventories, AClockMovedToAndFroGivesNoMoreCases)
{
    constexpr int64_t hour = 3600, day = 24 * hour;
    LootCases& cases = Items().m_LootCases;
    const auto passes = [&](int64_t seconds) {
        now += seconds;
        Inventory().UpdateByClock();
        return cases.GetGachaQuantity(GachaType::HOURLY);
    };
    cases.SetTimedGacha();
    EXPECT_EQ(passes(day), 1);
    EXPECT_EQ(passes(-day), 0) << "it was never full";
    for (int i = 0; i < 3; ++i) {
        EXPECT_EQ(passes(day), i == 0 ? 1 : 0);
        EXPECT_EQ(cases.RemoveGacha(GachaType::HOURLY), i == 0);
        cases.SetTimedGacha();
        EXPECT_EQ(passes(-day), 0);
    }
    EXPECT_EQ(passes(2 * hour - 1), 0) << "the player has had the next hour's case already";
    EXPECT_EQ(passes(1), 1);
}

/// The clock is a year ahead for some hours, while the player goes on playing. Afterwards, no case may take a year to
/// fill.
TEST_F(Inventories, NobodyWaitsForCasesOfAClockThatWasAhead)
{
    constexpr int64_t hour = 3600, year = 365 * 24 * hour;
    LootCases& cases = Items().m_LootCases;
    now += year;
    cases.SetTimedGacha();
    for (int opened = 0; opened < 3; ++opened) {
        now += hour;
        Inventory().UpdateByClock();
        EXPECT_TRUE(cases.RemoveGacha(GachaType::HOURLY));
        cases.SetTimedGacha();
    }
    now -= year;
    Inventory().UpdateByClock();
    now += 2 * hour;
    Inventory().UpdateByClock();
    EXPECT_EQ(cases.GetGachaQuantity(GachaType::HOURLY), 1);
}

TEST_F(Inventories, ShardsAndKeysMakeLootCases)
{
    LootCases& cases = Items().m_LootCases;
    cases.AddGachaShards(GachaType::STORY_SHARDS, 250);
    cases.AddGacha(GachaType::MAIN_EVENT, 2);
    cases.AddGacha(GachaType::MAIN_EVENT, -5);
    EXPECT_EQ(cases.GetGachaQuantity(GachaType::STORY_SHARDS), 2);
    EXPECT_TRUE(cases.RemoveGacha(GachaType::STORY_SHARDS));
    EXPECT_EQ(cases.GetGachaShards(GachaType::STORY_SHARDS), 150);
    EXPECT_TRUE(cases.RemoveGacha(GachaType::MAIN_EVENT) && cases.RemoveGacha(GachaType::MAIN_EVENT));
    EXPECT_FALSE(cases.RemoveGacha(GachaType::MAIN_EVENT));
}

TEST_F(Inventories, CasesThatTheTablesLackForAWhileAreKept)
{
    const std::string saved = "7777_2|130;2_1|130";
    LootCases& cases = Items().m_LootCases;
    EXPECT_TRUE(cases.LoadOwned(saved));
    EXPECT_EQ(cases.PackOwned(), saved);
    EXPECT_EQ(cases.GetTotalOwnedGachaCount(), 1);

    std::vector<Gacha>& tables = ItemTables::Current().m_GachaCollection.All();
    const std::vector<Gacha> before = std::exchange(tables, {}); // new tables arrive while the game runs
    const std::string meanwhile = cases.PackOwned();
    tables = before;
    cases.Clear();
    EXPECT_TRUE(cases.LoadOwned(meanwhile));
    EXPECT_EQ(cases.PackOwned(), saved);
}

TEST_F(Inventories, CasesThatTakeKeysByNowAreNotKeptWhole)
{
    LootCases& cases = Items().m_LootCases;
    EXPECT_TRUE(cases.LoadOwned("2001_3|0;8_2|0"));
    // this case is opened with keys: the inventory doesn't keep the case itself, but the keys for it
    cases.AddGacha(GachaType::CHAMPIONS_SHARED, 1);
    EXPECT_EQ(cases.PackOwned(), "8_2|0");
    EXPECT_EQ(cases.GetGachaQuantity(GachaType::CHAMPIONS_SHARED), 1);
}

TEST_F(Inventories, TitlesAndBadgesAreHonours)
{
    std::vector<std::string> told;
    Connection listener =
        ItemInventory::OnNotice.Connect([&](const std::string& text, const ItemId&) { told.push_back(text); });
    EXPECT_TRUE(Items().AddTitles(static_cast<eTitle>(1), ""));
    EXPECT_TRUE(Items().AddTitles(static_cast<eTitle>(4), ""));
    EXPECT_FALSE(Items().AddTitles(static_cast<eTitle>(99), ""));
    EXPECT_EQ(told.size(), 2u);
    EXPECT_EQ(Items().GetAllTitleStr(), "4~1");

    EXPECT_TRUE(Items().AddBadge(2) && Items().AddBadge(3));
    now += 8 * 86'400;
    Inventory().UpdateByClock();
    EXPECT_EQ(Items().Count({BADGE, 2}), 0);
    EXPECT_EQ(Items().Count({BADGE, 3}), 1);
}

TEST_F(Inventories, EverythingIsThereAgainAfterALoad)
{
    for (int i = 0; i < kits + 2; ++i) Inventory().Add(healKit);
    Inventory().Add({CHAR_RANKUP_MATERIAL, 2, 3});
    Inventory().Add({CHAR_LEVELUP_MATERIAL, 1, 0});
    Inventory().Add({ENERGY_REFILLS, 1, 2});
    Inventory().Add({VH_TOKEN});
    Inventory().Add(Boost(eBoostID::XP_BOOST_1));
    Inventory().Add(Boost(eBoostID::XP_BOOST_1));
    Inventory().UseBoost(Boost(eBoostID::XP_BOOST_1));
    Items().AddTitles(static_cast<eTitle>(0), "");
    Items().AddProfileIcons(static_cast<eProfileIcon>(5), "");
    Items().AddBadge(1);
    Items().m_LootCases.SetTimedGacha();
    Items().m_LootCases.AddGacha(GachaType::MAIN_EVENT, 3);
    Items().m_LootCases.AddGachaShards(GachaType::EVENT_SHARDS, 30);
    Inventory().AddRecievedGachaItems(GachaItem(CHARACTERS, 2, 0, 1));

    std::string packed = Inventory().Pack();
    PlayerInventory other;
    EXPECT_TRUE(other.LoadData(packed));
    EXPECT_EQ(other.Pack(), packed);
    EXPECT_TRUE(other.LoadData(packed)); // loading twice must not double anything
    EXPECT_EQ(other.Pack(), packed);
    EXPECT_EQ(other.GetStashList().size(), 2u);
    EXPECT_EQ(other.GetActiveBoostFactor(eBoostType::XP_BOOST), 1.5f);
}

/// Each outfit exists in the game's folders, and fits the wrestler for whom it was made.
TEST_F(Inventories, OutfitsAreWorn)
{
    for (const CharOutfit& outfit : ItemTables::Current().m_CharOutfits) {
        Player().AddedCharactersToOwnedList(outfit.m_eCharName, eRarity::STAR_3, 1, "");
        CharacterDetails& wearer = *Player().GetOwnedCharacterDetails(outfit.m_eCharName, eRarity::STAR_3);
        EXPECT_TRUE(Items().GetOwnedCharOutfitsFor(outfit.m_eCharName, eRarity::STAR_3).empty());
        Inventory().Add({CHAR_OUTFIT, static_cast<int>(outfit.m_eOutFitID)});
        EXPECT_THAT(Items().GetOwnedCharOutfitsFor(outfit.m_eCharName, eRarity::STAR_3), testing::ElementsAre(&outfit));
        wearer.SetOutfit(&outfit);
        EXPECT_NE(wearer.GetCharacterPrefab(true), wearer.GetCharacterPrefab(false));
        EXPECT_TRUE(Resources::ReadFile("characters/" + wearer.GetCharacterPrefab(true) + ".glb"));
    }
    EXPECT_EQ(ItemTables::Current().m_CharOutfits.All().size(), 3u);
}

TEST_F(Inventories, OverdriveMaterialsCountLikeCopies)
{
    ASSERT_TRUE(Player().AddedCharactersToOwnedList(eCharacterNames::Titan, eRarity::STAR_3, 2, ""));
    PlayerData::OwnedCharacter titan = Player().GetOwnedCharacter(eCharacterNames::Titan, eRarity::STAR_3);
    titan->m_character->SetOverDriveLevel(nullptr);
    EXPECT_EQ(titan->m_character->m_OverDriveLevel, 1);
    EXPECT_TRUE(titan->ApplyOverDriveMat(eRarity::STAR_3, eCharacterColors::TRANSPERENT));
    EXPECT_TRUE(titan->ApplyOverDriveMat(eRarity::STAR_3, eCharacterColors::POWERHOUSE));
    EXPECT_FALSE(titan->ApplyOverDriveMat(eRarity::STAR_3, eCharacterColors::BRAWLER));
    titan->m_character->SetOverDriveLevel(nullptr);
    EXPECT_EQ(titan->m_character->m_OverDriveLevel, 3);
}
