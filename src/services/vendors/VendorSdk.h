// An external library that a build may contain: one that measures where players come from, or one for experiments. This
// device has none. Crash reports and remote variables need no such library, since the game's own servers have both.
//
//     VendorSdk::Of(eVendor::ATTRIBUTION).Call(eVendorCall::EVENT, "af_login", {{"af_level", "7"}});
//
// It only receives calls after the player has agreed, and is stopped if the player refuses.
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
    /// Returns the library; an object without effect if the build contains none, or the player hasn't agreed.
    static VendorSdk& Of(eVendor vendor);
    /// Adds a library to the game; null removes it. Called while the game starts.
    static void SetSdk(eVendor vendor, std::unique_ptr<VendorSdk> sdk);

    virtual ~VendorSdk() = default;
    virtual bool IsAvailable() const { return false; }
    virtual void Call(eVendorCall call, const std::string& name, const Json::Members& values) {}
    /// Returns a value that the library has for the game, such as the player's group in an experiment; empty if there
    /// is none.
    virtual std::string Value(std::string_view key) const { return {}; }

    /// Raised when some of the library's values have changed.
    [[clang::no_destroy]] static inline constinit Event<> OnValuesChanged;
};
