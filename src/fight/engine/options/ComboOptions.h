// What changes while one hit follows another.
#pragma once

#include "engine/base/NamedEnum.h"

#include "fight/kinds/AirRecoveryType.h"
#include "fight/kinds/Sizes.h"

class Fields;

NAMED_ENUM(ComboDisplayMode, ShowDuringComboExecution, ShowAfterComboExecution)

NAMED_ENUM(AirJuggleDeteriorationType, ComboHits, AirHits)

struct ComboOptions
{
    ComboDisplayMode comboDisplayMode = ComboDisplayMode::ShowDuringComboExecution;
    Sizes hitStunDeterioration = Sizes::None;
    Sizes damageDeterioration = Sizes::None;
    Sizes airJuggleDeterioration = Sizes::None;
    float minHitStun = 1.0f;
    float minDamage = 5.0f;
    float minPushForce = 5.0f;
    int maxConsecutiveCrumple = 1;
    AirJuggleDeteriorationType airJuggleDeteriorationType = AirJuggleDeteriorationType::ComboHits;
    bool neverAirRecover = false;
    AirRecoveryType airRecoveryType = AirRecoveryType::CantMove;
    bool resetFallingForceOnHit = true;
    int maxCombo = 99;
    float knockBackMinForce = 0.0f;
    bool neverCornerPush = false;
    bool fixJuggleWeight = true;
    float juggleWeight = 200.0f;

    void Describe(Fields& f);
};
