#include "engine/data/DataAsset.h"

#include "engine/base/program/Log.h"
#include "engine/data/JsonRecords.h"

#include <algorithm>

std::shared_ptr<Asset> DataAsset::Loaded(std::shared_ptr<DataAsset> asset, const std::string& path,
                                         const std::string& bytes)
{
    static thread_local std::vector<const std::string*> underWay;
    auto isThis = [&](const std::string* other) { return *other == path; };
    if (std::any_of(underWay.begin(), underWay.end(), isThis)) {
        Log::Error(path + " refers to itself");
        return nullptr;
    }
    underWay.push_back(&path);
    Result<Json> json = Json::Parse(bytes);
    Remarks remarks;
    Result<void> read = json ? FromJson(*json, *asset, &remarks) : json.Why();
    underWay.pop_back();
    for (const std::string& remark : remarks) Log::Error(path + ": " + remark);
    if (read) {
        asset->SetName(path.substr(path.rfind('/') + 1));
        asset->OnLoaded();
        return asset;
    }
    Log::Error(path + ": " + read.Error());
    return nullptr;
}
