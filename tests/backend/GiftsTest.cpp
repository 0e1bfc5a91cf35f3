/*
 * Checks how QV_Gifts keeps and claims gifts, and how QV_GiftData tells their remaining time and
 * writes them as JSON. The time is passed in as a number, so no test has to wait.
 */
#include "backend/QV_Gifts.h"

#include "backend/QV_Item.h"
#include "backend/client/VXGifts.h"
#include "backend/client/VXUser.h"

#include <gtest/gtest.h>

// Both gifts get the same expiry_timestamp, so what tells them apart is the item's expiry
// attribute, where 0 sets no end.
static VXGiftRequest Sent(const char* id, Json attributes)
{
    return {.request_id = id,
            .sender = VXUser::Make("username", "Elm"),
            .expiry_timestamp = -1,
            .items = {{.attribs = std::move(attributes)}}};
}

TEST(Gifts, AreClaimedOnceWhileTheyLast)
{
    QV_Gifts gifts;
    gifts.AddGift(Sent("lasting", Json::Members{{"item", "medicine"}, {"expiry", "0"}}));
    gifts.AddGift(Sent("short", Json::Members{{"item", "medicine"}, {"expiry", "1000"}}));
    // A gift can still be claimed in the second of its expiry, 1000, but not at 1001.
    EXPECT_EQ(gifts.UnClaimedGifts(1000), 2);
    EXPECT_EQ(gifts.UnClaimedGifts(1001), 1);
    EXPECT_FALSE(gifts.ClaimGift("short", 1001));
    EXPECT_EQ(gifts.ClaimGift("lasting", 1001)->customData["item"].Text(), "medicine");
    gifts.AddGift(Sent("lasting", Json::Members{{"item", "medicine"}})); // the server has sent the same gift again
    EXPECT_FALSE(gifts.ClaimGift("lasting", 1001));
    EXPECT_EQ(gifts.giftList.size(), 2u);
}

TEST(Gifts, TellHowLongTheyLast)
{
    QV_GiftData data;
    EXPECT_EQ(data.TimeRemainingStr(0), "") << "for ever";
    // 86400 + 3600 + 60 + 1 seconds: one of each unit.
    data.expiryTimeStamp = 90061;
    EXPECT_EQ(data.TimeRemainingStr(0), "01 D:01 H:01 M:01 S");
    EXPECT_EQ(data.TimeRemainingStr(90061), "00 D:00 H:00 M:00 S");
    EXPECT_EQ(data.TimeRemainingStr(90062), "");
}

TEST(Gifts, TravelAsWhatTheyAreAndWhatTheyAnswer)
{
    const QV_Item two{.name = "MEDICINE", .quantity = 2, .id = "ab"};
    EXPECT_EQ(QV_GiftData(two).ToBackend().ToDictionary().Write(),
              R"({"processed":false,"auto_process":true,"item":{"item":"ab","quantity":2,"request_id":"",)"
              R"("req_qty":"2","recv_qty":"0"}})");
    // The asked and received amounts are written as text, the quantity as a number.
    EXPECT_EQ(QV_GiftData(two, "r7", 5, 3).customData.Write(),
              R"({"item":"ab","quantity":2,"request_id":"r7","req_qty":"5","recv_qty":"3"})");
}
