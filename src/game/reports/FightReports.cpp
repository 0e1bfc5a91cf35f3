// Matches, whatever they are fought for.
#include "services/analytics/ReportCatalogue.h"

using namespace Reports;

void FightReports()
{
    AddRows({
        {"OnLocalMatchEnd", "LM_Fight_End", 11, "0 link, 1 player, 2 opponent, 4 result, 5 seconds, 6 @level"},
    });
}
