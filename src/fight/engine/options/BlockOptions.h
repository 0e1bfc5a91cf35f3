// How fighters block and parry.
#pragma once

#include "engine/base/NamedEnum.h"

#include "fight/moves/frames/HitTypeOptions.h"

/// What has to be held to block. HoldButton2 to HoldButton50 have the values after HoldButton1.
enum class BlockType : int
{
    None,
    HoldBack,
    AutoBlock,
    HoldButton1,
    HoldButton5 = 7,
    HoldButton50 = 52
};
const EnumTable& NamesOf(BlockType);

/// What has to be tapped to parry. TapButton2 and so on have the values after TapButton1.
enum class ParryType : int
{
    None,
    TapBack,
    TapForward,
    TapButton1,
    TapButton50 = 52
};
const EnumTable& NamesOf(ParryType);

struct BlockOptions
{
    BlockType blockType = BlockType::None;
    bool allowAirBlock = false;
    bool ignoreAppliedForceBlock = false;
    HitTypeOptions blockHitEffects;
    ParryType parryType = ParryType::None;
    float parryTiming = 0.0f; // seconds after the tap in which a hit is parried
    bool allowAirParry = false;
    bool easyParry = false;

    void Describe(Fields& f);
};
