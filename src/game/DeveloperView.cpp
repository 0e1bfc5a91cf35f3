/*
 * Shows the state of the fight and the costs of the frame on top of the running game. OnFrame
 * reads the keys and flips the switches, OnLateFrame puts the result of Text into a label, and
 * AddTo draws the boxes into the view it is given. Only the switch for the fight lives in this
 * class; those for times and log belong to TimeScopes and GameplayDebugLogger, so changes made
 * elsewhere show up here too.
 */
#include "game/DeveloperView.h"

#include "determinism/proof/DeterminismSyncTest.h"
#include "engine/base/Fields.h"
#include "engine/base/program/Log.h"
#include "engine/base/program/TimeScope.h"
#include "engine/data/Text.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/widgets/Label.h"
#include "fight/ai/agents/MLUtility.h"
#include "fight/ai/agents/QVAgent.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GameplayDebugLogger.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/flow/FightPause.h"
#include "fight/moves/MoveInfo.h"
#include "fight/physics/HitBoxesScript.h"
#include "localmp/diagnosis/LocalMpRollbackBadge.h"
#include "ui/framework/PanelBase.h"
#include "ui/framework/UIManager.h"

constexpr Color bodyColor{0.2f, 0.7f, 1.0f, 0.8f}, strikingColor{1.0f, 0.2f, 0.1f, 1.0f};

// Text and AddTo dereference both fighters without further checks, so both must exist, not just
// one.
static bool IsFightOn() { return KRN::p1ControlsScript && KRN::p2ControlsScript; }

DeveloperView& DeveloperView::Get()
{
    static Ref<DeveloperView> view;
    if (!view) {
        SceneObject& object = SceneObject::Create("DeveloperView");
        // The static reference outlives scenes, so the object has to as well; otherwise a load
        // would take the overlay and its switches with it.
        Scenes::KeepAcrossLoads(object);
        view = &object.Add<DeveloperView>();
    }
    return *view;
}

void DeveloperView::Describe(Fields& f)
{
    // The label and the pen are filled at run time, so the switch is the only value worth
    // describing.
    MEMBERS(f, showsFight);
    SKIPPED(f, m_label, m_pen);
}

void DeveloperView::ShowTimes(bool isOn)
{
    TimeScopes::SetRecording(isOn);
    LocalMpRollbackBadge::isWanted = isOn;
}
// Asks the recorder itself instead of keeping a copy that could differ from it.
bool DeveloperView::ShowsTimes() const { return TimeScopes::isRecording; }

void DeveloperView::OnFrame()
{
    const Keyboard* keyboard = Input::Current<Keyboard>();
    // Devices without a keyboard end here, and the switches then change only through code.
    if (!keyboard) return;
    if (keyboard->Get(Key::F1).WasPressed()) showsFight = !showsFight;
    if (keyboard->Get(Key::F2).WasPressed()) ShowTimes(!ShowsTimes());
    if (keyboard->Get(Key::F4).WasPressed()) KeepLog(!GameplayDebugLogger::isOn);
    if (keyboard->Get(Key::F3).WasPressed() && UIManager::GetStateGame() == UIManager::GameState::FIGHT) TurnFight();
}

// Starting clears the old entries, so the table holds just what happened since the last start.
// Stopping leaves the entries in place, because the table is made from them.
void DeveloperView::KeepLog(bool isOn)
{
    GameplayDebugLogger::isOn = isOn;
    if (isOn)
        GameplayDebugLogger::ClearLogs();
    else if (const Result<std::string> file = GameplayDebugLogger::GenerateCSV())
        Log::Info("The fight's log: " + *file);
}

void DeveloperView::TurnFight()
{
    // in a match between two devices, changes on one of them would make the two copies of the fight differ
    if (FightPause::IsShared()) return;
    UIManager& screens = *UIManager::GetInstance();
    // The panel is loaded at the first use and kept in UIManager, so later calls open the same
    // one.
    if (!screens._pnlGameCheats)
        screens._pnlGameCheats = screens.LoadPanel("03_UI_Assets/Prefabs/Game/PanelGamePause", UiRoot::Get().Object());
    KRN::PauseGame(true);
    UIManager::OnGameUITransitionEvent(UIManager::GameState::CHEAT);
}

void DeveloperView::OnLateFrame()
{
    std::string text = Text();
    // No label is made until there is something to show. Once it exists, an empty text is still
    // passed on, so that old lines disappear.
    if (text.empty() && !m_label) return;
    if (!m_label) {
        SceneObject& object = SceneObject::Create("DeveloperText", &UiRoot::Get().Object());
        object.Add<DrawGroup>().SetDepth(10'000); // the overlay is drawn over all screens
        m_label = &object.Add<Label>();
        m_label->SetPivot(Pivot::TopLeft);
        m_label->SetFontSize(24);
        m_label->SetEffect(TextEffect::Outline);
        m_label->SetOverflow(Overflow::Grow);
        m_label->SetMarkup(false);
    }
    constexpr float belowPortraits = 156.0f;
    // Set on each frame, so the text follows a change of the screen's width. The origin is the
    // middle of the screen: at a width of 1000, x is -480, which is 20 from the left edge.
    m_label->Object().SetLocalPosition({-UiRoot::Width() / 2.0f + 20.0f, UiRoot::Height / 2.0f - belowPortraits, 0.0f});
    m_label->SetText(text);
}

// --- The texts

static std::string TextOf(const ControlsScript& fighter)
{
    std::string doing = EnumText(fighter.currentState) + ", " + EnumText(fighter.currentSubState);
    // A running move says more than the states, so it replaces them.
    if (const MoveInfo* move = fighter.currentMove.Get())
        doing = Text::Format("{0}, frame {1} of {2}", move->name, move->currentFrame, move->totalFrames);
    return fighter.myInfo->characterName + ": " + doing + "\n";
}

// Steps back over count + 1 line breaks, since the first one found is the one that ends the text.
// For "a\nb\nc\n" and a count of 2, begin goes from 6 to 5, 3 and 1, and the result is "b\nc\n". A
// text with fewer lines is returned whole.
static std::string LastLines(const std::string& text, int count)
{
    size_t begin = text.size();
    // At 0 the search must stop, because begin - 1 would wrap around and rfind would start from
    // the end again.
    for (int i = 0; i <= count && begin != std::string::npos && begin > 0; ++i) begin = text.rfind('\n', begin - 1);
    return begin == std::string::npos || begin == 0 ? text : text.substr(begin + 1);
}

std::string DeveloperView::Text() const
{
    std::string text;
    if (showsFight && IsFightOn()) {
        const ControlsScript &one = *KRN::p1ControlsScript, &other = *KRN::p2ControlsScript;
        const float apart = glm::distance(one.Object().Position(), other.Object().Position());
        text += TextOf(one) + TextOf(other) + Text::Format("{0:F2} apart\n", apart);
        if (const QVAgent* agent = MLUtility::Instance ? MLUtility::Instance->Agent() : nullptr)
            text += agent->ToString();
    }
    if (GameplayDebugLogger::isOn) text += LastLines(GameplayDebugLogger::CombinedLogsStr(), 8);
    if (const std::string found = DeterminismSyncTest::BetweenStepsDescribe(); ShowsTimes() && found != "off")
        text += "changed between steps: " + found + "\n";
    // A scope at depth 2 is indented by 8 spaces, and the number of calls is added only from 2
    // upwards.
    if (ShowsTimes())
        for (const TimeScopes::Line& line : TimeScopes::LastFrame())
            text += Text::Format("{0}{1:F2} ms  {2}{3}\n", std::string(static_cast<size_t>(line.depth) * 4, ' '),
                                 line.milliseconds, line.name, line.count > 1 ? Text::Format(" x{0}", line.count) : "");
    return text;
}

// --- The boxes

void DeveloperView::AddTo(SceneView& view)
{
    if (!showsFight || !IsFightOn()) return;
    const Vec3 one = KRN::p1ControlsScript->Object().Position(), other = KRN::p2ControlsScript->Object().Position();
    // Joins the two positions whose distance Text displays.
    DrawPath(view, {one, other}, Color());
    DrawFighter(view, *KRN::p1ControlsScript);
    DrawFighter(view, *KRN::p2ControlsScript);
}

// The hitBoxes are the parts that can be struck and get the body's color; the activeHurtBoxes are
// those that strike.
void DeveloperView::DrawFighter(SceneView& view, const ControlsScript& fighter)
{
    if (!fighter.myHitBoxesScript) return;
    for (const Ptr<HitBox>& box : fighter.myHitBoxesScript->hitBoxes)
        if (box->position && !box->hide) DrawRing(view, box->position->Position(), box->radius, bodyColor);
    for (const HurtBox& box : fighter.myHitBoxesScript->activeHurtBoxes) {
        if (box.shape == HitBoxShape::circle) {
            DrawRing(view, box.position, box.radius, strikingColor);
            continue;
        }
        // The rectangle is given relative to the fighter's facing. With m_mirror 1, a rect.x of
        // 0.5 and a width of 1 reach from -0.5 to -1.5 beside the box's position; with -1, from
        // 0.5 to 1.5.
        const float ahead = -static_cast<float>(fighter.m_mirror);
        const auto corner = [&](float x, float y) {
            return box.position + Vec3((box.rect.x + x * box.rect.width) * ahead, box.rect.y + y * box.rect.height, 0);
        };
        // DrawPath doesn't close its line, so the first corner is repeated at the end.
        DrawPath(view, {corner(0, 0), corner(1, 0), corner(1, 1), corner(0, 1), corner(0, 0)}, strikingColor);
    }
}

void DeveloperView::DrawRing(SceneView& view, Vec3 center, float radius, Color color)
{
    constexpr int corners = 24;
    std::vector<Vec3> ring;
    // Runs to 24 inclusive: 25 points in steps of 15 degrees, the last on top of the first, which
    // closes the ring. The view's own axes turn it towards the camera.
    for (int i = 0; i <= corners; ++i) {
        const float angle = glm::two_pi<float>() * static_cast<float>(i) / corners;
        ring.push_back(center + radius * (std::cos(angle) * view.right + std::sin(angle) * view.up));
    }
    DrawPath(view, std::move(ring), color);
}

void DeveloperView::DrawPath(SceneView& view, std::vector<Vec3> points, Color color)
{
    // lines are drawn halfway to the camera, so that bodies don't hide them
    constexpr float nearer = 0.5f, width = 0.015f;
    // Moving a point along its ray to the eye leaves its place on the screen unchanged. At half
    // the distance a line would look twice as wide, so the width is halved below as well, to
    // 0.0075.
    for (Vec3& point : points) point = view.eye + (point - view.eye) * nearer;
    // One pen serves all paths, so points, widths and colors are all set again before each AddTo.
    m_pen.points = std::move(points);
    m_pen.startWidth = m_pen.endWidth = width * nearer;
    m_pen.startColor = m_pen.endColor = color;
    m_pen.AddTo(view);
}
