/*
 * Counts the tries at one drill in static fields. EnsureSessionFor must come before RecordAttempt
 * when the drill changes, or the tries are added to those of the previous drill.
 */
#include "player/drills/TrainingSessionStore.h"

#include <algorithm>
#include <utility>

void TrainingSessionStore::EnsureSessionFor(const std::string& id)
{
    // Stores the new id and compares the old one, so the same drill again keeps its counts.
    if (std::exchange(s_id, id) == id) return;
    Attempts = Successes = CurrentStreak = BestStreak = 0;
    LastFailReason = FailReason::MissedInput;
}

void TrainingSessionStore::RecordAttempt(bool success, FailReason reason)
{
    ++Attempts;
    Successes += success;
    // Two successes and then a failure leave a current streak of 0 and a best streak of 2.
    CurrentStreak = success ? CurrentStreak + 1 : 0;
    BestStreak = std::max(BestStreak, CurrentStreak);
    if (!success) LastFailReason = reason;
}

float TrainingSessionStore::SuccessPercentage()
{
    return Attempts == 0 ? 0.0f : static_cast<float>(Successes) / static_cast<float>(Attempts) * 100.0f;
}
