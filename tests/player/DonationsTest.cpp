/*
 * Checks that donations come from the delivered table, and that gifting is off without one.
 */
#include "player/Donations.h"

#include "support/DataFiles.h"

#include <gtest/gtest.h>

TEST(Donations, AreWhatTheTableLists)
{
    EXPECT_FALSE(Donations().CanShowGifting());
    DataFiles files;
    // The file must be in place before Load reads it.
    files.Deliver("Alliance/DonationData.txt", R"({
        "ItemRequestData": [{"ItemRequests": [{"Item": {"m_ItemCategory": 1}, "DonorReward": {"XPEarned": 5}}]}]})");
    const Donations donations = Donations::Load();
    EXPECT_TRUE(donations.CanShowGifting());
    EXPECT_EQ(donations.GetDonationRequestItems().front().ItemRequests.front().DonorReward_.XPEarned, 5);
}
