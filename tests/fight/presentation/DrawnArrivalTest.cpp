// Fighters whom the fight puts aside between two parts of a special are led there in the picture.
#include "fight/presentation/DrawnArrival.h"

#include "fight/presentation/PosedActor.h"

#include <gtest/gtest.h>

TEST(DrawnArrival, LeadsTwoWhoHoldEachOtherToTheirNewPlaces)
{
    constexpr float frame = 1.0f / 60.0f, farthest = 0.06f; // seconds; metres in a frame
    PosedActor attacker("BodySlamAction", "", 1.0f, false);
    PosedActor victim("BodySlamReaction", "", 1.0f, true);
    const std::array actors{&attacker, &victim};
    const auto hips = [](const PosedActor& actor) { return actor.figure.FindDeep("Hips")->Position(); };
    DrawnArrival arrival;
    // The clip is shown at the same second in each picture, so the hips move only through the new
    // place of the figures and through what DrawnArrival does about it.
    const auto draw = [&] {
        for (PosedActor* actor : actors) actor->Show(1.0f);
        arrival.Draw({attacker.Played(), victim.Played()}, frame);
    };
    draw();
    draw();
    const Vec3 apart = hips(victim) - hips(attacker), begin = hips(attacker), way(0.4f, 0.0f, 0.0f);
    // Both figures jump 0.4 m at once. At less than 6 cm a frame the picture needs at least seven
    // frames to follow, and the loop gives it sixty.
    for (PosedActor* actor : actors) actor->figure.SetPosition(actor->figure.Position() + way);
    Vec3 last = begin;
    for (int i = 0; i < 60; ++i) {
        draw();
        EXPECT_LT(glm::distance(last, hips(attacker)), farthest) << "in frame " << i;
        // The two must travel as one, or the hold would come apart on the way.
        EXPECT_LT(glm::distance(apart, hips(victim) - hips(attacker)), 0.001f) << "in frame " << i;
        last = hips(attacker);
    }
    EXPECT_LT(glm::distance(begin + way, last), 0.01f);
}
