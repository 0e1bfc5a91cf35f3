#include "player/passes/BeltBonusList.h"

#include "core/balancing/GameVariables.h"
#include "core/data/PackedText.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "player/save/PlayerSaveData.h"

#include <algorithm>

static eBeltTypes BeltOf(eGameMode mode)
{
    if (mode == eGameMode::STORY_MODE) return eBeltTypes::STORY;
    return IsEventOnMap(mode) ? eBeltTypes::EVENT : eBeltTypes::NONE;
}

static const BELT_BONUS_CONFIG& RulesOf(eBeltTypes belt)
{
    const GameVariables& variables = GameVariables::Instance();
    return belt == eBeltTypes::STORY ? variables.StoryModeBeltBonusConfig : variables.PvEBeltBonusConfig;
}

void BeltBonusList::AddBeltBonus(eGameMode mode)
{
    const eBeltTypes type = BeltOf(mode);
    const BELT_BONUS_CONFIG& rules = RulesOf(type);
    std::erase_if(m_beltBonusList, [=](const BeltBonus& belt) { return belt.m_beltType == type; });
    m_beltBonusList.push_back(
        {type, rules.Multiplier, {.m_TimeInSeconds = GameManager::TimeInSeconds() + rules.ActiveDuration}});
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
}

void BeltBonusList::UpdateByClock()
{
    for (BeltBonus& belt : m_beltBonusList)
        if (belt.m_beltTimer.CorrectExpiry(RulesOf(belt.m_beltType).ActiveDuration))
            PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
}

const BeltBonus* BeltBonusList::GetActiveBelt(eGameMode mode) const
{
    auto belt = std::ranges::find(m_beltBonusList, BeltOf(mode), &BeltBonus::m_beltType);
    return belt == m_beltBonusList.end() ? nullptr : &*belt;
}

std::optional<float> BeltBonusList::GetMultiplier(eGameMode mode, bool isTitleFight) const
{
    const eBeltTypes type = BeltOf(mode);
    if (isTitleFight && type != eBeltTypes::NONE) return RulesOf(type).Multiplier;
    const BeltBonus* belt = GetActiveBelt(mode);
    return belt && belt->IsActive() ? std::optional(belt->m_multiplier) : std::nullopt;
}

void BeltBonus::Pack(PackedText& f)
{
    f(m_beltType);
    f(m_multiplier);
    f(m_beltTimer.m_TimeInSeconds);
    if (f.IsReading() || m_beltTimer.m_before > 0) f(m_beltTimer.m_before, -1);
}

/// Returns the belts as text, for example "1|1.5|100|;". The text also contains belts whose time seems to be over: see
/// GameManager::LastDayOfPlay.
std::string BeltBonusList::Pack() const
{
    std::string text;
    for (const BeltBonus& belt : m_beltBonusList)
        if (belt.m_beltTimer.m_TimeInSeconds > GameManager::LastDayOfPlay())
            text += PackedText::Write("|", belt) + "|;";
    return text;
}

bool BeltBonusList::Load(const std::string& text)
{
    bool isSound = true;
    m_beltBonusList.clear();
    for (const std::string& entry : Text::SplitWithoutEmpty(text, ";")) {
        BeltBonus belt;
        bool isWhole = PackedText::Read(entry, "|", belt) && belt.m_beltTimer.m_TimeInSeconds > 0;
        if (isWhole) m_beltBonusList.push_back(belt);
        isSound &= isWhole;
    }
    return isSound;
}
