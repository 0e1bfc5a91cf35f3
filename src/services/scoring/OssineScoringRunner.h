// Requests the score of a new player once: half an hour after the installation, or when the player returns after that.
// Only after the player has agreed.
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

    /// Whether this player hasn't been scored yet.
    static bool IsPending();
    void Begin(OssineScoringConfig config);
    /// Absent once the player's actions needn't be recorded any more.
    std::optional<OssineActivityTracker> ActivityTracker;

    void Describe(Fields& f) override;
    void OnPause(bool isPaused) override;
    void OnQuit() override;

private:
    Routine Score(OssineScoringConfig config);
};
