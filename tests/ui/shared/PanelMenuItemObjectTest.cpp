/*
 * Checks how items are presented: their counts, pictures, names and descriptions, and the tiles
 * and popup that show them. The texts and picture names come from static functions that need no
 * tile, so long tables of items can be run through them. The other tests make tiles, fill them and
 * read their labels back. A tile has to be initialised and enabled with an item before its labels,
 * its name or a tap on it mean anything.
 */
#include "ui/shared/PanelMenuItemObject.h"

#include "engine/base/program/Log.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/text/Markup.h"
#include "fight/FightTypes.h"
#include "items/kinds/GachaType.h"
#include "items/kinds/eRarity.h"
#include "items/kinds/eTeamManagerName.h"
#include "screens/UiFramework.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "support/UiPlayer.h"
#include "ui/framework/popups/PopupManager.h"
#include "ui/shared/ItemName.h"
#include "ui/shared/PanelPopupItemInfo.h"

#include <gtest/gtest.h>

using enum eItemCategory;

TEST(Items, SayHowManyThereAre)
{
    struct Case
    {
        int count, most;
        const char* text;
    };
    // Without a limit the count stands alone after an x, and 7 of 999 is written that way too.
    // Smaller and larger limits are shown behind a slash, with thousands shortened: 1500 of 5000
    // becomes "1.5k/5k". 100000 is more than the label writes out, so it ends at "99999+".
    for (const Case& it : {Case{2, 0, "x2"},
                           {100'000, 0, "99999+"},
                           {7, 999, "x7"},
                           {3, 5, "3/5"},
                           {50, 1000, "50/1k"},
                           {1500, 5000, "1.5k/5k"}}) {
        ItemInfo item;
        item.Quantity = it.count;
        item.QuantityMax = it.most;
        EXPECT_EQ(PanelMenuItemObject::GetCount(item), it.text);
    }
}

TEST(Items, HavePicturesAndNames)
{
    UiFramework::Start();
    RegisterFightTypes(); // needed for the managers' abilities
    auto& sprite = SceneObject::Create("Sprite", &UiRoot::Get().Object()).Add<Sprite>();
    struct Case
    {
        eItemCategory item;
        int subType1, subType2;
        const char* icon;
        const char* title;
    };
    // The number in a picture's name may differ from the one in the title: box 8 has picture 9 but
    // is called VIII. Box 19 falls back to the base picture and has no title. The non-breaking
    // space keeps a numeral on the same line as its name.
    for (const Case& it : {Case{CURRENCY, 0, 0, "IconGold", "Gold"},
                           {CHAR_LEVELUP_MATERIAL, 3, 4, "LevelMatMisc3", "Powerhouse training gear\u00A0III"},
                           {CHAR_RANKUP_MATERIAL, 6, 1, "RankMatAdvance6", "Promotion belt\u00A0VI"},
                           {HEAL_REVIVE_KIT, 5, 0, "ReviveKit2", "Comeback kit XL"},
                           {ALLIANCE_HEAL_REVIVE_KIT, 15, 0, "ReviveTeamKit4", "Alliance: Team comeback kit 3XL"},
                           {BOOSTS, 7, 0, "BoostXP1", "Experience drink"},
                           {BOOSTS, 23, 0, "BoostCash9", "Prize money drink"},
                           {ENERGY_REFILLS, 0, 2, "EnergyRefillAlliance", "Energy"},
                           {REWARD_BOX, 8, 0, "EventRewardBox9", "Reward box VIII"},
                           {REWARD_BOX, 19, 0, "EventRewardBoxBase", ""},
                           {GACHA_SHARED_KEYS, 0, 0, "LootBasicLock", "Five-star key"},
                           {MGR_CONTRACT_MATERIAL, 4, 0, "MgrContractMat5", "Manager's contract V"},
                           {TOKEN, 0, 0, "Check", ""}}) {
        EXPECT_EQ(PanelMenuItemObject::GetIcon(it.item, it.subType1, it.subType2), it.icon);
        EXPECT_EQ(PanelMenuItemObject::GetTitle(it.item, it.subType1, it.subType2), it.title);
        sprite.SetSpriteName(it.icon);
        EXPECT_TRUE(sprite.IsFound()) << it.icon;
    }
    EXPECT_EQ(PanelMenuItemObject::GetTitle(TEAM_MANAGER, static_cast<int>(eTeamManagerName::Baron), 0),
              "Baron Bellow");
    EXPECT_EQ(PanelMenuItemObject::GetDesc({CHAR_OUTFIT, 1, 0, 0, 1}),
              "For nights when a belt is at stake.\nChange clothes under Squad.");
    // The description depends on the player, who owns none of these shards here.
    EXPECT_EQ(PanelMenuItemObject::GetDesc({GACHA_SHARDS, 2002, 0, 0, 1}),
              "50 of them make a loot case: Torvel case.\nYou have 0.");
    EXPECT_EQ(PanelMenuItemObject::GetDesc({GACHA_SHARED_KEYS, 0, 0, 0, 1}),
              "Opens loot cases of the same kind.\nChampion's case");
    // A missing text shows up as a message in the log, so the listener turns that message into a
    // failure.
    const int listener = Log::AddListener([](LogKind, std::string_view message, std::string_view) {
        EXPECT_EQ(message.find("no language has the text"), std::string_view::npos) << message;
    });
    for (int item = 2; item < static_cast<int>(MAX); ++item) { // each item must have its texts
        ItemInfo info(static_cast<eItemCategory>(item), 1, 1, 5, 1);
        // The results aren't needed: asking for the texts is enough to make the log complain.
        PanelMenuItemObject::GetTitle(info);
        PanelMenuItemObject::GetDesc(info);
        PanelMenuItemObject::GetSource(info);
        sprite.SetSpriteName(PanelMenuItemObject::GetIcon(info.Item, 1, 1));
        EXPECT_TRUE(sprite.IsFound()) << item;
    }
    // Without this the listener would go on judging the messages of later tests.
    Log::RemoveListener(listener);
    sprite.Object().DestroyNow();
}

TEST(Items, TellMoreWhenTheyAreTapped)
{
    UiFramework::Start();
    auto item =
        Templates::Make<PanelMenuItemObject>("03_UI_Assets/Prefabs/Menu/PanelMenuItemObject", UiRoot::Get().Object());
    item->InitItem(false);
    // The 30 is the item's strength, which the tile shows as "+30%" and the popup puts into its
    // sentence.
    item->EnableItem({HEAL_REVIVE_KIT, 0, 0, 30, 0}, false);
    EXPECT_EQ(UiPlayer::TextOf(*item, "labelInfo"), "+30%");
    UiPlayer::RunFrames(2);
    UiPlayer::Click(item->Object());
    UiPlayer::RunSeconds(0.5f);
    auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupItemInfo>();
    ASSERT_TRUE(popup);
    UiPlayer::Picture("ItemInfo");
    EXPECT_EQ(UiPlayer::TextOf(*popup, "labelTitle"), "First aid");
    EXPECT_EQ(UiPlayer::TextOf(*popup, "labelInfo"), "Gives one wrestler 30% of health.");
    UiPlayer::Click(*popup, "buttonClose");
    item->Object().DestroyNow();
}

TEST(Items, SayWhatTheyAreForUntilThePlayerKnows)
{
    UiFramework::Start();
    // Empty preferences make the item new again, so earlier runs can't have used up the three
    // times that are counted below.
    PlayerPrefsManager::DeleteAll();
    auto tile =
        Templates::Make<PanelMenuItemObject>("03_UI_Assets/Prefabs/Menu/PanelMenuItemObject", UiRoot::Get().Object());
    const ItemInfo shards(GACHA_SHARDS, static_cast<int>(GachaType::STORY_SHARDS), 0, 0, 0);
    tile->InitItem(false);
    tile->EnableItem(shards, false);
    // The name may carry markup, which is removed to compare the plain words.
    const auto name = [&] { return Markup::Strip(UiPlayer::TextOf(*tile, "ItemName")); };
    // The first three times the use stands below the name. The fourth call, after the loop, must
    // leave the name alone.
    for (int time = 0; time < 3; ++time) {
        ItemName::Show(*tile, shards, ItemName::Use::WhileNew);
        EXPECT_EQ(name(), "Story shards\n" + Texts::Get("k_USE_GACHA_SHARDS")) << time;
    }
    EXPECT_EQ(UiPlayer::TextOf(*tile, "labelInfo"), "1") << "its name stands below";
    ItemName::Show(*tile, shards, ItemName::Use::WhileNew);
    EXPECT_EQ(name(), "Story shards");
    tile->Object().DestroyNow();
}

TEST(Items, ShowWhatTheyWereBeforeABonusAndTheColourOfTheirTier)
{
    UiFramework::Start();
    RegisterFightTypes(); // needed for the managers' abilities
    auto& grid = SceneObject::Create("Grid", &UiRoot::Get().Object()).Add<Grid>();
    grid.cellWidth = grid.cellHeight = 200.0f;
    grid.maxPerLine = 4;
    const auto kits = [](int count) {
        ItemInfo kit(HEAL_REVIVE_KIT, 0, 0, 30, 1);
        kit.Quantity = count;
        return kit;
    };
    std::vector<ItemInfo> items{{CURRENCY, 0, 0, 1500, 1}, kits(5)};
    // The boxes follow gold and kits, so tiles 2 to 8 have the tiers 1, 2, 4, 5, 6, 7 and 19, and
    // the cards of a manager come last as tile 9.
    for (int tier : {1, 2, 4, 5, 6, 7, 19}) items.emplace_back(REWARD_BOX, tier, 0, 0, 1);
    items.emplace_back(MGR_RANKUP_CARDS, 4, 0, 0, 1);
    PanelMenuItemObject::ShowAll(grid, items);
    // The tiles come in the order of the items. The checks use at(), which throws if there are too
    // few of them.
    const auto tiles = grid.Object().GetAllInChildren<PanelMenuItemObject>();
    // ShowBonus gets the item as it was before the bonus, while the tile already holds the new
    // one.
    tiles.at(0)->ShowBonus({CURRENCY, 0, 0, 1000, 1});
    tiles.at(1)->ShowBonus(kits(3));
    UiPlayer::RunFrames(2);
    UiPlayer::Picture("BonusAndBoxes");
    // The old value stands first, coloured and struck through, then the new one. Gold differs in
    // its amount and so changes labelInfo, whereas the kits differ in Quantity and change
    // labelCount.
    EXPECT_EQ(UiPlayer::TextOf(*tiles.at(0), "labelInfo"), "[A8BCEC][s]1,000[/s][-] 1,500");
    EXPECT_EQ(UiPlayer::TextOf(*tiles.at(1), "labelCount"), "[A8BCEC][s]x3[/s][-] x5");
    // Tiers 1 and 2 share a kind of picture and are told apart by its colour.
    EXPECT_NE(tiles.at(2)->spriteIcon->GetColor(), tiles.at(3)->spriteIcon->GetColor());
    EXPECT_TRUE(tiles.at(2)->spriteLootOverlay1->IsFound());
    // Tile 7 is the box of tier 7, whose picture has colours of its own and so keeps the default
    // colour.
    EXPECT_EQ(tiles.at(7)->spriteIcon->GetColor(), Color()) << "it is painted";
    EXPECT_EQ(UiPlayer::TextOf(*tiles.at(9), "labelInfo"),
              PanelMenuItemObject::GetTitle(TEAM_MANAGER, static_cast<int>(eTeamManagerName::Professor), 0))
        << "whose card it is";
    grid.Object().DestroyNow();
}
