#include "modes/quests/AchivementManager.h"

#include "core/data/PackedText.h"
#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/data/Texts.h"
#include "fight/texts/GameNames.h"
#include "game/GameManager.h"
#include "items/kinds/eCurrency.h"
#include "items/kinds/eRarity.h"
#include "modes/quests/TaskDefinition.h"
#include "player/PlayerData.h"
#include "player/rewards/RewardLedger.h"
#include "player/save/PlayerSaveData.h"
#include "roster/Happening.h"
#include "services/analytics/Reports.h"
#include "ui/framework/PanelNotification.h"

#include <algorithm>

namespace {

enum class Counts
{
    Episodes, // finished episodes of the story
    Specials, // specials in a match, which are counted at its end
    Boosts,
    Owned, // owned characters with a certain number of stars
    Maxed  // owned characters that can't be improved any more
};

constexpr int levels = 5;

/// A kind of achievement, which has five levels. An achievement's type counts all levels of all kinds, from 1 on.
struct Family
{
    const char* name; // key of the title's text, "k_ach_Starman"
    Counts counts;
    const char* text; // key of the description, "k_ACH_DESC1_POWERUP"
    int order;        // place of this kind's first level in lists of achievements; the other four levels follow it
    eRarity rarity;   // number of stars that a character must have to count
};
constexpr Family families[] = {
#define ROW(name, counts, text, order, rarity) {name, Counts::counts, text, order, eRarity::rarity},
#include "modes/quests/Achievements.inc"
#undef ROW
};

const Family& FamilyOf(const AchivementBase& achievement)
{
    return families[static_cast<size_t>((achievement.Data().type - 1) / levels)];
}
/// Returns the achievement's level, from 1 to 5.
int LevelOf(const AchivementBase& achievement) { return (achievement.Data().type - 1) % levels + 1; }

bool IsKnown(const AchData& data)
{
    return data.type >= 1 && data.type <= levels * static_cast<int>(std::size(families)) && data.threshold >= 1;
}

}

void AchData::Describe(Fields& f) { MEMBERS(f, type, threshold, goldRwd); }
void AchievementList::Describe(Fields& f) { MEMBERS(f, m_lstAchievements); }

// --- One achievement

float AchivementBase::Progress() const
{
    return std::min(static_cast<float>(Count) / static_cast<float>(Threshold()), 1.0f);
}

int AchivementBase::Order() const { return FamilyOf(*this).order + LevelOf(*this) - 1; }

std::string AchivementBase::GetAchHeadingText() const
{
    return Texts::Format("k_ach_" + std::string(FamilyOf(*this).name), LevelOf(*this));
}

std::string AchivementBase::Name() const { return FamilyOf(*this).name + std::to_string(LevelOf(*this)); }
bool AchivementBase::IsComplete() const { return RewardLedger::Current().IsPaid(Key()); }

std::string AchivementBase::GetAchObjectiveText(bool isDone) const
{
    const Family& family = FamilyOf(*this);
    const std::string text = std::string(isDone ? "k_ACH_DESC2_" : "k_ACH_DESC1_") + family.text;
    if (family.rarity == eRarity::NONE) return Texts::Format(text, Threshold());
    return Texts::Format(text + (Threshold() > 1 ? "_PLURAL" : ""), Threshold(),
                         GameTexts::GetRarityName(family.rarity));
}

std::string AchivementBase::InfoKey() const
{
    if (FamilyOf(*this).counts != Counts::Boosts) return {};
    const TaskDefinition task{.m_eTaskType = eQuestTaskTypes::USE_ITEM,
                              .m_EnumParams = {static_cast<int>(eItemCategory::BOOSTS)}};
    // tasks of this kind count the same boosts as the achievement, so both have the same help text
    return task.InfoKey();
}

/// In the saved text, such as "0$$;5$$;2$$;0$$;0$$;", the second number is the threshold (5) and the third one the
/// count (2).
void AchivementBase::Pack(PackedText& f)
{
    f.SkipField();
    f.SkipField(std::to_string(Threshold())); // the threshold at the time of saving, which isn't read
    f(Count, 0);
    RewardLedger::PackPaid(f, Key());
    // the achievement may have been completed when its threshold was lower
    if (IsComplete()) Count = std::max(Count, Threshold());
}

// --- All achievements

AchivementManager& AchivementManager::Current()
{
    static AchivementManager& none = *new AchivementManager;
    auto* manager = GameManager::Manager<AchivementManager>();
    return manager ? *manager : none;
}

AchivementManager::AchivementManager()
{
    DataAsset::Register<AchievementList>();
    const auto list = Resources::Load<AchievementList>(AchievementList::AssetPath);
    if (!list) return;
    for (const AchData& data : list->m_lstAchievements)
        if (IsKnown(data)) m_achListWithProgress.emplace_back(data);
}

void AchivementManager::Begin()
{
    m_listening = Happening::OnDone.Connect([this](const Happening& happening) { Count(happening); });
    m_roster = PlayerSaveData::OnChanged.Connect([this](eSave changed) {
        if (Has(changed, eSave::MY_CHARACTERS) || Has(changed, eSave::ALL)) CountCharacters();
    });
    CountCharacters();
}

static std::optional<Counts> KindOf(const Happening& happening)
{
    using enum eQuestTaskTypes;
    if (happening.type == EPISODE_COMPLETION && happening.mode == eGameMode::STORY_MODE) return Counts::Episodes;
    if (happening.type == PERFORM_SPECIALS) return Counts::Specials;
    const bool isBoost = happening.type == USE_ITEM && happening.item.category == eItemCategory::BOOSTS;
    return isBoost ? std::optional(Counts::Boosts) : std::nullopt;
}

void AchivementManager::Count(const Happening& happening)
{
    const std::optional<Counts> kind = KindOf(happening);
    const bool isMatchOver = happening.type == eQuestTaskTypes::PLAY_ONE_MATCH;
    if (!kind && !isMatchOver) return;
    for (size_t i = 0; i < m_achListWithProgress.size(); ++i) {
        AchivementBase& achievement = m_achListWithProgress[i];
        const Counts counts = FamilyOf(achievement).counts;
        if (achievement.IsComplete() || counts != kind.value_or(Counts::Specials)) continue;
        if (kind) ++achievement.Count;
        if (isMatchOver || counts != Counts::Specials) Complete(i);
    }
}

void AchivementManager::CountCharacters()
{
    const PlayerData& player = PlayerData::Current();
    for (size_t i = 0; i < m_achListWithProgress.size(); ++i) {
        AchivementBase& achievement = m_achListWithProgress[i];
        const Family& family = FamilyOf(achievement);
        if (achievement.IsComplete() || family.rarity == eRarity::NONE) continue;
        const int count = family.counts == Counts::Owned ? player.GetCharCount(family.rarity)
                                                         : player.GetFullyMaxedOutCharCount(family.rarity);
        if (std::exchange(achievement.Count, count) != count || count >= achievement.Threshold()) Complete(i);
    }
}

/// Completes the achievement if the player has reached its threshold, by sending its gold to the inbox.
void AchivementManager::Complete(size_t place)
{
    AchivementBase& achievement = m_achListWithProgress[place];
    PlayerSaveData::MarkDirty(eSave::ACHIEVEMENT);
    if (achievement.Count < achievement.Threshold()) return;
    const std::string title = achievement.GetAchHeadingText(), name = achievement.Name();
    const RewardItem gold(eItemCategory::CURRENCY, static_cast<int>(eCurrency::Gold), -1, achievement.GoldReward());
    const auto write = [&] {
        return Inbox::Words{achievement.GetAchHeadingText(), achievement.GetAchObjectiveText(true)};
    };
    if (!RewardLedger::Current().PayOnce(achievement.Key(), {gold}, {name, write})) return;
    Reports::Record("OnAchievementCompleted", {{"name", name}, {"gold", achievement.GoldReward()}});
    PanelNotification::AddMessage(name, title, achievement.GetAchObjectiveText(), 2.25f, 10)
        .Opens(UIManager::MenuState::SOCIAL); // the inbox, which contains the achievement's gold
}

// --- Saves

static std::string PlaceOf(size_t achievement) { return "Ach_" + std::to_string(achievement); }

Json AchivementManager::Pack() const
{
    NamedRecords records = m_unread;
    for (size_t i = 0; i < m_achListWithProgress.size(); ++i) {
        const AchivementBase& achievement = m_achListWithProgress[i];
        records.Put(PlaceOf(i), achievement.Name(), PackedText::Write("$$;", achievement));
    }
    return records.ToJson();
}

bool AchivementManager::Load(const Json& saved)
{
    m_unread = NamedRecords(saved);
    bool isSound = saved.IsObject();
    for (size_t i = 0; i < m_achListWithProgress.size(); ++i) {
        AchivementBase& achievement = m_achListWithProgress[i];
        if (const std::string record = m_unread.Take(PlaceOf(i), achievement.Name()); !record.empty())
            isSound &= PackedText::Read(record, "$$;", achievement);
    }
    return isSound;
}
