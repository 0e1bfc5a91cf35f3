// Settings for hits that follow each other in a series.
#pragma once

#include "engine/base/NamedEnum.h"

#include "fight/kinds/AirRecoveryType.h"

class Fields;

NAMED_ENUM(ComboDisplayMode, ShowDuringComboExecution, ShowAfterComboExecution)

struct ComboOptions
{
    ComboDisplayMode comboDisplayMode = ComboDisplayMode::ShowDuringComboExecution;
    AirRecoveryType airRecoveryType = AirRecoveryType::CantMove;
    bool resetFallingForceOnHit = true;
    int maxCombo = 99;
    bool neverCornerPush = false;

    void Describe(Fields& f);
};
