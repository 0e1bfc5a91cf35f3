// Counts how often the player uses each button around the menu's screens. A server may ask for the numbers.
//
//     HomeClickTracker::CountClick(&ClickData::Settings);
#pragma once

class Fields;

struct ClickData
{
    // clicks on the buttons of the bar at the menu's lower edge
    int Home = 0, MyTeam = 0, Story = 0, Versus = 0, Events = 0, Alliance = 0, Championship = 0;
    int Loot = 0, Store = 0, OfferStore = 0, Settings = 0, Inbox = 0, Quests = 0, Collection = 0;
    int PlayerProfile = 0, Energy = 0, ResourceSummary = 0, Gold = 0, NewsFeed = 0, VipPass = 0, KravixPass = 0;
    int DailyLoot = 0, OfferPopup = 0, AvailableInLootcases = 0, DailyQuest = 0, Achievements = 0, MoreGames = 0;
    int Calendar = 0;

    void Describe(Fields& f);
};

namespace HomeClickTracker {

/// Returns the numbers, which are kept when the game ends.
ClickData Data();
void CountClick(int ClickData::* place);
void ResetAll();

}
