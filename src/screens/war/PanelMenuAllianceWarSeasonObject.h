// The running season of alliance wars.
#pragma once

#include "screens/alliance/AllianceSeasonStrip.h"

class PanelMenuAllianceWarSeasonObject : public AllianceSeasonStrip
{
public:
    void Describe(Fields& f) override;
    /// Shows the season, which is null if none is running.
    void EnableSeason(const std::shared_ptr<EventData>& season);
    void OnButton_Info();

protected:
    bool HasBoard(const EventData& season) const override { return false; }

private:
    int64_t m_askedAt = 0;    // when the ranks were last asked for, in seconds since 1970
    bool m_hadResult = false; // whether the war's result was already known when the ranks were last asked for
};
