/*
 * Checks where the price list comes from and which list wins: the one in the package, one from the
 * newer service, or one from the older service with its copy on disk. Each test starts the
 * services, sets at most one service's address, and then calls Refresh before it looks items up.
 * The lists are written out as JSON here, so a test shows exactly what the server sends.
 */
#include "engine/data/Text.h"
#include "services/platform/QVEngineManager.h"
#include "services/pricing/PricingItem.h"
#include "services/pricing/PricingPlugin.h"
#include "services/pricing/PricingTool.h"
#include "services/utilities/Util.h"
#include "support/servers/RemoteDataServer.h"

// Tells whether the callback came in time, not whether a list was accepted: a refused answer ends
// in true as well.
static bool Refresh()
{
    bool isDone = false;
    PricingPlugin::RefreshPricingItems([&] { isDone = true; }, 5);
    return RunFramesUntil([&] { return isDone; });
}

// Gives -1 for an item that isn't in the list. The currency goes to GetPrice unchanged.
static double Price(const std::string& item, const char* currency = "GOLD")
{
    auto found = PricingPlugin::GetItem(item);
    return found ? found->GetPrice(currency) : -1.0;
}

/// A list in the newer service's format, with the price of each item in gold.
static std::string List(const std::string& head, const std::vector<std::pair<std::string, int>>& prices)
{
    // The currencies are JSON inside a JSON string, hence the escaped quotes. The pair {"a", 1}
    // becomes "a":{"0":{"currencies":"{\"GOLD\":1}"}}.
    std::string items;
    for (const auto& [name, price] : prices)
        items += (items.empty() ? "\"" : ",\"") + name + R"(":{"0":{"currencies":"{\"GOLD\":)" + std::to_string(price) +
                 R"(}"}})";
    // The head is put in unchanged, so it must be empty or end in a comma.
    return "{" + head + R"("items":{)" + items + "}}";
}

TEST(Pricing, ShipsWithTheGame)
{
    StartServices("");
    const char* item = "com.quovanegames.kravix.char_rankup_material.tier_2.brawler";
    EXPECT_EQ(Price(item), -1.0) << "not read yet";
    PricingTool::RefreshPricingData({}); // the callback may be empty
    Pricing::RefreshPricingItems({}, 5);
    ASSERT_TRUE(Refresh());
    EXPECT_EQ(Price(item), 60.0);
    EXPECT_TRUE(PricingPlugin::GetItem(item)->isOnSale);
    EXPECT_EQ(Price("no such thing"), -1.0);
}

TEST(Pricing, TheServersListReplacesOrCompletesTheLastOne)
{
    RemoteDataServer server;
    StartServices("");
    ProjectManager::GetInstance().pricingToolUrl_v2 = server.Url("/");
    auto answer = [&](const std::string& json) {
        server.On("/getItemData2.0", StandInReply{.body = server.Packed(json)});
        return Refresh();
    };
    ASSERT_TRUE(answer(List(R"("serverItemVersion":3,)", {{"a", 1}, {"b", 2}})));
    auto kept = PricingPlugin::GetItem("a");
    // With the merge flag, b changes from 2 to 20 and c is added, while a keeps its price from
    // list 3.
    ASSERT_TRUE(answer(List(R"("serverItemVersion":4,"shouldMergeWithLocalData":true,)", {{"b", 20}, {"c", 30}})));
    EXPECT_EQ(Price("a"), 1);
    EXPECT_EQ(Price("b"), 20);
    EXPECT_EQ(Price("c", "gold"), 30) << "in any case of the letters";
    EXPECT_EQ(kept->GetPrice("GOLD"), 1) << "records outlive a refresh";

    // Neither an answer marked as an error nor a web page may empty the list, although both end
    // the refresh normally.
    ASSERT_TRUE(answer(R"({"error":true,"items":{}})"));
    EXPECT_EQ(Price("a"), 1);
    server.On("/getItemData2.0", StandInReply{.body = "<html>Log in</html>"});
    ASSERT_TRUE(Refresh());
    EXPECT_EQ(Price("a"), 1);
    // Without the merge flag the new list replaces everything, so a is gone.
    ASSERT_TRUE(answer(List("", {{"d", 4}})));
    EXPECT_EQ(Price("a"), -1);

    // The first request reports -1 because no server list was held yet. The third follows list 4
    // and reports that number.
    std::vector<StandInRequest> requests = server.Requests("/getItemData2.0");
    EXPECT_THAT(requests[0].body, testing::HasSubstr(R"("serverItemVersion":-1)"));
    EXPECT_THAT(requests[2].body, testing::HasSubstr(R"("serverItemVersion":4)"));
}

TEST(Pricing, APlayersCohortHasItsOwnVariant)
{
    RemoteDataServer server;
    StartServices("");
    ProjectManager::GetInstance().pricingToolUrl_v2 = server.Url("/");
    // The player is in cohorts 0, 3 and 7. For "both", variant 7 wins over 0; "common" falls back
    // to 0; "foreign" has a variant for cohort 9 only, so the item doesn't exist for this player.
    server.On("/getItemData2.0", StandInReply{.body = server.Packed(R"({"userCohortIds":[0,3,7],"items":{
                  "both":{"0":{"quantity":1},"7":{"quantity":7}},
                  "common":{"0":{"quantity":1,"extras":"{\"Extra_2\":\"x;y\"}"}},
                  "foreign":{"9":{"quantity":9}}}})")});
    ASSERT_TRUE(Refresh());
    EXPECT_EQ(PricingPlugin::GetItem("both")->quantity, 7);
    EXPECT_EQ(PricingPlugin::GetItem("common")->quantity, 1);
    EXPECT_EQ(PricingPlugin::GetItem("common")->GetExtra(2), "x;y");
    EXPECT_EQ(PricingPlugin::GetItem("common")->GetExtra(3), "");
    EXPECT_EQ(PricingPlugin::GetItem("foreign"), nullptr);
}

TEST(Pricing, TheOlderServiceSendsItsListOnlyWhenItChanged)
{
    RemoteDataServer server;
    StartServices("");
    ProjectManager::GetInstance().pricingToolUrl = server.Url("/");
    server.On("/getVersion", StandInReply{.body = *CryptoUtil::EncryptData(R"({"Version":12})")});
    // Currencies and prices are paired by the number in their names, so GEMS costs 2, and the
    // empty Currency2 needs no price. The name a occurs twice, and the first entry counts:
    // quantity 3, not 9.
    std::string list = R"({"Items":[{"ItemName":"a","IsDiscounted":"Y","Quantity":3,"Extra_10":"last",
        "Currency":{"Currency1":"GOLD","Currency2":"","Currency11":"GEMS"},"Price":{"Price1":5,"Price11":2}},
        {"ItemName":"a","Quantity":9}]})";
    // The older service sends its list as a JSON string, so the quotes within have to be escaped
    // before encryption.
    std::string wrapped = "\"" + Text::Replace(list, "\"", "\\\"") + "\"";
    server.On("/getItemData", StandInReply{.body = *CryptoUtil::EncryptData(wrapped)});
    for (int run = 0; run < 2; ++run) {
        ASSERT_TRUE(Refresh());
        auto item = PricingPlugin::GetItem("a");
        ASSERT_TRUE(item);
        EXPECT_EQ(item->GetPrice("GOLD"), 5);
        EXPECT_EQ(item->GetPrice("GEMS"), 2);
        EXPECT_EQ(item->quantity, 3);
        EXPECT_TRUE(item->isDiscounted);
        EXPECT_EQ(item->GetExtra(10), "last");
    }
    // The version is asked for in both runs, but it is 12 each time, so the second run takes the
    // list from disk.
    EXPECT_EQ(server.Requests("/getVersion").size(), 2u);
    EXPECT_EQ(server.Requests("/getItemData").size(), 1u);

    ASSERT_TRUE(Util::WriteFile(QVEngineManager::GetQVPluginsDataFolderPath() + "/item_data.bin", "damaged"));
    // The version still matches, so this refresh relies on the damaged file and ends without
    // items. The next one gets the list back.
    ASSERT_TRUE(Refresh());
    EXPECT_FALSE(PricingPlugin::GetItem("a"));
    ASSERT_TRUE(Refresh());
    EXPECT_TRUE(PricingPlugin::GetItem("a")) << "the next start repairs it";
}
