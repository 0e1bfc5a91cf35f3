#include "services/utilities/ServiceSettings.h"

#include "engine/base/Log.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Resources.h"

constexpr const char* file = "services/ServiceSettings.json";

void ServiceSettings::Describe(Fields& f)
{
    MEMBERS(f, supportUrl, faqUrl, helpUrl, followUrl, visitUrl, watchUrl, likeUrl, privacyUrl);
    MEMBERS(f, cipherKey, cipherVector, saveKey, storePageUrl, serverDateUrl, contentNetworkUrl, crashReportUrl);
    MEMBERS(f, remoteLogUrl, remoteLogTenant, remoteLogUser, remoteLogPassword);
    MEMBERS(f, analyticsCollectionUrl, accountDeletionUrl, longestSilenceSeconds);
}

static ServiceSettings Read()
{
    Result<ServiceSettings> settings = ParseRecord<ServiceSettings>(Resources::ReadFile(file).value_or(""));
    if (!settings) Log::Error(std::string(file) + ": " + settings.Error());
    return std::move(settings).ValueOr({});
}

const ServiceSettings& ServiceSettings::Get()
{
    static const ServiceSettings settings = Read();
    return settings;
}
