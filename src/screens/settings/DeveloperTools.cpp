#include "screens/settings/DeveloperTools.h"

#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/chat/QV_ChatHandler.h"
#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "engine/data/Text.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/ai/agents/QVAgent.h"
#include "fight/episodes/EpisodeData.h"
#include "game/GameManager.h"
#include "items/kinds/eAllianceHealKitType.h"
#include "modes/story/StoryModeProgressionData.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/rewards/PendingRewards.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/TutorialProgressionData.h"
#include "roster/talents/TalentTreeManager.h"
#include "screens/profile/PanelPopupLogin.h"
#include "screens/settings/PanelMenuAICheat.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "ui/framework/PanelNotificationText.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/Rows.h"

LISTED_COMPONENT(DeveloperTools);
LISTED_COMPONENT(DeveloperToolObject);

void DeveloperToolObject::Describe(Fields& f)
{
    MEMBERS(f, labelTool, &DeveloperToolObject::OnButton_Use);
    SKIPPED(f, m_caption, m_use);
}

void DeveloperToolObject::Show(Caption caption, std::function<void()> use)
{
    m_caption = std::move(caption);
    m_use = std::move(use);
    labelTool->SetText(m_caption());
}

void DeveloperToolObject::OnButton_Use()
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI, "Button");
    m_use();
    labelTool->SetText(m_caption());
}

namespace {

PlayerData& Player() { return PlayerData::Current(); }

void Save(bool isForced)
{
    if (auto* save = GameManager::Manager<PlayerSaveData>()) save->SetDirty(eSave::ALL, isForced, isForced);
}

// --- The player's progress

void ForgetProgress()
{
    GameManager::m_instance->m_fOverAllGameProgressionCount = 0.0;
    Save(true);
}

void LevelUp()
{
    constexpr int most = 200;
    XpLevels& levels = Player().m_XpLevels;
    levels.CacheXpLevelUp();
    levels.AddXp(static_cast<int>(levels.GetNextXpLevel()) + Random::Range(0, most));
    Save(false);
}

/// Passes all remaining nodes of the story's present map.
void FinishEpisode()
{
    constexpr int xpOfFight = 25;
    const auto story = StoryModeProgressionData::Current();
    const auto episode = story ? story->Episode() : nullptr;
    if (!episode) return;
    const int here = story->m_currentEpisodeIndex, season = story->m_currentSeasonIndex;
    EpisodeDifficulty* map = episode->GetDifficulty(story->m_currentDifficultyIndex);
    Player().m_XpLevels.AddXp(map->GetTotalFights() * xpOfFight);
    while (story->m_currentEpisodeIndex == here && story->m_currentSeasonIndex == season && story->PassNode())
        if (episode->m_IsBranchNode) // where the map branches, the first way is taken, since all ways lead to the end
            story->m_currentNodeIndex = map->GetNode(story->m_currentNodeIndex)->m_childrenID.front();
    Save(false);
}

void BeginAnew()
{
    if (const auto story = StoryModeProgressionData::Current()) story->ResetProgression();
    if (auto* lessons = GameManager::Manager<TutorialProgressionData>()) lessons->ResetAll();
    Save(false);
}

void GiveKits()
{
    for (int kit = 0; kit < static_cast<int>(eAllianceHealKitType::MAX_COUNT); ++kit)
        Player().m_inventory->Add({eItemCategory::ALLIANCE_HEAL_REVIVE_KIT, kit});
    Save(false);
}

// --- Time

void InstallEarlier()
{
    constexpr int64_t day = 86'400;
    const int64_t installed = Text::ToInt64(Player().m_intallDate).value_or(GameManager::TimeInSeconds());
    Player().m_intallDate = std::to_string(installed - day);
    Save(true);
}

/// key of the days that are added to the player's days of play in reports to the servers
constexpr const char* daysKey = "Cheat_Days";
void PretendDays(int by)
{
    const int days = std::max(PlayerPrefsManager::GetInt(daysKey) + by, 0);
    PlayerPrefsManager::SetInt(daysKey, days);
    if (days < 1 || !QV_AsyncMultiplayer::IsInitialized()) return;
    QV_AsyncMultiplayer::Instance()->UpdateProfileScores(QV_AsyncMultiplayer::userName,
                                                         {{"days", std::to_string(days)}}, "", "");
    Save(true);
}

// --- Others

void LogOut()
{
    QV_AsyncMultiplayer::ResetCache();
    GameManager::m_instance->RelaunchGame();
}

void LeaveChat()
{
    if (!QV_AsyncMultiplayer::IsInitialized() || !QV_AsyncMultiplayer::Instance()->chatHandler) return;
    QV_AsyncMultiplayer::Instance()->chatHandler->Clear();
    QV_ServerLayer::IsChatEnabled = false;
}

void GiveMultiplier()
{
    if (PendingRewards::Current().AddAlliancePointMultipliers(1, "CHEAT")) return;
    PanelNotificationText::AttemptShowText("Only members of an alliance can have it.");
}

/// Adds to the seconds that opponents with learned behaviour wait before they press a button.
void SlowAgents(float seconds)
{
    constexpr float most = 3.0f;
    QVAgent::addedPause = std::clamp(QVAgent::addedPause + seconds, 0.0f, most);
}

struct Tool
{
    DeveloperToolObject::Caption caption;
    std::function<void()> use;
};

std::vector<Tool> Tools()
{
    const auto say = [](const char* words) { return [words] { return std::string(words); }; };
    const auto count = [](const char* words, int (*number)()) {
        return [words, number] { return Text::Format("{0}: {1}", words, number()); };
    };
    const auto pause = [](const char* words) {
        return [words] { return Text::Format("{0}: {1:0.0} s", words, QVAgent::addedPause); };
    };
    const auto days = [] { return PlayerPrefsManager::GetInt(daysKey); };
    return {{say("Log in"), [] { Popups::Open<PanelPopupLogin>(); }},
            {say("Log out"), LogOut},
            {say("Start again"), [] { GameManager::m_instance->RelaunchGame(); }},
            {say("Save everywhere"), [] { Save(true); }},
            {say("Let other saves win"), ForgetProgress},
            {say("20 XP"),
             [] {
                 Player().m_XpLevels.AddXp(20);
                 Save(false);
             }},
            {count("Next level after", [] { return Player().m_XpLevels.GetCurrentXpLevel(); }), LevelUp},
            {say("Win this episode"), FinishEpisode},
            {say("Begin the story anew"), BeginAnew},
            {count("150 talent points more than",
                   [] { return TalentTreeManager::Current().m_PlayerTalentData.AvailableTalentPoints; }),
             [] { TalentTreeManager::Current().AddTalentPoints(150); }},
            {say("No talent points"),
             [] {
                 TalentTreeManager& talents = TalentTreeManager::Current();
                 talents.AddTalentPoints(-talents.m_PlayerTalentData.AvailableTalentPoints);
             }},
            {say("Each alliance kit"), GiveKits},
            {say("Alliance points count more"), GiveMultiplier},
            {say("Leave the chat"), LeaveChat},
            {count("Installed a day before", GameManager::GetInstallDays), InstallEarlier},
            {count("More days played than", days), [] { PretendDays(1); }},
            {count("Fewer days played than", days), [] { PretendDays(-1); }},
            {pause("Slower agents, now by"), [] { SlowAgents(0.1f); }},
            {pause("Faster agents, now by"), [] { SlowAgents(-0.1f); }},
            {say("Next story opponent"), [] { Popups::Open<PanelMenuAICheat>(); }}};
}

}

void DeveloperTools::Describe(Fields& f) { MEMBERS(f, gridTools); }

void DeveloperTools::OnStarted()
{
    const std::vector<Tool> tools = Tools();
    const auto rows =
        Rows::MakeRows<DeveloperToolObject>(*gridTools, "03_UI_Assets/Prefabs/Menu/DeveloperToolObject", tools.size());
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->Show(tools[i].caption, tools[i].use);
    gridTools->Reposition();
}
