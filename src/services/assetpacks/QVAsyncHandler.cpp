/*
 * Stores the missing packs' sizes and marks the answer as arrived before raising the event, so
 * that listeners can already read the sizes and their total.
 */
#include "services/assetpacks/QVAsyncHandler.h"

#include <numeric>

int64_t QVAsyncHandler::TotalDownloadSize() const
{
    return std::accumulate(m_downloadSizes.begin(), m_downloadSizes.end(), int64_t{0},
                           [](int64_t sum, const auto& pack) { return sum + pack.second; });
}

void QVAsyncHandler::OnOperationComplete(Sizes downloadSizes)
{
    m_downloadSizes = std::move(downloadSizes);
    isProcessCompleted = true;
    OnComplete.Raise(m_downloadSizes);
    IsAllAssetDownloaded = m_downloadSizes.empty();
}
