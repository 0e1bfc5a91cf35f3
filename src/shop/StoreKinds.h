// The ways in which products differ: how they are paid, to whom they are offered, and what their time limit means.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(QVPurchaseType,
           NONE, // the player pays with a currency of the game
           CONSUMABLE, NON_CONSUMABLE, SUBSCRIPTION)

/// What the start and end time of a product apply to: the product itself, a bonus, or a discount.
NAMED_ENUM(eItemTimerType, NONE, VISIBILITY, QUANTITY_BONUS, PRICE_DISCOUNT)

NAMED_ENUM(ePlayerSpendingType, ALL,
           NPU, // players who have never paid
           PU)

NAMED_ENUM(WeekDays, None = -1, Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday)

enum class eTierOfCountry : int
{
    NONE,
    TIER1,
    TIER2,
    TIER3,
    TIER4,
    TIER5,
    DEFAULT
};

/// What prevents a player from buying a visible product: a missing pass, stage, level or wrestler.
enum class eStoreLock : int
{
    VIP_PASS,
    VIP_STAGE,
    LEVEL,
    CHARACTER
};
struct StoreLock
{
    eStoreLock kind{};
    int needed = 0;
};

/// The two views of the store in which a section can appear. At rest: IAP, a view for what costs real money. The store
/// always shows the view ITEMS, so that no tab leads to sections that are for IAP alone.
NAMED_ENUM(eStoreDisplay, NONE = -1, ITEMS, IAP, ALL)

const EnumTable& NamesOf(eTierOfCountry);
