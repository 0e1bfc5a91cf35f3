/*
 * Goes through a fixed list of asset groups and waits for each download before it starts the next,
 * with a report before the first and after the last.
 */
#include "game/assets/OnDemandAssets.h"

#include "core/helpers/BootTimeline.h"
#include "game/assets/AssetBundleHandler.h"
#include "services/analytics/Reports.h"
#include "services/logging/GameLog.h"

Routine OnDemandAssets::Download()
{
    static const std::string labels[] = {"Female",        "Modifier", "Arena", "Texture2D", "MoveInfo",
                                         "RopeAnimation", "Lootcase", "Audio", "Male"};
    Reports::Record("SendQVAEventForDownloadDependenciesAsync", {{"isStart", true}});
    for (const std::string& label : labels) {
        std::shared_ptr<AssetDownload> download = AssetBundleHandler::DownloadDependenciesAsync(label);
        co_await download->WaitUntilDone();
        // A failed group doesn't end the loop, so the closing report is sent and the group's mark
        // is set in that case too.
        if (!download->Error().empty()) GameLog::Error("Not all is there of " + label + ": " + download->Error());
        BootTimeline::Mark("assetpack:label_done:" + label);
    }
    Reports::Record("SendQVAEventForDownloadDependenciesAsync", {{"isStart", false}});
}
