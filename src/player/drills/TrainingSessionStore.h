// How the drill goes that he is trying just now. Another drill begins anew; nothing of it is saved.
#pragma once

#include "player/drills/ObjectiveDef.h"

class TrainingSessionStore
{
public:
    static inline int Attempts = 0, Successes = 0, CurrentStreak = 0, BestStreak = 0;
    static inline FailReason LastFailReason = FailReason::MissedInput;

    static void EnsureSessionFor(const std::string& id);
    static void RecordAttempt(bool success, FailReason reason);
    static float SuccessPercentage();

private:
    static inline auto& s_id = *new std::string;
};
