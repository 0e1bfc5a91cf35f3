// By what products differ: how they are paid, to whom they are offered, what their time means.
#pragma once

#include "engine/base/Enum.h"

enum class QVPurchaseType : int
{
    NONE, // for what the player earns in the game
    CONSUMABLE,
    NON_CONSUMABLE,
    SUBSCRIPTION
};

/// What the time between a product's start and its end is for.
enum class eItemTimerType : int
{
    NONE,
    VISIBILITY,
    QUANTITY_BONUS,
    PRICE_DISCOUNT
};

enum class ePlayerSpendingType : int
{
    ALL,
    NPU, // he never paid
    PU
};

enum class WeekDays : int
{
    None = -1,
    Sunday,
    Monday,
    Tuesday,
    Wednesday,
    Thursday,
    Friday,
    Saturday
};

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

/// Which of the store's two views shows a section.
enum class eStoreDisplay : int
{
    NONE = -1,
    ITEMS,
    IAP,
    ALL
};

const EnumTable& NamesOf(QVPurchaseType);
const EnumTable& NamesOf(eItemTimerType);
const EnumTable& NamesOf(ePlayerSpendingType);
const EnumTable& NamesOf(WeekDays);
const EnumTable& NamesOf(eTierOfCountry);
const EnumTable& NamesOf(eStoreDisplay);
