// All files of the starter moves, and whether they fit together.
#include "engine/anim/Clip.h"
#include "engine/base/program/Log.h"
#include "fight/combat/FrameLink.h"
#include "fight/combat/Hit.h"
#include "fight/kinds/eEventNames.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveLibrary.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <map>
#include <set>

using testing::IsEmpty;

namespace {

/// Collects the errors that are logged while moves are loaded: unknown names, and members of the wrong type.
class Complaints
{
public:
    std::vector<std::string> lines;

    // Each line is copied, since the view need not outlive the call. The listener holds a pointer
    // to this object, so the destructor has to remove it.
    Complaints() : m_listener(Log::AddListener([this](auto, std::string_view line, auto) { lines.emplace_back(line); }))
    {}
    ~Complaints() { Log::RemoveListener(m_listener); }

private:
    int m_listener;
};

std::vector<Ptr<MoveInfo>> AllMoves(const std::string& gender)
{
    // Directories are listed in no fixed order. The set sorts the paths, so moves are loaded and
    // misfits reported in the same order everywhere.
    std::set<std::string> paths;
    // A path is kept relative to "content" and without its extension, such as
    // "16_MoveAssets/Male/Basic/Tap_1", which is the form that MoveLibrary::Load takes. Files
    // directly in a BasicMoves folder are left out.
    for (const auto& file : std::filesystem::recursive_directory_iterator("content/16_MoveAssets/" + gender))
        if (file.path().extension() == ".json" && file.path().parent_path().filename() != "BasicMoves")
            paths.insert(file.path().lexically_relative("content").replace_extension().generic_string());
    std::vector<Ptr<MoveInfo>> moves;
    for (const std::string& path : paths) moves.push_back(MoveLibrary::Load(path));
    return moves;
}

class MoveFiles : public testing::TestWithParam<std::string>
{
protected:
    MoveFiles()
    {
        // The readers have to be registered before the first move is loaded.
        MoveLibrary::RegisterReaders();
        moves = AllMoves(GetParam());
    }

    bool IsThere(const std::string& name) const
    {
        return std::any_of(moves.begin(), moves.end(), [&](Ptr<MoveInfo> move) { return move->name == name; });
    }
    /// Returns the names of the moves for which `fits` is false.
    template <class Fits> std::vector<std::string> Misfits(Fits fits) const
    {
        std::vector<std::string> names;
        for (Ptr<MoveInfo> move : moves)
            if (!fits(*move)) names.push_back(move->name);
        return names;
    }

    const std::string folder = "16_MoveAssets/" + GetParam() + "/";
    // Members are built before the constructor's body runs, so this already listens when the moves
    // are loaded there.
    Complaints complaints;
    std::vector<Ptr<MoveInfo>> moves;
};

}

TEST_P(MoveFiles, NameNothingThatIsMissing)
{
    // With an empty list the checks for misfits would pass without looking at anything.
    EXPECT_GE(moves.size(), 25u);
    EXPECT_THAT(complaints.lines, IsEmpty());
    EXPECT_THAT(Misfits([](const MoveInfo& move) { return move.animationClip != nullptr; }), IsEmpty());
    // The name has to be found among the moves of the same gender, since these are the ones loaded
    // here. A move that forces nothing on the opponent passes.
    EXPECT_THAT(Misfits([&](const MoveInfo& move) {
                    return std::all_of(move.opponentOverride.begin(), move.opponentOverride.end(),
                                       [&](const OpponentOverride& forced) { return IsThere(forced.moveName); });
                }),
                IsEmpty())
        << "the opponent's half";
}

TEST_P(MoveFiles, CallEventsThatThereAreBeforeTheyEnd)
{
    EXPECT_THAT(Misfits([](const MoveInfo& move) {
                    return std::all_of(move.customEvents.begin(), move.customEvents.end(),
                                       [&](const CustomEvent& event) {
                                           // An event must start at least five frames before the
                                           // end: in a move of 15 frames, frame 10 is the last
                                           // that will do.
                                           const bool comesInTime = event.startFrame <= move.totalFrames - 5;
                                           return EnumFrom<eEventNames>(event.callbackName) && comesInTime;
                                       });
                }),
                IsEmpty());
}

TEST_P(MoveFiles, HitWhileTheyLast)
{
    EXPECT_THAT(Misfits([](const MoveInfo& move) {
                    return std::all_of(move.hits.begin(), move.hits.end(), [&](Ptr<Hit> hit) {
                        // Frames count from 0, so a hit in a move of 15 frames may be active until
                        // frame 14 at the latest. A hit without hurt boxes is a misfit as well.
                        return !hit->hurtBoxes.empty() && hit->activeFramesEnds < move.totalFrames;
                    });
                }),
                IsEmpty());
}

TEST_P(MoveFiles, FallAtFullSpeed)
{
    EXPECT_THAT(Misfits([](const MoveInfo& move) {
                    // This has to come first, because without hits there would be no hardest one
                    // to dereference below.
                    if (move.hits.empty() || move.slowMoEffects.empty()) return true;
                    // Of several hits with the same damage, the first is taken.
                    const Ptr<Hit> hardest = *std::ranges::max_element(move.hits, {}, &Hit::damageOnHit);
                    return move.slowMoEffects.front().castingFrame >= hardest->activeFramesBegin;
                }),
                IsEmpty())
        << "slow motion must wait until the hardest blow has landed";
}

TEST_P(MoveFiles, StayOnTheGround)
{
    EXPECT_THAT(Misfits([](const MoveInfo& move) {
                    // Travel at 1 is the whole way of the clip, so a move may leave the ground in
                    // between if it ends at the height where it began.
                    return std::abs(move.animationClip->Tracks().Travel(1.0f).position.y) < 0.01f;
                }),
                IsEmpty());
}

TEST_P(MoveFiles, HaveAButtonOfTheirOwnForEachStrike)
{
    std::map<ButtonPress, std::string> owners;
    EXPECT_THAT(Misfits([&](const MoveInfo& move) {
                    if (move.buttonExecution.empty()) return true;
                    // The first move with a button becomes its owner. For a later one try_emplace
                    // changes nothing and returns the owner's entry, whose name then differs, so
                    // the later move is the misfit.
                    return owners.try_emplace(move.EngineButton(), move.name).first->second == move.name;
                }),
                IsEmpty());
}

TEST_P(MoveFiles, LeadToAPinAndBackToTheFeet)
{
    // Misfits lists the moves that fail a condition, so with the condition reversed it lists those
    // that meet it. One such move is enough.
    auto has = [&](auto fits) { return !Misfits([&](const MoveInfo& move) { return !fits(move); }).empty(); };
    EXPECT_TRUE(
        has([](const MoveInfo& move) { return move.m_isStandupType && move.m_standType == eStandUpType::IsStanding; }));
    for (eReversalResult role :
         {eReversalResult::INIT_1, eReversalResult::LOOP, eReversalResult::SUCCESS, eReversalResult::COUNTER})
        EXPECT_TRUE(has([&](const MoveInfo& move) { return move.m_isPinType && move.m_reversalType == role; }))
            << EnumText(role);
    // The links from a pin to the moves that follow must be in this order, since the pin's result depends on it.
    const Ptr<MoveInfo> loop = MoveLibrary::Load(folder + "Specials/Pins/Generic/Generic Pin Loop Action");
    std::vector<eReversalResult> outcomes;
    for (Ptr<FrameLink> link : loop->frameLinks) outcomes.push_back(link->m_isSuccessCase);
    EXPECT_THAT(outcomes,
                testing::ElementsAre(eReversalResult::SUCCESS, eReversalResult::COUNTER, eReversalResult::LOOP));
}

TEST_P(MoveFiles, AreSharedAndPlayedAsCopies)
{
    const Ptr<MoveInfo> tap = MoveLibrary::Load(folder + "Basic/Tap_1");
    // Loading a path again gives the same object and not an equal one. Fights share it, which is
    // why it is frozen together with its hits.
    EXPECT_EQ(tap, MoveLibrary::Load(folder + "Basic/Tap_1"));
    EXPECT_TRUE(tap->IsFrozen() && tap->hits[0]->IsFrozen());
    EXPECT_EQ(tap->totalFrames, 15);

    Heap heap;
    // The copy has its own hits, sound effects and links, so marks made while it plays don't reach
    // the shared move. The moves that a link leads to are not copied: both links point to the same
    // ones.
    const Ptr<MoveInfo> playing = heap.Copy(tap);
    playing->hits[0]->disabled = playing->soundEffects[0].casted = true;
    EXPECT_FALSE(playing->IsFrozen());
    EXPECT_FALSE(tap->hits[0]->disabled || tap->soundEffects[0].casted);
    EXPECT_EQ(playing->frameLinks[0]->linkableMoves, tap->frameLinks[0]->linkableMoves);
    EXPECT_NE(playing->frameLinks[0], tap->frameLinks[0]);
    // A path without a file gives null.
    EXPECT_FALSE(MoveLibrary::Load(folder + "Basic/Tap_99"));
}

// The parameter is also the name of the folder from which the moves are loaded.
INSTANTIATE_TEST_SUITE_P(OfBothGenders, MoveFiles, testing::Values("Male", "Female"));
