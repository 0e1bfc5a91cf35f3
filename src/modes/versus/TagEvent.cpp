#include "modes/versus/TagEvent.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Rounding.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Text.h"
#include "items/tables/Boosts.h"
#include "modes/events/EventData.h"
#include "modes/events/EventReader.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/profile/ProfileScores.h"
#include "roster/Warehouse.h"

#include <algorithm>

/// Returns a price of the event from the league's settings, or `otherwise` for what the league doesn't set.
static Currency CostIn(const Json& extra, const char* type, const char* amount, Currency otherwise)
{
    if (!extra[type].IsNull()) {
        const eCurrency said = EventReader::CurrencyOf(EventReader::TextOf(extra[type]), false);
        otherwise.Type = said == eCurrency::None ? eCurrency::Cash : said;
    }
    if (!extra[amount].IsNull())
        otherwise.Amount = static_cast<float>(std::max(Text::ToInt(EventReader::TextOf(extra[amount])).value_or(0), 0));
    return otherwise;
}

static Currency CostOf(int type, int amount) { return {static_cast<eCurrency>(type), static_cast<float>(amount)}; }

/// Returns after how many wins in a row the opponents get stronger: the first list whose conditions the player meets,
/// or else the general one.
static VsThresholdData ThresholdsFor(const Json& extra)
{
    const Json profile = ToJson(ProfileScores::Of(PlayerData::Current()));
    for (const Json& entry : extra["VSThresholdConfigs"].AllItems())
        if (const auto config = VsThresholdData::Read(entry);
            config && RwdCondition::AreMet(config->conditions, {.profile = &profile}))
            return *config;
    return VsThresholdData::Read(extra).value_or(VsThresholdData());
}

TagEvent::TagEvent(const EventData& event)
{
    const GameVariables& variables = GameVariables::Instance();
    const Json& extra = event.extra;
    const int slots = Text::ToInt(EventReader::TextOf(extra["tagPlayerCount"])).value_or(2);
    Slots = slots == 3 ? 3 : 2;
    IsSponsored = event.m_bSponsored;
    Config = IsSponsored  ? variables.m_PvP_Tag_Config_Sponsored
             : Slots == 3 ? variables.m_PvP_Tag_Config_3v3
                          : variables.m_PvP_Tag_Config;
    FindCost = CostIn(extra, "findCostType", "findCostAmt", CostOf(Config.FindCostType, Config.FindCostAmount));
    RematchCost =
        CostIn(extra, "rematchCostType", "rematchCostAmt", CostOf(Config.ReMatchCostType, Config.ReMatchCostAmount));
    Thresholds = ThresholdsFor(extra);
    Mode = event.modeData;
}

PVP_TAG_MULTIPLIERS TagEvent::GetMutiplierforTag(int winStreak, bool isDeathSquad) const
{
    if (isDeathSquad && !Config.DeathSquadMultiplierTable.empty()) return Config.DeathSquadMultiplierTable.front();
    const std::vector<PVP_TAG_MULTIPLIERS>& table = Config.TagMultiplerTable;
    const auto row =
        std::find_if(table.rbegin(), table.rend(), [&](const auto& it) { return it.Winsteak <= winStreak; });
    constexpr float usual = 0.1f;
    return row != table.rend()
               ? *row
               : PVP_TAG_MULTIPLIERS{.Winsteak = winStreak, .Multiplier = 1.0f, .MinRange = -usual, .MaxRange = usual};
}

const std::vector<int>& TagEvent::WinStreaks() const
{
    return Thresholds.WinStreakThresholds_S.empty() ? Config.WinStreakThresholds_S : Thresholds.WinStreakThresholds_S;
}
const std::vector<float>& TagEvent::Weights() const
{
    return Thresholds.VsRatingThresholds_L.empty() ? Config.VsRatingThresholds_L : Thresholds.VsRatingThresholds_L;
}

/// Returns how well the opponents fight after this many wins in a row. The event's lists have one entry more than there
/// are thresholds, since the first entry is for players below all of them.
TagEvent::AI TagEvent::GetAIData(int winStreak, bool isDeathSquad) const
{
    if (IsSponsored) return {};
    const PVP_TAG_MULTIPLIERS row = GetMutiplierforTag(winStreak, isDeathSquad);
    AI ai{static_cast<eAiBalanceInfo>(row.AIBehaviour), row.AIDifficulty};
    const auto reached = static_cast<size_t>(
        std::ranges::count_if(WinStreaks(), [winStreak](int threshold) { return threshold <= winStreak; }));
    if (isDeathSquad || reached >= Thresholds.AIBehaviourList.size()) return ai;
    return {Thresholds.AIBehaviourList[reached], Thresholds.AIDifficulty[reached]};
}

bool TagEvent::ShouldDeathSquadTrigger(int winStreak, const CharacterDetails::Squad& team) const
{
    return VsCharWeightMatrix::ShouldDeathSquadTrigger(GetTargetWeight(winStreak), GetWeight(team));
}

float TagEvent::GetTargetWeight(int winStreak) const
{
    return VsCharWeightMatrix::GetTargetVersusTeamWeight(WinStreaks(), Weights(), winStreak);
}

float TagEvent::GetWeight(const CharacterDetails::Squad& team)
{
    return Warehouse::Current().m_VsCharWeightData.GetMyVSTeamWeight({team.begin(), team.end()});
}

/// Returns the most stars that especially strong opponents (a "death squad") may have: the most that the event admits,
/// apart from the rarity HERO, or 4 if it names none. The roster may not have women or men (`isMale`) with so many;
/// then the number is lower.
eRarity TagEvent::GetDeathSquadRarityForEvent(bool isMale) const
{
    std::vector<eRarity> admitted = Mode.entry.rarityList;
    std::ranges::sort(admitted, std::greater());
    if (!admitted.empty() && admitted.front() == eRarity::HERO) admitted.erase(admitted.begin());
    return std::min(admitted.empty() ? eRarity::STAR_4 : admitted.front(),
                    Warehouse::Current().m_CharMasterCollection.GetMaxRarityForWhichCharEnabled(isMale));
}

bool TagEvent::IsOpponent(const CharacterDetails& character, bool isDeathSquad) const
{
    return Mode.GetEligible(character) &&
           (!isDeathSquad || character.m_characterRarity <= GetDeathSquadRarityForEvent(character.m_IsMale));
}

int TagEvent::RespectFor(float teamRating, int winStreak, bool isDeathSquad) const
{
    const float times = GetMutiplierforTag(winStreak, isDeathSquad).Multiplier;
    if (IsSponsored) return RoundDown(times * static_cast<float>(Config.BaseRespectPoints));
    const VersusBoostBase* boost = PlayerData::Current().m_inventory->GetActiveVersusBoost();
    return RoundDown(times * (boost ? boost->Factor() : 1.0f) * static_cast<float>(Config.RespectFor(teamRating)));
}
