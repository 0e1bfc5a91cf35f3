// How well hands close around what they hold. To see all clips for two, from the worst on:
//   build/fight_tests --gtest_also_run_disabled_tests --gtest_filter=Grips.DISABLED_OfAllClips
#include "engine/data/Resources.h"
#include "fight/presentation/DrawnPair.h"
#include "fight/presentation/DrawnSkin.h"
#include "fight/presentation/PosedActor.h"
#include "fight/presentation/SkinSurface.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdio>
#include <map>

namespace {

// While the clip runs, `gaps` holds sums over the measured pictures, and they become means when
// the clip is over. `worst` and `when` tell the largest gap of the palm and its second in the
// clip; finger tips don't count for them.
struct Grip
{
    std::string name;                  // the hand, and what it holds
    int pictures = 0, open = 0;        // in which it holds firmly, and in which the palm is off the skin
    std::map<std::string, float> gaps; // mean metres
    float worst = 0.0f, when = 0.0f;
};

/// How each hand of the attacker holds the opponent in a move, as a fight draws it.
std::vector<Grip> GripsIn(const std::string& move, const std::string& by, const std::string& on)
{
    PosedActor attacker(move + "Action", by, 0.0f, false), victim(move + "Reaction", on, 0.0f, true);
    DrawnPair pair;
    SkinSurface skin;
    skin.BelongTo(victim.figure);
    std::map<std::string, Grip> grips;
    constexpr float frame = 1.0f / 60.0f;
    // Both figures are posed and bent in all 60 frames a second, as `Bend` is given the length of
    // one frame. Finding the nearest skin is slow by comparison, so a picture is measured once in
    // 8 frames, which makes 7.5 a second.
    constexpr int every = 8;
    for (int i = 0; static_cast<float>(i) * frame < attacker.clip->Length(); ++i) {
        const float seconds = static_cast<float>(i) * frame;
        attacker.Show(seconds);
        victim.Show(seconds);
        pair.Bend({attacker.Played(), victim.Played()}, {}, frame);
        if (i == 0 || i % every) continue;
        for (const auto& grip : attacker.clip->touches->grips) {
            // Grips of boots and grips without a spot on the partner are left out. The name must
            // start with "Hand" because the side is cut off after four letters: "HandL" gives "L",
            // which leads to "FingersL" and "FingerTipsL".
            if (!grip.hand.starts_with("Hand") || grip.partnerSpot.empty()) continue;
            constexpr float settled = 0.15f;
            // The hand gets 0.15 s to close before it is judged: a grip that begins at 1.0 s
            // counts from 1.15 s on. A shorter grip gives no picture and hence no entry in the
            // map.
            if (seconds < grip.begin + settled || seconds > grip.end) continue;
            const std::string side = grip.hand.substr(4);
            // Grips of the same hand on the same spot at different times of the clip share one
            // entry, so their pictures are added up.
            Grip& seen = grips[grip.hand + " on " + grip.partnerSpot];
            seen.name = grip.hand + " on " + grip.partnerSpot;
            ++seen.pictures;
            float worst = 0.0f;
            // The skin must be taken after `Bend`, since the points have to fit the pose in which
            // the hand is measured.
            const std::vector<Vec3> points = SkinOf(victim.figure);
            const auto gapTo = [&](Vec3 place) {
                // The search starts at one metre, so a hand that is farther away counts as one
                // metre off.
                float gap = 1.0f;
                for (const Vec3& point : points) gap = std::min(gap, glm::distance(point, place));
                return gap;
            };
            const SceneObject &hand = *attacker.figure.FindDeep(grip.hand),
                              &fingers = *attacker.figure.FindDeep("Fingers" + side);
            // This also keeps the gap of the palm in `worst` for the checks below, while the gap
            // of the finger tips only goes into its sum.
            seen.gaps["Hand"] += worst = gapTo(hand.ToWorld(HandAxes(hand).MiddleOfPalm(fingers)));
            seen.gaps["FingerTips"] += gapTo(attacker.figure.FindDeep("FingerTips" + side)->Position());
            constexpr float off = 0.06f;
            seen.open += worst > off;
            // The time has to be compared before `worst` is raised in the next line, or no picture
            // would ever count as a new worst one.
            if (worst > seen.worst) seen.when = seconds;
            seen.worst = std::max(seen.worst, worst);
        }
    }
    std::vector<Grip> all;
    for (auto& [name, grip] : grips) {
        // Entries are made together with their first picture, so `pictures` is at least 1 here.
        for (auto& [part, gap] : grip.gaps) gap /= static_cast<float>(grip.pictures);
        all.push_back(grip);
    }
    attacker.figure.DestroyNow();
    victim.figure.DestroyNow();
    return all;
}

}

TEST(Grips, StayOnTheSkinAlsoIfTheOpponentsOwnArmIsBentLater)
{
    // The mean has to be better than the 6 cm from which a single picture counts as open, so a few
    // loose moments are allowed but not a hand that stays off.
    constexpr float farthest = 0.045f; // metres from a palm to the nearest point of the skin, on average
    for (const char* move : {"HoldArmLoop", "HoldCrabLoop", "HoldLoop"})
        for (const auto& [by, on] : {std::pair{"Baker", "Titan"}, {"Walrus", "Titan"}, {"Titan", "Comet"}})
            for (const Grip& grip : GripsIn(move, by, on))
                EXPECT_LT(grip.gaps.at("Hand"), farthest) << move << ", " << by << " and " << on << ", " << grip.name;
}

TEST(Grips, DISABLED_OfAllClips)
{
    std::vector<std::pair<Grip, std::string>> all;
    for (const std::string& path : Resources::ListAll(typeid(Clip))) {
        constexpr std::string_view folder = "animations/", ending = "Action";
        if (!path.starts_with(folder) || !path.ends_with(ending)) continue;
        // "animations/HoldLoopAction" has 25 letters; without the 11 of the folder and the 6 of
        // the ending, the 8 of "HoldLoop" remain.
        const std::string move = path.substr(folder.size(), path.size() - folder.size() - ending.size());
        const auto clip = Resources::Load<Clip>(path);
        if (!clip->touches || !Resources::Load<Clip>("animations/" + move + "Reaction")) continue;
        for (const auto& [by, on] :
             {std::pair{"Baker", "Titan"}, {"Walrus", "Titan"}, {"Titan", "Comet"}, {"Ray", "Oak"}})
            for (const Grip& grip : GripsIn(move, by, on)) all.emplace_back(grip, move + ", " + by + " and " + on);
    }
    // A grip ranks high if it is both far off and often open: 10 cm with 5 open pictures (0.5)
    // comes before 20 cm with 2 (0.4). Grips without an open picture come last.
    std::ranges::sort(all, std::greater(),
                      [](const auto& one) { return one.first.worst * static_cast<float>(one.first.open); });
    for (const auto& [grip, name] : all)
        std::printf("%3d of %3d pictures open, palm %5.1f, tips %5.1f cm, worst %5.1f at %.1f s: %s, %s\n", grip.open,
                    grip.pictures, 100.0f * grip.gaps.at("Hand"), 100.0f * grip.gaps.at("FingerTips"),
                    100.0f * grip.worst, grip.when, name.c_str(), grip.name.c_str());
}
