#include "screens/tutorial/PanelTutorialProgress.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/flow/TutorialManager.h"
#include "fight/hud/buttons/FightButtonHint.h"
#include "fight/hud/notices/FightTips.h"

LISTED_COMPONENT(PanelTutorialProgress);

void PanelTutorialProgress::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, plate, labelTitle, labelCount, objHint, hint);
    SKIPPED(f, progressMax, m_asked);
}

void PanelTutorialProgress::InitializePanel()
{
    untilDestroyed.Add(OnProgressEnableEvent, this, &PanelTutorialProgress::OnProgressEnable);
    untilDestroyed.Add(OnProgressInitEvent, this, &PanelTutorialProgress::OnProgressInit);
    untilDestroyed.Add(OnProgressUpdateEvent, this, &PanelTutorialProgress::OnProgressUpdate);
}

void PanelTutorialProgress::OnProgressEnable(bool enable, bool instant)
{
    TutorialManager::IsAsking = enable;
    if (enable == GetActive() && !GetInTransition()) return;
    enable ? Enable(instant) : Disable(instant);
}

void PanelTutorialProgress::OnProgressInit(const std::string& text, int max, std::optional<FightDeed> deed)
{
    const std::string touched = text + "_TOUCH";
    const bool hasKeys = FightTips::SaysKeys();
    progressMax = max;
    m_asked = deed;
    labelTitle->SetText(Texts::Get(!hasKeys && Texts::Has(touched) ? touched : text));
    labelCount->Object().SetActive(max > 0);
    ShowCount(0);
    objHint->SetActive(deed && hasKeys);
    if (deed) hint->SetDeed(*deed);
    constexpr int margin = 36, besideOther = 130;
    labelTitle->leftAnchor.absolute = deed && hasKeys ? besideOther : margin;
    labelTitle->rightAnchor.absolute = max > 0 ? -besideOther : -margin;
    labelTitle->UpdateAnchors();
    constexpr float abovePinBar = 150.0f;
    plate->SetLocalPosition(Vec3(0.0f, deed == FightDeed::Pin ? abovePinBar : 0.0f, 0.0f));
}

void PanelTutorialProgress::OnProgressUpdate(int count)
{
    constexpr float seconds = 0.125f;
    labelCount->Object().SetLocalScale(Vec3(1.25f));
    TweenScale::Begin(labelCount->Object(), seconds, Vec3(1.0f));
    ShowCount(count);
}

void PanelTutorialProgress::ShowCount(int count) { labelCount->SetText(Texts::Fill("{0} / {1}", count, progressMax)); }
