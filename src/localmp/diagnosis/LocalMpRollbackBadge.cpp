/*
 * Draws two clickable labels over the game and rewrites their texts twice a second, and at once
 * after a click. Each refresh asks the lockstep stream, the rollback and the match context for
 * their present state, so the badge follows a match without being told of its start or end. The
 * labels are made when there is first something to show. What a click does depends on whether the
 * player is in the lobby at that moment, not on when the label was made.
 */
#include "localmp/diagnosis/LocalMpRollbackBadge.h"

#include "determinism/run/MotionTablePlan.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "fight/tables/DeterminismRootMotionTable.h"
#include "game/GameManager.h"
#include "localmp/LocalMpMatchContext.h"
#include "localmp/diagnosis/LocalMpFightStartTiming.h"
#include "localmp/lockstep/LocalMpLockstepStream.h"
#include "localmp/lockstep/LocalMpRollback.h"
#include "localmp/session/LocalMpLockstepCapability.h"
#include "localmp/session/LocalMpSessionService.h"
#include "ui/framework/UIManager.h"

namespace {

constexpr float refreshSeconds = 0.5f;
constexpr const char *good = "5AFF78", *fair = "FFC83C", *bad = "FF4D4D", *quiet = "B0B0B0";

std::string Colored(const char* color, const std::string& text)
{
    // Puts the text between colour tags, as in "[5AFF78]60[-]".
    return std::string("[").append(color).append("]").append(text).append("[-]");
}
std::string Quiet(const char* text) { return Colored(quiet, text); }
/// Colours a value as good up to `goodTo`, as fair up to `fairTo`, and as bad above that.
std::string ColoredIfFew(double value, double goodTo, double fairTo)
{
    // The colour follows the exact value, but the text is rounded: with goodTo = 60, a value of
    // 60.4 reads "60" and is already fair.
    return Colored(value <= goodTo ? good : value <= fairTo ? fair : bad, Text::Format("{0:F0}", value));
}
// The opposite of ColoredIfFew, for values that should be high: with the limits 50 and 30, 30 is
// still fair and 29.9 is bad.
std::string ColoredIfMany(float value, float goodFrom, float fairFrom)
{
    return Colored(value >= goodFrom ? good : value >= fairFrom ? fair : bad, Text::Format("{0:F0}", value));
}

/// The host's reason for not playing this match in lockstep.
std::string WithoutLockstep()
{
    const std::string& decision = LocalMpLockstepCapability::LastDecision;
    // Here the mode was chosen in the lobby, so it isn't marked as bad.
    if (!LocalMpLockstepCapability::RollbackChosen) return "HOST MODE";
    // A decision "OFF: x" becomes "ROLLBACK OFF - x". If it is empty or "ON", it explains nothing
    // and is left out.
    const bool isKnown = !decision.empty() && decision != "ON";
    return Colored(bad, "ROLLBACK OFF" + (isKnown ? " - " + Text::Replace(decision, "OFF: ", "") : ""));
}

/// Whether the player is in the lobby, where the next match is prepared.
bool IsInLobby()
{
    using enum UIManager::MenuState;
    const auto state = UIManager::GetStateMenu();
    return GameManager::m_state == eGameState::MENU &&
           (state == LOCAL_MULTIPLAYER || state == LOCAL_MULTIPLAYER_HOST_JOIN);
}

Label& Make(const char* name, Pivot pivot, int fontSize)
{
    Label& label = SceneObject::Create(name, &UiRoot::Get().Object()).Add<Label>();
    label.SetPivot(pivot);
    label.SetFontSize(fontSize);
    label.SetEffect(TextEffect::Outline);
    label.SetOverflow(Overflow::Grow);
    label.SetDepth(10'000);
    return label;
}

// An empty text hides the label by switching its object off; the next text that isn't empty brings
// it back.
void Show(const Ref<Label>& label, const std::string& text)
{
    label->SetText(text);
    label->Object().SetActive(!text.empty());
}

}

void LocalMpRollbackBadge::Install()
{
    // The badge outlives scene loads, so a second call must not add another one.
    if (Scenes::FindComponent<LocalMpRollbackBadge>()) return;
    SceneObject& object = SceneObject::Create("LocalMpRollbackBadge");
    Scenes::KeepAcrossLoads(object);
    object.Add<LocalMpRollbackBadge>();
}

void LocalMpRollbackBadge::Describe(Fields& f)
{
    SKIPPED(f, m_label, m_statistics, m_clicked, m_statsOn, m_matchText, m_nextRefresh, m_rates, m_cleared,
            m_clearArmedUntil, m_noteUntil, m_note);
}

void LocalMpRollbackBadge::OnFrame()
{
    // Unscaled time keeps the refreshes independent of the game's speed.
    if (Time::UnscaledNow() < m_nextRefresh) return;
    m_nextRefresh = static_cast<float>(Time::UnscaledNow()) + refreshSeconds;
    Refresh();
}

void LocalMpRollbackBadge::Refresh()
{
    const std::string text = Text();
    // Without labels there is nothing to hide yet. Once they exist, an empty text must get past
    // this line, or the old text would stay on the screen.
    if (text.empty() && !m_label) return;
    if (!m_label) {
        m_label = &Make("RollbackBadge", Pivot::Top, 32);
        m_label->resizesTouchArea = true;
        m_label->Object().Add<TouchArea>();
        // The handler uses this component, so the connection is kept in a member. The flag is
        // picked at each click: the mode of the next match in the lobby, the statistics elsewhere.
        // Refreshing at once saves the player from waiting up to half a second for an answer.
        m_clicked = m_label->Object().Add<Button>().clicked.Connect([this] {
            bool& flag = IsInLobby() ? LocalMpLockstepCapability::RollbackChosen : m_statsOn;
            flag = !flag;
            Refresh();
        });
        m_statistics = &Make("RollbackStatistics", Pivot::TopRight, 28);
        m_statistics->resizesTouchArea = true;
        m_statistics->Object().Add<TouchArea>();
        m_cleared = m_statistics->Object().Add<Button>().clicked.Connect([this] { ClearCaches(); });
    }
    constexpr float top = UiRoot::Height / 2.0f, margin = 16.0f;
    // In the lobby, the badge moves to the left, since the title is in the middle.
    const float x = IsInLobby() ? 0.15f * UiRoot::Width() - UiRoot::Width() / 2.0f : 0.0f;
    // Positions count from the middle of the screen. In the lobby, x is 0.15 - 0.5 = -0.35 of the
    // width, so -350 if the width is 1000; y is 0.5 - 0.135 = 0.365 of the height.
    m_label->Object().SetLocalPosition({x, top - 0.135f * UiRoot::Height, 0.0f});
    m_statistics->Object().SetLocalPosition({UiRoot::Width() / 2.0f - margin, top - 0.2f * UiRoot::Height, 0.0f});
    // Measured even while the statistics are hidden, so that the rates cover only the time since
    // the last refresh when they are opened. A click right after a refresh keeps the old rates,
    // since Measure skips intervals of up to 0.1 s.
    m_rates.Measure();
    Show(m_label, text);
    const bool tellsMore = m_statsOn && LocalMpLockstepStream::IsRunning();
    // The second label has two uses: in the lobby it is the button that clears the caches, in a
    // running match it shows the statistics if they are switched on.
    Show(m_statistics, !isWanted ? "" : IsInLobby() ? Caches() : tellsMore ? Statistics() : "");
}

// --- The tables of motion that are kept on the disk

std::string LocalMpRollbackBadge::Caches() const
{
    const double now = Time::UnscaledNow();
    // The result of clearing goes before the prompt until its time is over.
    return now < m_noteUntil ? "Cache: " + m_note
                             : Quiet(now < m_clearArmedUntil ? "TAP AGAIN TO CLEAR" : "CLEAR CACHE");
}

/// Clears the tables that fights keep on the disk. The first click only asks, and the second one confirms.
void LocalMpRollbackBadge::ClearCaches()
{
    constexpr double armedSeconds = 3.0, noteSeconds = 5.0;
    const double now = Time::UnscaledNow();
    // The label also shows statistics during a match, and a click on those must not clear
    // anything.
    if (!IsInLobby()) return;
    // Sets a new deadline and tests the old one. A click at 10 s finds 0 and arms until 13 s; a
    // click at 12 s then clears, but one at 14 s only arms again, until 17 s.
    if (now < std::exchange(m_clearArmedUntil, now + armedSeconds)) {
        // Without this, a third click soon after would clear again without asking.
        m_clearArmedUntil = 0.0;
        m_note = DeterminismRootMotionTable::ClearPhoneCaches();
        m_noteUntil = now + noteSeconds;
    }
    Refresh();
}

std::string LocalMpRollbackBadge::Text()
{
    if (!isWanted) return {};
    if (IsInLobby())
        return LocalMpLockstepCapability::RollbackChosen ? Colored("33FF4D", "ROLLBACK") : Colored("60A0FF", "HOST");
    // The text is also stored, because the stream no longer runs when the results are shown.
    if (LocalMpLockstepStream::IsRunning())
        return m_matchText = LocalMpRollback::IsActive() ? Colored("33FF4D", "ROLLBACK")
                                                         : Colored("FFBF1A", "LOCKSTEP - rollback off");
    // Forgets the text outside of matches between two devices, so that it can't turn up in a later
    // one.
    if (!LocalMpMatchContext::IsLocalMpMatch()) return m_matchText = "";
    return LocalMpMatchContext::IsLockstepMatch() ? m_matchText : WithoutLockstep();
}

std::string LocalMpRollbackBadge::Statistics() const
{
    const LocalMpLockstepRtt& rtt = LocalMpLockstepStream::Rtt();
    const LocalMpRollback::Counts& counts = LocalMpRollback::Counted();
    const LocalMpLockstepHashes& hashes = LocalMpLockstepStream::Hashes();
    // A single blip is enough for FAIL, even if the hashes have agreed since.
    const bool isInSync = hashes.Blips == 0 && hashes.DesyncFrame < 0;
    const LocalMpSessionService* session = LocalMpMatchContext::Session;
    const LocalMpProtocol::StartMatchPayload* start = session ? session->LastStartMatch() : nullptr;
    // Reads like "3/8": frames ahead and the most that may be predicted. The 3 would be fair,
    // being above 2 but not above 5.
    const std::string ahead = LocalMpRollback::IsActive() ? ColoredIfFew(LocalMpLockstepStream::FramesAhead(), 2, 5) +
                                                                "/" + std::to_string(LocalMpRollback::MaxPredict())
                                                          : Quiet("off");
    // Limits of 0 and 9 make a single hold fair and ten bad. The number after FAIL counts blips
    // only, so it is 0 if just DesyncFrame was set.
    const std::string lines[] = {
        Quiet("PING ") + ColoredIfFew(rtt.RttLastMs, 60, 150) + Quiet("  max ") +
            Colored(fair, Text::Format("{0:F0}", rtt.RttMaxMs)) + Quiet("   PKT ") +
            ColoredIfMany(m_rates.sent, 45, 30) + "/" + ColoredIfMany(m_rates.received, 45, 30),
        Quiet("DELAY ") + std::to_string(LocalMpMatchContext::LockstepInputDelay()) + "f" + Quiet("   AHEAD ") + ahead,
        Quiet("RB ") + std::to_string(counts.Rollbacks) + Quiet("   DEPTH ") + ColoredIfFew(counts.LastDepth, 2, 4) +
            Quiet(" max ") + ColoredIfFew(counts.MaxDepth, 2, 4),
        Quiet("HOLDS ") + ColoredIfFew(LocalMpLockstepStream::FeltHolds(), 0, 9) + Quiet("   SYNC ") +
            (isInSync ? Colored(good, "OK") : Colored(bad, "FAIL " + std::to_string(hashes.Blips))) + Quiet("   FPS ") +
            ColoredIfMany(m_rates.frames, 50, 30),
        Quiet("TABLES ") +
            (start ? MotionTablePlans::ShortName(static_cast<MotionTablePlan>(start->motionTablePlan)) : "") + "   " +
            Colored(quiet, LocalMpFightStartTiming::Summary())};
    return Text::Join(lines, "\n");
}
