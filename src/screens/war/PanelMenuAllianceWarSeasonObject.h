// The season of alliance wars that runs.
#pragma once

#include "screens/alliance/AllianceSeasonStrip.h"

class PanelMenuAllianceWarSeasonObject : public AllianceSeasonStrip
{
public:
    void Describe(Fields& f) override;
    /// Null while none runs.
    void EnableSeason(const std::shared_ptr<EventData>& season);
    void OnButton_Info();

protected:
    void LoadSeasonRank() override;

private:
    int64_t m_askedAt = 0;    // in seconds since 1970
    bool m_hadResult = false; // of the war, at that time
};
