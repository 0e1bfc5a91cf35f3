// The download of everything that a key needs, or the question how large it is.
#pragma once

#include "services/assetpacks/AssetOperation.h"

#include <cstdint>

class AssetDownload : public AssetOperation
{
public:
    /// In bytes, once it is done. What ships with the game needs none.
    int64_t DownloadSize() const { return 0; }

protected:
    std::string Run() override { return {}; }
};
