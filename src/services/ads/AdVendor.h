// A source of video adverts, and of full-page adverts between screens. This device has none; a platform with one
// registers it.
// At rest: banners, for which no screen has room.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/NamedEnum.h"

#include <functional>
#include <memory>
#include <string>

NAMED_ENUM(AdType, NONE, AD_REWARD_VIDEO, AD_INTERSTITIAL, AD_OFFERWALL)

/// An advert that was shown, as the advertising network describes it.
struct AdsImpressionData
{
    std::string AdNetwork, AdUnit, Country, InstanceId, Placement;
    double Revenue = 0.0; // what the advert has earned, in US dollars
};

class AdVendor
{
public:
    /// Raised by a vendor after it has shown an advert; passes what the advert has earned.
    [[clang::no_destroy]] static inline constinit Event<const AdsImpressionData&> OnEarned;

    virtual ~AdVendor() = default;
    /// Returns the vendor's name in the configuration, such as "IRONSOURCE".
    virtual std::string Name() const = 0;
    /// Whether an advert is loaded and can be shown at once.
    virtual bool IsAvailable(AdType type, const std::string& placement) const = 0;
    virtual void Preload(AdType, const std::string&) {}

    /// Called once after the advert: true if the player has seen it to its end, and so earns the reward.
    using Answer = std::function<void(bool isWhole)>;
    virtual void Show(AdType type, const std::string& placement, Answer answer) = 0;
};
