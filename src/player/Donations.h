// What members of an alliance may send each other, and the prices for that.
#pragma once

#include "items/RewardItem.h"

#include <cstdint>
#include <vector>

class Fields;

/// At rest: what a member of an alliance gets for giving an item to another one.
struct DonorReward
{
    int64_t XPEarned = 0;
    int64_t LoyaltyEarned = 0;

    void Describe(Fields& f);
};

struct ItemRequest
{
    RewardItem Item;
    DonorReward DonorReward_;

    void Describe(Fields& f);
};

/// Items for which players may ask if their experience, level or loyalty lies between two values.
struct ItemRequestData
{
    // which number of the player must lie between MinValue and MaxValue: 0: the experience, 1: the level, 2: the
    // loyalty, which are points that members earn in their alliance
    int DonationFilter = 1;
    int64_t MinValue = 0;
    int64_t MaxValue = 0;
    std::vector<ItemRequest> ItemRequests;

    void Describe(Fields& f);
};

/// At rest: further limits for members who give items to each other. There is no screen for that yet.
struct DonorConfig
{
    int MaxGifts = -1; // number of gifts that a member may give each day

    void Describe(Fields& f);
};

class Donations
{
public:
    /// Reads the data file; without one, nothing can be donated.
    static Donations Load();

    DonorConfig DonorConfig_;
    std::vector<ItemRequestData> ItemRequestData_;

    /// Returns everything that members may ask each other for, with its name at the servers.
    std::vector<std::pair<std::string, std::string>> KnownToServers() const;
    /// Returns the items that members may ask for, with their prices, if they have any.
    std::vector<ItemRequestData> GetDonationRequestItems() const;
    /// Returns the item together with its price. A RewardItem has no fields for a price, so XpLevelRequired becomes its
    /// currency, and m_quantity its amount. Items with an m_Weight above 0 have no price, and stay unchanged.
    static RewardItem SetPricing(RewardItem item);
    bool CanShowGifting() const;

    void Describe(Fields& f);
};
