// Whole fights that the computer plays for both sides: the picture loses neither fighter. To see when it does in fights
// of all kinds, from the longest time on, and when it shows no face:
//   build/fight_tests --gtest_also_run_disabled_tests --gtest_filter=SeenFighters.DISABLED_InFightsOfAllKinds
#include "engine/base/Random.h"
#include "engine/render/Camera.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "fight/camera/ClearView.h"
#include "fight/camera/ViewKeeper.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveSetScript.h"
#include "game/arena/Pairing.h"
#include "support/RealFight.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cstdio>
#include <string>
#include <utility>
#include <vector>

namespace {

/// A time in which the picture lacks something.
struct Lack
{
    std::string what, where = {}; // `where`: the fight, the frame and the attacker's clip
    int frames = 0;
};

/// Notes what the pictures of a fight lack while it exists.
class Watcher
{
public:
    // The fight and the list are held by reference and must outlive the watcher. It looks at each
    // frame drawn from its making to its end.
    Watcher(const BareFight& fight, std::string name, std::vector<Lack>& lacking)
        : m_fight(fight), m_name(std::move(name)), m_lacking(lacking), m_draw(Loop::Draw().Connect([this] { Look(); }))
    {}

private:
    void Look()
    {
        ++m_frame;
        const Camera& camera = *Camera::Main();
        const Mat4 seen = camera.Projection() * camera.View();
        std::array<bool, 2> isSeen{};
        std::array<ShownBody, 2> bodies;
        std::string clip;
        for (size_t i = 0; i < isSeen.size(); ++i) {
            const ControlsScript& fighter = m_fight.Fighter(static_cast<int>(i) + 1);
            SceneObject& figure = *fighter.character;
            const auto isIn = [&](const char* joint) {
                const Vec4 place = seen * Vec4(figure.FindDeep(joint)->Position(), 1.0f);
                return place.w > 0.0f && std::max(std::abs(place.x), std::abs(place.y)) < place.w;
            };
            isSeen[i] = isIn("Head") && isIn("Hips");
            const SceneObject& head = *figure.FindDeep("Head");
            // The volume is tied to the figure in each picture before its present shape is asked
            // for, so it stays right if the fighter's `character` is another object by then.
            m_volumes[i].BelongTo(figure);
            bodies[i] = {head.ToWorld(skullMiddle), head.Forward(), {}, m_volumes[i].Now()};
            const Clip& playing = *fighter.myMoveSetScript->animatorControl->currentAnimationData->clip;
            // A clip with touches is taken if its fighter is the attacker, and then replaces the
            // one found before. A clip without touches serves only while no name has been found.
            if (playing.touches ? playing.touches->isAttacker : clip.empty()) clip = playing.Name();
        }
        const Vec3 eye = camera.Object().Position();
        // A winner may be shown alone, and a face shot shows one fighter on purpose, so neither
        // counts as a lack.
        const bool isLive = !KRN::GetWinner() && !ViewKeeper::ShowsFace();
        // One visible face is enough, so the better of the two counts.
        const float face = std::max(FaceShown(bodies, 0, eye), FaceShown(bodies, 1, eye));
        const std::string where = m_name + ", frame " + std::to_string(m_frame) + ", " + clip;
        constexpr float hidden = 0.1f;
        // The first two lacks exclude each other: either nobody is seen, or exactly one is. Faces
        // are asked for only during specials.
        See(m_now[0], isLive && !isSeen[0] && !isSeen[1], where);
        See(m_now[1], isLive && isSeen[0] != isSeen[1], where);
        See(m_now[2], isLive && KRN::IsInSpecial() && face < hidden, where);
    }

    // Follows one lack from picture to picture. The count grows while it lasts, and `where` is set
    // in its first frame. When it ends, it is added to the list if it lasted 7 frames or more, and
    // the count starts anew.
    void See(Lack& lack, bool isNow, const std::string& where)
    {
        if (isNow && lack.frames++ == 0) lack.where = where;
        if (isNow) return;
        constexpr int brief = 6; // frames that nobody notices
        if (lack.frames > brief) m_lacking.push_back(lack);
        lack.frames = 0;
    }

    const BareFight& m_fight;
    std::string m_name;
    std::vector<Lack>& m_lacking;
    // In the order of the indexes that Look() uses.
    std::array<Lack, 3> m_now{{{.what = "both fighters"}, {.what = "one fighter"}, {.what = "faces"}}};
    std::array<BodyVolume, 2> m_volumes;
    int m_frame = 0;
    // Declared last, so that it is connected after everything Look() uses has been made, and
    // disconnected before any of it goes.
    Connection m_draw;
};

// Sorts the caller's list itself, with the longest lack first.
void Print(std::vector<Lack>& lacking)
{
    std::ranges::sort(lacking, std::greater(), &Lack::frames);
    for (const Lack& lack : lacking)
        std::printf("%4d frames without %s: %s\n", lack.frames, lack.what.c_str(), lack.where.c_str());
}

constexpr std::array names{"Titan",   "Falcon", "Juniper", "Granite", "Baker",  "Polar",     "Comet", "Anvil",
                           "Thistle", "Oak",    "Mantis",  "Velvet",  "Walrus", "Scarecrow", "Ray",   "Thunder"};

void Watch(const std::string& one, const std::string& other, eMatchType rules, uint64_t seed,
           std::vector<Lack>& lacking)
{
    Random::Start(seed);
    // The rules are shared by all fights, so they are changed only while this one is made and put
    // back at once.
    const eMatchType before = std::exchange(Pairing::rules, rules);
    BareFight fight(one, other);
    Pairing::rules = before;
    fight.LetComputersPlay();
    ASSERT_TRUE(fight.RunToBell());
    const Watcher watcher(fight, one + ":" + other + " " + std::string(EnumText(rules)) + " " + std::to_string(seed),
                          lacking);
    fight.RunFrames(70 * static_cast<int>(BareFight::framesPerSecond));
}

/// Lets the wrestler perform each special in the middle of the ring and at both ends.
void WatchSpecials(const std::string& one, const std::string& other, eMatchType rules, std::vector<Lack>& lacking)
{
    // Three buttons at three places make nine fights. Each starts afresh, so that no special
    // changes the health or the places for the next one.
    for (const eButton button : {eButton::MOVE_1, eButton::MOVE_2, eButton::MOVE_3})
        for (const float place : {-2.2f, 0.0f, 2.2f}) {
            const eMatchType before = std::exchange(Pairing::rules, rules);
            RealFight fight(one, other);
            Pairing::rules = before;
            ASSERT_TRUE(fight.RunToBell());
            // The fighters stand 1.2 metres apart around the place: for -2.2 they are at -2.8 and
            // -1.6.
            fight.Fighter(1).Object().SetPosition({place - 0.6f, 0.0f, 0.0f});
            fight.Fighter(2).Object().SetPosition({place + 0.6f, 0.0f, 0.0f});
            fight.RunFrames(60);
            fight.GiveEnergy(1);
            // Watching begins only now, after the frames in which the camera follows the fighters
            // to their new places, and before the button is pressed.
            const Watcher watcher(
                fight, one + ":" + other + " " + std::string(EnumText(rules)) + " at " + std::to_string(place),
                lacking);
            fight.Press(1, button);
            fight.RunFrames(8 * static_cast<int>(BareFight::framesPerSecond));
        }
}

}

TEST(SeenFighters, StayInThePictureAndShowAFaceInHoldsOnTheMat)
{
    constexpr int longest = 45; // frames without any face
    std::vector<Lack> lacking;
    WatchSpecials("Baker", "Oak", eMatchType::NoDQ, lacking); // a crab, a lift and a throw
    // Losing a fighter for longer than the watcher overlooks fails at once, while a time without
    // faces may last up to 44 frames.
    for (const Lack& lack : lacking) {
        EXPECT_EQ(lack.what, "faces") << lack.where;
        EXPECT_LT(lack.frames, longest) << lack.where;
    }
}

TEST(SeenFighters, DISABLED_InAllSpecials)
{
    std::vector<Lack> lacking;
    // The opponent is five names further on, from the start again after the end: Walrus, at 12,
    // meets Falcon, at 1. Nobody meets himself.
    for (size_t i = 0; i < names.size(); ++i)
        for (const eMatchType rules : {eMatchType::STANDARD, eMatchType::NoDQ})
            WatchSpecials(names[i], names[(i + 5) % names.size()], rules, lacking);
    Print(lacking);
}

TEST(SeenFighters, DISABLED_InFightsOfAllKinds)
{
    std::vector<Lack> lacking;
    // The rules take turns: seed 1 is STANDARD, 2 is SUBMISSION and 3 is NoDQ. Each wrestler comes
    // first twice in 32 seeds. The two indexes are never equal, because they differ by 6 * seed +
    // 3, which is odd, while 16 is even.
    for (uint64_t seed = 1; seed <= 32; ++seed) {
        const eMatchType rules = std::array{eMatchType::NoDQ, eMatchType::STANDARD, eMatchType::SUBMISSION}[seed % 3];
        Watch(names[seed % names.size()], names[(seed * 7 + 3) % names.size()], rules, seed, lacking);
    }
    // The second index goes from 8 to 11 and so needs no wrapping.
    for (uint64_t seed = 1; seed <= 4; ++seed) Watch(names[seed], names[seed + 7], eMatchType::LADDER, seed, lacking);
    Print(lacking);
}
