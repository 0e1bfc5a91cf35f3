// The answer to the question whether all asset packs are on the device. It arrives in the next frame at the earliest.
#pragma once

#include "engine/base/Event.h"

#include <cstdint>
#include <map>
#include <string>

class QVAsyncHandler
{
public:
    /// The missing packs, with their sizes in bytes.
    using Sizes = std::map<std::string, int64_t>;

    bool isProcessCompleted = false;
    bool IsAllAssetDownloaded = false;
    Event<const Sizes&> OnComplete;

    bool IsDone() const { return isProcessCompleted; }
    // At rest: a list of the packages with their sizes
    const Sizes& AssetPacksWithSize() const { return m_downloadSizes; }
    int64_t TotalDownloadSize() const;
    void OnOperationComplete(Sizes downloadSizes);

private:
    Sizes m_downloadSizes;
};
