// How fighters block and parry.
#pragma once

#include "engine/base/NamedEnum.h"

#include "fight/moves/frames/HitTypeOptions.h"

/// What has to be held; HoldButton2 and so on follow the first.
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

/// What has to be tapped; TapButton2 and so on follow the first.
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
    float parryTiming = 0.0f; // seconds
    bool allowAirParry = false;
    bool easyParry = false;

    void Describe(Fields& f);
};
