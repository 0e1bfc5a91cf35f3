/*
 * Checks a won fight against what a campaign event asks for, and turns whole campaigns into packed
 * text and back. The Pack methods serve both directions: the campaign packs its chapters, and each
 * chapter packs its episode as a nested text and then its events. Create and LoadFromFile fill a
 * campaign in different ways, but both end in IsPlayable, so callers get either a campaign with an
 * episode in each chapter or null.
 */
#include "modes/events/CampaignData.h"

#include "core/data/iCDNEngineJSON.h"
#include "engine/base/Fields.h"
#include "fight/controller/ControlsScript.h"
#include "fight/episodes/CountedList.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/kinds/eMoveType.h"
#include "fight/teams/TagPlayer.h"
#include "fight/teams/TagTeam.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"

#include <algorithm>

static constexpr std::string_view fieldEnd = "CE;";
static constexpr std::string_view versionMark = "~v2CP"; // campaign texts without this mark have no description

// --- Conditions for a win

CampaignEventData::CampaignEventData() : m_MoveTypeValue(eMoveType::MAX) {}

bool CampaignEventData::IsSuperStarConditions() const
{
    return m_SuperStarValue != eCharacterNames::None || m_ClassValue != eCharacterColors::MAX ||
           m_brandValue != eShowType::NONE || m_OverdriveValue != -1;
}
bool CampaignEventData::IsAttackConditions() const { return m_MoveTypeValue != eMoveType::MAX; }

static std::string NameOf(eCharacterNames name)
{
    const CharacterDetails* who = Warehouse::Current().m_CharMasterCollection.GetCharacterOfLowestRarity(name, false);
    // An unknown name gives an empty text. No wrestler with a displayed name equals that, so the
    // condition then counts as missed.
    return who ? who->GetNameDisplay() : std::string();
}

/// Whether the wrestler meets the conditions. All variants of a wrestler have the same displayed name, so the names are
/// compared.
bool CampaignEventData::IsAskedFor(const CharacterDetails& who) const
{
    // The overdrive level needs no check for "any": with -1, the comparison holds for levels from
    // 0 up.
    return (m_SuperStarValue == eCharacterNames::None || who.GetNameDisplay() == NameOf(m_SuperStarValue)) &&
           (m_ClassValue == eCharacterColors::MAX || who.m_characterColors == m_ClassValue) &&
           (m_brandValue == eShowType::NONE || who.GetCharacterShow({m_brandValue})) &&
           who.m_OverDriveLevel >= m_OverdriveValue;
}

CampaignEventData::Missed CampaignEventData::MissedBy(const TagTeam& winners) const
{
    // The first place in the team counts for the superstar, but the wrestler in the ring at the
    // end counts for the last move. After a tag these can be two different wrestlers.
    const Ptr<CharacterDetails> first = winners.GetPlayerDetails(0);
    const ControlsScript* fighter = winners.GetActivePlayer();
    // The buff and the debuff are looked up separately, so two members may contribute one each.
    // NONE counts as having worked.
    const auto hasWorked = [&](eCharacterAbility ability) {
        return ability == eCharacterAbility::NONE ||
               std::ranges::any_of(winners.m_playerList, [&](const Ptr<TagPlayer>& member) {
                   const auto& worked = member->m_controlScript->abilityTrackList;
                   return std::ranges::find(worked, ability) != worked.end();
               });
    };
    const bool endedWell = fighter && fighter->LastSpecial() == m_MoveTypeValue;
    // A group without conditions can't be missed. If an event asks only for a buff, superStar and
    // attack stay false whoever won.
    return {.superStar = IsSuperStarConditions() && !(first && IsAskedFor(*first)),
            .ability = !hasWorked(m_BuffValue) || !hasWorked(m_DebuffValue),
            .attack = IsAttackConditions() && !endedWell};
}

// --- Loading

std::shared_ptr<CampaignData> CampaignData::Create(const std::string& packed)
{
    auto campaign = std::make_shared<CampaignData>();
    // A text without the mark gets a first field that holds only the mark: "abc" becomes
    // "~v2CPCE;abc". Pack then reads an empty description, and the other fields keep their places.
    const std::string text =
        packed.starts_with(versionMark) ? packed : std::string(versionMark) + std::string(fieldEnd) + packed;
    return PackedText::Read(text, fieldEnd, *campaign) && campaign->IsPlayable() ? campaign : nullptr;
}

std::shared_ptr<CampaignData> CampaignData::LoadFromFile(const std::string& name)
{
    // The file only names the episodes, so they must be loaded before the check; without them each
    // chapter would count as unplayable.
    const auto isPlayable = [](CampaignData& campaign) {
        for (CampaignDifficultyData& chapter : campaign.m_CampaignDiffData)
            chapter.m_CampaignDiffEpisodeData = EpisodeData::LoadFromFile(chapter.m_episodeFile);
        return campaign.IsPlayable();
    };
    return iCDNEngineJSON().GetFitObject<CampaignData>(EpisodeData::PathOf(name), isPlayable);
}

bool CampaignData::IsPlayable() const
{
    // A single chapter without a usable episode rejects the whole campaign. Chapters are addressed
    // by index, so leaving one out would shift the ones after it.
    return !m_CampaignDiffData.empty() &&
           std::ranges::all_of(m_CampaignDiffData, [](const CampaignDifficultyData& chapter) {
               const auto& episode = chapter.m_CampaignDiffEpisodeData;
               return episode && episode->GetValidDifficultyCount() > 0;
           });
}

// --- Reading and writing the packed text

template <class Record> static void PackRecords(PackedText& f, std::vector<Record>& records)
{
    constexpr int most = 100;
    int count = static_cast<int>(records.size());
    f(count, 0);
    // The count comes from the text, so it is limited before memory is reserved: -3 gives no
    // records, 500 gives 100. Old records are replaced by fresh ones, which then read themselves.
    if (f.IsReading()) records.assign(static_cast<size_t>(std::clamp(count, 0, most)), {});
    for (Record& record : records) record.Pack(f);
}

void CampaignEventData::Pack(PackedText& f)
{
    // The order of these calls is the order of the fields in the text. A field added in between
    // would shift the ones after it.
    f(m_EventName);
    f(m_TimeValue, 0);
    f(m_SuperStarValue, {});
    f(m_ClassValue, {});
    f(m_brandValue, {});
    f(m_OverdriveValue, 0);
    f(m_MoveTypeValue, {});
    f(m_DamageValue, 0);
    f(m_BuffValue, {});
    f(m_DebuffValue, {});
}

void CampaignDifficultyData::Pack(PackedText& f)
{
    f(m_difficulty, {});
    // Writing needs an episode to be there. When reading, a null episode is noticed only at the
    // end, by IsPlayable.
    f.Part([&] { return m_CampaignDiffEpisodeData->Pack(); },
           [&](const std::string& text) { m_CampaignDiffEpisodeData = EpisodeData::Create(text, {}, {}); });
    PackCounted(f, m_campaignDiffReward.m_ItemList);
    PackCounted(f, m_completionReward100.m_ItemList);
    PackRecords(f, m_CampaignEventData);
}

void CampaignData::Pack(PackedText& f)
{
    // The mark shares the first field with the description. Create sees to it that the mark is
    // there, which substr relies on, as it throws if the text is shorter.
    f.Part([&] { return std::string(versionMark) + m_campaignDescription; },
           [&](const std::string& text) { m_campaignDescription = text.substr(versionMark.size()); });
    f(m_eDiffUnlockCondition, {});
    f(maxReplayRewards, 0);
    PackCounted(f, m_campaignReward.m_ItemList);
    PackCounted(f, m_completionReward100.m_ItemList);
    PackRecords(f, m_CampaignDiffData);
}

std::string CampaignData::PackForEvent() const { return PackedText::Write(fieldEnd, *this); }

void CampaignEventData::Describe(Fields& f)
{
    MEMBERS(f, m_EventName, m_TimeValue, m_SuperStarValue, m_ClassValue, m_brandValue, m_OverdriveValue,
            m_MoveTypeValue, m_DamageValue, m_BuffValue, m_DebuffValue);
}
void CampaignDifficultyData::Describe(Fields& f)
{
    MEMBERS(f, m_difficulty, m_CampaignEventData, m_episodeFile, m_campaignDiffReward, m_completionReward100);
    // LoadFromFile fills this in from m_episodeFile.
    SKIPPED(f, m_CampaignDiffEpisodeData);
}
void CampaignData::Describe(Fields& f)
{
    MEMBERS(f, m_campaignDescription, m_eDiffUnlockCondition, maxReplayRewards, m_CampaignDiffData, m_campaignReward,
            m_completionReward100);
}
