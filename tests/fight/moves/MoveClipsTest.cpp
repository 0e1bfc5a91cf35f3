// Checks the shipped clips for mistakes that would look ridiculous. tools/art/measures.py measures more while clips are
// made.
#include "engine/anim/ClipFile.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <map>

namespace {

// Turns event times, which are in seconds, into frames, and differences between frames into rates
// per second.
constexpr float framesPerSecond = 30.0f;

// A clip with its skeleton, both read from one .glb file, and the notes from the .json file of the
// same name beside it.
struct ShippedClip
{
    std::string name;
    Json notes;
    std::shared_ptr<Clip> clip;
    std::shared_ptr<Skeleton> skeleton;

    explicit ShippedClip(const std::filesystem::path& path) : name(path.stem().string())
    {
        std::string file = *Files::Read(path);
        clip = *ClipFile::ReadClip(file);
        skeleton = *ClipFile::ReadSkeleton(file);
        // The text is used twice: parsed as plain JSON for members such as "apart", and read into
        // the clip itself.
        std::string text = *Files::Read(std::filesystem::path(path).replace_extension(".json"));
        notes = *Json::Parse(text);
        EXPECT_TRUE(ClipFile::ReadNotes(*clip, text)) << name;
    }

    int Frames() const { return clip->Tracks().frames; }
    // The rotations are stored frame after frame, one for each joint. With 20 joints, for example,
    // frame 3 begins at index 60. The pointer leads to the first joint's rotation and is valid as
    // long as the clip is.
    const Quat* Turns(int frame) const
    {
        return &clip->Tracks().rotations[static_cast<size_t>(frame) * skeleton->AllJoints().size()];
    }
    // Travel takes a share of the clip from 0 to 1, so in a clip of 31 frames, frame 15 is at 15 /
    // 30 = 0.5. The clip needs at least two frames.
    float RootTravel(int frame) const
    {
        return clip->Tracks().Travel(static_cast<float>(frame) / static_cast<float>(Frames() - 1)).position.z;
    }
    // A hit at 0.5 s falls on frame 15, so frames 13 to 17 count as near it.
    bool IsNearImpact(int frame) const
    {
        return std::ranges::any_of(*clip->Events(), [&](const ClipEvent& event) {
            return event.function == "OnHit" &&
                   std::abs(event.time * framesPerSecond - static_cast<float>(frame)) < 2.5f;
        });
    }
    bool IsHit(int frame) const
    {
        return std::ranges::any_of(*clip->Events(), [&](const ClipEvent& event) {
            return event.function == "OnHit" && std::lround(event.time * framesPerSecond) == frame;
        });
    }
    /// The places of all joints, relative to the beginning of the clip.
    std::vector<Vec3> Places(int frame) const
    {
        const ClipTracks& tracks = clip->Tracks();
        std::vector<Mat4> world;
        // Parents must come before their children in the list, since a joint's matrix is built
        // from the finished one of its parent.
        for (size_t i = 0; i < skeleton->AllJoints().size(); ++i) {
            Pose pose{skeleton->Rest(static_cast<int>(i)).position, Turns(frame)[i], Vec3(1.0f)};
            // Positions are stored just for the joints in `movers`; the others keep their rest
            // position. With two movers, the second one's place in frame 3 is at index 3 * 2 + 1 =
            // 7.
            auto mover = std::ranges::find(tracks.movers, static_cast<int>(i));
            if (mover != tracks.movers.end())
                pose.position = tracks.positions[static_cast<size_t>(frame) * tracks.movers.size() +
                                                 static_cast<size_t>(mover - tracks.movers.begin())];
            int parent = skeleton->AllJoints()[i].parent;
            world.push_back(parent < 0 ? ToMatrix(pose) : world[static_cast<size_t>(parent)] * ToMatrix(pose));
        }
        std::vector<Vec3> places;
        for (const Mat4& joint : world) places.emplace_back(joint[3]);
        return places;
    }
};

// The clips are read once, at the first call, and then shared by the tests. Folders below this one
// are not searched, so the clips in grips, rungs and pulls are not among them.
const std::vector<ShippedClip>& AllClips()
{
    static const std::vector<ShippedClip> clips = [] {
        std::vector<ShippedClip> found;
        for (const auto& file : std::filesystem::directory_iterator("content/animations"))
            if (file.path().extension() == ".glb") found.emplace_back(file.path());
        return found;
    }();
    return clips;
}

float DegreesBetween(Quat a, Quat b)
{
    // A quaternion and its negative are the same rotation, hence the absolute value. Rounding can
    // push the product slightly above 1, where acos gives no number, hence the limit.
    return glm::degrees(2.0f * std::acos(std::min(std::abs(glm::dot(a, b)), 1.0f)));
}

/// The largest angle between the same joint in two frames.
float Apart(const ShippedClip& from, int frame, const ShippedClip& to, int other)
{
    // Joints are compared by index, so both skeletons must list the same joints in the same order.
    float most = 0.0f;
    for (size_t i = 0; i < from.skeleton->AllJoints().size(); ++i)
        most = std::max(most, DegreesBetween(from.Turns(frame)[i], to.Turns(other)[i]));
    return most;
}

}

TEST(MoveClips, NoJointFlipsAndNoBodyJumps)
{
    for (const ShippedClip& it : AllClips()) {
        std::vector<std::vector<Vec3>> places;
        for (int frame = 0; frame < it.Frames(); ++frame) {
            places.push_back(it.Places(frame));
            if (frame > 0) EXPECT_LT(Apart(it, frame - 1, it, frame), 110.0f) << it.name << " at frame " << frame;
            EXPECT_GT(std::ranges::min(places.back(), {}, &Vec3::y).y, -0.02f)
                << it.name << " sinks at frame " << frame;
        }
        // The first and last frames are left out because the calculation needs a neighbour on both
        // sides.
        for (int frame = 1; frame + 1 < it.Frames(); ++frame) {
            if (it.IsNearImpact(frame)) continue;
            for (size_t joint = 1; joint < 6; ++joint) { // the joints from the hips to the head
                auto at = [&](int when) { return places[static_cast<size_t>(when)][joint]; };
                // The second difference of three places gives an acceleration. Steps of 0.1 and
                // then 0.2 differ by 0.1, and 0.1 * 30 * 30 = 90 is still below the limit.
                float jerk =
                    glm::length(at(frame + 1) - 2.0f * at(frame) + at(frame - 1)) * framesPerSecond * framesPerSecond;
                EXPECT_LT(jerk, 110.0f) << it.name << " at frame " << frame;
            }
        }
    }
}

TEST(MoveClips, EveryClipEndsWhereAnotherBegins)
{
    for (const ShippedClip& it : AllClips()) {
        // these clips need no clip after them, since the match ends with them
        if (it.name.starts_with("LadderTake") || it.name.starts_with("Victory") ||
            it.name.find("Success") != std::string::npos)
            continue;
        float nearest = 180.0f;
        // A clip is compared with its own beginning too, so one that repeats itself passes.
        for (const ShippedClip& next : AllClips()) nearest = std::min(nearest, Apart(it, it.Frames() - 1, next, 0));
        // degrees; not 0, since the arms differ a little between clips for wrestlers of different builds
        EXPECT_LT(nearest, 30.0f) << it.name;
    }
}

/// Expects that a clip which is only drawn has the times and ways of the one with which the fight computes.
static void ExpectSameCourse(const ShippedClip& drawn, const ShippedClip& shared)
{
    // Both clips are read with the same frame numbers below, so a different length has to end the
    // comparison here.
    ASSERT_EQ(drawn.Frames(), shared.Frames()) << drawn.name;
    for (int frame = 0; frame < drawn.Frames(); ++frame) {
        EXPECT_NEAR(drawn.RootTravel(frame), shared.RootTravel(frame), 0.01f) << drawn.name << " at " << frame;
        // The drawn blow may be up to two frames away from the one that counts.
        if (shared.IsHit(frame)) EXPECT_TRUE(drawn.IsNearImpact(frame)) << drawn.name << " at " << frame;
    }
}

TEST(MoveClips, OwnClipsOfAClassKeepTheTimesAndWaysWithWhichTheFightComputes)
{
    int own = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator("content/animations/grips")) {
        const auto shared = std::ranges::find(AllClips(), file.path().stem().string(), &ShippedClip::name);
        // Folders, other files and clips without a shared counterpart are passed over. The count
        // at the end makes sure that enough clips were really compared.
        if (file.path().extension() != ".glb" || shared == AllClips().end()) continue;
        ++own;
        ExpectSameCourse(ShippedClip(file.path()), *shared);
    }
    EXPECT_GT(own, 100);
}

TEST(MoveClips, ClipsThatAreDrawnInTurnKeepTheTimesAndWaysOfTheOneThatTheFightRepeats)
{
    for (const auto& [folder, least] : std::map<std::string, int>{{"rungs", 10}, {"pulls", 24}}) {
        int clips = 0;
        for (const auto& file : std::filesystem::directory_iterator("content/animations/" + folder)) {
            if (file.path().extension() != ".glb") continue;
            std::string name = file.path().stem().string();
            // The variants are numbered, and without its digits a name is that of the shared clip.
            // Unlike in the test above, a name without a shared clip is an error.
            std::erase_if(name, [](char letter) { return letter >= '0' && letter <= '9'; });
            const auto shared = std::ranges::find(AllClips(), name, &ShippedClip::name);
            ASSERT_NE(shared, AllClips().end()) << name;
            ++clips;
            ExpectSameCourse(ShippedClip(file.path()), *shared);
        }
        EXPECT_GE(clips, least) << folder;
    }
}

TEST(MoveClips, TwoFightersNeverPassEachOther)
{
    int pairs = 0;
    for (const ShippedClip& action : AllClips()) {
        // The 6 below is the length of "Action", so "PinAction" would lead to "PinReaction".
        if (!action.name.ends_with("Action")) continue;
        std::string other = action.name.substr(0, action.name.size() - 6) + "Reaction";
        auto reaction = std::ranges::find(AllClips(), other, &ShippedClip::name);
        ASSERT_NE(reaction, AllClips().end()) << other;
        ASSERT_EQ(action.Frames(), reaction->Frames()) << action.name;
        for (int frame = 0; frame < action.Frames(); ++frame) {
            // Each fighter's travel along his own z axis closes the gap. From 1.5 apart, ways of
            // 0.6 and 0.4 leave 0.5 between them.
            float apart = action.notes["apart"].Float() - action.RootTravel(frame) - reaction->RootTravel(frame);
            EXPECT_GT(apart, 0.25f) << action.name << " at frame " << frame;
        }
        ++pairs;
    }
    EXPECT_GT(pairs, 8);
}
