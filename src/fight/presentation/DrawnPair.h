// Two fighters in the drawn picture, bent so that they touch each other: in clips for two, and where one strikes the
// other. Heads rest on the mat and don't go through each other, and arms don't go through bodies.
#pragma once

#include "fight/presentation/Blows.h"
#include "fight/presentation/BodyVolume.h"
#include "fight/presentation/DrawnArms.h"
#include "fight/presentation/DrawnClasp.h"
#include "fight/presentation/DrawnHead.h"
#include "fight/presentation/DrawnLegs.h"
#include "fight/presentation/DrawnLock.h"
#include "fight/presentation/DrawnStoop.h"
#include "fight/presentation/DrawnStruggle.h"
#include "fight/presentation/DrawnThrow.h"
#include "fight/presentation/DrawnTrunks.h"
#include "fight/presentation/FollowThrough.h"
#include "fight/presentation/Holds.h"
#include "fight/presentation/PinnedArms.h"
#include "fight/presentation/Recoil.h"

#include <array>

class DrawnPair
{
public:
    /// Bends both fighters so that they touch each other. `rulings` has the fight's decision on each fighter's blow, in
    /// the order of the fighters. Call once a frame, after the clips have posed both.
    void Bend(const PlayedPair& fighters, const std::array<Ruling, 2>& rulings, float seconds);
    void EndBlowOf(size_t fighter) { m_lunges[fighter] = {}; }
    const Lunge& BlowOf(size_t fighter) const { return m_lunges[fighter]; }
    Lunge::Step TakeStepOf(size_t fighter) { return m_lunges[fighter].TakeStep(); }
    /// Whether the fighter has fallen on the mat in this frame.
    bool HasLanded(size_t fighter) const { return m_throws[fighter].HasLanded(); }
    const DrawnHead& HeadOf(size_t fighter) const { return m_heads[fighter]; }

private:
    /// Pushes the struck fighter's body back in the frame in which the opponent's blow lands.
    void GiveWay(const PlayedPair& fighters, size_t struck, const Ruling& blow);
    void BendNecks(const PlayedPair& fighters, float seconds);
    void BendLimbs(const PlayedPair& fighters, float seconds);

    HeadRoom m_headRoom;
    std::array<Recoil, 2> m_recoils;
    std::array<Lunge, 2> m_lunges;
    std::array<DrawnStoop, 2> m_stoops;
    std::array<DrawnStruggle, 2> m_struggles;
    std::array<DrawnThrow, 2> m_throws;
    std::array<FollowThrough, 2> m_followers;
    DrawnTrunks m_trunks;
    std::array<DrawnHead, 2> m_heads;
    std::array<BodyVolume, 2> m_bodies;
    std::array<DrawnLegs, 2> m_legs;
    std::array<PinnedArms, 2> m_pinned;
    std::array<SkinSurface, 2> m_skins;
    std::array<DrawnLock, 2> m_locks;
    std::array<DrawnArms, 2> m_arms;
    std::array<DrawnClasp, 2> m_clasps;
};
