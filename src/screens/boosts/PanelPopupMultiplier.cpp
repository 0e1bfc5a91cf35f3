#include "screens/boosts/PanelPopupMultiplier.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/base/Math.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/rewards/PendingRewards.h"
#include "screens/boosts/PanelPopupMultiplierObject.h"
#include "social/season/AllianceBoostManager.h"
#include "ui/shared/Rows.h"

#include <cmath>

LISTED_COMPONENT(PanelPopupMultiplier);

void PanelPopupMultiplier::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelMultiplier, scrollview, tableMultipliers, labelActive, gridActive, labelInactive, gridInactive,
            objEmpty);
}

void PanelPopupMultiplier::ShowPopup()
{
    untilDestroyed.Add(AllianceBoostManager::OnMultiplierChanged, this, &PanelPopupMultiplier::LoadMultipliers);
    LoadMultipliers();
    scrollview->ResetPosition();
    PendingRewards::Current().ClaimRewards();
}

/// Says how much a boost adds, and how long it lasts.
static std::string Offer(AllianceBoostItem boost)
{
    constexpr double percent = 100.0, minute = 60.0;
    boost.Activate();
    return Texts::Format(
        "k_MULTIPLIER_INACTIVE",
        ToInt(std::round(GameVariables::Instance().m_AllianceEvtScoreConfig.AllianceMultiplierIncrease * percent)),
        static_cast<double>(boost.m_EndTimeStamp - boost.m_StartTimeStamp) / minute);
}

void PanelPopupMultiplier::LoadMultipliers()
{
    constexpr const char* row = "03_UI_Assets/Prefabs/Popup/PanelPopupMultiplierObject";
    const auto reload = [this] { LoadMultipliers(); };
    const std::vector<AllianceBoostItem> running = AllianceBoostManager::Running();
    const std::vector<AllianceBoostManager::Waiting> waiting = AllianceBoostManager::GetWaiting();
    const auto runningRows = Rows::MakeRows<PanelPopupMultiplierObject>(*gridActive, row, running.size());
    const auto waitingRows = Rows::MakeRows<PanelPopupMultiplierObject>(*gridInactive, row, waiting.size());
    for (size_t i = 0; i < running.size(); ++i) runningRows[i]->EnableMultiplier(running[i], reload);
    for (size_t i = 0; i < waiting.size(); ++i) {
        AllianceBoostItem boost = waiting[i].boost;
        boost.m_ID = waiting[i].reward.id;
        waitingRows[i]->EnableMultiplier(boost, reload);
    }
    labelMultiplier->SetText(Texts::Fill("x{0:0.0#}", AllianceBoostManager::AllianceMultiplier()));
    labelActive->Object().SetActive(!running.empty());
    labelInactive->Object().SetActive(!waiting.empty());
    if (!waiting.empty()) labelInactive->SetText(Offer(waiting.front().boost));
    objEmpty->SetActive(running.empty() && waiting.empty());
    for (const Ref<Grid>& grid : {gridActive, gridInactive}) grid->Reposition();
    tableMultipliers->Reposition();
    scrollview->InvalidateBounds();
    scrollview->RestrictWithinBounds(true);
}
