/*
 * Keeps all click counters as one object under a single key of the player's preferences.
 */
#include "ui/framework/HomeClickTracker.h"

#include "engine/base/Fields.h"
#include "services/utilities/PlayerPrefsManager.h"

static constexpr const char* PREFS_KEY = "HCT_Data";

void ClickData::Describe(Fields& f)
{
    // A new counter in ClickData has to be added here too, in order to be stored with the others.
    MEMBERS(f, Home, MyTeam, Story, Versus, Events, Alliance, Championship, Loot, Store, OfferStore, Settings, Inbox,
            Quests, Collection, PlayerProfile, Energy, ResourceSummary, Gold, NewsFeed, VipPass, KravixPass, DailyLoot,
            OfferPopup, AvailableInLootcases, DailyQuest, Achievements, MoreGames, Calendar);
}

ClickData HomeClickTracker::Data() { return PlayerPrefsManager::GetObject<ClickData>(PREFS_KEY); }

void HomeClickTracker::CountClick(int ClickData::* place)
{
    // Reads the whole record, raises one counter and writes everything back, so the other counters
    // keep their values.
    ClickData data = Data();
    ++(data.*place);
    PlayerPrefsManager::SetObject(PREFS_KEY, data);
}

void HomeClickTracker::ResetAll() { PlayerPrefsManager::DeleteKey(PREFS_KEY); }
