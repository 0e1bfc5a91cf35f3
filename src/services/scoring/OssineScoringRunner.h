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

    /// Returns whether this player still has to be scored.
    static bool IsPending();
    void Begin(OssineScoringConfig config);
    /// Records what the player does, for the score; absent once the score was requested.
    std::optional<OssineActivityTracker> ActivityTracker;

    void Describe(Fields& f) override;
    void OnPause(bool isPaused) override;
    void OnQuit() override;

private:
    Routine Score(OssineScoringConfig config);
};
