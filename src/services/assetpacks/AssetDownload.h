// The download of everything that a key needs, or the question how large that is.
#pragma once

#include "services/assetpacks/AssetOperation.h"

#include <cstdint>

class AssetDownload : public AssetOperation
{
protected:
    std::string Run() override { return {}; }
};
