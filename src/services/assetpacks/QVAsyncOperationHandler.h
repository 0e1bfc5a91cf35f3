// The download of packs of content. It is shared between the code that requested it and the screen that shows its
// progress.
#pragma once

#include "services/assetpacks/AssetPackArchive.h"

#include <memory>
#include <vector>

class WebTransfer;

class QVAsyncOperationHandler : public std::enable_shared_from_this<QVAsyncOperationHandler>
{
public:
    explicit QVAsyncOperationHandler(std::vector<QVAssetPack> packs);

    /// Downloads the packs one after another, even if no screen shows the progress any more.
    void Start();
    // returns the packs that aren't completely downloaded yet
    const std::vector<QVAssetPack>& Packs() const { return m_packs; }
    bool IsDone() const { return m_isDone; }
    float Progress() const; // Returns how much was downloaded, from 0 to 1.
    int64_t TotalDownloadSize() const { return m_total; }
    /// Whether a download has failed. If so, the missing packs are downloaded at a later start of the game.
    bool IsAnyDownloadRequestFailed() const { return m_hasFailed; } // At rest: nothing calls this yet

private:
    void Unpack();
    void End(const Result<void>& outcome);

    std::vector<QVAssetPack> m_packs; // packs that aren't complete yet; the first one is being downloaded
    std::shared_ptr<WebTransfer> m_transfer;
    int64_t m_total = 0, m_loaded = 0; // size of the whole download in bytes, and how many of them have arrived
    bool m_isDone = false, m_hasFailed = false;
};
