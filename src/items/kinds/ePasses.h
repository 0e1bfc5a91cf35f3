// The kinds of passes: of a season, and of subscriptions.
#pragma once

#include "engine/base/NamedEnum.h"

enum class eSeasonPassType : int
{
    NONE = -1,
    PASS_1,
    PASS_8 = 7,
    MAX
};
const EnumTable& NamesOf(eSeasonPassType);

enum class eSubscriptionKravixPassType : int
{
    NONE = -1,
    SUBSCRIPTION_PASS_1,
    SUBSCRIPTION_PASS_2,
    MAX
};
const EnumTable& NamesOf(eSubscriptionKravixPassType);

NAMED_ENUM(eSubscriptionVipPassType, NONE, VIP_PASS_BASIC, VIP_PASS_PLUS, VIP_PASS_PREMIUM,
           VIP_PASS_BASIC_EXT, // like VIP_PASS_BASIC, but for a longer time
           VIP_PASS_PLUS_EXT, VIP_PASS_PREMIUM_EXT, MAX)

/// Returns the normal pass that has the same advantages as the extended one. A normal pass is returned unchanged.
constexpr eSubscriptionVipPassType ExtendedToNormal(eSubscriptionVipPassType pass)
{
    using enum eSubscriptionVipPassType;
    constexpr int kinds = 3;
    const bool isExtended = pass >= VIP_PASS_BASIC_EXT && pass <= VIP_PASS_PREMIUM_EXT;
    return isExtended ? static_cast<eSubscriptionVipPassType>(static_cast<int>(pass) - kinds) : pass;
}
