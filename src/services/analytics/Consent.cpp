/*
 * Keeps the player's answer as a number in the preferences, and stores a new one before raising
 * OnChanged, so that listeners that call Get already read it.
 */
#include "services/analytics/Consent.h"

#include "services/utilities/PlayerPrefsManager.h"

constexpr const char* consentKey = "ReportsConsent";

Consent::Answer Consent::Get()
{
    const int kept = PlayerPrefsManager::GetInt(consentKey);
    // Any number other than 1 or 2, such as 7, counts as not answered.
    return kept == static_cast<int>(Answer::Yes) || kept == static_cast<int>(Answer::No) ? static_cast<Answer>(kept)
                                                                                         : Answer::None;
}

void Consent::Set(Answer answer)
{
    if (answer == Get()) return;
    PlayerPrefsManager::SetInt(consentKey, static_cast<int>(answer));
    OnChanged(answer);
}
