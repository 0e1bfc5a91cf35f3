/*
 * Keeps at most one library per vendor and hands it out only while the player's consent stands;
 * otherwise callers share one object that does nothing.
 */
#include "services/vendors/VendorSdk.h"

#include "services/analytics/Consent.h"

#include <map>

static std::map<eVendor, std::unique_ptr<VendorSdk>>& Installed()
{
    static auto& installed = *new std::map<eVendor, std::unique_ptr<VendorSdk>>;
    return installed;
}

VendorSdk& VendorSdk::Of(eVendor vendor)
{
    static auto& nobody = *new VendorSdk;
    const auto found = Installed().find(vendor);
    return found != Installed().end() && Consent::IsGiven() ? *found->second : nobody;
}

void VendorSdk::SetSdk(eVendor vendor, std::unique_ptr<VendorSdk> sdk)
{
    static Connection& consent = *new Connection(Consent::OnChanged.Connect([](Consent::Answer answer) {
        if (answer == Consent::Answer::Yes) return;
        // Calls the libraries directly, since Of() hands out the object without effect when
        // consent is missing, so STOP wouldn't reach them that way.
        for (const auto& [kind, each] : Installed()) each->Call(eVendorCall::STOP, {}, {});
    }));
    (void)consent;
    Installed().erase(vendor);
    if (!sdk) return;
    Installed().emplace(vendor, std::move(sdk));
    Consent::isNeeded = true;
}
