// What belongs to events because the player is in an alliance: his row among its members, that he begins anew when he
// plays for another one, and that sets which its members play together go on.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/Component.h"
#include "social/events/CoopClans.h"

class EventData;

class AllianceEventSetUp : public Component
{
public:
    /// Opens his row on the boards of members. It adds nothing to what he has there.
    static void SubmitZeroScore(const EventData& event);

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnFrame() override;

private:
    /// The player may have joined or left an alliance.
    static void Follow(bool hasLeft);
    /// What he has got through in another event counts no more in a new one.
    static void BeginEvent(const std::shared_ptr<EventData>& event);

    CoopClans m_coopClans;
    double m_updatedAt = 0.0; // in seconds since the start
    Connections m_listening;
};
