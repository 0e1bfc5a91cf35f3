/*
 * Returns an address unchanged if it uses https or names this machine, otherwise an empty one.
 */
#include "services/analytics/pipeline/QVAnalyticsConfig.h"

#include "engine/net/WebAddress.h"

std::string QVAnalyticsConfig::OnlySafe(const std::string& url)
{
    const std::optional<WebAddress> address = WebAddress::Parse(url);
    return address && (address->scheme == "https" || address->IsThisMachine()) ? url : "";
}
