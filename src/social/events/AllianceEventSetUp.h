// Prepares events for a player who is in an alliance: adds the player to its leaderboard of members, and restarts
// events when the player changes to another alliance. In all menus, it also updates the events that members play
// together, so that their sets end in time and results are sent.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/Component.h"
#include "social/events/CoopClans.h"

class EventData;

class AllianceEventSetUp : public Component
{
public:
    /// In a running war or season of the alliance, adds the player to the leaderboard of its members, without changing
    /// points that the player has there.
    static void SubmitZeroScore(const EventData& event);

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnFrame() override;

private:
    /// Called when the player may have joined or left an alliance. `hasLeft`: the player certainly is in none now.
    static void OnAllianceChanged(bool hasLeft);
    /// When the player first begins an alliance's event that each member crosses alone, resets how often the player has
    /// finished each difficulty in earlier events.
    static void BeginEvent(const std::shared_ptr<EventData>& event);

    CoopClans m_coopClans;
    double m_updatedAt = 0.0; // when the sets were last updated, in seconds since the start
    Connections m_listening;
};
