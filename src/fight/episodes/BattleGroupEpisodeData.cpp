/*
 * Builds alliance episodes, either from a packaged table or from packed text, and turns them back
 * into such text. One method, Pack with a PackedText, describes the format for both directions, so
 * reading and writing can't drift apart. Load runs it for reading and then brings the values that
 * depend on the text up to date. Create adds the texts for links and influences before it calls
 * Init, so Init has to stay last.
 */
#include "fight/episodes/BattleGroupEpisodeData.h"

#include "core/data/iCDNEngineJSON.h"
#include "engine/base/Fields.h"
#include "fight/episodes/CountedList.h"

#include <algorithm>

static constexpr std::string_view groupPartEnd = "2;";

std::shared_ptr<BattleGroupEpisodeData> BattleGroupEpisodeData::LoadFromFile(const std::string& name)
{
    // Finish is given the name of the episode, and its result decides whether the object that was
    // read is accepted.
    const auto isPlayable = [&](BattleGroupEpisodeData& read) { return read.Finish(name); };
    return iCDNEngineJSON().GetFitObject<BattleGroupEpisodeData>(PathOf(name), isPlayable);
}

std::shared_ptr<BattleGroupEpisodeData>
BattleGroupEpisodeData::Create(const std::string& packed, const std::string& links, const std::string& influences)
{
    auto episode = std::make_shared<BattleGroupEpisodeData>();
    episode->Load(packed);
    episode->m_nodeLinkData = links;
    episode->m_nodeInfluenceData = influences;
    episode->Init();
    return episode;
}

void BattleGroupEpisodeData::Pack(PackedText& f)
{
    int count = static_cast<int>(m_difficulty.size());
    f(count, 0);
    // The count comes from the text, so it is limited before it becomes a size: -1 gives no maps
    // instead of a huge number, and 20 gives 13. Existing maps are replaced by new ones with
    // default values, which the loop then fills.
    if (f.IsReading()) m_difficulty = std::vector<EpisodeDifficulty>(static_cast<size_t>(std::clamp(count, 0, maps)));
    for (EpisodeDifficulty& map : m_difficulty) {
        f.Part([&] { return map.Pack(); }, [&](const std::string& text) { map.Load(text); });
        f(map.m_RecommendedUserCount, 0);
        f.Part([&] { return map.m_EntryEligibilty.PackEntryData(); },
               [&](const std::string& text) { map.m_EntryEligibilty.LoadEntryData(text); });
        f(map.m_DiffBG);
        f(map.m_diffMultiplier, 1.0f);
    }
    f(m_traversalCost, 0);
    f(m_arenaType, 0);
    // The order in this list is the order of the fields in the text. The points that follow can't
    // join it: the first is an int64_t, and m_fightPoints has its place after that one.
    for (int* number :
         {&m_battleGroupCount, &m_usersPerBattleGroup, &m_eventSetDuractionInHours, &m_restrictionPercentage})
        f(*number, 0);
    f(m_battleGroupCompletionPoint, 0);
    f(m_fightPoints, 0);
    // The rewards come in a second pass, after the numbers of the whole episode. With two maps the
    // order is: both lists of the first map, then both lists of the second.
    for (EpisodeDifficulty& map : m_difficulty) {
        PackCounted(f, map.m_conquerorReward.m_ItemList);
        PackCounted(f, map.m_percentageCompletionReward.m_ItemList);
    }
    f.SkipField();
}

std::string BattleGroupEpisodeData::Pack() const { return PackedText::Write(groupPartEnd, *this); }

void BattleGroupEpisodeData::Load(const std::string& text)
{
    // Empty text only removes the maps. The other members keep their values, and the steps below
    // are left out.
    if (text.empty()) return m_difficulty.clear();
    PackedText::Read(text, groupPartEnd, *this);
    // Reading fills only m_traversalCost, so the value has to be copied by hand afterwards.
    TraversalCost = m_traversalCost;
    RepairTargetRatings();
}

/// The value of `m_fightPoints` has no effect: a fight gives as many points as the damage that it has done.
void BattleGroupEpisodeData::Describe(Fields& f)
{
    EpisodeData::Describe(f);
    MEMBERS(f, m_battleGroupCount, m_usersPerBattleGroup, m_eventSetDuractionInHours, m_restrictionPercentage,
            m_battleGroupCompletionPoint, m_fightPoints);
}
