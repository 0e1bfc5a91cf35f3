/*
 * Makes tables ahead of their first use, in small portions per Tick. Until both fighters are
 * complete, each Tick only tries to build the list of jobs. Afterwards it first lets the exchange
 * with the other device work on the list and then continues baking at m_nextJob, which only moves
 * forward. In lockstep matches the exchange can take jobs over; in other runs it doesn't exist,
 * and the methods that use it check for that.
 */
#include "fight/tables/TablePrebake.h"

#include "determinism/run/DeterminismArming.h"
#include "determinism/run/DeterminismMode.h"
#include "determinism/run/ILockstepMatch.h"
#include "determinism/tables/TableLibrary.h"
#include "determinism/tables/TableLog.h"
#include "engine/anim/Animator.h"
#include "engine/base/Contains.h"
#include "engine/data/Files.h"
#include "engine/data/Text.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/tables/TableFighters.h"

// The time is checked after a job, never during one, so a Tick can exceed it: with jobs of 3 ms
// each, the second still starts at 3 ms and the Tick ends after 6.
constexpr double PrebakeBudgetMs = 4.0;
// a file with this name disables the exchange of tables between two devices
constexpr const char* ExchangeOffSwitch = "localmp-tableexchange.off";

TablePrebake::TablePrebake()
{
    if (!DeterminismMode::Match->IsLockstep()) return;
    if (Files::Exists(DeterminismArming::PathFor(ExchangeOffSwitch)))
        m_whyNoExchange = " off (switch)";
    else if (TableRoad* road = DeterminismMode::Match->Tables())
        m_exchange = std::make_unique<TableExchange>(*road);
}

/// Returns the figure whose clips need tables. A figure that has no hit boxes is returned without its bones, since only
/// hit boxes need tables of bones.
static std::shared_ptr<const TableFigure> FigureOf(AnimatorControl& mc, Animator& live)
{
    if (std::shared_ptr<const TableFighter> fighter = TableFighters::FighterOf(&mc)) return fighter;
    return std::make_shared<TableFigure>(TableFigure{live, mc.controller, {}});
}

static void AddJobs(std::vector<BakeJob>& jobs, const ControlsScript& fighter, AnimatorControl& mc, Animator& live)
{
    // The current and the default animation come first, so their tables are the first to be made.
    // They may appear again among the animations, which the list of seen clips catches.
    std::vector<Ptr<AnimationData>> records = {mc.currentAnimationData, mc.defaultAnimation};
    records.insert(records.end(), mc.animations.begin(), mc.animations.end());
    std::vector<std::shared_ptr<Clip>> seen;
    const std::shared_ptr<const TableFigure> figure = FigureOf(mc, live);
    for (Ptr<AnimationData> record : records) {
        // One job per clip object. If several records share a clip, the first of them decides
        // about root motion.
        if (!record || !record->clip || Contains(seen, record->clip)) continue;
        seen.push_back(record->clip);
        bool rootMotion = mc.overrideRootMotion ? record->applyRootMotion : live.extractsRootMotion;
        jobs.push_back({figure, record->clip, mc.currentMirror, rootMotion, fighter.playerNum});
    }
}

/// Lists the tables that are missing. False until both fighters are complete.
bool TablePrebake::BuildJobs()
{
    // An earlier attempt may have listed the first fighter and then stopped at the second, so its
    // jobs would otherwise be there twice.
    Jobs.clear();
    // Needed before AddJobs, because FigureOf looks for the fighters, with their bones, in this
    // list.
    TableFighters::EnsureFighters();
    for (Ref<ControlsScript> fighter : {KRN::p1ControlsScript, KRN::p2ControlsScript}) {
        Ref<MoveSetScript> moves = fighter ? fighter->myMoveSetScript : nullptr;
        Ref<AnimatorControl> mc = moves ? moves->animatorControl : nullptr;
        Animator* live = mc ? mc->Get<Animator>() : nullptr;
        // The flag stays false, so the next Tick tries again from the beginning.
        if (!live) return false;
        AddJobs(Jobs, *fighter, *mc, *live);
    }
    m_areJobsBuilt = true;
    TableLog::Note("tablesPrebake", Text::Format("{0} clips queued at F={1} R={2}", Jobs.size(),
                                                 DeterminismMode::FixedFrame, DeterminismMode::RoundBeganAt));
    return true;
}

void TablePrebake::Tick()
{
    try {
        if (!m_areJobsBuilt && !BuildJobs()) return;
        // Also runs after the last job has been passed, since IsDone still waits for the exchange
        // to finish.
        if (m_exchange) m_exchange->Tick(Jobs, m_nextJob);
        if (m_nextJob < Jobs.size()) BakeSome();
    } catch (const std::exception& failure) {
        m_nextJob = Jobs.size(); // skips the remaining tables, which are then made when they are first read
        TableLog::Fail("prebake threw", failure);
    }
}

void TablePrebake::BakeSome()
{
    // Lives until the end of the function, so that all the jobs below run within it.
    TableLibrary::PrebakeScope prebaking;
    double start = Time::RealSinceStart(), ms = 0.0;
    do {
        const BakeJob& job = Jobs[m_nextJob++];
        // A job that the exchange skips still moves m_nextJob on but isn't added to m_baked, so
        // the summary can show fewer done than queued.
        if (!m_exchange || !m_exchange->Skips(job)) m_baked += job.Run();
        ms = (Time::RealSinceStart() - start) * 1000.0;
    } while (m_nextJob < Jobs.size() && ms < PrebakeBudgetMs);
    m_ms += ms;
    // Tick calls this method only while jobs remain, so the note below is written once, by the
    // call that passes the last job.
    if (m_nextJob < Jobs.size()) return;
    TableLog::Note("tablesPrebaked",
                   Text::Format("{0} clips in {1:0} ms, done at F={2} R={3} lazyBakesInRoundSoFar={4}", Jobs.size(),
                                m_ms, DeterminismMode::FixedFrame, DeterminismMode::RoundBeganAt,
                                TableLog::counts.lazyBakesInRound));
}

bool TablePrebake::IsDone() const
{
    // The flag matters: before the list is built, zero of zero jobs would already look finished.
    return m_areJobsBuilt && m_nextJob == Jobs.size() && (!m_exchange || m_exchange->IsDone());
}
bool TablePrebake::HasWork() const
{
    // Not the opposite of IsDone: while the exchange is unfinished but has nothing to bake, both
    // are false.
    return m_areJobsBuilt && (m_nextJob < Jobs.size() || (m_exchange && m_exchange->HasBakes()));
}

std::string TablePrebake::Progress() const { return Text::Format("{0}/{1}", m_nextJob, Jobs.size()); }
std::string TablePrebake::Describe() const
{
    return Text::Format("prebake: queued={0} done={1} ms={2:0} lazyBakesInRound={3}", Jobs.size(), m_baked, m_ms,
                        TableLog::counts.lazyBakesInRound);
}
std::string TablePrebake::DescribeExchange() const
{
    return m_exchange ? m_exchange->Describe() : "exchange: off" + m_whyNoExchange;
}
