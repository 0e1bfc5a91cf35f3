// An event's card in PanelMenuAllianceEvents. The event can only be entered while a season runs, and if the alliance is
// large enough.
#pragma once

#include "screens/events/PanelMenuEventsObject.h"

class PanelMenuAllianceEventsObject : public PanelMenuEventsObject
{
public:
    Ref<Label> labelButtonEnter;

    void Describe(Fields& f) override;
    void EnableEvent(const std::shared_ptr<EventData>& event) override;
    void OnButton_Select() override;

protected:
    /// The player's progress in the event. Absent if the event is played in sets (rounds), where the groups' cards show
    /// it.
    std::optional<float> Progress() const override;
};
