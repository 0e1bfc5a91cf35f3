// The motion tables' part of a run's log: notes and the first failure as they happen, and totals at the end.
#pragma once

#include <exception>
#include <string>
#include <string_view>

class DeterminismRunLog;

struct TableCounts
{
    // `reads`: how often the fight has read from a table how far a fighter moves. The next four count special cases of
    // this. The values with "shadow" tell how much the animator's answers differed from the table's.
    int reads = 0, jumpZero = 0, mirrorReads = 0, reverseReads = 0, blendReads = 0;
    int shadowReads = 0, shadowLiveNonZeroOnJump = 0, shadowNoted = 0;
    float shadowMaxDx = 0.0f, shadowMaxDy = 0.0f;
    double shadowSumAbsDiff = 0.0, shadowSumAbsLive = 0.0;

    // How often the fight has read the positions of bones for hit boxes: altogether; from the animator, for want of a
    // table; in mirrored clips; and while two clips blend.
    int boneReads = 0, boneLiveFallbacks = 0, boneMirrorReads = 0, boneBlendReads = 0;
    int boneShadowReads = 0, boneShadowNoted = 0, boneShadowOver005 = 0, boneShadowOver02 = 0;
    int boneShadowOver02InTransition = 0, boneShadowOver05 = 0;
    float boneShadowMax = 0.0f;
    double boneShadowSum = 0.0;

    // How often tables and animator agree on whether two clips blend (`blendAgree`), and how often only the tables
    // (`blendOursOnly`) or only the animator (`blendLiveOnly`) say so. The other values tell which way of blending
    // comes nearest to the animator's.
    int blendAgree = 0, blendOursOnly = 0, blendLiveOnly = 0, blendShadowN = 0;
    double blendShadowUsed = 0.0, blendShadowAlt = 0.0, blendShadowTargetOnly = 0.0;

    struct Bakes
    {
        int count = 0;
        double ms = 0.0;
    };
    Bakes rootBakes, boneBakes;
    int lazyBakesInRound = 0; // how often a table had to be made during a step, which delayed it
    int bakeFailures = 0;     // how often a table couldn't be made or read
};

namespace TableLog {

inline TableCounts counts;

/// Called when a run begins: sets all numbers to 0. If `log` is null, nothing is written.
void Begin(DeterminismRunLog* log);
bool IsOpen();
void Note(std::string_view kind, std::string_view text);
/// Notes that a table couldn't be used, so that the caller asks the animator instead. Only the first failure of a run
/// is logged, the others are counted.
void Fail(const std::string& what);
void Fail(const std::string& what, const std::exception& why);

}
