// Opens loot cases batch after batch, until the player stops it.
#pragma once

#include "core/helpers/OfPlayer.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "items/kinds/GachaType.h"

#include <optional>
#include <vector>

class AutoOpenGachaController : public Component
{
public:
    /// How many loot cases have been opened so far, which is shown with each batch.
    struct AutoOpenContext
    {
        int OpenedSoFar = 0; // cases opened before this batch
        int TotalCount = 0;
        int BatchSize = 0;
    };

    void StartAutoOpen(std::vector<GachaType> allIds);
    /// Stops after the batch that is being opened.
    void RequestCancel() { _cancelRequested = true; }
    bool IsRunning() const { return _isRunning; }

    /// Returns the progress of the batch that is being opened, and forgets it.
    static std::optional<AutoOpenContext> ConsumePendingContext();

    void Describe(Fields& f) override;
    void OnDeactivated() override { _isRunning = _cancelRequested = false; }

private:
    Routine OpenAll(std::vector<GachaType> allIds);

    static inline const OfPlayer<std::optional<AutoOpenContext>> PendingContext;
    bool _isRunning = false;
    bool _cancelRequested = false;
};
