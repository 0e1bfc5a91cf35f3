#include "game/reports/Catalogue.h"

#include "determinism/run/DeterminismMode.h"
#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "game/RemoteSwitches.h"
#include "services/analytics/ReportCatalogue.h"

void ListReports(); // Registers the reports of all subjects. The build generates this function from their files.

/// Whether nothing new has happened: in steps that a fight runs again, and in matches for show.
static bool IsNothingNew()
{
    return DeterminismMode::IsResimulating() || (KRN::MyLevelManager && KRN::MyLevelManager->m_isForShow);
}

static bool IsSwitchOn(Reports::Switch heeds)
{
    using enum Reports::Switch;
    const RemoteSwitches& remote = RemoteSwitches::Get();
    if (IsNothingNew() || (heeds == Lessons && remote.BlockGameQVA)) return false;
    if (heeds == Developers && !remote.EnabledDeveloperQVA) return false;
    return heeds == None || !remote.BlockAllQVA;
}

void RegisterReports()
{
    Reports::isHeard = IsSwitchOn;
    ListReports();
}
