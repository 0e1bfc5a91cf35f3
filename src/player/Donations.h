// What members of an alliance may send each other, and what it costs them.
#pragma once

#include "items/RewardItem.h"

#include <cstdint>
#include <vector>

class Fields;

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

/// For players between two values of something.
struct ItemRequestData
{
    int DonationFilter = 1; // 0: experience, 1: level, 2: loyalty
    int64_t MinValue = 0;
    int64_t MaxValue = 0;
    std::vector<ItemRequest> ItemRequests;

    void Describe(Fields& f);
};

struct DonorConfig
{
    int MaxGifts = -1; // a day

    void Describe(Fields& f);
};

class Donations
{
public:
    /// Reads the data file; without one, nobody can give anything.
    static Donations Load();

    DonorConfig DonorConfig_;
    std::vector<ItemRequestData> ItemRequestData_;

    /// Of whatever members may ask each other for: its name at the servers, and what it is.
    std::vector<std::pair<std::string, std::string>> KnownToServers() const;
    /// With their prices, where they have one.
    std::vector<ItemRequestData> GetDonationRequestItems() const;
    /// An item without a weight says what it costs: the currency in its level, the amount in its quantity.
    static RewardItem SetPricing(RewardItem item);
    bool CanShowGifting() const;

    void Describe(Fields& f);
};
