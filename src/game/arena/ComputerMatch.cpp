/*
 * Plays a whole match between computers and reports what happened in it. Arm writes down the kind
 * of run first, since the BareFight that Watch creates takes it up as it begins. Watch then
 * alternates between running a frame and Observer::AfterStep, while the observer also collects
 * moves, blows and the result from the fight's events. Play does this once; PlayWithRewinds
 * records a match, replays it with the same teams, and compares the two by their hashes.
 */
#include "game/arena/ComputerMatch.h"

#include "determinism/proof/DeterminismSyncTest.h"
#include "determinism/run/DeterminismArming.h"
#include "determinism/run/DeterminismMode.h"
#include "determinism/run/RunFailures.h"
#include "determinism/snapshot/DeterminismStateRing.h"
#include "engine/base/Fnv1a.h"
#include "engine/base/Random.h"
#include "engine/scene/SceneObject.h"
#include "fight/ai/TindraRandomAI.h"
#include "fight/ai/agents/MLUtility.h"
#include "fight/ai/agents/QVAgent.h"
#include "fight/cards/Card.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/CallBackManager.h"
#include "fight/moves/MoveInfo.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagPlayer.h"
#include "game/arena/BareFight.h"
#include "game/arena/PressedKeys.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <fstream>

namespace {

// At 60 frames a second, these are 24000 frames. A match without a winner by then isn't good.
constexpr float longestSeconds = 400.0f; // longest time of a match, including the intros
constexpr int oneToEightSteps = -1;      // special value for the number of rewound steps: one to eight in turn

std::vector<std::string> NamesOf(const TagTeam& team)
{
    std::vector<std::string> names;
    for (const Ptr<TagPlayer>& member : team.m_playerList) names.push_back(member->m_charInfo->characterName);
    return names;
}

/// Watches a match and records what happens in it.
class Observer
{
public:
    // Both fighters are asked for here, so the fight must be ready. The callbacks keep `this` and
    // references into the report, so the observer has to stay in place while it listens.
    explicit Observer(const BareFight& fight) : m_fight(fight)
    {
        const TagManager& teams = TagManager::Current();
        report.wrestlers = {NamesOf(*teams.m_playerTagTeam), NamesOf(*teams.m_opponentTagTeam)};
        m_end = KRN::OnRoundEnds.Connect([this](KRN::Player winner, KRN::Player) { End(*winner); });
        for (int player : {1, 2}) {
            CallBackManager& side = *fight.Fighter(player).m_callBackMgr;
            // Player 1 has index 0 and the other side 2 - 1 = 1; for player 2 these are 1 and 2 -
            // 2 = 0.
            MatchReport::Side& mine = report.sides[static_cast<size_t>(player - 1)];
            MatchReport::Side& theirs = report.sides[static_cast<size_t>(2 - player)];
            // After a rewind, steps run again and their events fire again. Leaving out the
            // resimulated ones here and below keeps a move or blow from being counted twice.
            m_hears.push_back(side.Del_OnSetMove.Connect([this, player](const Ptr<MoveInfo>& move) {
                if (!DeterminismMode::IsResimulating()) CountMove(player, *move);
            }));
            // A side's hits and reversals are counted for the other side, its blocks for itself.
            m_hears.push_back(
                side.Del_OnHit.Connect([&](auto&&) { theirs.blows += !DeterminismMode::IsResimulating(); }));
            m_hears.push_back(
                side.Del_OnBlockHit.Connect([&](auto&&) { mine.blocks += !DeterminismMode::IsResimulating(); }));
            m_hears.push_back(
                side.Del_OnReverse.Connect([&] { theirs.reversals += !DeterminismMode::IsResimulating(); }));
        }
    }

    void AfterStep()
    {
        ++report.steps;
        // Chains the hashes of the steps in the manner of FNV-1a, so the result depends on each
        // step and on their order. This includes the intros, while the numbers below start with
        // the live fight.
        report.hash = (report.hash ^ m_fight.Hash()) * Fnv1a::Prime64;
        if (!DeterminismMode::FightIsLive() || IsOver()) return;
        constexpr float step = 1.0f / BareFight::framesPerSecond;
        report.seconds += step;
        if (IsResting(1) && IsResting(2)) report.idleSeconds += step;
        // This is the health of the two who are in the ring now, so a tag can change the lead as
        // well.
        const float lead = Health(1) - Health(2);
        // The product is negative if the lead has changed sides. A tie doesn't replace m_lead:
        // leads of 10, 0 and -5 count as one change, at -5. At the start m_lead is 0, so the first
        // lead is no change.
        if (lead * m_lead < 0.0f) ++report.leadChanges;
        if (lead != 0.0f) m_lead = lead;
        for (int player : {1, 2}) CountTag(player);
        // With fighters at x = -1 and x = 2, the middle is 0.5. Line shows the distance between
        // its extremes as "roamed".
        const float middle =
            (m_fight.Fighter(1).Object().Position().x + m_fight.Fighter(2).Object().Position().x) * 0.5f;
        report.leftmost = std::min(report.leftmost, middle);
        report.rightmost = std::max(report.rightmost, middle);
    }

    // The winner's name doubles as the mark for the end, which End sets; an empty name would leave
    // the match running.
    bool IsOver() const { return !report.winner.empty(); }

    MatchReport report;

private:
    float Health(int player) const { return m_fight.Fighter(player).m_healthManager->m_CurrentHealth; }

    bool IsResting(int player) const
    {
        const ControlsScript& fighter = m_fight.Fighter(player);
        return !fighter.currentMove && fighter.currentSubState == SubStates::Resting && !fighter.isBlocking;
    }

    void CountMove(int player, const MoveInfo& move)
    {
        const Ptr<Card> card = m_fight.Fighter(player).GetCurrentCard();
        if (!card || IsOver()) return;
        report.moves.insert(card->m_key);
        MatchReport::Side& side = report.sides[static_cast<size_t>(player - 1)];
        side.strikes += card->m_type == eMoveType::TAP || card->m_type == eMoveType::SWIPE;
        // Strikes are counted by now. A special counts through a move that is marked as a success
        // and is no pin; the other moves of its card stop here.
        if (!card->isSpecial() || move.m_reversalType != eReversalResult::SUCCESS || move.m_isPinType) return;
        ++side.specials;
        side.signatures += card->m_specialTier == eCardTier::SP_SIGNATURE;
        side.supers += card->m_specialTier == eCardTier::SP_SUPER;
        side.together += card->m_isTandemTagMove;
        ++report.specials[card->m_key];
    }

    void CountTag(int player)
    {
        const auto side = static_cast<size_t>(player - 1);
        const ControlsScript* fighter = &m_fight.Fighter(player);
        // The pointer is null before the first live step, so the fighter who starts isn't counted
        // as a tag. After that, a different fighter than in the step before is one tag.
        report.sides[side].tags += m_inRing[side] && m_inRing[side] != fighter;
        m_inRing[side] = fighter;
    }

    void End(const KRNCharacterInfo& winner)
    {
        report.winner = winner.characterName;
        report.winningSide = &winner == KRN::GetPlayer1() ? 1 : 2;
        const eQTEType type = m_fight.Fighter(report.winningSide).special.m_qteType;
        // The first reason that fits wins: a match that ran out of time is reported as "time",
        // whatever m_qteType holds. "pin" is concluded from the rules, not from an actual pin.
        report.by = KRN::HasEndedOnTime()                 ? "time"
                    : type == eQTEType::SUBMISSION_TAPOUT ? "submission"
                    : FightBase::HasPins(Pairing::rules)  ? "pin"
                                                          : "move";
    }

    const BareFight& m_fight;
    Connection m_end;
    std::vector<Connection> m_hears;
    std::array<const ControlsScript*, 2> m_inRing{};
    float m_lead = 0.0f;
};

void LetComputerPlay(const BareFight& fight, const MatchPlan& plan)
{
    fight.LetComputersPlay();
    for (const int player : {1, 2})
        TindraRandomAI::Of(player)->SetTeamDifficulty(plan.difficulties[static_cast<size_t>(player - 1)]);
}

/// Writes one line for each decision: the agent's wishes, the reward for the last decision, whether one side has
/// reached the number of hits that ends a round of the training, and what the agent saw.
void WriteExperience(QVAgent& agent, const std::string& path)
{
    // A file stream can't be copied, but a shared pointer to it can, so the callback stays
    // copyable. The file is closed along with the last copy.
    agent.learn = [file = std::make_shared<std::ofstream>(path)](const auto& seen, const auto& wanted, float reward,
                                                                 bool isEnd) {
        for (const bool wish : wanted) *file << wish << ' ';
        *file << reward << ' ' << isEnd;
        for (const float number : seen) *file << ' ' << number;
        *file << '\n';
    };
}

void LetAgentPlay(const BareFight& fight, const MatchPlan& plan)
{
    const std::optional<eAI_Type> type = EnumFrom<eAI_Type>(plan.agent);
    // If the plan's agent isn't the name of an eAI_Type, the match goes on with the computers
    // alone.
    if (!type) return;
    auto& board = fight.Hub().Object().Add<MLUtility>();
    board.side = plan.agentSide;
    board.SetAIMode(*type);
    if (QVAgent* agent = board.Agent(); agent && !plan.experience.empty()) WriteExperience(*agent, plan.experience);
}

void Arm(const std::string& mode, const MatchPlan& plan)
{
    DeterminismArmFile arm;
    arm.mode = arm.runId = mode;
    // Recording and replay use the same file name, so that the replay finds the input of the match
    // before it.
    arm.inputFile = "match.txt";
    arm.seed = plan.seed;
    arm.fightLiveFrame = 5;
    arm.synctestDepth = oneToEightSteps;
    arm.synctestDeep = false; // the deep test of rewinds is off, since it would take a hundred times as long
    // Without the saved file the fight wouldn't know its mode, so this fails before a match
    // begins.
    if (!DeterminismArming::Save(arm))
        throw InvalidOperation("A match needs a data folder that can be written; see --data");
    DeterminismArming::isComputersMatch = true;
}

/// Gives the second side two advantages that otherwise only the player's side has: how fast energy fills, and the last
/// chances in a pin.
void MakeEven(const BareFight& fight)
{
    fight.Fighter(2).MyEnergySystem()->m_isEven = true;
    // Pins belong to the single wrestler, so partners who still wait for their tag need the
    // number, too.
    for (const Ptr<TagPlayer>& member : TagManager::Current().m_opponentTagTeam->m_playerList)
        member->m_controlScript->pins.lastChanceNum = fight.Fighter(1).pins.lastChanceNum;
}

/// Runs the match to its end. While a recording is played, no agent and no keys control the fighters.
MatchReport Watch(const Pairing::Teams& teams, const MatchPlan& plan, bool isRecording = false)
{
    BareFight fight(teams[0], teams[1]);
    if (!fight.IsReady()) return {};
    // This depends on the plan and not on isRecording, since a replay must begin with the same
    // advantages as the match that was recorded. If keys are pressed for a player, the sides stay
    // uneven.
    if (plan.keys.empty()) MakeEven(fight);
    std::optional<PressedKeys> keys;
    if (!isRecording) {
        LetComputerPlay(fight, plan);
        LetAgentPlay(fight, plan);
        if (!plan.keys.empty()) keys.emplace(plan.keys);
    }
    Observer observer(fight);
    for (int frame = 0; !observer.IsOver() && frame < longestSeconds * BareFight::framesPerSecond; ++frame) {
        if (keys) keys->Press();
        fight.RunFrames();
        observer.AfterStep();
    }
    observer.report.isGood = observer.IsOver();
    if (DeterminismSyncTest::IsOn) {
        observer.report.rollbacks = DeterminismStateRing::Restores;
        // The spaces belong to the search: without the last one, a text such as "mismatches=01"
        // would match as well. If the wording of Describe changes, this has to follow, or matches
        // with rewinds are no longer good.
        observer.report.isGood &= DeterminismSyncTest::Describe().find(" mismatches=0 ") != std::string::npos;
    }
    // The run ends after its rollbacks and mismatches have been read, and while the fight still
    // exists.
    DeterminismMode::EndRun("played");
    return observer.report;
}

}

MatchReport ComputerMatch::Play(const MatchPlan& plan)
{
    Random::Start(static_cast<uint64_t>(plan.seed));
    const Pairing::Teams teams = Pairing::Draw(plan.wrestlers);
    Arm(DeterminismArmFile::ModeHashOnly, plan);
    return Watch(teams, plan);
}

MatchReport ComputerMatch::PlayWithRewinds(const MatchPlan& plan)
{
    // The draw comes after the start of the random numbers, so that the seed determines it. The
    // teams are drawn once and used for both matches.
    Random::Start(static_cast<uint64_t>(plan.seed));
    const Pairing::Teams teams = Pairing::Draw(plan.wrestlers);
    Arm(DeterminismArmFile::ModeRecord, plan);
    const MatchReport recorded = Watch(teams, plan);
    Arm(DeterminismArmFile::ModeReplay, plan);
    MatchReport replayed = Watch(teams, plan, true);
    // Equal hashes mean that the replay went through the same states as the recording, in the same
    // order, in spite of its rewinds.
    replayed.isGood &= replayed.hash == recorded.hash;
    return replayed;
}

std::string MatchReport::Line() const
{
    // Takes a pointer to a member of Side and shows it for both sides: 12 strikes against 9 become
    // "12/9".
    const auto all = [this](auto count) { return fmt::format("{}/{}", sides[0].*count, sides[1].*count); };
    std::vector<std::string> shown;
    for (const auto& [key, times] : specials) shown.push_back(fmt::format("{}:{}", key, times));
    // Idle time is shown as a share: 30 of 120 seconds give 0.25. The divisor is at least 1, so a
    // match that never went live gives 0 instead of a division by zero.
    return fmt::format("winner={} by={} steps={} hash={:016x} seconds={:.1f} hits={} rollbacks={} side={} idle={:.2f} "
                       "wrestlers={}/{} moves={} leads={} strikes={} blows={} blocks={} specials={} signatures={} "
                       "supers={} together={} reversals={} tags={} roamed={:.1f} shown={}",
                       winner.empty() ? "nobody" : winner, by.empty() ? "nothing" : by, steps, hash, seconds, Hits(),
                       rollbacks, winningSide, idleSeconds / std::max(seconds, 1.0f), fmt::join(wrestlers[0], "+"),
                       fmt::join(wrestlers[1], "+"), moves.size(), leadChanges, all(&Side::strikes), all(&Side::blows),
                       all(&Side::blocks), all(&Side::specials), all(&Side::signatures), all(&Side::supers),
                       all(&Side::together), all(&Side::reversals), all(&Side::tags), rightmost - leftmost,
                       fmt::join(shown, "+"));
}
