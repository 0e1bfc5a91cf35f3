/*
 * Hands the wallet, special currency and treasury settings to a Fields object, member by member.
 * Fields learns only of the members that are listed here, so a setting added to one of the structs
 * must be added to that struct's list too.
 */
#include "core/balancing/WalletVariables.h"

#include "engine/base/Fields.h"

void WALLET_DATA::Describe(Fields& f)
{
    MEMBERS(f, CashInitial, GoldInitial, CashMax, GoldMax, GoldToCash, LoyaltyMax, RespectMax, SpecialMax, Special2Max,
            Special3Max, Special4Max, Special5Max, Special6Max, Currency1Max, HustleInitial, MatchChipsInitial,
            HustleMax, MatchChipsMax, GoldToHustle, GoldToMatchChips, GoldToRespect, GoldToSpecial, GoldToSpecial2,
            GoldToSpecial3, GoldToSpecial4, GoldToSpecial5, GoldToSpecial6, GoldToCurrency1,
            CashRewardVariancePercentMin, CashRewardVariancePercentMax);
}

void SPECIAL_CURRENCY::Describe(Fields& f)
{
    MEMBERS(f, currencyId, startTime, endTime, conversionRate, convetCurrency, iconName, currencyName);
}

void TREASURY::Describe(Fields& f)
{
    MEMBERS(f, OneTimeDonationLimit, DonationStepLimit, AllianceDonationStartTime, AllianceDonationEndDurationInSecs);
}
