// The screen of the roads to glory. Each is an event in which only one wrestler may fight, who has seven stars and
// already belongs to the player.
#pragma once

#include "screens/events/PanelMenuEvents.h"

class PanelMenuRTGEvents : public PanelMenuEvents
{
protected:
    eGameMode Mode() const override;
    bool HasCategories() const override { return false; }
    PanelMenuNodeSelect::Map GetMap() const override;
    /// Chooses a road to glory, which is an event for a single wrestler. If the player has begun another one, which
    /// would end, asks first.
    void SelectEvent(const std::shared_ptr<EventData>& event) override;
};
