#include "fight/presentation/DrawnFighters.h"

#include "engine/base/Fields.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/events/ArenaEvents.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/presentation/DrawnLadder.h"
#include "fight/presentation/ModifierManager.h"
#include "fight/presentation/QuickCharacterController.h"

#include <algorithm>

static const DrawnFighters* Current() { return KRN::gameEngine ? KRN::gameEngine->Get<DrawnFighters>() : nullptr; }

std::optional<int> DrawnFighters::KicksFromLadder()
{
    const DrawnFighters* drawn = Current();
    return drawn ? drawn->m_climb.Kicks() : std::nullopt;
}

std::optional<Vec3> DrawnFighters::BlowOf(int playerNum)
{
    const DrawnFighters* drawn = Current();
    const Lunge::Reach* limb = drawn ? drawn->m_pair.BlowOf(static_cast<size_t>(playerNum - 1)).Striking() : nullptr;
    return limb ? std::optional(limb->skin) : std::nullopt;
}

void DrawnFighters::Describe(Fields& f)
{
    SKIPPED(f, m_poses, m_fighters, m_wait, m_grip, m_climb, m_hold, m_lift, m_arrival, m_impact, m_pair, m_step,
            m_falls, m_picture);
}

void DrawnFighters::OnActivated()
{
    m_step = Loop::BeforeFixedStep().Connect([this] {
        for (const int player : {1, 2}) m_fighters[player - 1].NoteStep(KRN::GetControlsScript(player));
    });
    m_falls = ArenaEvents::OnGreatFallEvent.Connect([this](Vec3, float greatness) {
        constexpr float seconds = 0.14f; // for which a super's fall is held
        for (DrawnFighter& fighter : m_fighters) fighter.Pause(seconds * greatness);
    });
    m_picture = ForPicture(PictureStage::BODIES, [this] { Bend(); }, [this] { m_poses.PutBack(); });
}

void DrawnFighters::OnDeactivated()
{
    m_poses.PutBack();
    m_step.Disconnect();
    m_falls.Disconnect();
    m_picture = {};
}

void DrawnFighters::Remember(SceneObject& joint)
{
    m_poses.Remember(joint);
    for (int i = 0; i < joint.ChildCount(); ++i) Remember(joint.Child(i));
}

void DrawnFighters::Bend()
{
    const DrawnGrip::Fighters fighters{KRN::p1ControlsScript.Get(), KRN::p2ControlsScript.Get()};
    const std::array ready{m_fighters[0].Acting(fighters[0]), m_fighters[1].Acting(fighters[1])};
    for (size_t i = 0; i < ready.size(); ++i) {
        if (!ready[i]) m_pair.EndBlowOf(i);
        m_fighters[i].Begin(ready[i]);
    }
    if (!ready[0] || !ready[1]) return;
    const ActingPair acting{*ready[0], *ready[1]};
    for (const ActingFighter& fighter : acting)
        if (SceneObject* hips = fighter.clip.figure.FindDeep("Hips")) Remember(*hips);
    // calls a function for each of the two, with the fighter's number, the fighter and the opponent
    const auto forEach = [&](const auto& draw) {
        for (size_t i = 0; i < acting.size(); ++i) draw(i, acting[i], acting[1 - i]);
    };
    const auto waiter = [&](size_t i) { return m_fighters[i].Waiter(acting[i], acting[1 - i], m_fighters[1 - i]); };
    forEach([&](size_t i, const auto& own, const auto& opponent) {
        m_fighters[i].TakePose(own, opponent, m_pair.HasLanded(i));
    });
    m_wait.Draw({waiter(0), waiter(1)}, Time::Delta());
    forEach(
        [&](size_t i, const auto& own, const auto& opponent) { m_fighters[i].Move(own, opponent, m_fighters[1 - i]); });

    const PlayedPair gripping =
        m_grip.Draw({m_fighters[0].DrawnClip(acting[0]), m_fighters[1].DrawnClip(acting[1])}, fighters, Time::Delta());
    const auto skeleton = [&](size_t i) {
        return fighters[i]->myMoveSetScript->animatorControl->animator->FigureSkeleton();
    };
    const PlayedPair drawn =
        m_lift.Draw(m_hold.Draw(m_climb.Draw(gripping, fighters, Time::Delta()), fighters, Time::Delta()),
                    {skeleton(0), skeleton(1)});
    if (SceneObject* ladder = ModifierManager::InRing(eModifierTypes::Ladder_Splash)) {
        Remember(*ladder);
        m_climb.Rock(*ladder, drawn, Time::Delta());
    }
    if (SceneObject* prize = ModifierManager::InRing(eModifierTypes::Ladder_Prize)) {
        Remember(*prize);
        m_climb.Hang(*prize, drawn, Time::Delta());
    }
    std::array<Ruling, 2> rulings;
    forEach([&](size_t i, const auto& own, const auto&) {
        rulings[i] = m_fighters[i].Strike(own, drawn, i, m_fighters[1 - i]);
    });
    const std::array threats{m_fighters[0].ThreatNow(drawn[0]), m_fighters[1].ThreatNow(drawn[1])};
    m_arrival.Draw(drawn, Time::Delta());
    m_impact.Draw(drawn, rulings, Time::Delta());
    forEach([&](size_t i, const auto& own, const auto&) {
        m_fighters[i].Expect(own, drawn[1 - i], threats[1 - i], rulings[1 - i]);
    });
    forEach([&](size_t i, const auto& own, const auto&) {
        m_fighters[i].GoOnFrom(m_pair.TakeStepOf(i));
        m_fighters[i].Stand(own, drawn[i], drawn[1 - i], rulings[i]);
    });
    forEach([&](size_t i, const auto& own, const auto& opponent) {
        m_fighters[i].ShowFace(own, opponent.clip.figure, threats[1 - i].limb);
    });
    m_pair.Bend(drawn, rulings, Time::Delta());
    forEach([&](size_t i, const auto& own, const auto&) { m_fighters[i].HoldWhatHurts(own); });
    HoldThings(acting, drawn);
    forEach([&](size_t i, const auto& own, const auto&) { m_fighters[i].HoldStill(own); });
    forEach([&](size_t i, const auto& own, const auto&) { m_fighters[i].Announce(own); });
    m_poses.Settle();
}

/// Brings hands to the ladder, to chairs and to the prize above the ring.
void DrawnFighters::HoldThings(const ActingPair& acting, const PlayedPair& drawn)
{
    if (const SceneObject* ladder = ModifierManager::InRing(eModifierTypes::Ladder_Splash)) {
        if (std::ranges::any_of(drawn, HasLadderInHands))
            for (size_t i = 0; i < drawn.size(); ++i) StandOnRungs(drawn[i], drawn[1 - i], *ladder);
        for (const PlayedClip& fighter : drawn) HoldLadder(fighter, *ladder);
    }
    for (size_t i = 0; i < drawn.size(); ++i) m_fighters[i].Settle(drawn[i], m_pair.BlowOf(1 - i));
    SceneObject* prize = ModifierManager::InRing(eModifierTypes::Ladder_Prize);
    for (size_t i = 0; i < acting.size(); ++i) {
        const auto& [script, clip] = acting[i];
        const QuickCharacterController* looks = script.m_myCharacterController();
        if (!looks) continue;
        looks->HoldWithBothHands(m_pair.HeadOf(1 - i).Outline(), m_pair.BlowOf(i).ChairLanded());
        if (prize) looks->PullDown(*prize, script, clip.place * clip.clip.Length());
    }
}
