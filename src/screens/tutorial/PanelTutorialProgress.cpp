#include "screens/tutorial/PanelTutorialProgress.h"

#include "core/input/DeviceInUse.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/flow/TutorialManager.h"
#include "fight/hud/buttons/FightButtonHint.h"
#include "ui/framework/UIManager.h"

LISTED_COMPONENT(PanelTutorialProgress);

void PanelTutorialProgress::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, plate, labelTitle, labelCount, objHint, hint);
    SKIPPED(f, m_text, progressMax, m_asked);
}

void PanelTutorialProgress::InitializePanel()
{
    untilDestroyed.Add(OnProgressEnableEvent, this, &PanelTutorialProgress::OnProgressEnable);
    untilDestroyed.Add(OnProgressInitEvent, this, &PanelTutorialProgress::OnProgressInit);
    untilDestroyed.Add(OnProgressUpdateEvent, this, &PanelTutorialProgress::OnProgressUpdate);
    untilDestroyed.Add(DeviceInUse::Changed(), this, [this] {
        if (!m_text.empty()) ShowTask();
    });
}

/// Resets the flag that a task is shown. If the game restarts now, the fight's own tips would otherwise stay hidden.
void PanelTutorialProgress::DestroyPanel() { TutorialManager::IsAsking = false; }

void PanelTutorialProgress::OnProgressEnable(bool enable, bool instant)
{
    TutorialManager::IsAsking = enable;
    if (enable == GetActive() && !GetInTransition()) return;
    enable ? Enable(instant) : Disable(instant);
}

void PanelTutorialProgress::OnProgressInit(const std::string& text, int max, std::optional<FightDeed> deed)
{
    m_text = text;
    progressMax = max;
    m_asked = deed;
    labelCount->Object().SetActive(max > 0);
    ShowCount(0);
    PlacePlate();
    ShowTask();
}

/// Places the task. During a pin, it stands above the pin's bar at the window's edge, where it hides neither fighter.
void PanelTutorialProgress::PlacePlate()
{
    constexpr int wide = 680, narrow = 520;
    constexpr float fromEdge = 20.0f, abovePinBar = 150.0f;
    const bool isPin = m_asked == FightDeed::Pin;
    const float edge = -0.5f * UIManager::GetRelativeSize().x - plate->Parent()->LocalPosition().x;
    plate->SetLocalPosition(isPin ? Vec3(edge + fromEdge + 0.5f * narrow, abovePinBar, 0.0f) : Vec3());
    plate->Get<Widget>()->SetWidth(isPin ? narrow : wide);
}

/// Shows the task, worded for the player's present input device.
void PanelTutorialProgress::ShowTask()
{
    labelTitle->SetText(Texts::Get(DeviceInUse::TextForDevice(m_text)));
    const bool hasHint = m_asked && DeviceInUse::HasButtons();
    objHint->SetActive(hasHint);
    if (m_asked) hint->SetDeed(*m_asked);
    if (hasHint) hint->Refresh();
    constexpr int margin = 36, besideCount = 130, between = 20;
    // the width of the key's picture: some keys have long names
    const int keys = hasHint ? static_cast<int>(hint->Width()) : 0;
    objHint->SetLocalX(static_cast<float>(2 * margin + keys - plate->Get<Widget>()->Width()) / 2.0f);
    labelTitle->leftAnchor.absolute = hasHint ? margin + keys + between : margin;
    labelTitle->rightAnchor.absolute = progressMax > 0 ? -besideCount : -margin;
    labelTitle->UpdateAnchors();
}

void PanelTutorialProgress::OnProgressUpdate(int count)
{
    constexpr float seconds = 0.125f;
    labelCount->Object().SetLocalScale(Vec3(1.25f));
    TweenScale::Begin(labelCount->Object(), seconds, Vec3(1.0f));
    ShowCount(count);
}

void PanelTutorialProgress::ShowCount(int count) { labelCount->SetText(Texts::Fill("{0} / {1}", count, progressMax)); }
