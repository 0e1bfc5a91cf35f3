#include "game/reports/Catalogue.h"

#include "determinism/run/DeterminismMode.h"
#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "game/RemoteSwitches.h"
#include "services/analytics/ReportCatalogue.h"

void ListReports(); // of all subjects: the build puts it together from their files

/// Steps that a fight runs again have been told of, and a match for show is nobody's doing.
static bool IsNothingNew()
{
    return DeterminismMode::IsResimulating() || (KRN::MyLevelManager && KRN::MyLevelManager->m_isForShow);
}

static bool IsHeard(Reports::Switch heeds)
{
    using enum Reports::Switch;
    const RemoteSwitches& remote = RemoteSwitches::Get();
    if (IsNothingNew() || (heeds == Lessons && remote.BlockGameQVA)) return false;
    if (heeds == Developers && !remote.EnabledDeveloperQVA) return false;
    return heeds == None || !remote.BlockAllQVA;
}

void RegisterReports()
{
    Reports::isHeard = IsHeard;
    ListReports();
}
