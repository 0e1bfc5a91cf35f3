// How fighters block and parry.
#pragma once

#include "engine/base/NamedEnum.h"

#include "engine/base/Color.h"
#include "fight/kinds/ButtonPress.h"
#include "fight/kinds/Sizes.h"
#include "fight/moves/frames/HitTypeOptions.h"

#include <vector>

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

NAMED_ENUM(ParryStunType, Fixed, BlockStunPercentage)

struct BlockOptions
{
    BlockType blockType = BlockType::None;
    bool allowAirBlock = false;
    bool ignoreAppliedForceBlock = false;
    std::shared_ptr<ObjectTemplate> blockPrefab;
    float blockKillTime = 0.0f; // seconds until the effect goes
    bool overrideBlockHitEffects = false;
    HitTypeOptions blockHitEffects;
    ParryType parryType = ParryType::None;
    float parryTiming = 0.0f; // seconds
    ParryStunType parryStunType = ParryStunType::Fixed;
    int parryStunFrames = 10;
    std::shared_ptr<ObjectTemplate> parryPrefab;
    float parryKillTime = 0.0f;
    bool overrideParryHitEffects = false;
    HitTypeOptions parryHitEffects;
    Color parryColor;
    bool allowAirParry = false;
    bool highlightWhenParry = false;
    bool resetButtonSequence = false;
    bool easyParry = false;
    bool ignoreAppliedForceParry = false;
    Sizes blockPushForce = Sizes::None;
    std::vector<ButtonPress> pushBlockButtons;

    void Describe(Fields& f);
};
