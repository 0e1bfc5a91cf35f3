/*
 * Keeps the number 1 in the preferences for a finished drill, under a fixed prefix and the drill's
 * id.
 */
#include "player/drills/TrainingProgressStore.h"

#include "services/utilities/PlayerPrefsManager.h"

// Changing this prefix would make finished drills look unfinished.
static constexpr const char* KeyPrefix = "TRAINING_COMPLETED_";

bool TrainingProgressStore::IsCompleted(const std::string& id)
{
    return !id.empty() && PlayerPrefsManager::GetInt(KeyPrefix + id) == 1;
}

void TrainingProgressStore::MarkCompleted(const std::string& id)
{
    // Without this check, an empty id would write to the bare prefix.
    if (id.empty() || IsCompleted(id)) return;
    PlayerPrefsManager::SetInt(KeyPrefix + id, 1);
    PlayerPrefsManager::Save();
}
