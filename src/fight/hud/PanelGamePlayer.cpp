#include "fight/hud/PanelGamePlayer.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/render/Screen.h"
#include "engine/ui/Widgets.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/FightBase.h"
#include "fight/events/NoticeEvents.h"
#include "fight/flow/AutoPlay.h"
#include "fight/flow/FightPause.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/flow/TutorialManager.h"
#include "fight/hud/HudSides.h"
#include "fight/hud/PanelGamePlayerObject.h"
#include "fight/hud/PanelGamePlayerTagObject.h"
#include "fight/input/PanelGameInput.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagPlayer.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"

namespace {

std::vector<Ref<PanelGamePlayerTagObject>> TeamIn(const Grid& column)
{
    const auto members = column.Object().GetAllInChildren<PanelGamePlayerTagObject>(true);
    return {members.begin(), members.end()};
}

}

void PanelGamePlayer::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, objPlayer, objOpponent, playerObj, opponentObj, gridTagPlayer, gridTagOpponent, gridAbilityPlayer,
            gridAbilityOpponent, buttonPause, hintPause, buttonSkipTutorial, buttonAuto, objTimer, labelTimer,
            objTimeUp, objLadder, spriteLadderFill);
    MEMBERS(f, &PanelGamePlayer::OnButton_Pause, &PanelGamePlayer::OnButton_SkipTutorial,
            &PanelGamePlayer::OnButton_AutoPlay);
    SKIPPED(f, m_sides, matchType, m_margin);
}

void PanelGamePlayer::InitializePanel()
{
    m_sides = {Side{playerObj, TeamIn(*gridTagPlayer), gridTagPlayer, {}, gridAbilityPlayer},
               Side{opponentObj, TeamIn(*gridTagOpponent), gridTagOpponent, {}, gridAbilityOpponent}};
    for (Side& side : m_sides) InitAbilities(side);
    InitHealth(FightBase::MatchTypeOf(GameManager::CurrentFight()));
    FitWindow();
    untilDestroyed.Add(Screen::SizeChanged(), this, &PanelGamePlayer::FitWindow);
    untilDestroyed.Add(OnHealthInitEvent, this, [this](bool player, const std::string& name, float health) {
        SideOf(HudSides::IsLeft(player)).health->InitPlayer(name, health);
    });
    untilDestroyed.Add(OnHealthDamageEvent, this,
                       [this](bool player, int index, int, float health, float abilityHealth) {
                           OnHealthDamage(player, index, health, abilityHealth);
                       });
    untilDestroyed.Add(OnAbilityHealthInitEvent, this, [this](bool player, float maxHealth, float) {
        SideOf(HudSides::IsLeft(player)).health->InitAbilityHealthBar(maxHealth);
    });
    untilDestroyed.Add(OnAbilityHealthDisableEvent, this,
                       [this](int player) { SideOf(HudSides::SlotOf(player) == 1).health->DisableAbilityHealthBar(); });
    untilDestroyed.Add(OnTagCharacterEvent3v3, this, &PanelGamePlayer::OnTagCharacter3v3);
    untilDestroyed.Add(OnToggleCinematicEvent, this, &PanelGamePlayer::OnToggleCinematic);
    untilDestroyed.Add(PanelGameInput::OnAttemptTagGamepadEvent, this, [this](int slot) {
        if (PanelGamePlayerTagObject* partner = GamepadTagTarget(slot)) partner->OnButton_Tag();
    });
    ListenToAbilities();
}

void PanelGamePlayer::FitWindow()
{
    const int further = m_margin.Grow();
    objPlayer->Get<Widget>()->leftAnchor.absolute += further;
    objOpponent->Get<Widget>()->rightAnchor.absolute -= further;
}

void PanelGamePlayer::InitHealth(eMatchType match)
{
    matchType = match;
    for (const bool isLeft : {true, false}) {
        InitTeam(SideOf(isLeft), TagManager::Current().TeamOf(HudSides::PlayerOn(isLeft)).Get(), isLeft);
        SideOf(isLeft).health->InitMatchType(match);
    }
}

void PanelGamePlayer::InitTeam(Side& side, const TagTeam* team, bool isLeft)
{
    for (size_t i = 0; i < side.team.size(); ++i) {
        const int index = static_cast<int>(i);
        const Ptr<CharacterDetails> member = team ? team->GetPlayerDetails(index) : nullptr;
        if (member)
            side.team[i]->EnableTag(index, isLeft, member->m_CurrentHealthFactor, index == 0, *member);
        else
            side.team[i]->DisableTag();
    }
}

/// Shows the pause button, except in lessons, and warns of pins. During pins and holds the button's hint is hidden,
/// since the camera is so near that it would cover heads.
void PanelGamePlayer::OnFrame()
{
    buttonPause->SetActive(!TutorialManager::TutorialActive() || GameManager::Mode() == eGameMode::TRAINING);
    const bool hasButton = buttonPause->IsSetActive() || buttonSkipTutorial->IsSetActive();
    hintPause->SetActive(hasButton && QuickTimeEvents::_running.type == QTEInfo::EventType::NULL_);
    if (!KRN::p1ControlsScript || !KRN::p2ControlsScript) return;
    for (const bool isLeft : {true, false})
        SideOf(isLeft).health->WarnOfPin(*KRN::GetControlsScript(HudSides::PlayerOn(isLeft)));
}

static bool MaySkip() { return TutorialManager::IsFirstFight() && GameVariables::Instance().TutorialData.SkipFtue; }

void PanelGamePlayer::PrepareEnablePanel(bool)
{
    buttonSkipTutorial->SetActive(MaySkip());
    ShowAutoPlay();
    StartRoutine(UpdateClock());
    if (FightBase::GetFightLadder(matchType)) StartRoutine(UpdateLadder());
}

void PanelGamePlayer::PrepareDisablePanel(bool) { StopAllRoutines(); }

void PanelGamePlayer::OnHealthDamage(bool player, int index, float health, float abilityHealth)
{
    Side& side = SideOf(HudSides::IsLeft(player));
    if (TagManager::Current().IsActive(player, index)) {
        side.health->DamagePlayer(health);
        side.health->DamagePlayerAbilityHealthBar(abilityHealth);
    } else if (static_cast<size_t>(index) < side.team.size()) {
        side.team[static_cast<size_t>(index)]->SetHealth(health);
    }
}

/// The portrait of the leaving member moves to the place of the partner who comes in, whose portrait moves to the top.
void PanelGamePlayer::OnTagCharacter3v3(bool player, int idx, int index)
{
    Side& side = SideOf(HudSides::IsLeft(player));
    const Ptr<TagTeam> team = TagManager::Current().TeamOf(player ? 1 : 2);
    PanelGamePlayerTagObject& leaves = *side.team.at(static_cast<size_t>(side.inRing));
    PanelGamePlayerTagObject& comes = *side.team.at(static_cast<size_t>(idx));
    leaves.MoveTag(comes.Spot(), side.column->cellHeight, false, false);
    leaves.SetHealth(team->m_playerList.at(static_cast<size_t>(index))->HealthMgr()->FactorHealth());
    comes.MoveTag(0, side.column->cellHeight, true, false);
    side.inRing = idx;
    side.health->ReInitHealthBarValueOnTag(team->GetActiveTagPlayer()->HealthMgr()->FactorHealth());
}

PanelGamePlayerTagObject* PanelGamePlayer::GamepadTagTarget(int slot) const
{
    PanelGamePlayerTagObject* only = nullptr;
    int ready = 0;
    for (const auto& partner : m_sides[0].team) {
        if (!partner->Object().IsActive() || partner->Spot() == 0 || partner->IsDefeated()) continue;
        if (partner->Spot() == slot) return partner.Get();
        only = partner.Get();
        ++ready;
    }
    return slot == 1 && ready == 1 ? only : nullptr;
}

void PanelGamePlayer::OnToggleCinematic(bool toggle, float time)
{
    TweenAlpha::Begin(Object(), time, toggle ? 0.0f : 1.0f);
}

void PanelGamePlayer::ShowAutoPlay()
{
    buttonAuto->Object().SetActive(!AutoPlay::ObstacleInRing() && !FightPause::IsShared());
    buttonAuto->normalSprite = AutoPlay::IsPlayerBotActive(GameManager::Mode()) ? "ButtonGreen" : "ButtonSilver";
    buttonAuto->plate->SetSpriteName(buttonAuto->normalSprite);
}

void PanelGamePlayer::OnButton_AutoPlay()
{
    if (GetInTransition() || TutorialManager::TutorialActive()) return;
    if (const char* why = AutoPlay::ObstacleInRing()) return NoticeEvents::Show(KRN::localPlayer, why);
    const eGameMode mode = GameManager::Mode();
    AutoPlay::TogglePlayerAI(mode, !AutoPlay::IsPlayerBotActive(mode));
    ShowAutoPlay();
    // tells the player that the computer can't be switched on again in this match
    if (AutoPlay::ObstacleInRing()) NoticeEvents::Show(KRN::localPlayer, "k_AUTOPLAY_TAKEN_OVER");
}

void PanelGamePlayer::OnButton_Pause()
{
    if (GetInTransition()) return;
    if (TutorialManager::TutorialActive()) return OnButton_SkipTutorial();
    const bool isHeldByEvent = FightPause::IsShared() && UIManager::GetStateGame() == UIManager::GameState::EVENT;
    // a shared quick-time event isn't paused, since the other player must act, too
    if (!isHeldByEvent) FightPause::Begin();
}

void PanelGamePlayer::OnButton_SkipTutorial()
{
    if (GetInTransition() || !MaySkip()) return;
    // whether the fight is paused already, as it is while a lesson shows a message
    const bool wasPaused = KRN::isPaused();
    KRN::PauseGame(true);
    const auto answer = [wasPaused](const std::string&, PopupButtonClick click, PopUpBase* popup) {
        // closes the popup, except after its close button, which has done that already
        if (click != PopupButtonClick::CloseButtonClick) popup->ClosePopup(true);
        KRN::PauseGame(wasPaused);
        if (click == PopupButtonClick::RightButtonClick) TutorialManager::OnSkipEvent();
    };
    const PanelPopupYesNo::Question question{.title = Texts::Get("k_SKIP_TUTORIAL_POPUP_HEADER"),
                                             .info = Texts::Get("k_SKIP_TUTORIAL_POPUP_DESC")};
    Popups::Ask<PanelPopupYesNo>("SkipTutorial", answer, question);
}
