// A player with the events of a calendar, which are loaded again at each start of the game.
#pragma once

#include "backend/LeagueSource.h"
#include "modes/events/EventManager.h"
#include "player/OnePlayer.h"

class PlayerOfEvents : public OnePlayer
{
protected:
    virtual void FillCalendar(LeagueSource& source) = 0;

    /// Loads the events as each start of the game does.
    void Begin(const Json& events = {}, const Json& leagues = {}, const Json& expiry = {})
    {
        LeagueSource& source = game.Make<LeagueSource>();
        FillCalendar(source);
        manager = &game.Make<EventManager>(source);
        if (!events.IsObject()) {
            game.Make<RewardLedger>();
        } else {
            EXPECT_TRUE(manager->Load(events));
            EXPECT_TRUE(source.Load(leagues));
            EXPECT_TRUE(manager->LoadExpiry(expiry));
        }
        manager->Update(now);
    }
    void Restart()
    {
        const Json events = *Json::Parse(manager->Pack().Write()), leagues = LeagueSource::Current().Pack();
        Begin(events, leagues, manager->PackExpiry());
    }

    EventManager* manager = nullptr;
};
