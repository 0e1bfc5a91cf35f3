#include "screens/events/PanelMenuEventsObject.h"

#include "engine/base/Fields.h"
#include "engine/base/Rounding.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeData.h"
#include "game/RemoteSwitches.h"
#include "modes/events/EventData.h"
#include "modes/events/PvEProgressionData.h"
#include "player/PlayerWallet.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "screens/events/EventBanner.h"
#include "screens/events/PanelMenuEvents.h"
#include "screens/team/popups/PanelPopupEntryCriteria.h"
#include "screens/team/popups/PanelPopupRewards.h"
#include "ui/framework/MainButton.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/PriceTag.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

LISTED_COMPONENT(PanelMenuEventsObject);

void PanelMenuEventsObject::Describe(Fields& f)
{
    MEMBERS(f, textureBkg, textureIcon, labelName, labelDesc, spriteClass, spriteShow, objTimer, labelTimer,
            objUnavailable, labelOpening, objLocked, labelLocked, objCompleted, objProgress, barProgress, labelProgress,
            objEnter, objInfoEligibility, ObjEntryCost, buttonRewards, &PanelMenuEventsObject::OnButton_Select,
            &PanelMenuEventsObject::OnButton_Rewards, &PanelMenuEventsObject::OnButton_Info);
    SKIPPED(f, m_data);
}

bool PanelMenuEventsObject::IsOpen() const
{
    return m_data && m_data->Status() == QV_LeagueStatus::Started && m_data->IsOpenToPlayer() &&
           !PvEProgressionData::Of(m_data)->IsCompleted();
}

void PanelMenuEventsObject::EnableEvent(const std::shared_ptr<EventData>& event)
{
    m_data = event;
    const bool isNamed = event->mode != eGameMode::ROAD_TO_GLORY || RemoteSwitches::Get().IsRTGEventTitleEnabled;
    labelName->SetText(isNamed ? event->league->name : "");
    labelDesc->SetText(event->league->description);
    EventBanner::ShowOnCard(*textureBkg, event);
    EventBanner::ShowIcon(*textureIcon, *event);
    LoadSigns();
    LoadStatus();
    LoadCost();
    Object().SetActive(true);
}

void PanelMenuEventsObject::LoadSigns()
{
    const std::vector<eCharacterNames>& owners = m_data->modeData.entry.characterList;
    const bool isRoad = m_data->mode == eGameMode::ROAD_TO_GLORY && !owners.empty();
    const CharacterDetails* wrestler =
        isRoad ? Warehouse::Current().m_CharMasterCollection.GetCharacter(owners.front(), eRarity::STAR_7) : nullptr;
    const bool hasShow = wrestler && !wrestler->m_ShowList.empty();
    spriteClass->SetSpriteName(wrestler ? PanelMenuSquadObject::GetTypeSprite(wrestler->m_characterColors) : "");
    spriteShow->SetSpriteName(hasShow ? PanelMenuSquadObject::GetShowSprite(wrestler->m_ShowList.front()) : "");
}

static std::string WhyLocked(const EventData& event)
{
    const ModeData& rules = event.modeData;
    if (!event.IsPlayerLevelEligible()) return Texts::Format("k_EVENT_UNLOCKED_LEVEL", rules.unlockLevel);
    return rules.HasVipStage() ? Texts::Get("k_STORE_LOCK_VIP")
                               : Texts::Format("k_VIP_UNLOCK_STAGE", rules.stageUnlockLevel);
}

int PanelMenuEventsObject::Percent(float progress) const { return RoundDown(progress * 100.0f); }

void PanelMenuEventsObject::LoadStatus()
{
    const QV_League& league = *m_data->league;
    const bool isToCome = m_data->Status() == QV_LeagueStatus::UpComing, isLocked = !m_data->IsOpenToPlayer();
    const bool isCompleted = !isToCome && !isLocked && !IsOpen();
    const std::optional<float> progress = IsOpen() ? Progress() : std::nullopt;
    for (const auto& picture : {textureBkg, textureIcon}) picture->SetGrey(!IsOpen());
    objUnavailable->SetActive(isToCome && !isLocked);
    objLocked->SetActive(isLocked);
    labelLocked->SetText(WhyLocked(*m_data));
    objCompleted->SetActive(isCompleted);
    objEnter->SetActive(IsOpen());
    buttonRewards->SetActive(isToCome || isLocked);
    objProgress->SetActive(progress.has_value());
    barProgress->SetValue(progress.value_or(0.0f), false);
    labelProgress->SetText(Texts::Format("k_EVENT_COMPLETE_PROGRESS", Percent(progress.value_or(0.0f))));
    labelOpening->Show(league.StartTime());
    objTimer->SetActive(!isToCome && m_data->EndTime() > 0);
    labelTimer->Show(league.EndTime());
}

void PanelMenuEventsObject::LoadCost()
{
    const ModeData& rules = m_data->modeData;
    const Currency cost = PvEProgressionData::Of(m_data)->GetEntryCost(0);
    objInfoEligibility->SetActive(rules.entry.GetValid() || rules.season_pass || rules.vip_pass ||
                                  rules.EligibleForTitle != eTitle::NONE);
    ObjEntryCost->Object().SetActive(cost.Valid());
    if (cost.Valid()) ObjEntryCost->Show(cost.Type, static_cast<int64_t>(cost.Amount));
}

/// Returns which part of the nodes the player has taken, in all difficulties together. Absent if the map has no
/// branches.
std::optional<float> PanelMenuEventsObject::Progress() const
{
    const std::shared_ptr<PvEProgressionData> way = PvEProgressionData::Of(m_data);
    return way->Episode()->m_IsBranchNode ? std::optional(way->m_episodes.front().NodesProgress()) : std::nullopt;
}

void PanelMenuEventsObject::DisableEvent()
{
    m_data = nullptr;
    Object().SetActive(false);
}

void PanelMenuEventsObject::SetMain(bool isMain) { MainButton::Mark(*Get<Button>(), *objEnter->Get<Sprite>(), isMain); }

void PanelMenuEventsObject::OnButton_Select()
{
    if (m_data && m_data->IsOpenToPlayer()) PanelMenuEvents::OnSelectEventEvent(m_data);
}

void PanelMenuEventsObject::OnButton_Info() { Popups::Open<PanelPopupEntryCriteria>(*m_data); }

void PanelMenuEventsObject::OnButton_Rewards() { ShowRewardPopup(0); }

/// Shows the rewards of a difficulty. Arrows lead to those of the other difficulties.
void PanelMenuEventsObject::ShowRewardPopup(int difficulty)
{
    const std::shared_ptr<PvEProgressionData> way = PvEProgressionData::Of(m_data);
    const std::shared_ptr<EpisodeData> episode = way->Episode();
    const int count = episode->GetValidDifficultyCount();
    const auto turn = [this, difficulty](const std::string&, PopupButtonClick click, PopUpBase* popup) {
        if (click == PopupButtonClick::CloseButtonClick) return; // the popup's cross only closes it
        popup->ClosePopup(true);
        if (click == PopupButtonClick::LeftButtonClick) ShowRewardPopup(difficulty - 1);
        if (click == PopupButtonClick::RightButtonClick) ShowRewardPopup(difficulty + 1);
    };
    const ModeProgression::Place place{.episode = 0, .difficulty = difficulty};
    const auto isListed = [card = Ref(this), event = m_data] { return card && card->m_data == event; };
    if (const auto popup = Popups::Ask<PanelPopupRewards>("", While(isListed, Bind(this, turn)),
                                                          *episode->GetDifficulty(difficulty), place, way.get()))
        popup->ShowArrows(difficulty > 0, difficulty + 1 < count);
}
