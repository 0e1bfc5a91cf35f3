// Whoever has videos for the player, and pages between screens. This device has none; whoever brings one uses it.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/NamedEnum.h"

#include <functional>
#include <memory>
#include <string>

NAMED_ENUM(AdType, NONE, AD_REWARD_VIDEO, AD_INTERSTITIAL, AD_OFFERWALL)

/// An advert that was shown, as its network describes it.
struct AdsImpressionData
{
    std::string AdNetwork, AdUnit, Country, InstanceId, Placement;
    double Revenue = 0.0; // in US dollars
};

class AdVendor
{
public:
    /// Whoever has shown one tells what it has earned.
    [[clang::no_destroy]] static inline constinit Event<const AdsImpressionData&> OnEarned;

    virtual ~AdVendor() = default;
    /// As the configuration knows it: "IRONSOURCE".
    virtual std::string Name() const = 0;
    /// One is loaded and can be shown at once.
    virtual bool IsAvailable(AdType type, const std::string& placement) const = 0;
    virtual void Preload(AdType, const std::string&) {}

    /// Comes once, also where he closes it early. Seen to its end, it has earned him what it's worth.
    using Answer = std::function<void(bool isWhole)>;
    virtual void Show(AdType type, const std::string& placement, Answer answer) = 0;
};
