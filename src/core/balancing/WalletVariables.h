// The wallet's first contents and its limits, and how much one gold is worth in each currency.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

class Fields;

struct WALLET_DATA
{
    int64_t CashInitial = 100;
    int64_t GoldInitial = 10;
    int64_t CashMax = 999999999;
    int64_t GoldMax = 999999;
    int64_t GoldToCash = 100;
    int64_t LoyaltyMax = 999999;
    int64_t RespectMax = 999999;
    int64_t SpecialMax = 999999;
    int64_t Special2Max = 999999;
    int64_t Special3Max = 999999;
    int64_t Special4Max = 999999;
    int64_t Special5Max = 999999;
    int64_t Special6Max = 999999;
    int64_t Currency1Max = 999999;
    int64_t HustleInitial = 0;
    int64_t MatchChipsInitial = 0;
    int64_t HustleMax = 9999999999;
    int64_t MatchChipsMax = 9999999999;
    int64_t GoldToHustle = 100;
    int64_t GoldToMatchChips = 100;
    int64_t GoldToRespect = 100;
    int64_t GoldToSpecial = 100;
    int64_t GoldToSpecial2 = 100;
    int64_t GoldToSpecial3 = 100;
    int64_t GoldToSpecial4 = 100;
    int64_t GoldToSpecial5 = 100;
    int64_t GoldToSpecial6 = 100;
    int64_t GoldToCurrency1 = 100;
    float CashRewardVariancePercentMin = -5.0f;
    float CashRewardVariancePercentMax = 5.0f;

    void Describe(Fields& f);
};

/// A currency that exists for a limited time, and the currency into which the player's remaining amount is then
/// converted.
struct SPECIAL_CURRENCY
{
    int currencyId = 0;
    int64_t startTime = 0;
    int64_t endTime = 0;
    float conversionRate = 0.0f;
    int convetCurrency = 0; // currency into which the remaining amount is converted, as a number of eCurrency
    std::string iconName;
    std::string currencyName;

    void Describe(Fields& f);
};

/// What members may give to their alliance.
struct TREASURY
{
    int OneTimeDonationLimit = 10000;
    int DonationStepLimit = 1;
    int64_t AllianceDonationStartTime = 1538388043;
    int64_t AllianceDonationEndDurationInSecs = 592200;

    void Describe(Fields& f);
};
