#include "modes/quests/TaskBase.h"

#include "core/data/PackedText.h"
#include "engine/data/Texts.h"
#include "game/GameManager.h"
#include "modes/quests/TaskRules.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/Happening.h"

#include <algorithm>
#include <cmath>

/// Returns the number that the player must reach. A task about a certain episode has numbers that name the episode, so
/// its target is 1.
double TaskBase::TargetOf(const TaskDefinition& definition)
{
    using enum eQuestTaskTypes;
    const double target = definition.m_eTaskType == INFLICT_DAMAGE              ? definition.m_floatParam1
                          : definition.m_eTaskType == COMPLETE_SP_STORY_EPISODE ? 1.0
                                                                                : definition.m_intParams[0];
    return std::max(target, 1.0);
}

bool TaskBase::NeedsMatchesFirst() const
{
    using enum eQuestTaskTypes;
    const eQuestTaskTypes type = m_TaskDefn.m_eTaskType;
    if ((type != CHAR_LVL_UP && type != CHAR_RANK_UP) || isRepeated) return false;
    // Stays false if the player has no character that fits the task. The task then doesn't ask for matches but still
    // for training, since the player may get such a character.
    bool hasAny = false;
    for (const auto& [key, owned] : PlayerData::Current().m_ownedCharacters) {
        const CharacterDetails& who = *owned->m_character;
        if (!who.HasRanksAndLevels() || !TaskRules::Of(type).FitsCharacter(m_TaskDefn, who)) continue;
        const bool isAtTop = type == CHAR_LVL_UP ? who.IsMaxedOut() : who.m_currentRank >= who.MaxRank();
        if (!isAtTop) return false;
        hasAny = true;
    }
    return hasAny;
}

std::optional<int> TaskBase::Count(const Happening& happening)
{
    const bool isInstead = happening.type == eQuestTaskTypes::PLAY_ONE_MATCH && NeedsMatchesFirst();
    if ((happening.type != m_TaskDefn.m_eTaskType && !isInstead) || happening.amount <= 0.0) return std::nullopt;
    const TaskRules& rules = TaskRules::Of(happening.type);
    if (!isInstead && !rules.Counts(m_TaskDefn, happening)) return std::nullopt;
    m_count += happening.amount;
    if (m_count < m_target) return 0;
    const int completions = rules.keepsRest ? static_cast<int>(m_count / m_target) : 1;
    m_count = rules.keepsRest ? std::fmod(m_count, m_target) : 0.0;
    m_iTaskCompletionCount += completions;
    return completions;
}

bool TaskBase::m_IsTaskRwdBasicClaimed() const { return RewardLedger::Current().IsPaid(key); }
bool TaskBase::m_IsTaskRwdBonusClaimed() const { return RewardLedger::Current().IsPaid(BonusKey()); }

std::vector<RewardLedger::Prize> TaskBase::Prizes(bool withBonus) const
{
    std::vector<RewardLedger::Prize> prizes;
    if (IsTaskCompleted()) prizes.push_back({key, m_TaskDefn.m_BasicRwds});
    if (IsTaskCompleted() && withBonus) prizes.push_back({BonusKey(), m_TaskDefn.m_BonusRwds});
    return prizes;
}

bool TaskBase::IsTaskUnlocked() const { return m_UnlockTimeStamp <= GameManager::TimeInSeconds(); }

bool TaskBase::CanClaim(bool passOwned) const { return IsTaskCompleted() && !RewardsLeft(passOwned).empty(); }

std::vector<RewardItem> TaskBase::RewardsLeft(bool passOwned) const
{
    if (!m_IsTaskRwdBasicClaimed() && !m_TaskDefn.m_BasicRwds.empty()) return m_TaskDefn.m_BasicRwds;
    return passOwned && !m_IsTaskRwdBonusClaimed() ? m_TaskDefn.m_BonusRwds : std::vector<RewardItem>();
}

float TaskBase::TaskProgressVal() const
{
    return IsTaskCompleted() ? 1.0f : static_cast<float>(std::clamp(m_count / m_target, 0.0, 1.0));
}

/// The progress as text. For repeated tasks, it also says how often they were completed: "28x - 4/5".
std::string TaskBase::TaskProgress() const
{
    const bool wasDone = isRepeated && m_iTaskCompletionCount > 0;
    return (wasDone ? Texts::Fill("[40FF80]{0:n0}x[-] - ", m_iTaskCompletionCount) : "") + RoundProgress();
}

std::string TaskBase::RoundProgress() const
{
    return Texts::Fill("{0:n0}/{1:n0}", std::floor(IsTaskCompleted() ? m_target : m_count), m_target);
}

void TaskBase::Pack(PackedText& f)
{
    f(m_count, 0.0);
    f(m_iTaskCompletionCount, 0);
    RewardLedger::PackPaid(f, key);
    RewardLedger::PackPaid(f, BonusKey());
}
