#include "fight/hud/results/ResultsScreen.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Bind.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/render/Screen.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/text/Markup.h"
#include "fight/cards/Card.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/EpisodeNode.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/FightPause.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/ModeProgression.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/flow/TutorialManager.h"
#include "fight/hud/results/BesideFigure.h"
#include "fight/hud/results/DefeatAdvice.h"
#include "fight/hud/results/ExperienceBar.h"
#include "fight/hud/results/WinnerBar.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/presentation/LiveFigure.h"
#include "fight/teams/TagManager.h"
#include "fight/texts/GameNames.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"
#include "player/ads/AdMonetizationVariables.h"
#include "player/passes/BeltBonusList.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/TutorialProgressionData.h"
#include "roster/CharacterDetails.h"
#include "roster/teams/Team.h"
#include "services/analytics/Reports.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "ui/framework/UIManager.h"
#include "ui/shared/CharacterSpriteConfig.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/ItemName.h"
#include "ui/shared/PanelMenuHomeCharacterObject.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/VideoButton.h"
#include "ui/shared/effects/RewardLanding.h"

#include <algorithm>

namespace {

/// The key of the text for a defeat in the story. If the player owns a better wrestler than anyone in the team, the
/// text says so, since the team can only be changed when an episode begins. The wrestler must be one who could have
/// fought here.
const char* StoryDefeatKey()
{
    const NodeFight* fight = NodeFight::Current();
    Team* team = ModeProgression::current ? ModeProgression::current->GetWoundedTeam() : nullptr;
    CharacterDetails::Squad fitting = team ? team->GetCharacterListForTeam() : CharacterDetails::Squad();
    if (const eFightGender asked = fight ? fight->GetFightGender() : eFightGender::MIX; asked != eFightGender::MIX)
        std::erase_if(fitting, [=](const CharacterDetails* member) { return !member->GetCharacterGender(asked); });
    const auto best = std::ranges::max_element(fitting, {}, [](const auto* member) { return member->m_CharRating; });
    if (best != fitting.end() && PlayerData::Current().HasBetterThan({*best})) return "k_RESULT_DEFEAT_TEAM";
    return fight && FightBase::GetFightTitle(fight->m_fightType) ? "k_RESULT_DEFEAT_TITLE" : "k_RESULT_DEFEAT_STORY";
}

/// The key of the mode's own text for a defeat; null if the player is told how the match was lost.
const char* DefeatKey()
{
    if (FightPause::IsShared()) return "k_MP_RESULT_DEFEAT";
    switch (GameManager::Mode()) {
    // there are two kinds of texts, since players can't improve their wrestlers before the lessons are over
    case eGameMode::STORY_MODE:
        return TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1) ? StoryDefeatKey() : nullptr;
    case eGameMode::ALLIANCE_EVENT:
        return "k_RESULT_DEFEAT_STORY";
    case eGameMode::PVE_EVENT:
        return ModeProgression::current && !ModeProgression::current->AllowsHealing()
                   ? "k_RESULT_DEFEAT_NOHEALNOREVIVE_EVENT"
                   : "k_RESULT_DEFEAT_EVENT";
    case eGameMode::VEXHOLD:
        return "k_RESULT_DEFEAT_VH";
    default:
        return nullptr;
    }
}

std::string DefeatText()
{
    const std::string rival = ModeProgression::current ? ModeProgression::current->GetRivalName() : "";
    if (!rival.empty()) return Texts::Format("k_RESULT_DEFEAT_RIVAL", Markup::Escape(rival));
    const char* key = DefeatKey();
    if (!key) return DefeatAdvice::Text();
    const bool isInStory =
        key == std::string_view("k_RESULT_DEFEAT_STORY") && GameManager::Mode() == eGameMode::STORY_MODE;
    if (GameManager::Mode() == eGameMode::VEXHOLD) return Texts::Get(key) + "\n" + DefeatAdvice::Text();
    // In these modes, the text has a second line, which says what makes the next attempt easier.
    if (isInStory || GameManager::Mode() == eGameMode::PVE_EVENT)
        return DefeatAdvice::Text() + "\n" + Texts::Get(isInStory ? "k_RESULT_TRAIN" : key);
    return Texts::Get(key);
}

/// The text for a win that doesn't count, because the match didn't end with the move that the map asks for.
std::string MissedMoveText()
{
    const EpisodeNode* node = GameManager::m_instance->m_episodeNode.get();
    if (!node || LevelManager::CheckIfHasDoneMove(*node)) return {};
    const ControlsScript* fighter = KRN::GetLocalFighter();
    const Ptr<Card> wanted = fighter ? fighter->GetMyMoveMap()->GetCardToWinWith() : nullptr;
    const std::vector<eMoveType>& kinds = node->m_exitEligibility.winMoveType;
    const std::string move = wanted
                                 ? Texts::Get(wanted->m_name)
                                 : GameTexts::GetLastMoveName(kinds.empty() ? eMoveType::SPECIAL_MOVE : kinds.front());
    return Texts::Get("k_OBJECTIVE_FAILED") + "\n" + Texts::Format("k_WIN_CONDITION_FAILED_RETRY_DESC", move);
}

/// The text for a win; empty if the player gets a reward, which is shown instead.
std::string VictoryText()
{
    if (FightPause::IsShared()) return Texts::Format("k_MP_RESULT_VICTORY", FightPause::partner->GetName());
    return ModeProgression::outcome.Items().empty() ? MissedMoveText() : std::string();
}

/// How and when the match was won: "Pin after 1:02".
std::string WayText()
{
    const ControlsScript* winner = KRN::GetLocalFighter();
    const FightBase* fight = GameManager::CurrentFight();
    if (!winner || !fight) return {};
    if (KRN::HasEndedOnTime()) return Texts::Get("k_RESULT_BY_TIME");
    const eQTEType finish = QuickTimeEvents::FinishOf(*winner);
    const char* key = fight->m_matchType == eMatchType::LADDER ? "k_RESULT_BY_CASE"
                      : finish == eQTEType::SUBMISSION_TAPOUT  ? "k_RESULT_BY_HOLD"
                      : finish == eQTEType::PIN_DOWN           ? "k_RESULT_BY_PIN"
                                                               : "k_RESULT_WON_AFTER";
    const int seconds = ToInt(GameManager::m_instance->m_fightTime);
    constexpr int minute = 60;
    return Texts::Format(key, Text::Format("{0}:{1:D2}", seconds / minute, seconds % minute));
}

/// Whether a win in the story has given rewards but no experience, so that a note must explain where experience comes
/// from.
bool LacksExperience()
{
    const XpLevels& levels = PlayerData::Current().m_XpLevels;
    const std::vector<ItemInfo> items = ModeProgression::outcome.Items();
    return GameManager::Mode() == eGameMode::STORY_MODE && !levels.IsAtTop() && !items.empty() &&
           std::ranges::find(items, eItemCategory::XP, &ItemInfo::Item) == items.end();
}

/// What a winner is told besides the rewards.
std::string NoteText()
{
    if (GameManager::Mode() == eGameMode::VEXHOLD) return Texts::Get("k_RESULT_VICTORY_VH");
    return LacksExperience() ? Texts::Get("k_RESULT_NO_EXPERIENCE") : std::string();
}

bool IsOpponentMale()
{
    const Ptr<TagTeam>& team = TagManager::Current().m_opponentTagTeam;
    const Ptr<CharacterDetails> first = team ? team->GetPlayerDetails(0) : nullptr;
    return !first || first->m_IsMale;
}

void Restart(Tween& tween)
{
    tween.ResetToBeginning();
    tween.PlayForward();
}

}

void ResultsScreen::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, objTween, objNPC, objShine, spriteNPC, figure, widgetCharacter, textureBackground, objVictory, labelWay,
            labelVictory, objDefeat, labelDefeat, objWinner, objBelt, spriteBelt, labelBelt, objBeltProgress,
            spriteBeltProgress, gridRewards, flare, objExperience, gridNotes, labelNote, gridButtons, buttonContinue,
            buttonMenu, buttonNext, labelNext, buttonAd);
    MEMBERS(f, colorShowA, colorShowB, colorKravix, colorZPL, colorShowC, colorDefault);
    MEMBERS(f, &ResultsScreen::OnButton_Continue, &ResultsScreen::OnButton_Next, &ResultsScreen::OnButton_Skip);
    SKIPPED(f, stateVictory, beltProgress, hasBelt, rewardObjects, rewardCount, m_isRewarding, shownSince,
            m_usualPlace);
}

void ResultsScreen::InitializePanel()
{
    rewardObjects = Templates::MakeMany<PanelMenuItemObject>("03_UI_Assets/Prefabs/Menu/PanelMenuItemObject",
                                                             gridRewards->Object(), INIT_REWARDS, "Reward_{0}");
    for (const auto& reward : rewardObjects) reward->InitItem(true);
    m_usualPlace = objTween->to.x;
    untilDestroyed.Add(Screen::SizeChanged(), this, &ResultsScreen::FitWindow);
}

void ResultsScreen::FitWindow()
{
    SlideBesideFigure(*objTween, m_usualPlace, 140.0f, 0.84f);
    objNPC->to.x = UIManager::GetLowWidth() ? -170.0f : 0.0f;
    constexpr float atTheEdge = -378.0f; // the name stays in the window when the figure makes room
    widgetCharacter->Object().SetLocalX(atTheEdge - objNPC->to.x);
    // Aligns the buttons with the panel's edge. The menu button stays in the panel's middle, its usual place, so that a
    // player who presses there by habit doesn't begin a fight.
    constexpr float toEdge = 90.0f;
    gridButtons->Object().SetLocalX(buttonMenu->IsSetActive() && !UIManager::GetLowWidth() ? toEdge : 0.0f);
}

void ResultsScreen::PrepareEnablePanel(bool)
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Panel_Open");
    const LevelManager* match = LevelManager::_instance.Get();
    shownSince = Time::Now();
    stateVictory = ConsumeLocalMpForcedResult().value_or(match && match->playerWon);
    objVictory->SetActive(stateVictory);
    objDefeat->SetActive(!stateVictory);
    gridButtons->Object().SetActive(false);
    buttonAd->Hide();
    const bool hasNext = ModeProgression::current && ModeProgression::current->HasNextMatch();
    buttonNext->SetActive(hasNext);
    // Until the lessons are over, the player can only try again.
    buttonMenu->SetActive(hasNext && TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1));
    buttonContinue->SetActive(!hasNext);
    if (hasNext) ShowNext(ModeProgression::current->GetNextMatchText(stateVictory), true);
    textureBackground->SetColor(BackgroundColor().WithAlpha(textureBackground->Alpha()));
    const bool isForFun = FightPause::IsShared(); // a match between two devices brings neither rewards nor experience
    objExperience->Object().SetActive(!isForFun);
    if (!isForFun) objExperience->Rewind();
    ShowFigure();
    const std::string note = stateVictory && !isForFun ? NoteText() : std::string();
    labelNote->Object().SetActive(!note.empty());
    labelNote->SetText(note);
    stateVictory ? LoadVictory() : LoadDefeat();
    gridNotes->Reposition();
    constexpr float aboveNotes = -112.0f, atTheBottom = -200.0f;
    objExperience->Object().SetLocalY(HasNotes() ? aboveNotes : atTheBottom);
    FitWindow();
    Restart(*objTween);
    Restart(*objNPC);
}

void ResultsScreen::PrepareDisablePanel(bool) { StopAllRoutines(); }

void ResultsScreen::ShowFigure()
{
    const auto config = Resources::Load<CharacterSpriteConfig>(CharacterSpriteConfig::ASSET_PATH);
    const std::string sprite =
        config->TryGetGameResultSpriteName(stateVictory ? eGameResultOutcome::VICTORY : eGameResultOutcome::DEFEAT);
    spriteNPC->SetSpriteName(sprite);
    const Ptr<TagTeam>& team = TagManager::Current().TeamOf(KRN::localPlayer);
    const Ptr<CharacterDetails> fighter = team ? team->GetPlayerDetails(team->m_currentPlayerIndex) : nullptr;
    objShine->SetActive(stateVictory);
    for (SceneObject* shown : {&figure->Object(), &widgetCharacter->Object()})
        shown->SetActive(sprite.empty() && fighter);
    if (!fighter) return;
    figure->Show(*fighter, stateVictory ? LiveFigure::Mood::Wins : LiveFigure::Mood::Loses);
    widgetCharacter->EnableCharacter(*fighter);
}

/// The colour of the show, but not its logo, which would cover the replayed moves.
Color ResultsScreen::BackgroundColor() const
{
    const GameManager* game = GameManager::m_instance;
    switch (game && game->m_currentEpisode ? game->m_currentEpisode->m_arenaType : -1) {
    case 0:
        return colorShowA;
    case 1:
        return colorShowB;
    case 2:
        return colorKravix;
    case 3:
        return colorZPL;
    case 5:
    case 8:
        return colorShowC;
    default:
        return colorDefault;
    }
}

// --- Texts

void ResultsScreen::LoadVictory()
{
    labelWay->SetText(WayText());
    ShowVictory(VictoryText());
    LoadBelt(NodeFight::Current());
    LoadRewards();
}

void ResultsScreen::LoadDefeat()
{
    ShowVictory("");
    labelDefeat->SetText(DefeatText());
    const ControlsScript* loser = KRN::GetLocalFighter();
    objWinner->Show(loser ? loser->opControlsScript.Get() : nullptr);
    LoadBelt(nullptr);
    LoadRewards();
}

void ResultsScreen::ShowVictory(const std::string& ofVictory)
{
    constexpr float middle = 30.0f, aboveExperience = 120.0f;
    labelVictory->Object().SetActive(!ofVictory.empty());
    labelVictory->SetText(ofVictory);
    labelVictory->Object().SetLocalY(FightPause::IsShared() ? middle : aboveExperience);
}

void ResultsScreen::LoadBelt(const NodeFight* fight)
{
    const BeltBonusList& belts = *PlayerData::Current().m_activeBeltBonusList;
    const BeltBonus* belt = fight ? belts.GetActiveBelt(GameManager::Mode()) : nullptr;
    hasBelt = belt && belt->IsActive();
    beltProgress = hasBelt && FightBase::GetFightTitle(fight->m_fightType);
    objBelt->SetActive(hasBelt);
    objBeltProgress->SetActive(false);
    if (!hasBelt) return labelBelt->Stop();
    for (const auto& sprite : {spriteBelt, spriteBeltProgress})
        sprite->SetSpriteName(BeltBonus::GetBeltSprite(IsOpponentMale()));
    TweenAlpha::Begin(*objBelt, 0.0f, beltProgress ? 0.0f : 1.0f);
    labelBelt->captionKey = belt->KeyOf("k_BELT_PAYS");
    labelBelt->Show(belt->m_beltTimer.m_TimeInSeconds, [this] { objBelt->SetActive(false); });
}

bool ResultsScreen::HasNotes() const { return hasBelt || labelNote->Object().IsSetActive(); }

void ResultsScreen::LoadRewards()
{
    const MatchOutcome& outcome = ModeProgression::outcome;
    const std::vector<ItemInfo> items = outcome.Items();
    rewardCount = std::min(items.size(), rewardObjects.size());
    for (size_t i = 0; i < rewardObjects.size(); ++i) {
        PanelMenuItemObject& reward = *rewardObjects[i];
        if (i >= rewardCount) {
            reward.DisableItem();
            continue;
        }
        reward.EnableItem(items[i], false);
        ItemName::Show(reward, items[i]);
        reward.ToggleInput(false);
        reward.ToggleSpriteSelected(i + outcome.CountForBelt() >= items.size());
        TweenAlpha::Begin(reward.Object(), 0.0f, 0.0f);
    }
    constexpr size_t inOneRow = 6;
    constexpr float room = 1000.0f, inTwoRows = 0.56f;
    const float largest = HasNotes() ? 1.15f : 1.35f;
    const float row = gridRewards->cellWidth * static_cast<float>(std::max(rewardCount, size_t(1)));
    const float scale = rewardCount <= inOneRow ? std::min(room / row, largest) : inTwoRows;
    gridRewards->Object().SetLocalScale(Vec3(scale));
    gridRewards->Reposition();
}

// --- One after the other

void ResultsScreen::CompleteEnablePanel()
{
    // without a replay, the winner would be seen twice: on this page, and in the ring behind it
    for (const int player : {1, 2})
        if (ControlsScript* fighter = KRN::GetControlsScript(player); fighter && !fighter->isReplaying)
            fighter->SetSkinnedMeshRenderer(false);
    StartRoutine(stateVictory ? DelayedDisplayRewards() : DelayedDisplayButtons());
}

/// Shows the buttons after a moment. A key that the player has pressed to skip the winner's celebration would otherwise
/// begin the next match before this page is seen.
Routine ResultsScreen::DelayedDisplayButtons()
{
    co_await Seconds(0.6f);
    ShowButtons();
}

Routine ResultsScreen::RevealBelt()
{
    objBeltProgress->SetActive(true);
    TweenAlpha::Begin(*objBeltProgress, 0.0f, 0.0f);
    TweenAlpha::Begin(*objBeltProgress, 0.5f, 1.0f, {.ease = Ease::InOut});
    spriteBeltProgress->Object().SetLocalScale(Vec3(1.0f));
    co_await Seconds(1.25f);
    TweenScale::Begin(spriteBeltProgress->Object(), 0.25f, Vec3(0.25f));
    TweenPosition::BeginWorld(spriteBeltProgress->Object(), 0.25f, spriteBelt->Object().Position());
    co_await Seconds(0.25f);
    objBeltProgress->SetActive(false);
    TweenAlpha::Begin(*objBelt, 0.0f, 1.0f);
    AudioManager::Instance().PlayAudio(eAudioSource::UI, "Upgrade_Level");
    co_await Seconds(0.75f);
}

void ResultsScreen::PopIn(PanelMenuItemObject& reward)
{
    constexpr float growSeconds = 0.125f;
    SceneObject& object = reward.Object();
    object.SetLocalScale(Vec3(0.2f));
    TweenAlpha::Begin(object, 2.0f * growSeconds, 1.0f);
    TweenScale::Begin(object, growSeconds, Vec3(1.2f),
                      {.then = [&object] { TweenScale::Begin(object, growSeconds, Vec3(1.0f)); }});
}

Routine ResultsScreen::DelayedDisplayRewards()
{
    if (beltProgress) co_await RevealBelt();
    m_isRewarding = true;
    for (size_t i = 0; i < rewardCount; ++i) {
        rewardObjects[i]->SetInactive(true);
        PopIn(*rewardObjects[i]);
        co_await Seconds(0.075f);
    }
    co_await Seconds(0.125f);
    ShowButtons();
    for (size_t i = 0; i < rewardCount; ++i) {
        rewardObjects[i]->SetInactive(false);
        RewardLanding::Begin(*rewardObjects[i], *flare);
        co_await Seconds(RewardLanding::seconds);
    }
    if (objExperience->Object().IsActive()) {
        objExperience->Fill(true);
        co_await Until([this] { return !objExperience->IsFilling(); });
    }
    FinishRewards();
    if (!objExperience->Object().IsActive() || !objExperience->HasNewLevel()) co_return;
    ShowNewLevel();
    objExperience->Finish();
}

void ResultsScreen::FinishRewards()
{
    m_isRewarding = false;
    for (size_t i = 0; i < rewardCount; ++i) rewardObjects[i]->ToggleInput(true);
}

void ResultsScreen::OnButton_Skip()
{
    if (!m_isRewarding || !gridButtons->Object().IsSetActive()) return;
    StopAllRoutines();
    for (size_t i = 0; i < rewardCount; ++i) {
        rewardObjects[i]->SetInactive(false);
        RewardLanding::Finish(*rewardObjects[i]);
    }
    if (objExperience->Object().IsActive()) objExperience->Finish();
    FinishRewards();
}

void ResultsScreen::ShowNext(const char* text, bool isOpen)
{
    labelNext->SetText(Texts::Get(text));
    buttonNext->Get<Button>()->SetEnabled(isOpen);
}

/// Offers a video for which the player gets the match's reward once more. AdMonetizationVariables says after how many
/// wins, for example after every third one.
void ResultsScreen::OfferVideo()
{
    constexpr const char* placement = "Fight_reward";
    constexpr const char* wins = "FightWinCount";
    buttonAd->Hide();
    if (!stateVictory || FightPause::IsShared() || rewardCount == 0) return;
    PlayerPrefsManager::SetInt(wins, PlayerPrefsManager::GetInt(wins) + 1);
    const int each = static_cast<int>(AdMonetizationVariables::GetAdMonetizationItem(placement));
    if (each < 1 || PlayerPrefsManager::GetInt(wins) % each != 0) return;
    const auto showAgain = [this] {
        buttonAd->Hide();
        for (size_t i = 0; i < rewardCount; ++i) PopIn(*rewardObjects[i]);
    };
    buttonAd->Offer(placement, [outcome = ModeProgression::outcome, show = Bind(this, showAgain)](float) {
        outcome.Give("REWARD_AD");
        PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
        show();
    });
}

void ResultsScreen::ShowButtons()
{
    OfferVideo();
    gridButtons->Object().SetActive(true);
    gridButtons->Reposition();
}

// --- The player's next step

void ResultsScreen::OnButton_Continue()
{
    if (GetInTransition() || TutorialManager::TutorialActive()) return;
    Reports::Record("ReplayTimer", {{"seconds", stateVictory ? static_cast<int>(Time::Now() - shownSince) : 0}});
    GameManager::m_instance->AttemptChangeState(eGameState::MENU, false);
}

void ResultsScreen::OnButton_Next()
{
    if (!GetInTransition() && ModeProgression::current) ModeProgression::current->BeginNextMatch();
}
