/*
 * Turns a JSON file's bytes into an asset: parse, fill the members, OnLoaded, then IsFit, which
 * can therefore judge what OnLoaded has made.
 */
#include "engine/data/DataAsset.h"

#include "engine/base/program/Log.h"
#include "engine/data/JsonRecords.h"

std::shared_ptr<Asset> DataAsset::Loaded(std::shared_ptr<DataAsset> asset, const std::string& path,
                                         const std::string& bytes)
{
    Result<Json> json = Json::Parse(bytes);
    Remarks remarks;
    Result<void> read = json ? FromJson(*json, *asset, &remarks) : json.Why();
    // Remarks alone don't reject the asset; they are logged even if reading failed.
    for (const std::string& remark : remarks) Log::Error(path + ": " + remark);
    if (!read) {
        Log::Error(path + ": " + read.Error());
        return nullptr;
    }
    asset->OnLoaded();
    if (asset->IsFit()) return asset;
    Log::Error(path + " lacks what it is for");
    return nullptr;
}
