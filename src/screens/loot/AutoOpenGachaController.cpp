/*
 * Opens a list of loot cases in batches, as a routine that raises OnLootOpenEvent for one batch
 * and waits until PanelMenuLoot reports that nothing is opening. A cancel request is checked
 * between batches, so a batch that has begun is finished.
 */
#include "screens/loot/AutoOpenGachaController.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "game/RemoteSwitches.h"
#include "screens/loot/PanelMenuLoot.h"
#include "ui/shared/MenuManager.h"

#include <algorithm>

LISTED_COMPONENT(AutoOpenGachaController);

void AutoOpenGachaController::Describe(Fields& f) { SKIPPED(f, _isRunning, _cancelRequested); }

// A second call for the same batch returns nullopt.
std::optional<AutoOpenGachaController::AutoOpenContext> AutoOpenGachaController::ConsumePendingContext()
{
    return std::exchange(*PendingContext, std::nullopt);
}

void AutoOpenGachaController::StartAutoOpen(std::vector<GachaType> allIds)
{
    if (allIds.empty() || _isRunning || !MenuManager::OnLootOpenEvent.Any()) return;
    _cancelRequested = false;
    StartRoutine(OpenAll(std::move(allIds)));
}

Routine AutoOpenGachaController::OpenAll(std::vector<GachaType> allIds)
{
    // Read once, so the size stays the same for the whole run. With 25 cases and a size of 10, the
    // batches are 10, 10 and 5.
    const auto batchSize = static_cast<size_t>(RemoteSwitches::Get().LootOpenAllCount);
    _isRunning = true;
    for (size_t opened = 0; opened < allIds.size() && !_cancelRequested;) {
        const size_t end = std::min(opened + batchSize, allIds.size());
        const std::vector<GachaType> batch(allIds.begin() + static_cast<ptrdiff_t>(opened),
                                           allIds.begin() + static_cast<ptrdiff_t>(end));
        *PendingContext =
            AutoOpenContext{static_cast<int>(opened), static_cast<int>(allIds.size()), static_cast<int>(batch.size())};
        // The context is set before this event, so that whoever handles it can already consume the
        // progress.
        MenuManager::OnLootOpenEvent(batch, true);
        co_await Until([] { return !PanelMenuLoot::IsOpening(); });
        // Drops progress that nobody consumed.
        PendingContext->reset();
        opened = end;
    }
    // Cleared before the event, so that listeners who ask IsRunning learn that the run is over.
    _isRunning = false;
    PanelMenuLoot::OnLootOpenedToggleEvent(false); // shows the remaining cases again
}
