/*
 * Prepares a fight of an episode's map, answers questions about its opponents and converts it to
 * text. The record starts with the map's own opponents; SetFightType creates the running fight,
 * and from then on Opponents() returns that fight's list instead. Saving still works on the map's
 * list. There are two text forms: the full one, and a short one for the story that is laid over a
 * fight which already has its opponents.
 */
#include "fight/episodes/NodeFight.h"

#include "core/helpers/Utility.h"
#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "fight/episodes/CountedList.h"
#include "fight/episodes/EpisodeNode.h"
#include "fight/episodes/FightBase.h"
#include "game/GameManager.h"
#include "items/ItemNames.h"
#include "roster/Warehouse.h"
#include "roster/master/CharMasterCollection.h"

#include <algorithm>

static constexpr std::string_view fightEnd = "8;";

void NodeFight::SetFightType(int nodeIndex, int fightIndex, const ModeProgression* mode)
{
    // A second call initializes the same object again, so m_fight keeps its address, by which
    // Current() recognizes the fight.
    if (!m_fight) m_fight = std::make_shared<FightBase>();
    m_fight->Initialize(*this, nodeIndex, fightIndex, mode);
}

std::vector<OpponentData>& NodeFight::Opponents() { return m_fight ? m_fight->m_oppList : m_opponentList; }

/// Sets the opponents' difficulty to at least 1 percent, since 0 would make it follow the player.
void NodeFight::SetDifficulty(int percent)
{
    // Both bounds get the same value: 40 gives a range from 40 to 40, and -5 gives 1 to 1.
    m_aiDiffPercentageMin = m_aiDiffPercentageMax = static_cast<float>(std::max(percent, 1));
}

const NodeFight* NodeFight::Current()
{
    const EpisodeNode* node = GameManager::m_instance ? GameManager::m_instance->m_episodeNode.get() : nullptr;
    // Without the check for a current fight, a null pointer would match the first fight in the
    // list that isn't prepared yet.
    if (!node || !GameManager::CurrentFight()) return nullptr;
    const auto found = std::ranges::find_if(node->m_nodeFightList, [](const NodeFight& fight) {
        return fight.m_fight.get() == GameManager::CurrentFight();
    });
    return found == node->m_nodeFightList.end() ? nullptr : &*found;
}

eFightGender NodeFight::GetFightGender() const
{
    // The mixed type decides before the opponents are looked at. Otherwise a single woman among
    // them makes the fight FEMALE, and an empty list gives MALE.
    if (m_fightType == eFightType::FIGHT_2v2_MIX_TAG) return eFightGender::MIX;
    const CharMasterCollection& roster = Warehouse::Current().m_CharMasterCollection;
    const bool hasWoman = std::ranges::any_of(
        Opponents(), [&](const OpponentData& opponent) { return !roster.GetCharacterMale(opponent.m_eName); });
    return hasWoman ? eFightGender::FEMALE : eFightGender::MALE;
}

bool NodeFight::BeginsWithMan() const
{
    const std::vector<OpponentData>& opponents = Opponents();
    return opponents.empty() || Warehouse::Current().m_CharMasterCollection.GetCharacterMale(opponents.front().m_eName);
}

// --- Its texts

/// Packs only the rewards that are certain, not those that depend on chance.
static void PackSure(PackedText& f, Reward& reward)
{
    // Writing filters a copy, so the fight keeps its uncertain rewards. Reading begins with an
    // empty list and replaces the whole reward, even if the text has none.
    Reward sure(f.IsReading() ? std::vector<RewardItem>() : Utility::GenerateValidRewardList(reward.m_ItemList, 1.0f));
    PackCounted(f, sure.m_ItemList);
    if (f.IsReading()) reward = std::move(sure);
}

void NarrationNode::Pack(PackedText& f)
{
    f(m_messageType, eMessageType::MESSAGE_1);
    f(m_speakerType, eSpeakerType::RIVAL);
}

/// Packs an enumerator as its number. Texts of events may have its name instead.
template <class E> static void PackEnum(PackedText& f, E& value, E unknown)
{
    f.Part([&] { return std::to_string(static_cast<int>(value)); },
           [&](const std::string& text) { value = Utility::ParseEnum(unknown, text); });
}

/// Packs the match type. Saves of two early versions had none: for these it is drawn, and mostly the usual one.
static void PackMatchType(PackedText& f, eMatchType& type)
{
    constexpr int usualPercent = 85;
    const GameManager* game = GameManager::m_instance;
    // The field is read first; for those saves the drawn type then overwrites whatever it gave.
    PackEnum(f, type, eMatchType::STANDARD);
    if (f.IsReading() && game && (game->m_updateFromCT1 || game->m_updateFromCT2))
        type = Random::Range(0, 100) < usualPercent ? eMatchType::STANDARD : eMatchType::NoDQ;
}

void NodeFight::Pack(PackedText& f)
{
    // The order of these calls is the format of saved fights. A field that is moved or inserted
    // shifts all that follow it.
    f(m_fightType, eFightType::FIGHT_1v1);
    PackMatchType(f, m_matchType);
    PackCounted(f, m_opponentList);
    PackSure(f, m_reward);
    PackSure(f, m_beltBonusReward);
    PackCounted(f, m_narrationNodeList, [&f](NarrationNode& line) { line.Pack(f); });
    f(m_aiDiffPercentageMin, 0.0f);
    f(m_aiDiffPercentageMax, 0.0f);
    PackEnum(f, m_surpriseID, eCharacterNames::None);
    PackEnum(f, m_surpriseRarity, eRarity::NONE);
    f(m_matchTime, 0);
    // The switches go straight into this fight's text, not into a nested part. Their count, three
    // numbers and list therefore stand between the match time and the flag, and a new field there
    // would move the flag too.
    m_mlSwitchObject.Pack(f);
    f.Flag(hiddenThumbnail);
    f.SkipField();
}

std::string NodeFight::Pack() const { return PackedText::Write(fightEnd, *this); }
void NodeFight::Load(const std::string& text)
{
    if (!text.empty()) PackedText::Read(text, fightEnd, *this);
}

namespace {

// Gives PackedText a second, shorter list of fields for the same fight, since reading and writing
// go through the Pack of the object that is passed.
struct StoryOfFight
{
    NodeFight& fight;

    void Pack(PackedText& f)
    {
        // The text holds no count of opponents. The fight must already have them, in the order in
        // which they were written, before the story's text is loaded.
        for (OpponentData& opponent : fight.m_opponentList)
            f.Part([&] { return opponent.Pack_ExtendedStory(); },
                   [&](const std::string& text) { opponent.Load_ExtendedStory(text); });
        for (Reward* reward : {&fight.m_reward, &fight.m_beltBonusReward}) {
            // PackSure empties its argument when the text has no rewards, so it works on a copy
            // here. When writing, the copy comes back with the same values.
            Reward packed = *reward;
            PackSure(f, packed);
            if (packed.Count() > 0) *reward = std::move(packed); // without rewards in the text, the fight keeps its own
        }
        f.SkipField();
    }
};

}

std::string NodeFight::Pack_ExtendedStory() const
{
    // Pack serves both directions and so needs a fight that can be changed; when writing, it
    // leaves the values as they were.
    return PackedText::Write(fightEnd, StoryOfFight{const_cast<NodeFight&>(*this)});
}
void NodeFight::Load_ExtendedStory(const std::string& text)
{
    StoryOfFight story{*this};
    if (!text.empty()) PackedText::Read(text, fightEnd, story);
}

void NarrationNode::Describe(Fields& f) { MEMBERS(f, m_speakerType, m_messageType); }

void NodeFight::Describe(Fields& f)
{
    MEMBERS(f, m_reward, m_mlSwitchObject, m_beltBonusReward, m_opponentList, m_fightType, m_matchType, hiddenThumbnail,
            m_matchTime, m_surpriseID, m_surpriseRarity, m_aiDiffPercentageMin, m_aiDiffPercentageMax,
            m_narrationNodeList);
    SKIPPED(f, m_fight);
}
