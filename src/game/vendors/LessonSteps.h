// The steps of the first lessons, as analytics vendors count them.
#pragma once

enum class eD2DTutorialSteps : int
{
    TUTORIAL_END = -2,
    TUTORIAL_START,
    TUTORIAL_SKIP,
    GO_AHEAD,
    FTUE_MATCH_1_START,
    TAP_1,
    TAP_2,
    TAP_3,
    SWIPE_1,
    SWIPE_2,
    SWIPE_3,
    BLOCK_1,
    BLOCK_2,
    BLOCK_3,
    CHARGE_ATTACK,
    ENABLES_SP = 14,
    SIGNATURE,
    FTUE_MATCH_1_REWARD,
    LOOTCASE1_DRAG = 21,
    LOOTCASE1_SUPERSTAR,
    LOOTCASE2_DRAG = 25,
    LOOTCASE2_SUPERSTAR,
    SELECT_NODE1,
    FTUE_MATCH_2_START = 29,
    PIN_SUCCESS,
    FTUE_MATCH_2_REWARD,
    SELECT_NODE2,
    FTUE_MATCH_3_START = 34,
    REVERSAL,
    FTUE_MATCH_3_REWARD,
    SUPERSTAR_UPGRADED = 42
};

namespace LessonSteps {

/// Starts reporting completed steps. Called during the game's start.
void Start();
/// Reports whether the player is before the first lesson or behind the last one. Called when the service that receives
/// these reports has started.
void ReportProgress();
}
