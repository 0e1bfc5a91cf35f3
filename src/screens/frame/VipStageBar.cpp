/*
 * Shows the player's VIP badge, stage and points in the bar. OnActivated subscribes UpdateVipPass
 * to changes of the points, the pass and the window's size, and every update reads all values
 * afresh from VipPassManager. A press on the bar opens the VIP hub.
 */
#include "screens/frame/VipStageBar.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/render/Screen.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/PlayerData.h"
#include "player/passes/VipPassManager.h"
#include "screens/vip/PanelPopupVipHub.h"
#include "ui/framework/UIManager.h"
#include "ui/shared/PanelMenuItemObject.h"

LISTED_COMPONENT(VipStageBar);

void VipStageBar::Describe(Fields& f)
{
    MEMBERS(f, objVipStage, m_VipBadge, labelVipTitle, labelVipStageNo, labelVipStagePoints, barVipPoints,
            &VipStageBar::OnButton_VIPHud);
    SKIPPED(f, m_listening);
}

void VipStageBar::OnActivated()
{
    m_listening.Add(VipPassManager::OnVIPStagePointChangeEvent, this, &VipStageBar::UpdateVipPass);
    m_listening.Add(VipPassManager::OnVipPassStateChangedEvent, this,
                    [this](eSubscriptionVipPassType) { UpdateVipPass(); });
    m_listening.Add(Screen::SizeChanged(), this, &VipStageBar::UpdateVipPass);
    // The events report later changes only, so the present state has to be drawn once here.
    UpdateVipPass();
}

void VipStageBar::UpdateVipPass()
{
    const VipPassManager& pass = *PlayerData::Current().m_vipPassManager;
    // Points or a stage are enough to keep the bar visible, so it doesn't vanish when the pass
    // ends.
    bool isShown = pass.GetActiveSubscriptionPass() != eSubscriptionVipPassType::NONE ||
                   pass.GetCurrentVipPoints() > 0 || pass.GetCurrentVipStage() > 0;
    objVipStage->SetActive(isShown);
    if (!isShown) return;
    // if the window is narrower than this, in units of the layout, there is only room for the badge, as in a window of
    // 4:3
    constexpr float narrow = 1900.0f;
    const bool hasRoom = UIManager::GetRelativeSize().x >= narrow;
    for (Component* part : std::initializer_list<Component*>{&*labelVipTitle, &*labelVipStageNo, &*barVipPoints})
        part->Object().SetActive(hasRoom); // the bar's points are hidden together with the bar
    constexpr Color lapsed(1.0f, 0.61f, 0.55f);
    const eSubscriptionVipPassType kind = pass.GetActiveSubscriptionPass_ExtendedToNormal();
    // Without a pass, but with points or a stage left, the title says that the subscription is
    // inactive and takes the colour `lapsed`.
    const bool isHeld = kind != eSubscriptionVipPassType::NONE;
    m_VipBadge->SetSpriteName(PanelMenuItemObject::GetVipPassIcon(kind));
    // The key is built from the enumerator's text, so renaming an enumerator also calls for a new
    // text key.
    labelVipTitle->SetText(Texts::Get(isHeld ? "k_" + EnumText(kind) : "k_HUD_SUBSCRIPTION_INACTIVE"));
    labelVipTitle->SetColor(isHeld ? VipPassManager::ColorOf(kind) : lapsed);
    labelVipStageNo->SetText(Texts::Format("k_STAGE_TEXT", pass.GetCurrentVipStage()));
    // After the last stage there is no target to count towards, so the label stays empty.
    labelVipStagePoints->SetText(pass.IsNextStageAvailable()
                                     ? Texts::Fill("{0:n0}/{1:n0}", pass.GetCurrentVipPoints(), pass.GetNextVipPoints())
                                     : "");
    barVipPoints->SetValue(pass.GetCurrentVipStageFactor(), false);
}

void VipStageBar::OnButton_VIPHud() { PanelPopupVipHub::ShowVipHub(); }
