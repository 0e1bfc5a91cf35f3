/*
 * Answers from tables how far a figure moves in a fixed step and where a hit-box bone is. Both
 * paths sample the playing clip, mix in the clip that is blended out, and only then apply the
 * model's transform. The result is next compared with the live animator, which changes counters
 * and log notes but not the result. When a table is missing or an exception is thrown, TryDelta
 * returns false and HitBoxPosition returns the live position.
 */
#include "determinism/run/DeterminismMode.h"
#include "determinism/tables/TableLibrary.h"
#include "determinism/tables/TableLog.h"
#include "engine/anim/Animator.h"
#include "engine/data/Text.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/tables/DeterminismRootMotionTable.h"
#include "fight/tables/TableFighters.h"

#include <algorithm>
#include <cmath>

using TableLog::counts;

/// Seconds of the clip, limited to its length.
static float ClipTime(const MotionTable& table, const AnimationData& data, float secondsPlayed)
{
    // The time is carried over as a share of the length, because the clip's recorded length and
    // the table's can differ: 1.0 s played of 2.0 s in a table of 1.9 s reads at 0.95 s. Time past
    // the end stays at the end and doesn't wrap round. A length of 0 reads the beginning.
    float part = data.length > 0.0f ? std::clamp(secondsPlayed / data.length, 0.0f, 1.0f) : 0.0f;
    float time = table.Length * part;
    // A reversed clip is read from its end: 0.25 s played in a table of 1 s reads at 0.75 s. The
    // later moment then has the smaller time, which makes the movement in Way run backwards.
    return IsReversed(data.state) ? table.Length - time : time;
}

// --- Root motion

static Vec3 Way(const ClipTable& table, float before, float now, bool isMirrored)
{
    // The table holds positions along the clip, so the movement is the difference between two of
    // them. Mirroring turns only the sideways part round.
    Vec3 way = table.At(now) - table.At(before);
    return isMirrored ? Vec3(-way.x, way.y, way.z) : way;
}

/// Logs the difference between the animator's motion and the table's, without changing anything.
static void Shadow(const Animator& live, Vec2 table, const AnimationData* data)
{
    // A step that is simulated again would otherwise enter the statistics more than once.
    if (DeterminismMode::IsResimulating()) return;
    constexpr float ShadowNoteAbove = 0.001f;
    constexpr int mostNotes = 5;
    Vec2 own = live.DeltaPosition();
    Vec2 away = glm::abs(own - table);
    ++counts.shadowReads;
    // On a jump the table's movement is zero, so movement of the animator beyond rounding noise is
    // counted separately here.
    if (!data && (std::abs(own.x) > 1e-6f || std::abs(own.y) > 1e-6f)) ++counts.shadowLiveNonZeroOnJump;
    counts.shadowMaxDx = std::max(counts.shadowMaxDx, away.x);
    counts.shadowMaxDy = std::max(counts.shadowMaxDy, away.y);
    counts.shadowSumAbsDiff += away.x + away.y;
    counts.shadowSumAbsLive += std::abs(own.x) + std::abs(own.y);
    // The sums and maxima above take in every compared step; only the notes are limited, to the
    // first five steps that are more than 0.001 away on either axis.
    if ((away.x <= ShadowNoteAbove && away.y <= ShadowNoteAbove) || counts.shadowNoted >= mostNotes) return;
    ++counts.shadowNoted;
    TableLog::Note("rootMotion",
                   Text::Format("shadow diff F={0} clip={1} state={2} t={3} live={4},{5} table={6},{7}",
                                DeterminismMode::FixedFrame, data ? data->clip->Name() : "(jump)",
                                data ? EnumText(data->state) : "-", data ? Text::Exact(data->secondsPlayed) : "-",
                                Text::Exact(own.x), Text::Exact(own.y), Text::Exact(table.x), Text::Exact(table.y)));
}

/// Adds the movement of the clip that is being blended out, according to its weight.
static void BlendIn(const AnimatorControl& mc, const Animator& live,
                    const std::shared_ptr<AnimatorController>& baseController, Vec3& way)
{
    Ptr<AnimationData> from = mc.DetBlendFrom();
    if (!from || !from->clip) return;
    const ClipTable* table = TableLibrary::TableFor(live, baseController, from->clip);
    // Without a table for the old clip, the movement stays that of the new clip alone.
    if (!table) return;
    ++counts.blendReads;
    // Both times are limited to the table, so an old clip that has run out adds no movement: with
    // a length of 1.0, the times 1.10 and 1.15 both read the position at 1.0.
    Vec3 old = Way(*table, std::min(mc.DetBlendFromTimeBefore(), table->Length),
                   std::min(mc.DetBlendFromTime(), table->Length), mc.DetBlendFromMirror());
    // The weight belongs to the new clip: 0 gives the old movement, 1 the new. With 0.02 old, 0.06
    // new and a weight of 0.25, the result is 0.03.
    way = old + (way - old) * std::clamp(mc.DetBlendWeight(), 0.0f, 1.0f);
}

static bool ReadDelta(const AnimatorControl* mc, const Animator& live,
                      const std::shared_ptr<AnimatorController>& baseController, const AnimationData* data,
                      float secondsBefore, Vec2& delta)
{
    ++counts.reads;
    // The caller has already set delta to zero, and returning true makes that zero count. With
    // false, the animator's own motion would be used for the jump.
    if (!data || !data->clip) {
        ++counts.jumpZero;
        Shadow(live, delta, nullptr);
        return true;
    }
    const ClipTable* table = TableLibrary::TableFor(live, baseController, data->clip);
    if (!table) return false;
    counts.reverseReads += IsReversed(data->state);
    counts.mirrorReads += IsMirrored(data->state);
    Vec3 way = Way(*table, ClipTime(*table, *data, secondsBefore), ClipTime(*table, *data, data->secondsPlayed),
                   IsMirrored(data->state));
    // Must come before the rotation and scale below, since BlendIn works with movement in the
    // model's own space.
    if (mc) BlendIn(*mc, live, baseController, way);
    // Scales first, then rotates into the world; the depth is dropped because the fight moves
    // figures in two dimensions.
    delta = Vec2(live.Object().Rotation() * (way * live.Object().WorldScale()));
    Shadow(live, delta, data);
    return true;
}

bool DeterminismRootMotionTable::TryDelta(const AnimatorControl* wrapper, Animator* live,
                                          const std::shared_ptr<AnimatorController>& baseController,
                                          Ptr<AnimationData> data, float secondsBefore, Vec2& delta)
{
    // Set before the first return, so that delta has a defined value on every path.
    delta = Vec2(0.0f);
    if (!Enabled || !live) return false;
    try {
        return ReadDelta(wrapper, *live, baseController, data.Get(), secondsBefore, delta);
    } catch (const std::exception& failure) {
        TableLog::Fail("read threw", failure);
        return false;
    }
}

// --- Bones

namespace {

/// A bone's place on its model, and the values from which it was calculated.
struct BoneRead
{
    // The owner and the data are references, so a BoneRead mustn't outlive the ReadBone call that
    // fills it.
    const TableFighter& owner;
    const AnimationData& data;
    const BoneTable* table;
    float time;
    bool isMirrored;
    // the bone's position in the playing clip, before the clip that is blended out is mixed in
    Vec3 ofClip;
    const BoneTable* old = nullptr; // table of the clip that is blended out
    Vec3 place{0.0f};
};

Vec3 Mixed(Vec3 old, Vec3 next, float weight) { return old + std::clamp(weight, 0.0f, 1.0f) * (next - old); }

/// Logs how far the live bone is from the place that the table gives, without changing anything.
void ShadowBone(const BoneRead& read, const BoneRef& ref, Vec3 world, const SceneObject& bone)
{
    if (DeterminismMode::IsResimulating()) return;
    const AnimatorControl& mc = *read.owner.Mc;
    const Animator& live = *read.owner.animator;
    float away = glm::distance(world, bone.Position());
    ++counts.boneShadowReads;
    counts.boneShadowSum += away;
    counts.boneShadowMax = std::max(counts.boneShadowMax, away);
    counts.boneShadowOver005 += away > 0.05f;
    counts.boneShadowOver02 += away > 0.2f;
    counts.boneShadowOver05 += away > 0.5f;

    // The tables count as blending only if the old clip has a table and the new one hasn't reached
    // its full weight.
    bool isBlending = read.old && mc.DetBlendWeight() < 1.0f, isLiveBlending = live.IsInTransition();
    counts.boneShadowOver02InTransition += away > 0.2f && isLiveBlending;
    ++(isBlending == isLiveBlending ? counts.blendAgree : isBlending ? counts.blendOursOnly : counts.blendLiveOnly);
    if (isBlending) {
        auto awayFrom = [&](Vec3 place) { return glm::distance(read.owner.Model->ToWorld(place), bone.Position()); };
        // An alternative for comparison: the old clip is read as if it had started again when the
        // blend began, instead of continuing from where it was. The weight is the same, so only
        // the old clip's time makes the difference.
        Vec3 restarted = read.old->BoneAt(ref.Index, std::min(mc.DetBlendElapsed(), read.old->Length));
        ++counts.blendShadowN;
        counts.blendShadowUsed += away;
        counts.blendShadowAlt += awayFrom(Mixed(restarted, read.ofClip, mc.DetBlendWeight()));
        counts.blendShadowTargetOnly += awayFrom(read.ofClip);
    }

    constexpr int mostNotes = 8;
    bool isInRound = DeterminismMode::RoundBeganAt >= 0 && DeterminismMode::RoundBeganAt < DeterminismMode::FixedFrame;
    // Notes are kept for large distances that a transition of the animator can't explain, and only
    // after the round's first step: a round that began at 120 gets notes from 121 on.
    if (away <= 0.3f || isLiveBlending || !isInRound || counts.boneShadowNoted >= mostNotes) return;
    ++counts.boneShadowNoted;
    const AnimationData& data = read.data;
    TableLog::Note("hitBoxBones",
                   Text::Format("shadow diff F={0} bone={1} clip={2} state={3} mirror={4} t={5} n={6} len={7}/{8} "
                                "speed={9} dist={10}",
                                DeterminismMode::FixedFrame, bone.Name(), data.clip->Name(), EnumText(data.state),
                                int{read.isMirrored}, Text::Exact(read.time),
                                Text::Exact(data.length > 0.0f ? data.secondsPlayed / data.length : 0.0f),
                                Text::Exact(data.length), Text::Exact(read.table->Length), Text::Exact(live.speed),
                                Text::Exact(away)));
}

/// Reads a bone's place from the tables; absent if there is no table for the bone.
std::optional<Vec3> ReadBone(const SceneObject& bone)
{
    // This may rebuild the list of fighters. The pointer leads into that list and holds only until
    // the next rebuild, so nothing below may cause one.
    const BoneRef* ref = TableFighters::BoneRefFor(bone);
    if (!ref) return std::nullopt;
    const TableFighter& owner = *ref->Owner;
    const AnimatorControl& mc = *owner.Mc;
    Ptr<AnimationData> data = mc.currentAnimationData;
    if (!data || !data->clip) return std::nullopt;
    // In the default state the clip's own state may not tell whether it is mirrored, so the
    // animator's parameter is asked too.
    bool isMirrored = IsMirrored(data->state) || (data->state == ClipState::Default && owner.animator->Bool("Mirror"));
    bool rootMotion = owner.animator->extractsRootMotion;
    // Mirroring and root motion select the table here, whereas root movement is read from a single
    // table and has its sideways part flipped afterwards.
    const BoneTable* table = TableLibrary::BoneTableFor(owner, data->clip, isMirrored, rootMotion);
    if (!table) return std::nullopt;
    ++counts.boneReads;
    counts.boneMirrorReads += isMirrored;

    float time = ClipTime(*table, *data, data->secondsPlayed);
    BoneRead read{owner, *data, table, time, isMirrored, table->BoneAt(ref->Index, time)};
    read.place = read.ofClip;
    Ptr<AnimationData> from = mc.DetBlendFrom();
    if (from && from->clip)
        read.old = TableLibrary::BoneTableFor(owner, from->clip, mc.DetBlendFromMirror(), rootMotion);
    if (read.old) {
        ++counts.boneBlendReads;
        // Like the root movement, an old clip that has run out holds its last pose.
        Vec3 old = read.old->BoneAt(ref->Index, std::min(mc.DetBlendFromTime(), read.old->Length));
        read.place = Mixed(old, read.ofClip, mc.DetBlendWeight());
    }
    // Table places are relative to the model, so mixing comes first and the model's present
    // transform is applied once, to the result.
    Vec3 world = owner.Model->ToWorld(read.place);
    ShadowBone(read, *ref, world, bone);
    return world;
}

}

Vec3 DeterminismRootMotionTable::HitBoxPosition(const SceneObject& bone)
{
    if (!Enabled) return bone.Position();
    try {
        if (std::optional<Vec3> place = ReadBone(bone)) return *place;
        // Counts reads for which no table was found; a read that threw is reported through the log
        // instead.
        ++counts.boneLiveFallbacks;
    } catch (const std::exception& failure) {
        TableLog::Fail("hit-box read threw", failure);
    }
    return bone.Position();
}
