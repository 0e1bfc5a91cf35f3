#include "determinism/tables/BakeJob.h"

#include "determinism/tables/TableFighters.h"
#include "determinism/tables/TableLibrary.h"
#include "fight/moves/AnimatorControl.h"

bool BakeJob::Run() const
{
    if (!Live || !Mc) return false;
    TableLibrary::TableFor(*Live, Mc->controller, clip);
    TableFighters::EnsureFighters();
    if (auto fighter = TableFighters::FighterOf(Mc.Get()))
        TableLibrary::BoneTableFor(*fighter, clip, Mirror, RootMotion);
    return true;
}
