// Either the download of everything that an asset's key needs, or the question how large that download is.
#pragma once

#include "services/assetpacks/AssetOperation.h"

#include <cstdint>

class AssetDownload : public AssetOperation
{
protected:
    std::string Run() override { return {}; }
};
