/*
 * Checks how a change of an owned quantity is announced, and how an ItemInfo is packed into text,
 * read back and merged into a list. SetQuantity raises one of two static events before it stores
 * the new number, so a listener sees the old quantity in the item and the new one as an argument.
 */
#include "items/OwnedItem.h"

#include "engine/data/Text.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

// Its Info() always has a value, so the listener below may use the item without checking it.
struct Ticket : OwnedItem
{
    Ticket() : OwnedItem(eItemCategory::AUTO_WIN_TICKET) {}
    std::optional<ItemInfo> Info() const override { return ItemInfo(m_eCategory, 2, 0, 0, 0); }
};

}

TEST(OwnedItem, AnnouncesWhatIsAddedAndTakenBeforeItCounts)
{
    Ticket ticket;
    std::vector<std::string> heard;
    auto note = [&](const char* sign) {
        return [&, sign](const std::optional<ItemInfo>& item, int quantity, int by) {
            heard.push_back(
                Text::Format("{0}{1} of {2}: {3} to {4}", sign, by, item->Item, ticket.GetQuantity(), quantity));
        };
    };
    Connection credit = OwnedItem::OnItemCreditEvent.Connect(note("+"));
    Connection debit = OwnedItem::OnItemDebitEvent.Connect(note("-"));
    // A rise is a credit and a fall is a debit with a positive amount (5 to 3 is "-2"). Setting
    // the same number again still raises a credit, of 0.
    for (int quantity : {5, 3, 3}) ticket.SetQuantity(quantity);
    EXPECT_THAT(heard, ElementsAre("+5 of AUTO_WIN_TICKET: 0 to 5", "-2 of AUTO_WIN_TICKET: 5 to 3",
                                   "+0 of AUTO_WIN_TICKET: 3 to 3"));
}

TEST(ItemInfo, IsPackedInSixNumbers)
{
    ItemInfo item(eItemCategory::CURRENCY, 1, -1, 250, 0);
    item.Quantity = 3;
    // Each number is followed by "14;", so -1 is written as "-114;". The quantity, 3, comes before
    // the value, 250.
    EXPECT_EQ(item.Pack(), "414;114;-114;314;25014;014;");
    ItemInfo read;
    EXPECT_TRUE(read.Load(item.Pack()));
    EXPECT_EQ(read.ToString(), "Item: CURRENCY, 1, -1, 250, x3");
    // Fields that aren't numbers are read as 0 and don't make Load fail. Empty text is accepted
    // too, but text that breaks off after the first field isn't.
    EXPECT_TRUE(read.Load("x14;y14;z14;114;214;314;"));
    EXPECT_EQ(read.Pack(), "014;014;014;114;214;314;");
    EXPECT_TRUE(read.Load(""));
    EXPECT_FALSE(read.Load("714;12"));
}

TEST(ItemInfo, CountsAmountsTogether)
{
    using enum eItemCategory;
    for (eItemCategory kind : {CURRENCY, XP, VIP_POINTS, TOKEN, ALLIANCE_LOYALTY_POINTS}) {
        std::vector<ItemInfo> items{ItemInfo(kind, 1, -1, 100, 0)};
        ItemInfo(kind, 1, -1, 50, 0).AddTo(items);
        ASSERT_EQ(items.size(), 1u);
        EXPECT_EQ(items[0].Value * items[0].Quantity, 150) << items[0].ToString();
    }
}
