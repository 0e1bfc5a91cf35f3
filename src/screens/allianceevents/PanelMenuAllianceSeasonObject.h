// The season of alliances that runs, below the cards of its events, with what raises the alliance's points.
#pragma once

#include "engine/scene/Routine.h"
#include "screens/alliance/AllianceSeasonStrip.h"

class Badge;

class PanelMenuAllianceSeasonObject : public AllianceSeasonStrip
{
public:
    Ref<Label> labelMultiplier;
    Ref<Badge> objBadge;        // boosts that nobody has used yet
    Ref<Label> labelResriction; // how large an alliance must be

    void Describe(Fields& f) override;
    /// Null while none runs.
    void EnableSeason(const std::shared_ptr<EventData>& season);
    /// What such a season is, page by page.
    static void Explain();
    void OnButton_Multiplier();
    void OnButton_Alliances();
    void OnButton_Info();

protected:
    void LoadSeasonRank() override;

private:
    void LoadRestriction();
    void UpdateMultiplier();
    Routine DelayedUpdateSeasonLB();

    RoutineHandle m_refreshing;
    Connection m_multiplier;
};
