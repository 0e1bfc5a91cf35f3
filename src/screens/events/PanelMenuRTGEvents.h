// The road to glory: one event for each wrestler with seven stars.
#pragma once

#include "screens/events/PanelMenuEvents.h"

class PanelMenuRTGEvents : public PanelMenuEvents
{
protected:
    eGameMode Mode() const override;
    bool HasCategories() const override { return false; }
    PanelMenuNodeSelect::Map GetMap() const override;
    /// Whoever is on his way along another road is asked first: it ends there.
    void SelectEvent(const std::shared_ptr<EventData>& event) override;
};
