// The motion tables' part of a run's log: notes and the first failure as they happen, and totals at the end.
#pragma once

#include <exception>
#include <string>
#include <string_view>

class DeterminismRunLog;

struct TableCounts
{
    // Root motion: number of reads, and how far they differed from the live animator.
    int reads = 0, jumpZero = 0, mirrorReads = 0, reverseReads = 0, blendReads = 0;
    int shadowReads = 0, shadowLiveNonZeroOnJump = 0, shadowNoted = 0;
    float shadowMaxDx = 0.0f, shadowMaxDy = 0.0f;
    double shadowSumAbsDiff = 0.0, shadowSumAbsLive = 0.0;

    // Reads of the bones of hit boxes: all, those that had to ask the live animator, those of mirrored clips, and those
    // while two clips blend.
    int boneReads = 0, boneLiveFallbacks = 0, boneMirrorReads = 0, boneBlendReads = 0;
    int boneShadowReads = 0, boneShadowNoted = 0, boneShadowOver005 = 0, boneShadowOver02 = 0;
    int boneShadowOver02InTransition = 0, boneShadowOver05 = 0;
    float boneShadowMax = 0.0f;
    double boneShadowSum = 0.0;

    // Whether table and animator blend at the same times, and which way of blending comes nearest.
    int blendAgree = 0, blendOursOnly = 0, blendLiveOnly = 0, blendShadowN = 0;
    double blendShadowUsed = 0.0, blendShadowAlt = 0.0, blendShadowTargetOnly = 0.0;

    struct Bakes
    {
        int count = 0;
        double ms = 0.0;
    };
    Bakes rootBakes, boneBakes;
    int lazyBakesInRound = 0; // bakes that delayed a step
    int bakeFailures = 0;     // number of failed bakes and failed reads
};

namespace TableLog {

inline TableCounts counts;

/// Resets the counters. Without a log, nothing is written.
void Begin(DeterminismRunLog* log);
bool IsOpen();
void Note(std::string_view kind, std::string_view text);
/// Reports a failure, after which the caller uses the live animator. Only the first one of a run is logged, the others
/// are counted.
void Fail(const std::string& what);
void Fail(const std::string& what, const std::exception& why);

}
