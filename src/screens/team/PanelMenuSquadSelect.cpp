#include "screens/team/PanelMenuSquadSelect.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/base/program/EngineOptions.h"
#include "engine/data/Texts.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/render/Screen.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/AutoPlay.h"
#include "fight/flow/EpisodeArena.h"
#include "fight/flow/ModeProgression.h"
#include "fight/hud/debug/PanelMenuDebugAA.h"
#include "fight/texts/GameNames.h"
#include "fight/texts/NodeTexts.h"
#include "game/GameManager.h"
#include "modes/events/EventData.h"
#include "modes/versus/VersusMode.h"
#include "player/PlayerData.h"
#include "player/ads/QVAdSupportManager.h"
#include "player/inventory/PlayerInventory.h"
#include "roster/Warehouse.h"
#include "roster/teams/TeamSystem.h"
#include "screens/team/PanelMenuSquadSelectObject.h"
#include "screens/team/PanelMenuSquadSelectVersusObject.h"
#include "screens/team/PanelMenuSquadSelectVersusTagObject.h"
#include "screens/team/popups/PanelPopupManagerInfo.h"
#include "screens/team/popups/PanelPopupTeamInfo.h"
#include "shop/Till.h"
#include "ui/framework/MainButton.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/LivingGuest.h"
#include "ui/shared/MenuManager.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/cards/PanelMenuMgrObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuSquadSelect);

void PanelMenuSquadSelect::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, labelTitle, labelRules, spriteMeter, panelSingle, versusObj, panelTag, gridVSTag, guestPlayer,
            guestOpponent, panelTeam, gridTeam, gridActions, gridMore, buttonMore, labelMore, managerParentObj,
            managerObj, buttonHeal, buttonVersusBoost, buttonUpgrade, buttonRewards, buttonWinCondition, buttonAutoplay,
            markAutoplay, buttonFight, objFightInvalid, labelFightInvalid);
    MEMBERS(f, &PanelMenuSquadSelect::OnButton_Fight, &PanelMenuSquadSelect::OnButton_Back,
            &PanelMenuSquadSelect::OnButton_AutoPlay, &PanelMenuSquadSelect::OnButton_More,
            &PanelMenuSquadSelect::OnButton_Heal, &PanelMenuSquadSelect::OnButton_Boosts,
            &PanelMenuSquadSelect::OnButton_VersusBoosts, &PanelMenuSquadSelect::OnButton_Upgrade,
            &PanelMenuSquadSelect::OnButton_Rewards, &PanelMenuSquadSelect::OnButton_WinCondition);
    SKIPPED(f, m_match, m_callback, m_team, m_shown, m_surprise, m_selected, m_healEnabled, m_offer, m_changing,
            m_slots, m_entries, m_assists, m_turnedAssist);
}

PanelMenuSquadSelect* PanelMenuSquadSelect::Get() { return MenuScreens::Get<PanelMenuSquadSelect>(); }

void PanelMenuSquadSelect::Show(PanelBase& screen, Match match, SquadSelectCallback callback)
{
    MenuScreens::OpenOver<PanelMenuSquadSelect>(screen, [=](PanelMenuSquadSelect& panel) {
        panel.m_match = match;
        panel.m_callback = callback;
        panel.m_selected = -1;
        const bool hasLost = match.progression && match.progression->GetStreak().losses > 0;
        panel.m_offer = hasLost ? Offer::New : Offer::None;
        for (const auto& entry : panel.m_entries) entry->TeamIndex = -1;
        panel.Enable(false);
    });
}

static constexpr float musicSeconds = 1.5f;

void PanelMenuSquadSelect::InitializePanel()
{
    constexpr size_t places = 5, opponents = 3;
    m_slots = Templates::MakeMany<PanelMenuSquadSelectObject>("03_UI_Assets/Prefabs/Menu/PanelMenuSquadSelectObject",
                                                              gridTeam->Object(), places, "{0}_Squad");
    m_entries = Templates::MakeMany<PanelMenuSquadSelectVersusTagObject>(
        "03_UI_Assets/Prefabs/Menu/PanelMenuSquadSelectVersusTagObject", gridVSTag->Object(), opponents, "{0}_Versus");
    for (size_t i = 0; i < m_slots.size(); ++i)
        m_slots[i]->OnSelect = [this, i] { OnSquadSelect(static_cast<int>(i)); };
    for (size_t i = 0; i < m_entries.size(); ++i)
        m_entries[i]->OnSelect = [this, i] { OnSquadSelectTag(static_cast<int>(i)); };
    FitWindow();
    untilDestroyed.Add(Screen::SizeChanged(), this, &PanelMenuSquadSelect::FitWindow);
}

void PanelMenuSquadSelect::FitWindow()
{
    constexpr float places = 5.0f, wide = 1840.0f, narrow = 1440.0f, betweenButtons = 2300.0f;
    for (SceneObject* part : {buttonFight.Get(), objFightInvalid.Get()})
        part->SetLocalScale(Vec3(UIManager::ScaleToFit(wide)));
    for (const auto& grid : {gridActions, gridMore}) grid->Object().SetLocalScale(Vec3(UIManager::ScaleToFit(narrow)));
    gridTeam->Object().SetLocalScale(
        Vec3(UIManager::ScaleToFit(betweenButtons) *
             std::min(places / static_cast<float>(std::max<size_t>(gridTeam->Children().size(), 1)), 1.0f)));
}

void PanelMenuSquadSelect::ShowMore(bool isShown)
{
    gridMore->Object().SetActive(isShown);
    gridMore->Reposition();
    versusObj->ShowDetails(isShown);
    labelMore->SetText(Texts::Get(isShown ? "k_PREFIGHT_LESS" : "k_PREFIGHT_MORE"));
}

void PanelMenuSquadSelect::PrepareEnablePanel(bool)
{
    if (!m_match.node) return; // tests and tools open each screen by itself, without a match
    PanelMenuSubNavigation::ShowNoTabs();
    UIManager::OnMenuSubstateChangeEvent(1);
    AudioManager::Instance().SetMusicIntensity(2, musicSeconds, true);
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Transition_zpl");
    if (UIManager* manager = UIManager::GetInstance()) manager->ToggleBackground(!IsSingle(), false);
    EnableSquadSelect();
    // shows no advertisement before a match between two devices, since the other player would have to wait
    if (m_match.mode != eGameMode::LOCAL_MULTIPLAYER)
        StartRoutine(QVAdSupportManager::ShowInterstitialAd_Delay("prefight", 1.0f));
    sinceFilled.Add(PlayerInventory::OnBoostExpireEvent, this, &PanelMenuSquadSelect::OnBoostExpire);
    sinceFilled.Add(Till::OnStoreItemPurchaseSuccessEvent, this, &PanelMenuSquadSelect::OnSquadItemPurchase);
}

void PanelMenuSquadSelect::PrepareDisablePanel(bool)
{
    AudioManager::Instance().SetMusicIntensity(1, musicSeconds, true);
    for (auto* preview : {&MenuManager::OnUnitPlayerPreviewWithOutfitEvent, &MenuManager::OnUnitOpponentPreviewEvent})
        (*preview)(SquadInfo(), {}, MenuManager::CameraState::FIGHT);
    MenuManager::OnStageBackgroundEvent(eGameMode::NONE);
    MenuManager::OnStageArenaEvent(eScene::MAX);
}

// --- Both sides

NodeFight& PanelMenuSquadSelect::Fight() const
{
    return m_match.node->m_nodeFightList.at(static_cast<size_t>(m_match.fightIndex));
}

Team* PanelMenuSquadSelect::ModeTeam() const { return PlayerData::Current().m_teamSystem->GetTeam(m_match.mode); }

PanelMenuSquadSelect::Squad PanelMenuSquadSelect::Opponents() const
{
    Squad squad;
    for (const auto& opponent : Fight().m_fight->GetAllOpponents()) squad.push_back(opponent.get());
    return squad;
}

bool PanelMenuSquadSelect::IsSingle() const { return FightBase::GetFightSingle(Fight().m_fightType); }
bool PanelMenuSquadSelect::IsSurprise() const { return Fight().m_fightType == eFightType::FIGHT_SURPRISE; }

/// Whether boosts for versus matches work here. They don't in single matches, nor in a sponsor's event, where all
/// players have the same chances.
static bool DoDrinksCount()
{
    const auto& event = VersusMode::Current().ModeEvent;
    return event && !event->m_bSponsored;
}

void PanelMenuSquadSelect::EnableSquadSelect()
{
    const bool isBetweenDevices = m_match.mode == eGameMode::LOCAL_MULTIPLAYER;
    const bool allowsHealing = !IsSurprise() && !isBetweenDevices && m_match.mode != eGameMode::PVP_EVENT &&
                               m_match.mode != eGameMode::VEXHOLD &&
                               (!m_match.progression || m_match.progression->AllowsHealing());
    m_healEnabled = allowsHealing && (!m_match.progression || m_match.progression->HasKitsLeft());
    EnableOpponents();
    // replaces the abilities that another team may have given to its members, since a wrestler can belong to several
    // teams
    if (Team* team = ModeTeam()) team->GiveDynamicAbilities();
    LoadTeam();
    constexpr int lastLevelWithout = 5;
    buttonAutoplay->SetActive(!isBetweenDevices && PlayerData::Level() > lastLevelWithout);
    buttonRewards->SetActive(!isBetweenDevices);
    MainButton::ShowReady(*buttonAutoplay->Get<Widget>(), AutoPlay::CheckValidPlayerBotMode(m_match.mode));
    markAutoplay->SetActive(AutoPlay::IsPlayerBotActive(m_match.mode));
    // the button is shown even if the player has no healing kits: a press then says that there are none
    buttonHeal->SetActive(allowsHealing);
    buttonVersusBoost->SetActive(m_match.mode == eGameMode::PVP_EVENT && DoDrinksCount());
    buttonWinCondition->SetActive(m_match.node->m_exitEligibility.HasExitEligibility() || m_match.onWish);
    const bool isLent = IsSurprise() || m_match.mode == eGameMode::VEXHOLD;
    buttonUpgrade->SetActive(IsSingle() && !isLent);
    gridActions->Reposition();
    ShowMore(false);
    panelSingle->SetActive(IsSingle());
    panelTag->SetActive(!IsSingle());
    if (m_match.episode) MenuManager::OnStageArenaEvent(EpisodeArena::Of(*m_match.episode));
    IsSingle() ? LoadSingle() : LoadTag();
    if (!OfferRevival() && m_offer != Offer::None)
        AttemptTitleOffer(std::exchange(m_offer, Offer::None) == Offer::Seen);
}

/// Says how good the player's chances are, and below that the kind of fight, its rules and its time limit. `meter`
/// compares the teams: above 0, the player's is stronger.
void PanelMenuSquadSelect::ShowTitle(float meter)
{
    // how far the meter leans to one side: more than `edge` means better chances for that side, and with more than
    // `lead`, it wins four fights of five
    constexpr float lead = 0.15f, edge = 0.05f;
    const char* chances = meter > lead    ? "k_SQUAD_CHANCES_GOOD"
                          : meter > edge  ? "k_SQUAD_CHANCES_BETTER"
                          : meter < -lead ? "k_SQUAD_CHANCES_POOR"
                          : meter < -edge ? "k_SQUAD_CHANCES_WORSE"
                                          : "k_SQUAD_CHANCES_EVEN";
    std::vector<std::string> kind;
    const int seconds = Fight().m_matchTime;
    for (const std::string& part :
         {GameTexts::GetMatchFightName(Fight().m_fightType), GameTexts::GetMatchTypeName(Fight().m_matchType),
          seconds > 0 ? PanelMenuItemObject::GetTimer(seconds) : std::string()})
        if (!part.empty()) kind.push_back(part);
    labelTitle->SetText(Texts::Get(chances) + (kind.empty() ? "" : "\n") + Texts::Listed(kind));
    const bool isInCage = m_match.episode && m_match.episode->m_arenaType == EpisodeData::cageArena;
    const bool hasRoom = m_shown.size() < 3; // with three pairs of fighters, there is no room for the rules above them
    const std::string rules = hasRoom ? GameTexts::GetMatchTypeInfo(Fight().m_matchType, isInCage) : "";
    labelRules->SetText(rules);
    labelRules->Object().SetActive(!rules.empty());
}

/// Updates the opponents, since boosts and enhancements may have come or gone.
void PanelMenuSquadSelect::EnableOpponents()
{
    FightBase& fight = *Fight().m_fight;
    // whether the opponents belong to another device, which has already computed their numbers
    const bool isAnotherPlayers = m_match.mode == eGameMode::LOCAL_MULTIPLAYER;
    if (!isAnotherPlayers) fight.InitAllOpponents();
    m_shown = fight.GetAllOpponents();
    if (m_match.progression) m_match.progression->ShowWounds(m_shown);
    CharacterDetails::ComputeTotalStatsFromSynergies(Opponents());
}

void PanelMenuSquadSelect::LoadTeam()
{
    Team* team = ModeTeam();
    m_team = team && !IsSurprise() ? team->GetCharacters() : Squad();
    m_team.resize(m_slots.size());
    const std::vector<OpponentData>& opponents = Fight().m_fight->m_oppList;
    const bool doClassesCount = IsSingle() && m_match.mode != eGameMode::LOCAL_MULTIPLAYER && !opponents.empty();
    CharacterDetails::CalculatePlayerClassBonusStat_1v1(m_team, doClassesCount ? Opponents().front() : nullptr,
                                                        m_match.node->Enhancements());
    for (size_t i = 0; i < m_slots.size(); ++i) {
        m_slots[i]->EnableSelect(m_team[i], doClassesCount ? &opponents.front() : nullptr,
                                 m_team[i] ? RefusalOf(*m_team[i]) : "");
        m_slots[i]->HighlightSelect(static_cast<int>(i) == m_selected, true);
    }
    PanelPopupTeamInfo::ShowNeed(*buttonHeal, m_healEnabled && std::ranges::any_of(m_team, PanelPopupTeamInfo::IsHurt));
    ShowManager(team);
    // Hides the list of the team if the player can't choose anybody else for its only place. This wrestler is seen in
    // the ring anyway.
    const auto members = std::ranges::count_if(m_team, [](const CharacterDetails* member) { return member; });
    const bool isAlone = IsSingle() && members == 1 && !managerParentObj->IsSetActive() && Eligible().size() == 1;
    gridTeam->Object().SetActive(!isAlone);
    gridTeam->Reposition();
    FitWindow();
}

void PanelMenuSquadSelect::ShowManager(const Team* team)
{
    const std::shared_ptr<TeamManager> manager = team && !IsSurprise() ? team->GetTeamManager() : nullptr;
    managerParentObj->SetActive(manager != nullptr);
    if (!manager) return;
    managerObj->EnableSquadInfo(*manager);
    managerObj->OnSelect = [manager] { Popups::Open<PanelPopupManagerInfo>(*manager, false); };
}

/// Returns why the wrestler can't fight at this node; empty if he can.
std::string PanelMenuSquadSelect::RefusalOf(const CharacterDetails& details) const
{
    const eFightGender gender = Fight().GetFightGender();
    if (gender != eFightGender::MIX && !details.GetCharacterGender(gender))
        return GameTexts::GetNodeRequirementGender(gender);
    return m_match.node->RefusalOf(details);
}

PanelMenuSquadSelect::Squad PanelMenuSquadSelect::Eligible() const
{
    Squad eligible = m_team;
    std::erase_if(eligible, [this](const CharacterDetails* who) { return !GetEligible(who); });
    return eligible;
}

CharacterDetails* PanelMenuSquadSelect::InSlot(int slot) const
{
    const auto place = static_cast<size_t>(slot);
    return place < m_team.size() ? m_team[place] : nullptr;
}

// --- For developers

void PanelMenuSquadSelect::OnFrame()
{
    if constexpr (!Engine::isDevelopmentBuild) return;
    const Keyboard* keyboard = Input::Current<Keyboard>();
    if (keyboard && keyboard->Get(Key::F3).WasPressed() && GetActive() && IsWaiting() && !IsSingle()) ShowNextAssist();
}

/// For developers: shows the assist abilities of a wrestler. Each call turns to the next wrestler of the two teams.
void PanelMenuSquadSelect::ShowNextAssist()
{
    Squad all = Fighters();
    std::ranges::copy(Opponents(), std::back_inserter(all));
    if (!m_assists) {
        m_assists = Templates::Make("03_UI_Assets/Prefabs/Menu/PanelMenuDebugAA", Object())->Get<PanelMenuDebugAA>();
        m_assists->Initialize(false);
    }
    for (size_t tries = 0; tries < all.size(); ++tries)
        if (m_assists->Setup(*all[m_turnedAssist++ % all.size()])) return;
}
