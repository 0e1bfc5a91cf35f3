// Prepares events for a player who is in an alliance: adds the player to its leaderboard of members, restarts events
// when the player changes to another alliance, and updates sets that members play together.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/Component.h"
#include "social/events/CoopClans.h"

class EventData;

class AllianceEventSetUp : public Component
{
public:
    /// Adds the player to the leaderboards of members, without changing points that they have there.
    static void SubmitZeroScore(const EventData& event);

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnFrame() override;

private:
    /// Called when the player may have joined or left an alliance. `hasLeft`: the player certainly is in none now.
    static void Follow(bool hasLeft);
    /// When the player begins an event, resets how often they have finished each difficulty in earlier events.
    static void BeginEvent(const std::shared_ptr<EventData>& event);

    CoopClans m_coopClans;
    double m_updatedAt = 0.0; // when the sets were last updated, in seconds since the start
    Connections m_listening;
};
