/*
 * Loads the packaged settings on the first call of Get and keeps them unchanged until the program
 * ends. If backendInstead is set by then, Read points the backend and the services that it can
 * stand in for to that one server. PictureUrl builds on the resulting backend address.
 */
#include "services/utilities/ServiceSettings.h"

#include "engine/base/program/Log.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Resources.h"
#include "engine/net/WebAddress.h"

constexpr const char* file = "services/ServiceSettings.json";

// Names the fields for the JSON reader; a new setting has to be added here too.
void ServiceSettings::Describe(Fields& f)
{
    MEMBERS(f, supportUrl, faqUrl, helpUrl, followUrl, visitUrl, watchUrl, likeUrl, privacyUrl);
    MEMBERS(f, cipherKey, cipherVector, saveKey, storePageUrl, contentNetworkUrl, crashReportUrl);
    MEMBERS(f, remoteLogUrl, remoteLogTenant, remoteLogUser, remoteLogPassword);
    MEMBERS(f, attributionKey, secondAttributionKey, secondAttributionSecret, analyticsVendorKey);
    MEMBERS(f, offerScoringUrl, offerScoringKey);
    MEMBERS(f, analyticsCollectionUrl, accountDeletionUrl, longestSilenceSeconds);
    MEMBERS(f, backendUrl, backendAppId, backendSecretKey, gamesApiUrl);
    MEMBERS(f, socialSignInUrl, socialTokenUrl, socialProfileUrl, socialClientId);
}

static ServiceSettings Read()
{
    Result<ServiceSettings> settings = ParseRecord<ServiceSettings>(Resources::ReadFile(file).value_or(""));
    if (!settings) Log::Error(std::string(file) + ": " + settings.Error());
    // If parsing fails, all fields keep their defaults, so the services count as not configured.
    ServiceSettings read = std::move(settings).ValueOr({});
    if (std::string server = ServiceSettings::backendInstead; !server.empty()) {
        // The paths below bring their own slash: "host/" becomes "host", then "host/social/token".
        if (server.ends_with("/")) server.pop_back();
        read.backendUrl = server;
        // the backend's own page for signing in, since the backend can also play the social network
        read.socialSignInUrl = server + "/social/authorize";
        read.socialTokenUrl = server + "/social/token";
        read.socialProfileUrl = server + "/social/me";
        read.contentNetworkUrl = server + "/content";
        read.gamesApiUrl = server + "/qvgamesapi/";
        read.offerScoringUrl = server;
        // The scoring requests now go to the backend, so they carry its key, which still comes
        // from the file.
        read.offerScoringKey = read.backendSecretKey;
    }
    return read;
}

std::string ServiceSettings::PictureUrl(const std::string& named)
{
    const std::string& backend = Get().backendUrl;
    // Must come first: with an empty backend, the tests below would let any path that starts with
    // a slash through unchecked.
    if (backend.empty()) return WebAddress::OnlySafe(named);
    if (named.starts_with("/")) return backend + named;
    // The backend's own addresses skip the check, since it may use http on this machine. The added
    // slash keeps "host2/a.png" from matching the backend "host".
    return named.starts_with(backend + "/") ? named : WebAddress::OnlySafe(named);
}

const ServiceSettings& ServiceSettings::Get()
{
    static const ServiceSettings settings = Read();
    return settings;
}
