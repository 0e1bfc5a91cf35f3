// A library that somebody else makes for games, and that a build may bring along: one that measures where players come
// from, or one that tries things out with them. This device has none.
//
//     VendorSdk::Of(eVendor::ATTRIBUTION).Call(eVendorCall::EVENT, "af_login", {{"af_level", "7"}});
//
// It hears nothing before the player's yes, and is stopped by his no.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/NamedEnum.h"
#include "engine/data/Json.h"

#include <memory>

NAMED_ENUM(eVendor, ATTRIBUTION, SECOND_ATTRIBUTION, ANALYTICS)

NAMED_ENUM(eVendorCall, START, STOP, EVENT, PROPERTY, REVENUE, AD_REVENUE, LEVEL, TUTORIAL, BALANCE, ACCRUAL, PAYMENT)

class VendorSdk
{
public:
    /// Nobody where the build brings none, or the player hasn't agreed.
    static VendorSdk& Of(eVendor vendor);
    /// While the game starts. Null: none again.
    static void Use(eVendor vendor, std::unique_ptr<VendorSdk> sdk);

    virtual ~VendorSdk() = default;
    virtual bool IsThere() const { return false; }
    virtual void Call(eVendorCall call, const std::string& name, const Json::Members& values) {}
    /// What it has for the game, such as a part of an experiment. Empty for what it doesn't have.
    virtual std::string Value(std::string_view key) const { return {}; }

    /// Some of these values are others now.
    [[clang::no_destroy]] static inline constinit Event<> OnValuesChanged;
};
