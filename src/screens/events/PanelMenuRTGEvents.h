// The roads to glory: one event for each wrestler with seven stars.
#pragma once

#include "screens/events/PanelMenuEvents.h"

class PanelMenuRTGEvents : public PanelMenuEvents
{
protected:
    eGameMode Mode() const override;
    bool HasCategories() const override { return false; }
    PanelMenuNodeSelect::Map GetMap() const override;
    /// Chooses a road to glory. If the player has begun another one, which would end, asks first.
    void SelectEvent(const std::shared_ptr<EventData>& event) override;
};
