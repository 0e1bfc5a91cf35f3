/*
 * Checks a predicate on item ids against the game's own data, from both sides. The first test
 * walks the .txt tables under the content directory as JSON, passes each object with a category
 * and a quantity to a callback, and expects its item to be givable. The second expects a refusal
 * for ids that no table knows, and for a bundle as soon as one of its parts can't be given.
 */
#include "player/rewards/Givable.h"

#include "engine/data/Resources.h"
#include "items/ItemId.h"
#include "items/tables/ItemTables.h"
#include "player/OnePlayer.h"

#include <filesystem>

/// Calls `tell` for each record in the game's tables that names an item and its quantity, with its place in the table.
static void ForEachGift(const Json& json, const std::string& place,
                        const std::function<void(const std::string& place, const Json& gift)>& tell)
{
    // A match doesn't end the search. Gifts nested inside this record are reported too, under a
    // longer place such as "file.txt[3].key[0]".
    if (json.Has("m_ItemCategory") && json.Has("m_quantity")) tell(place, json);
    for (size_t i = 0; i < json.AllItems().size(); ++i)
        ForEachGift(json[i], place + "[" + std::to_string(i) + "]", tell);
    for (const auto& [key, value] : json.AllMembers()) ForEachGift(value, place + "." + key, tell);
}

using Givables = OnePlayer;

TEST_F(Givables, AllThatTheTablesGiveIsThere)
{
    int count = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator("content/QuovaneGamesData")) {
        if (!file.is_regular_file() || file.path().extension() != ".txt") continue;
        // The 8 characters cut off are "content/", since ReadFile is given paths below that
        // directory.
        const Result<Json> table = Json::Parse(Resources::ReadFile(file.path().string().substr(8)).value_or(""));
        if (!table) continue; // skips tables that can't be read, which other tests report
        ForEachGift(*table, file.path().filename().string(), [&](const std::string& place, const Json& gift) {
            ++count;
            const ItemId id{static_cast<eItemCategory>(gift["m_ItemCategory"].Int()), gift["m_subType1"].Int(),
                            gift["m_subType2"].Int()};
            EXPECT_TRUE(IsGivable(id)) << place << " gives what nobody knows: " << gift.Write();
            EXPECT_GT(gift["m_quantity"].Int(), 0) << place << " gives nothing";
        });
    }
    // Without this, a walk that finds no records would pass, as the expectations inside the
    // callback would never run.
    EXPECT_GT(count, 3000);
}

TEST_F(Givables, WhatNoTableHasIsNot)
{
    using enum eItemCategory;
    for (const ItemId& id : {ItemId{CHARACTERS, 1, 99}, ItemId{CHAR_LEVELUP_MATERIAL, 99, 0}, ItemId{GACHA, 9999, 0},
                             ItemId{ITEM_BUNDLE, 9999, 0}, ItemId{TITLE, 9999, 0}, ItemId{NONE, 0, 0}})
        EXPECT_FALSE(IsGivable(id)) << EnumText(id.category);
    BundlePack& bundle = ItemTables::Current().m_BundleCollection.All().front();
    const ItemId pack{ITEM_BUNDLE, static_cast<int>(bundle.m_eBundleCollectionType)};
    EXPECT_TRUE(IsGivable(pack));
    // `bundle` refers to the entry in the current tables, so the next call sees the added part.
    bundle.m_BundleItems.emplace_back(BOOSTS, 9999, 0, 1);
    EXPECT_FALSE(IsGivable(pack)) << "nobody pays for a part of it";
}
