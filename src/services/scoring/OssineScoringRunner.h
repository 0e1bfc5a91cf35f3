// Has a new player scored once: half an hour after the installation, or whenever he comes back after that. Not before
// he has agreed to it.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "services/scoring/OssineActivityTracker.h"
#include "services/scoring/OssineScoringClient.h"

#include <optional>

class OssineScoringRunner : public Component
{
public:
    [[clang::no_destroy]] static inline constinit Event<ScoringWindow, const ScoringResult&> OnScoringFinished;

    /// Whether this player is still to be scored.
    static bool IsPending();
    void Begin(OssineScoringConfig config);
    /// Absent where nobody needs to know any more.
    std::optional<OssineActivityTracker> ActivityTracker;

    void Describe(Fields& f) override;
    void OnPause(bool isPaused) override;
    void OnQuit() override;

private:
    Routine Score(OssineScoringConfig config);
};
