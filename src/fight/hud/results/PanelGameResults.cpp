#include "fight/hud/results/PanelGameResults.h"

#include "engine/base/Fields.h"
#include "engine/ui/tweens/Tweens.h"

void PanelGameResults::Describe(Fields& f)
{
    ResultsScreen::Describe(f);
    MEMBERS(f, flash);
}

void PanelGameResults::ReplayScreenFlash()
{
    flash->ResetToBeginning();
    flash->PlayForward();
}
