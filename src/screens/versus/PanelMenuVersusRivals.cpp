#include "screens/versus/PanelMenuVersusRivals.h"

#include "core/audio/AudioManager.h"
#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeData.h"
#include "game/GameManager.h"
#include "modes/versus/PvPRivalProgressionData.h"
#include "modes/versus/StoredOpponents.h"
#include "modes/versus/VersusMode.h"
#include "online/AsyncMatchMaking.h"
#include "player/PlayerData.h"
#include "roster/Warehouse.h"
#include "roster/teams/TeamSystem.h"
#include "screens/team/builder/PanelMenuSquadSelectTeam.h"
#include "screens/team/builder/SelectCards.h"
#include "screens/versus/PanelMenuVersusMatch.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/PanelPopupOk.h"
#include "ui/framework/Popups.h"
#include "ui/framework/UIManager.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/StarBurst.h"

LISTED_COMPONENT(PanelMenuVersusRivals);

static std::shared_ptr<PvPRivalProgressionData> Rivals() { return PvPRivalProgressionData::Current(); }
static Team& Defense() { return PlayerData::Current().m_teamSystem->m_pvpRivalDefenseTeam; }

static Currency CostOf(int type, int amount) { return {static_cast<eCurrency>(type), static_cast<float>(amount)}; }

void PanelMenuVersusRivals::Describe(Fields& f)
{
    PanelMenuMapMode::Describe(f);
    MEMBERS(f, panelRivals, gridDefense, labelIncome, objIncomeTime, objIncomeClaim, objIncomeInactive, labelIncomeTime,
            vfxIncome, labelFindCost, spriteFindCost, panelMatch, &PanelMenuVersusRivals::OnButton_ClaimIncome,
            &PanelMenuVersusRivals::OnButton_FindMatch);
    SKIPPED(f, m_opponent, m_search, m_madeUp, m_defense);
}

eGameMode PanelMenuVersusRivals::Mode() const { return eGameMode::PVP_RIVAL; }

/// Whoever was only found isn't met yet.
std::shared_ptr<MapProgression> PanelMenuVersusRivals::Way() const { return Rivals()->Episode() ? Rivals() : nullptr; }

void PanelMenuVersusRivals::InitializePanel()
{
    PanelMenuMapMode::InitializePanel();
    panelMatch->Initialize(false);
    panelMatch->OnAccept = [this] {
        VersusMode::FillTeam(ModeTeam(), ModeTeam().GetUnlockedSlotCount(), true); // all defenders are men
        AttemptChangeState(eMapStep::SELECT_TEAM);
    };
    panelMatch->OnFindNew = [this] {
        const PVP_RIVALS_CONFIG& config = GameVariables::Instance().m_PvP_Rivals_Config;
        FindMatch(CostOf(config.ReMatchCostType, config.ReMatchCostAmount));
    };
    m_defense = Templates::MakeMany<PanelMenuSquadSelectTeamObject>(
        "03_UI_Assets/Prefabs/Menu/PanelMenuSquadSelectTeamObject", gridDefense->Object(),
        static_cast<size_t>(Defense().Count()), "{0}_Defense");
    for (const auto& slot : m_defense) slot->OnSelect = [this] { OnDefenseSelect(); };
    untilDestroyed.Add(UIManager::BackEvent(UIManager::MenuState::RIVALS), this, &PanelMenuVersusRivals::OnRivalsBack);
}

void PanelMenuVersusRivals::PrepareEnablePanel(bool)
{
    PanelMenuSubNavigation::OnSubNavigationNavEvent(-1, {}, {});
    GameManager::SetMode(eGameMode::PVP_RIVAL);
    if (!GameManager::m_instance) return HideOverview(); // nobody plays
    VersusMode::Current().Mode = eVersusMode::RIVALS;
    if (!m_opponent.oppUser) Rivals()->ForgetUnmetRival();
    Resume();
}

void PanelMenuVersusRivals::PrepareDisablePanel(bool instant)
{
    m_search.Cancel();
    PanelMenuMapMode::PrepareDisablePanel(instant);
}

void PanelMenuVersusRivals::RefreshData()
{
    m_episode = Rivals()->Episode();
    m_difficulty = 0;
    m_node = m_stateProgress ? Rivals()->nodeProgress->node : Rivals()->m_currentNodeIndex;
}

// --- At home: who defends, and what they earn

void PanelMenuVersusRivals::ShowOverview()
{
    const PVP_RIVALS_CONFIG& config = GameVariables::Instance().m_PvP_Rivals_Config;
    panelRivals->SetActive(true);
    labelFindCost->SetText(std::to_string(config.FindCostAmount));
    spriteFindCost->SetSpriteName(
        PanelMenuItemObject::GetCurrencyIcon(static_cast<eCurrency>(config.FindCostType), true));
    LoadDefense();
    StartRoutine(DelayedUpdateIncome());
}

void PanelMenuVersusRivals::HideOverview()
{
    panelRivals->SetActive(false);
    if (panelMatch->GetActive()) panelMatch->Disable(true);
}

void PanelMenuVersusRivals::LoadDefense()
{
    Team& team = Defense();
    for (int slot = 0; slot < static_cast<int>(m_defense.size()); ++slot) {
        PanelMenuSquadSelectTeamObject& place = *m_defense[static_cast<size_t>(slot)];
        const CharacterDetails* defender = team.GetCharacterForSlot(slot);
        if (team.IsSlotUnlocked(slot))
            place.OpenTeam(defender ? defender->Info() : SquadInfo());
        else
            place.LockTeam(team.GetSlotUnlock(slot));
        place.objSynergy->Object().SetActive(false);
    }
    gridDefense->Reposition();
}

void PanelMenuVersusRivals::LoadIncome()
{
    using enum SquadIncome::eState;
    const SquadIncome& income = Rivals()->Income();
    labelIncome->SetText(std::to_string(income.TotalIncome()));
    objIncomeTime->SetActive(income.State() == ACTIVE);
    objIncomeClaim->SetActive(income.State() == CLAIM);
    objIncomeInactive->SetActive(income.State() == NONE);
    if (income.State() == ACTIVE) labelIncomeTime->Show(income.End());
}

Routine PanelMenuVersusRivals::DelayedUpdateIncome()
{
    while (State() == eMapStep::OVERVIEW) {
        LoadIncome();
        co_await Seconds(0.5f);
    }
}

void PanelMenuVersusRivals::OnButton_ClaimIncome()
{
    if (GetInTransition() || Rivals()->ClaimIncome() == 0) return;
    vfxIncome->Play();
    AudioManager::Instance().PlayAudio(eAudioSource::UI, "Gold");
    LoadIncome();
}

/// All of them are chosen together.
void PanelMenuVersusRivals::OnDefenseSelect()
{
    if (GetInTransition()) return;
    panelRivals->SetActive(false);
    PanelMenuSquadSelectTeam::Show({.mode = eGameMode::PVP_DEFENSE, .slots = Defense().Count()},
                                   Bind(this, [this](const std::vector<SquadInfo>&) {
                                       Rivals()->OnDefenseChanged();
                                       UIManager::OnMenuSubstateChangeEvent(0);
                                       UIManager::GetInstance()->ToggleBackground(true, true);
                                       ShowOverview();
                                   }));
}

// --- Away: somebody else's defenders

void PanelMenuVersusRivals::OnButton_FindMatch()
{
    const PVP_RIVALS_CONFIG& config = GameVariables::Instance().m_PvP_Rivals_Config;
    if (GetInTransition()) return;
    if (Defense().GetNonEmptySlotCount() == 0) {
        Popups::Open<PanelPopupOk>(Texts::Get("k_POP_EMPTY_DEFENSE_TITLE"), Texts::Get("k_POP_EMPTY_DEFENSE_DESC"),
                                   false);
        return;
    }
    AsyncMatchMaking::Instance->ClearOpponentUserList();
    FindMatch(CostOf(config.FindCostType, config.FindCostAmount));
}

void PanelMenuVersusRivals::FindMatch(const Currency& cost)
{
    m_search.Begin("RIVALS", cost,
                   {.make =
                        [this](const auto& user) {
                            Opponent opponent = m_madeUp.MakeDefense(user);
                            if (const SummaryData* summary = AsyncMatchMaking::Instance->CurrentSummary())
                                StoredOpponents::MeetDefense(opponent, *summary);
                            return opponent;
                        },
                    .found = Bind(this,
                                  [this](const Opponent& opponent) {
                                      m_opponent = opponent;
                                      Rivals()->SetRival(opponent);
                                      RefreshData();
                                      if (State() == eMapStep::SELECT_EPISODE)
                                          panelMatch->ReloadOpponent(m_opponent);
                                      else
                                          AttemptChangeState(eMapStep::SELECT_EPISODE);
                                  }),
                    .refused = [] {}});
}

void PanelMenuVersusRivals::ShowEpisodes()
{
    const PVP_RIVALS_CONFIG& config = GameVariables::Instance().m_PvP_Rivals_Config;
    if (!m_opponent.oppUser || Rivals()->UserName().empty()) { // he has given up
        m_opponent = {};
        return AttemptChangeState(eMapStep::OVERVIEW);
    }
    UIManager::GetInstance()->ToggleBackground(true, false); // its buttons lie where the tabs are
    panelMatch->LoadPlayer();
    panelMatch->LoadCost(CostOf(config.ReMatchCostType, config.ReMatchCostAmount));
    panelMatch->ReloadOpponent(m_opponent);
    panelMatch->Enable(false);
}

void PanelMenuVersusRivals::EnterDifficulty(const Answer& answer)
{
    Rivals()->BeginSession();
    answer(true);
}

PanelMenuNodeSelect::Map PanelMenuVersusRivals::GetMap() const
{
    return {.progression = Way(),
            .episode = m_episode,
            .place = {.node = m_node, .difficulty = 0},
            .title = Rivals()->GetRivalName(),
            .subtitle = Texts::Get("k_VS_EVENT_RIVALS"),
            .rival = {},
            .nodeProgress = m_stateProgress};
}

void PanelMenuVersusRivals::OnRivalsBack()
{
    if (m_search.IsRunning()) return UIManager::OnMenuShowToastEvent();
    if (!m_stateProgress && State() == eMapStep::SELECT_NODE && !ModeTeam().m_bTeamEditOptionEnabled)
        PanelMenuNodeSelect::OnQuitEpisodeEvent();
    else if (auto* builder = PanelMenuSquadSelectTeam::Get();
             State() == eMapStep::OVERVIEW && builder && builder->IsWaiting())
        builder->OnButton_Back();
    else if (State() == eMapStep::OVERVIEW)
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::VERSUS);
    else
        OnBack();
}

Routine PanelMenuVersusRivals::DelayedProgress()
{
    const bool isOver = !Rivals()->IsPvPRivalSessionOn();
    co_await ShowNodeProgress();
    if (isOver) co_await Celebrate(Texts::Format("k_VS_RIVAL_COMPLETE", VersusMode::Current().ModePoints));
    EndProgress();
    m_opponent = {};
    RefreshData();
    if (isOver)
        AttemptChangeState(eMapStep::OVERVIEW);
    else
        UIManager::GetInstance()->ToggleNavigation(true, false);
}
