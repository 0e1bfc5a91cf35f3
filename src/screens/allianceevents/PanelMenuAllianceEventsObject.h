// A card of PanelMenuAllianceEvents. It leads there only while a season runs, and for alliances that are large enough.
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
    /// Of a round, its groups tell.
    std::optional<float> Progress() const override;
};
