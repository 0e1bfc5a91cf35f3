#include "player/XpLevels.h"

#include "core/balancing/GameVariables.h"
#include "core/data/PackedText.h"
#include "core/data/iCDNEngineJSON.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "items/tables/ItemTables.h"
#include "player/AllianceAccess.h"
#include "player/GameStatsEvents.h"
#include "player/drills/ScenarioDB.h"
#include "player/rewards/RewardAnalyser.h"
#include "services/analytics/Reports.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "ui/framework/UIManager.h"

#include <algorithm>

void XpValues::Describe(Fields& f) { MEMBERS(f, m_xpLevel, m_xpValue); }

void PlayerXpLevel::Describe(Fields& f) { MEMBERS(f, XpCurveBaseData); }

void PlayerXpLevel::Load()
{
    iCDNEngineJSON().GetObject("GameBalancing/PlayerXpLevelConfig.txt", *this);
    std::erase_if(XpCurveBaseData, [](const XpValues& level) { return level.m_xpValue <= 0; });
}

void XpLevels::Initialize()
{
    PlayerXpLevel levels;
    if (auto packaged = Resources::Load<PlayerXpLevel>("02_PlayerData/PlayerXpLevel")) levels = *packaged;
    levels.Load();
    m_curve = std::move(levels.XpCurveBaseData);
    if (m_CurrentTotalXp == 0) // older saves lack the total, so it is calculated here
        m_CurrentTotalXp = GetXpRequired(1, m_CurrentXpLevel) + m_CurrentXp;
    // the game may have restarted before the player saw the rewards of new levels: lists them again
    levelUpRewards.clear();
    for (int level = levelUpFrom + 1; levelUpFrom > 0 && level <= m_CurrentXpLevel; ++level)
        std::ranges::copy(ItemTables::Current().GetXpLevelUpRewards(level), std::back_inserter(levelUpRewards));
}

int64_t XpLevels::GetXpLimit(int level) const
{
    auto row = std::ranges::find(m_curve, level, &XpValues::m_xpLevel);
    return row == m_curve.end() ? 0 : row->m_xpValue;
}

int64_t XpLevels::GetXpRequired(int levelFrom, int levelTo) const
{
    int64_t sum = 0;
    for (const XpValues& row : m_curve)
        if (levelFrom <= row.m_xpLevel && row.m_xpLevel < levelTo) sum += row.m_xpValue;
    return sum;
}

int64_t XpLevels::GetNextXpLevel() const
{
    int64_t limit = GetXpLimit(m_CurrentXpLevel);
    return limit > 0 ? limit : m_CurrentXp;
}

float XpLevels::GetCurrentXpFactor() const
{
    int64_t limit = GetNextXpLevel();
    return limit > 0 ? static_cast<float>(m_CurrentXp) / static_cast<float>(limit) : 1.0f;
}

int XpLevels::GetXpLevelMax() const { return m_curve.empty() ? 100 : static_cast<int>(m_curve.size()) + 1; }

void XpLevels::AddXp(int xp)
{
    const int64_t fromXp = m_CurrentXp;
    m_CurrentXp += xp;
    m_CurrentTotalXp += xp;
    // if several levels are gained at once, each takes as much experience as the first
    int64_t limit = GetXpLimit(m_CurrentXpLevel);
    if (limit == 0) return;
    int fromLevel = m_CurrentXpLevel;
    while (m_CurrentXp >= limit && GetXpLimit(m_CurrentXpLevel) > 0) {
        m_CurrentXp -= limit;
        ++m_CurrentXpLevel;
    }
    if (m_CurrentXpLevel > fromLevel) {
        if (levelUpFrom == 0) levelUpFrom = fromLevel, levelUpFromXp = fromXp;
        OnLevelUp(fromLevel);
    }
    UIManager::OnExperienceChangeEvent(m_CurrentXpLevel);
    if (GameManager* game = GameManager::m_instance)
        game->UpdateProgression(eItemCategory::XP, 0, static_cast<float>(xp));
}

void XpLevels::OnLevelUp(int fromLevel)
{
    PlayerPrefsManager::SetInt("PLAYER_XP_LEVEL", m_CurrentXpLevel);
    const GameVariables& variables = GameVariables::Instance();
    auto isReached = [&](int level) { return fromLevel < level && level <= m_CurrentXpLevel; };
    if (isReached(variables.VersusUnlockLevel)) Unlock(eGameMode::PVP_EVENT);
    if (isReached(variables.PvEEventUnlockLevel)) Unlock(eGameMode::PVE_EVENT);
    if (AllianceAccess::IsAllowed() && isReached(variables.AllianceUnlockLevel)) Unlock(eGameMode::ALLIANCE_EVENT);
    if (isReached(variables.VHUnlockLevel)) Unlock(eGameMode::VEXHOLD);
    for (const ScenarioDef& drill : ScenarioDB::Get().scenarios)
        if (isReached(drill.unlockLevel)) levelUpModes.push_back(eGameMode::TRAINING);
    OnLevelsGained(fromLevel, m_CurrentXpLevel);
    GameStatsEvents::RecordProgressUpdate();
    if (GameManager* game = GameManager::m_instance)
        game->UpdateProgression(eItemCategory::MAX, 0, static_cast<float>(m_CurrentXpLevel - fromLevel));
    GiveRewards(fromLevel);
}

/// Pays the rewards of each new level. These may contain experience and lead to further levels.
void XpLevels::GiveRewards(int fromLevel)
{
    for (int level = fromLevel + 1, reached = m_CurrentXpLevel; level <= reached; ++level) {
        std::vector<RewardItem> rewards = ItemTables::Current().GetXpLevelUpRewards(level);
        levelUpRewards.insert(levelUpRewards.end(), rewards.begin(), rewards.end());
        RewardAnalyser::ProcessRewardList(rewards, 1.0f, "REWARD_LEVELUP");
        Reports::Record("On_Player_Level_Achieved", {{"reached", level}, {"rewards", rewards}});
    }
}

void XpLevels::Unlock(eGameMode mode)
{
    levelUpModes.push_back(mode);
    GameManager::Unlock(mode);
}

void XpLevels::CacheXpLevelUp()
{
    previousXpLevel = m_CurrentXpLevel;
    previousXp = m_CurrentXp;
}

static std::string ModesAsText(const std::deque<eGameMode>& modes)
{
    std::vector<std::string> numbers;
    for (eGameMode mode : modes) numbers.push_back(std::to_string(static_cast<int>(mode)));
    return Text::Join(numbers, ",");
}
static std::deque<eGameMode> ModesIn(const std::string& text)
{
    std::deque<eGameMode> modes;
    for (const std::string& number : Text::SplitWithoutEmpty(text, ","))
        modes.push_back(static_cast<eGameMode>(Text::ToInt(number).value_or(-1)));
    return modes;
}

void XpLevels::Pack(PackedText& f)
{
    f(m_CurrentXp);
    f(m_CurrentXpLevel);
    f(m_CurrentTotalXp);
    const bool knowsAll = levelUpFrom == 0 && levelUpModes.empty() && newsSince == 0;
    if (knowsAll && !f.IsReading()) return;
    f(levelUpFrom);
    f(levelUpFromXp);
    f.Part([this] { return ModesAsText(levelUpModes); },
           [this](const std::string& text) { levelUpModes = ModesIn(text); });
    if (newsSince != 0 || f.IsReading()) f(newsSince);
}

std::string XpLevels::Pack() const { return PackedText::Write("|", *this); }
bool XpLevels::LoadData(const std::string& data)
{
    levelUpFrom = newsSince = 0;
    levelUpModes.clear();
    bool isSound = data.empty() || PackedText::Read(data, "|", *this);
    m_CurrentXpLevel = std::max(m_CurrentXpLevel, 1); // the lowest level is 1; a save may contain a lower one
    if (levelUpFrom < 0 || levelUpFrom >= m_CurrentXpLevel) levelUpFrom = 0;
    return isSound;
}
