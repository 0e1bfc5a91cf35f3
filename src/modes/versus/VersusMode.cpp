#include "modes/versus/VersusMode.h"

#include "core/helpers/Utility.h"
#include "engine/base/Contains.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "fight/ai/agents/MLUtility.h"
#include "fight/episodes/NodeFight.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagPlayer.h"
#include "fight/teams/TagTeam.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "items/eItemCategory.h"
#include "modes/events/EventManager.h"
#include "modes/versus/TagEvent.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/progress/PlayerProgressionData.h"
#include "roster/CharacterDetails.h"
#include "roster/teams/TeamSystem.h"
#include "services/utilities/PlayerPrefsManager.h"

#include <algorithm>

VersusMode& VersusMode::Current()
{
    static VersusMode& none = *new VersusMode;
    auto* mode = GameManager::Manager<VersusMode>();
    return mode ? *mode : none;
}

static PvPProgressionData& Versus() { return PlayerProgressionData::Current().m_PvPProgressionData; }

EventSpecificData VersusMode::EventRecord() const
{
    const EventSpecificData* record =
        ModeEvent ? Versus().m_EventSpecificDataHandler.GetEventSpecificData(ModeEvent->league->id) : nullptr;
    return record ? *record : EventSpecificData();
}

PvPStatsData::Record VersusMode::OwnRecord() const
{
    return RecordOf(Versus().m_PvPStatsData, Versus().m_EventSpecificDataHandler);
}

PvPStatsData::Record VersusMode::RecordOf(const PvPStatsData& stats, const EventSpecificDataHandler& eventRecords) const
{
    if (!ModeEvent) return stats.ResultsIn(Mode);
    const EventSpecificData* record = eventRecords.GetEventSpecificData(ModeEvent->league->id);
    if (!record) return {};
    return {.Winstreak = record->m_Winsteak,
            .HighestWinstreak = record->m_BestWinSteak,
            .WinCount = record->m_WinCount,
            .LoseCount = record->m_LoseCount};
}

void VersusMode::SelectMode(eVersusMode mode, std::shared_ptr<EventData> event, int slots)
{
    if (Mode != mode || ModeEvent != event)
        PlayerData::Current().m_teamSystem->GetTeam(mode).ResetAllPlayerSelections();
    Mode = mode;
    ModeEvent = std::move(event);
    ModeSlots = slots;
}

void VersusMode::ClearModeSelection()
{
    Current().Mode = eVersusMode::NONE;
    Current().ModeEvent = nullptr;
    Current().ModeProgress.reset();
}

std::shared_ptr<EventData> VersusMode::Season()
{
    const EventManager::Events seasons =
        EventManager::Current().GetEvents(eGameMode::PVP_SEASONS, QV_LeagueStatus::Started);
    return seasons.empty() ? nullptr : seasons.front();
}

VersusProgressDisplay::Standing VersusProgressDisplay::Standing::Of(const EventData* event)
{
    if (!event) return {};
    const int rewards = static_cast<int>(event->progressRewards.size());
    return {.League = event->league->id,
            .Milestone = std::clamp(event->progressRewardIndex + 1, 0, rewards),
            .Score = std::max(event->Score(), 0.0),
            .Complete = rewards > 0 && event->progressRewardIndex + 1 >= rewards};
}

VersusProgressDisplay::Standing VersusMode::SeasonBefore()
{
    const std::shared_ptr<EventData> season = Season();
    const VersusProgressDisplay::Standing& before = Current().Progress.Season;
    return season && season->league->id == before.League ? before : VersusProgressDisplay::Standing();
}

void VersusMode::AddToSeason(int respect)
{
    const std::shared_ptr<EventData> season = Season();
    if (!season || !EventManager::Current().SelectEvent(season)) return;
    EventManager::Current().SubmitScore(*season, respect);
    Versus().m_EventSpecificDataHandler.Of(*season->league, season->mode).m_RepectPoints =
        SeasonRespect(); // the player's points in the season, which others see in the player's record
}

void VersusMode::CountAsProgress(int respect)
{
    constexpr float worth = 0.0001f;
    GameManager::m_instance->UpdateProgression(eItemCategory::MAX, 0, static_cast<float>(respect) * worth);
}

int64_t VersusMode::SeasonRespect()
{
    const std::shared_ptr<EventData> season = Season();
    return season ? static_cast<int64_t>(std::max(season->Score(), 0.0)) : 0;
}

int64_t VersusMode::SeasonRespect(const EventSpecificDataHandler& eventRecords)
{
    const std::shared_ptr<EventData> season = Season();
    const EventSpecificData* record = season ? eventRecords.GetEventSpecificData(season->league->id) : nullptr;
    return record ? std::max<int64_t>(record->m_RepectPoints, 0) : 0;
}

void VersusMode::AddVersusSwitches(NodeFight& fight) const
{
    const std::string& table = ModeEvent ? ModeEvent->mlSwitchesData : RemoteSwitches::Get().PvP_1v1MLConfig;
    fight.m_mlSwitchObject = {};
    fight.m_mlSwitchObject.Load(
        MLUtility::GetConfigForCurrentWinStreak(MLUtility::ProcessMLSwitchData(table), OwnRecord().Winstreak));
}

void VersusMode::InitProgress()
{
    const PvPStatsData::Record record = OwnRecord();
    Progress = {.WinStreakBest = record.HighestWinstreak, .WinStreak = record.Winstreak};
    if (ModeEvent)
        Progress.Multiplier =
            TagEvent(*ModeEvent).GetMutiplierforTag(record.Winstreak, EventRecord().m_IsDeathSquad == 1).Multiplier;
    Progress.Event = VersusProgressDisplay::Standing::Of(ModeEvent.get());
    Progress.Season = VersusProgressDisplay::Standing::Of(Season().get());
}

void VersusMode::RememberFighter()
{
    const Ptr<TagTeam> team = TagManager::Current().m_playerTagTeam;
    const Ptr<TagPlayer> fighter = team ? team->GetActiveTagPlayer() : nullptr;
    ModeFighter = fighter ? fighter->m_charDetail->Info() : SquadInfo();
}

static bool MayTakePart(const ModeData* rules, const CharacterDetails& who)
{
    return !rules || rules->GetEligible(who);
}

/// Whether the wrestler may take part by the rules, and isn't needed in another versus mode. The wrestler may still be
/// resting.
static bool MayCome(const ModeData* rules, const CharacterDetails& who)
{
    return MayTakePart(rules, who) &&
           PlayerData::Current().m_teamSystem->ModeThatNeeds(who.Info(), eGameMode::PVP_EVENT) == eGameMode::NONE;
}

/// Returns the player's wrestlers who may take part, have rested and aren't needed in another versus mode, the best
/// first.
static std::vector<std::shared_ptr<CharacterDetails>> FreeFor(const ModeData* rules)
{
    const PlayerData& player = PlayerData::Current();
    std::vector<std::shared_ptr<CharacterDetails>> free;
    for (const auto& owned : player.GetTopCharacters(static_cast<int>(player.m_ownedCharacters.size())))
        if (!player.IsResting(*owned->m_character) && MayCome(rules, *owned->m_character))
            free.push_back(owned->m_character);
    return free;
}

static std::string TeamKey(int places, const ModeData* rules)
{
    const bool isForAll = std::ranges::all_of(PlayerData::Current().m_ownedCharacters, [rules](const auto& owned) {
        return MayTakePart(rules, *owned.second->m_character);
    });
    return (isForAll ? "VersusTeam" : "VersusTeamByRules") + std::to_string(places);
}

void VersusMode::RememberTeam(const std::vector<SquadInfo>& team, const ModeData* rules)
{
    std::vector<std::string> keys;
    for (const SquadInfo& member : team) keys.push_back(member.Key());
    PlayerPrefsManager::SetString(TeamKey(static_cast<int>(team.size()), rules), Text::Join(keys, ","));
}

static std::vector<std::string> LastTeam(int places, const ModeData* rules)
{
    return Text::Split(PlayerPrefsManager::GetString(TeamKey(places, rules)), ",");
}

std::string VersusMode::WhoRests(const std::function<bool(const CharacterDetails&)>& isAsked)
{
    const PlayerData& player = PlayerData::Current();
    std::vector<std::string> names;
    for (const auto& [key, owned] : player.m_ownedCharacters)
        if (const CharacterDetails& who = *owned->m_character; isAsked(who) && player.IsResting(who))
            names.push_back(who.NameDisplay() + " (" +
                            Utility::GetTimeString(owned->m_PVPCoolDownTimer.m_TimeLeftInSeconds) + ")");
    return Texts::Listed(names);
}

std::string VersusMode::WhoRests(int places, const ModeData* rules)
{
    if (FreeFor(rules).empty()) return WhoRests([&](const CharacterDetails& who) { return MayCome(rules, who); });
    const std::vector<std::string> last = LastTeam(places, rules);
    return WhoRests([&](const CharacterDetails& who) { return Contains(last, who.Info().Key()); });
}

static void PutFirst(std::vector<std::shared_ptr<CharacterDetails>>& team, const std::vector<std::string>& keys)
{
    std::ranges::stable_partition(team, [&](const auto& who) { return Contains(keys, who->Info().Key()); });
}

/// Chooses a team: first the wrestlers who are already in it, then those of the last team, then the best. All are of
/// the first one's gender, unless only the other gender has enough wrestlers.
static std::vector<std::shared_ptr<CharacterDetails>> TeamFor(int places, const ModeData* rules,
                                                              const std::vector<std::string>& last = {},
                                                              const std::vector<std::string>& present = {})
{
    auto team = FreeFor(rules);
    if (team.empty()) return team;
    PutFirst(team, last);
    PutFirst(team, present);
    const auto others = std::ranges::stable_partition(
        team, [isMale = team.front()->m_IsMale](const auto& who) { return who->m_IsMale == isMale; });
    if (std::ssize(team) - std::ssize(others) < places && std::ssize(others) >= places)
        team.erase(team.begin(), others.begin());
    else
        team.erase(others.begin(), others.end());
    team.resize(std::min(team.size(), static_cast<size_t>(places)));
    return team;
}

void VersusMode::FillTeam(Team& team) const
{
    Team& rivals = PlayerData::Current().m_teamSystem->m_pvpRivalTeam;
    // the fight against the last rival is over, so its wrestlers are free
    if (rivals.m_bTeamEditOptionEnabled) rivals.ResetAllPlayerSelections();
    const ModeData* rules = ModeEvent ? &ModeEvent->modeData : nullptr;
    // in sponsors' events, wrestlers who rest or defend may fight, too
    const bool isSponsored = ModeEvent && ModeEvent->m_bSponsored;
    const auto mayStay = [=](const CharacterDetails* who) {
        return isSponsored ? MayTakePart(rules, *who) : MayCome(rules, *who);
    };
    const bool isWhole = team.GetNonEmptySlotCount() >= ModeSlots;
    if (isWhole && std::ranges::all_of(team.GetCharacterListForTeam(), mayStay)) return;
    std::vector<std::string> present;
    for (const CharacterDetails* who : team.GetCharacterListForTeam()) present.push_back(who->Info().Key());
    team.ResetAllPlayerSelections();
    int slot = 0;
    for (const auto& character : TeamFor(ModeSlots, rules, LastTeam(ModeSlots, rules), present))
        team.SetCharacterForSlot(character, slot++);
}

bool VersusMode::HasTeamFor(int places, const ModeData& rules) { return std::ssize(TeamFor(places, &rules)) >= places; }
