// The running season of alliances, below the cards of its events, with the factor for the alliance's points.
#pragma once

#include "engine/scene/Routine.h"
#include "screens/alliance/AllianceSeasonStrip.h"

class Badge;

class PanelMenuAllianceSeasonObject : public AllianceSeasonStrip
{
public:
    Ref<Label> labelMultiplier;
    Ref<Badge> objBadge;        // number of boosts for the alliance's points that its members can still use
    Ref<Label> labelResriction; // the size that an alliance needs to take part

    void Describe(Fields& f) override;
    /// Shows the season, which is null if none is running.
    void EnableSeason(const std::shared_ptr<EventData>& season);
    /// Explains in a popup of several pages what a season of alliances is.
    static void Explain();
    void OnButton_Multiplier();
    void OnButton_Alliances();
    void OnButton_Info();

protected:
    /// The ranks of all alliances exist even if this alliance has none.
    bool HasBoard(const EventData& season) const override { return true; }

private:
    void LoadRestriction();
    void UpdateMultiplier();
    Routine DelayedUpdateSeasonLB();

    RoutineHandle m_refreshing;
    Connection m_multiplier;
};
