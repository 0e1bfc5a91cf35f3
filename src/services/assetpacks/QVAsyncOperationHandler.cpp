/*
 * Downloads packs one after another, working on the front of m_packs: Start requests it, Unpack
 * has a worker thread unpack the file, and End removes the pack and calls Start again until the
 * list is empty. A pack that fails is logged and skipped, so the others still get their turn. The
 * callbacks hold shared_from_this, so a shared_ptr must own the handler before Start, and the
 * download goes on even if the caller drops it.
 */
#include "services/assetpacks/QVAsyncOperationHandler.h"

#include "engine/base/program/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Storage.h"
#include "engine/net/ThreadPool.h"
#include "engine/net/WebRequest.h"
#include "services/analytics/Reports.h"
#include "services/assetpacks/AssetPackBackupManager.h"
#include "services/utilities/ServiceSettings.h"

/// Returns the path of the file into which a pack is downloaded. If the game ends during the download, the next start
/// deletes it.
static const std::string& LoadedFile()
{
    static const std::string& file = *new std::string(Files::TemporaryFor(Storage::PathOf("AssetPack.tar.gz")));
    return file;
}

QVAsyncOperationHandler::QVAsyncOperationHandler(std::vector<QVAssetPack> packs) : m_packs(std::move(packs))
{
    for (const QVAssetPack& pack : m_packs) m_total += pack.size;
}

float QVAsyncOperationHandler::Progress() const
{
    if (m_isDone || m_total == 0) return 1.0f;
    const float current = m_transfer ? m_transfer->Progress() * static_cast<float>(m_packs.front().size) : 0.0f;
    // With packs of 30 and 70 bytes, the first finished and the second half transferred, this is
    // (30 + 35) / 100 = 0.65.
    return (static_cast<float>(m_loaded) + current) / static_cast<float>(m_total);
}

void QVAsyncOperationHandler::Start()
{
    m_isDone = m_packs.empty();
    if (m_isDone) return;
    const std::string url =
        ServiceSettings::Get().contentNetworkUrl + "/packs/" + m_packs.front().name + "/" + m_packs.front().digest;
    WebRequest request = WebRequest::Download(url, LoadedFile());
    request.timeoutSeconds = 0.0f;
    request.mostBytes = m_packs.front().size;
    request.canWait = true;
    m_transfer = request.Send({}, [self = shared_from_this()](const WebResponse& response) {
        response.IsSuccess() ? self->Unpack() : self->End(Failure{response.message});
    });
}

void QVAsyncOperationHandler::Unpack()
{
    const QVAssetPack& pack = m_packs.front();
    // The captures are evaluated here and not on the worker thread, since AssetPackBackupManager
    // may only be used from the main thread.
    const auto work = [pack, folder = AssetPackBackupManager::FolderForNew(pack),
                       room = AssetPackBackupManager::RoomForNew()] {
        return AssetPackArchive::Unpack(pack, LoadedFile(), folder, room);
    };
    ThreadPool::Run({}, work, [self = shared_from_this()](const Result<void>& outcome) {
        const QVAssetPack& unpacked = self->m_packs.front();
        const bool isKept = outcome && AssetPackBackupManager::AddPack(unpacked);
        // if the pack can't be used, deletes what was unpacked so far: FolderForNew always empties the folder
        if (!isKept) AssetPackBackupManager::FolderForNew(unpacked);
        self->End(isKept || !outcome ? outcome : Failure{"it can't be put in place"});
    });
}

void QVAsyncOperationHandler::End(const Result<void>& outcome)
{
    if (!outcome) Log::Warning("The pack " + m_packs.front().name + " isn't there: " + outcome.Error());
    Files::Delete(LoadedFile());
    m_hasFailed |= !outcome;
    // Counts a failed pack too, so that Progress moves on past it.
    m_loaded += m_packs.front().size;
    m_packs.erase(m_packs.begin());
    m_transfer = nullptr;
    if (m_packs.empty()) Reports::Record("SendDownloadFinishQVAEvent", {{"hasFailed", m_hasFailed}});
    Start();
}
