// Asks a service once how likely a new player is to buy something (the player's score): half an hour after the
// installation, or when the player returns after that. Only after the player has agreed.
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

    /// Returns whether the service must still be asked about this player.
    static bool IsPending();
    void Begin(OssineScoringConfig config);
    /// Records what the player does until the service is asked about the player, since the question contains it. Absent
    /// before and afterwards.
    std::optional<OssineActivityTracker> ActivityTracker;

    void Describe(Fields& f) override;
    void OnPause(bool isPaused) override;
    void OnQuit() override;

private:
    Routine Score(OssineScoringConfig config);
};
