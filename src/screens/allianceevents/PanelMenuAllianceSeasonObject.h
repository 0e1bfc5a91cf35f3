// The season of alliances that runs, below the cards of its events: what the player's alliance has earned in it, its
// place, how far its next prize is, and what raises its points.
#pragma once

#include "backend/QV_GameScores.h"
#include "engine/scene/Routine.h"
#include "screens/versus/PanelMenuVersusSeasonObject.h"

class Badge;

class PanelMenuAllianceSeasonObject : public PanelMenuVersusSeasonObject
{
public:
    Ref<Label> labelMultiplier;
    Ref<Badge> objBadge;        // boosts that nobody has used yet
    Ref<Label> labelResriction; // how large an alliance must be

    void Describe(Fields& f) override;
    /// Null while none runs.
    void EnableSeason(const std::shared_ptr<EventData>& season);
    void OnButton_Multiplier();
    void OnButton_Prizes();
    void OnButton_Alliances();
    void OnButton_Info();

protected:
    void LoadSeasonRank() override;

private:
    void LoadSeason();
    void LoadRestriction();
    void UpdateMultiplier();
    Routine DelayedUpdateSeasonLB();

    std::shared_ptr<EventData> m_season;
    std::optional<QV_GameScore> m_own; // as the servers have told it last
    RoutineHandle m_refreshing;
    Connection m_multiplier;
};
