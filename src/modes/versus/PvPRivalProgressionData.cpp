#include "modes/versus/PvPRivalProgressionData.h"

#include "backend/UserNames.h"
#include "core/balancing/GameVariables.h"
#include "core/data/PackedText.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/FightBase.h"
#include "game/GameManager.h"
#include "items/ItemNames.h"
#include "items/tables/ItemTables.h"
#include "modes/story/MapPayments.h"
#include "modes/versus/FoundOpponents.h"
#include "modes/versus/VersusMode.h"
#include "online/KeptRequests.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/progress/PlayerProgressionData.h"
#include "player/rewards/RewardLedger.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"
#include "roster/teams/TeamSystem.h"
#include "services/analytics/Reports.h"

#include <algorithm>
#include <cmath>
#include <set>

static PvPStatsData& Stats() { return PlayerProgressionData::Current().m_PvPProgressionData.m_PvPStatsData; }

std::shared_ptr<PvPRivalProgressionData> PvPRivalProgressionData::Current()
{
    static const auto& none =
        *new std::shared_ptr<PvPRivalProgressionData>(std::make_shared<PvPRivalProgressionData>());
    auto* rivals = GameManager::Manager<PvPRivalProgressionData>();
    return rivals ? std::shared_ptr<PvPRivalProgressionData>(none, rivals) : none;
}

// --- The rival

static Reward RewardOf(size_t list)
{
    const std::vector<RewardList>& lists = ItemTables::Current().m_PvPRivalsRewards.All();
    Reward reward(list < lists.size() ? lists[list].GetAlwaysGiven(PlayerData::Level()) : std::vector<RewardItem>());
    reward.ApplyVarianceToCurrencyRewards();
    return reward;
}

void PvPRivalProgressionData::SetRival(const Opponent& rival, const std::string& revengeSession)
{
    constexpr size_t ofFight = 0, ofEpisode = 1;
    auto episode = std::make_shared<EpisodeData>();
    episode->m_traversalCost = episode->TraversalCost = GameVariables::Instance().m_PvP_Rivals_Config.NodeTraversalCost;
    EpisodeDifficulty& map = episode->m_difficulty.front();
    map.m_difficultyReward = RewardOf(ofEpisode);
    for (const OpponentData& defender : rival.Team) {
        EpisodeNode& node = map.Nodes.emplace_back();
        node.m_id = static_cast<int>(map.Nodes.size()) - 1;
        node.m_nodeType = eNodeType::FIGHT_REWARD;
        node.m_nodeFightList.front().m_opponentList = {defender};
        node.m_nodeFightList.front().m_reward = RewardOf(ofFight);
    }
    map.m_targetRating = std::max(map.GetTargetRating(eDifficulty::EASY), 0);
    FoundOpponents::Current().SetRival(rival);
    m_userName = rival.oppUser->userName;
    m_rivalName = rival.oppUser->name;
    m_rivalAlliance = rival.oppUser->clanName;
    m_rivalLevel = rival.Level;
    m_activeSessionId = revengeSession;
    SetEpisode(std::move(episode));
    PlayerSaveData::MarkDirty(Section());
}

void PvPRivalProgressionData::SetEpisode(std::shared_ptr<EpisodeData> episode)
{
    m_episode = std::move(episode);
    m_progress = {};
    // forgets which rewards were paid, since they can be paid again for another rival, or for another match with this
    // one
    RewardLedger::Current().Forget("rival/");
    m_progress.InitFromSO(*m_episode, "rival/");
    m_progress.m_status = eStatus::ACTIVE;
    m_currentNodeIndex = 0;
}

void PvPRivalProgressionData::ForgetUnmetRival()
{
    if (m_bPvpRivalSessionOn || nodeProgress || !m_episode) return;
    m_episode = nullptr;
    m_progress = {};
    FoundOpponents::Current().SetRival({});
    m_userName.clear();
    PlayerSaveData::MarkDirty(Section());
}

bool PvPRivalProgressionData::IsRivalWaiting() const { return m_episode && FoundOpponents::Current().Rival().oppUser; }

void PvPRivalProgressionData::BeginSession()
{
    FoundOpponents::Current().SetRival({});
    m_bPvpRivalSessionOn = true;
    PlayerSaveData::MarkDirty(Section());
}

void PvPRivalProgressionData::EndSession()
{
    m_bPvpRivalSessionOn = false;
    m_userName.clear();
    m_activeSessionId.clear();
    m_currentNodeIndex = 0;
    PlayerData::Current().SetPvpCooldowns();
    GetWoundedTeam()->ResetCharacters();
    PlayerSaveData::MarkDirty(Section() | eSave::MY_PLAYER | eSave::MY_CHARACTERS);
}

int PvPRivalProgressionData::CalculatePvPRivalRewardPoints() const
{
    const auto defenders = m_episode->GetDifficulty(0)->GetAllOpponents();
    float theirs = 0.0f;
    for (const auto& defender : defenders) theirs += defender->m_CharRating;
    Team& team = PlayerData::Current().m_teamSystem->m_pvpRivalTeam;
    const auto mean = [](float sum, size_t count) { return sum / static_cast<float>(std::max(count, size_t{1})); };
    const float better =
        mean(theirs, defenders.size()) - mean(team.GetTotalRating(true), team.GetCharacterListForTeam().size());
    return GameVariables::Instance().m_PvP_Rivals_Config.RespectFor(better);
}

// --- The player's defenders

static Team& DefendingTeam() { return PlayerData::Current().m_teamSystem->m_pvpRivalDefenseTeam; }

/// Returns the men whom the game proposes as defenders, the best first. Defenders can't attack, so the player's best
/// men aren't among them.
static PlayerData::OwnedCharacters MenForDefense()
{
    const PlayerData& player = PlayerData::Current();
    TeamSystem& teams = *player.m_teamSystem;
    auto men = player.GetTopCharactersByGender(true, static_cast<int>(player.m_ownedCharacters.size()));
    std::set<eCharacterNames> seen; // a man whom the player has with different numbers of stars comes once
    std::erase_if(men, [&](const auto& owned) {
        const SquadInfo who = owned->m_character->Info();
        return teams.ModeThatNeeds(who, eGameMode::PVP_DEFENSE) != eGameMode::NONE || !seen.insert(who.ID).second;
    });
    const auto attackers = std::min(std::ssize(men) - std::ssize(men) / 2,
                                    static_cast<ptrdiff_t>(teams.m_pvpRivalTeam.GetUnlockedSlotCount()));
    men.erase(men.begin(), men.begin() + attackers);
    men.resize(std::min(men.size(), static_cast<size_t>(DefendingTeam().GetUnlockedSlotCount())));
    return men;
}

std::vector<CharacterSlot> PvPRivalProgressionData::Defense()
{
    Team& team = DefendingTeam();
    std::vector<CharacterSlot> slots = team.m_characterSlots;
    if (team.GetNonEmptySlotCount() > 0) return slots;
    PlayerData::OwnedCharacters men = MenForDefense();
    // first those for whose class there is a slot with a bonus, then the others
    for (const bool hasBonus : {true, false})
        std::erase_if(men, [&](const auto& owned) {
            const auto suits = [&](const CharacterSlot& slot) {
                return !slot.m_characterRef && team.IsSlotUnlocked(static_cast<int>(&slot - slots.data())) &&
                       (!hasBonus || slot.m_SlotColor == owned->m_character->m_characterColors);
            };
            const auto slot = std::ranges::find_if(slots, suits);
            if (slot == slots.end()) return false;
            slot->SetCharacterRef(owned->m_character);
            return true;
        });
    return slots;
}

bool PvPRivalProgressionData::UseProposedDefense()
{
    Team& team = DefendingTeam();
    if (team.GetNonEmptySlotCount() > 0) return true;
    const std::vector<CharacterSlot> slots = Defense();
    for (size_t i = 0; i < slots.size(); ++i)
        if (slots[i].m_characterRef) team.SetCharacterForSlot(slots[i].m_characterRef, static_cast<int>(i));
    if (team.GetNonEmptySlotCount() == 0) return false;
    OnDefenseChanged();
    return true;
}

/// Returns the defenders' income. It depends on their stars, and on how high their ratings are for these stars.
/// Defenders with five or more stars earn nothing.
double PvPRivalProgressionData::GetSquadCoins()
{
    const VERSUS_SQUAD& table = GameVariables::Instance().VersusSquad;
    struct Row
    {
        eRarity stars;
        int least, most, ratingMin, ratingMax;
    };
    const Row rows[] = {
        {eRarity::STAR_1, table.CoinMin1Star, table.CoinMax1Star, table.RatingMin1Star, table.RatingMax1Star},
        {eRarity::STAR_2, table.CoinMin2Star, table.CoinMax2Star, table.RatingMin2Star, table.RatingMax2Star},
        {eRarity::STAR_3, table.CoinMin3Star, table.CoinMax3Star, table.RatingMin3Star, table.RatingMax3Star},
        {eRarity::STAR_4, table.CoinMin4Star, table.CoinMax4Star, table.RatingMin4Star, table.RatingMax4Star},
        {eRarity::HERO, table.CoinMinHero, table.CoinMaxHero, table.RatingMinHero, table.RatingMaxHero}};
    Team& team = DefendingTeam();
    double coins = 0.0;
    for (int slot = 0; slot < team.Count(); ++slot) {
        const CharacterDetails* defender = team.MemberInSlot(slot);
        const auto row = defender ? std::ranges::find(rows, defender->m_characterRarity, &Row::stars) : std::end(rows);
        if (row == std::end(rows)) continue;
        const double range = row->ratingMax - row->ratingMin;
        const double part = range > 0.0 ? (defender->m_CharRating - row->ratingMin) / range : 0.0;
        coins += std::lerp(row->least, row->most, std::clamp(part, 0.0, 1.0));
    }
    return coins;
}

const SquadIncome& PvPRivalProgressionData::Income()
{
    const SquadIncome::eState before = m_squadIncome.State();
    m_squadIncome.Update(GameManager::TimeInSeconds(), GetSquadCoins());
    if (m_squadIncome.State() != before) PlayerSaveData::MarkDirty(Section());
    return m_squadIncome;
}

void PvPRivalProgressionData::OnDefenseChanged()
{
    const double coins = GetSquadCoins();
    m_squadIncome.Update(GameManager::TimeInSeconds(), coins);
    const bool hasEarned = m_squadIncome.TotalIncome() > 0; // earned income stays, even if the defenders change
    if (m_squadIncome.State() == SquadIncome::eState::NONE || (coins <= 0.0 && !hasEarned))
        m_squadIncome.Intiate(GameManager::TimeInSeconds(), coins);
    PlayerSaveData::MarkDirty(Section() | eSave::MY_PLAYER);
}

int PvPRivalProgressionData::ClaimIncome()
{
    if (Income().State() != SquadIncome::eState::CLAIM) return 0;
    const int earned = static_cast<int>(m_squadIncome.TotalIncome());
    m_totalIncome += earned;
    Stats().AddRespect(eVersusMode::RIVALS, earned);
    VersusMode::AddToSeason(earned);
    VersusMode::CountAsProgress(earned);
    m_squadIncome.Intiate(GameManager::TimeInSeconds(), GetSquadCoins());
    PlayerSaveData::MarkDirty(Section());
    return earned;
}

// --- Functions of MapProgression

eGameMode PvPRivalProgressionData::Mode() const { return eGameMode::PVP_RIVAL; }
eSave PvPRivalProgressionData::Section() const { return eSave::PROGRESSION; }

const DifficultyProgressionData* PvPRivalProgressionData::GetDifficultyData(const Place& place) const
{
    return m_progress.GetDifficulty(place.difficulty);
}

ModeProgression::Place PvPRivalProgressionData::GetPlace() const
{
    return {.episode = 0, .node = m_currentNodeIndex, .difficulty = 0, .target = eDifficulty::EASY};
}

ModeProgression::Streak PvPRivalProgressionData::GetStreak() const
{
    const PvPStatsData::Record& record = std::as_const(Stats()).ResultsIn(eVersusMode::RIVALS);
    return {record.Winstreak, record.LossStreak, record.Adj_WinLoseCount};
}

std::string PvPRivalProgressionData::GetRivalName() const { return m_rivalName; }

Team* PvPRivalProgressionData::GetWoundedTeam() { return &PlayerData::Current().m_teamSystem->m_pvpRivalTeam; }

MatchOutcome PvPRivalProgressionData::HandleWin()
{
    MapPayments payments(*this, "REWARD_PVP");
    if (!CurrentMap()) return {};
    VersusMode::Current().RememberFighter();
    if (!PayAndGoOn(payments)) FinishEpisode(payments);
    PlayerSaveData::MarkDirty(Section() | eSave::MY_PLAYER);
    MatchOutcome outcome = payments.Outcome();
    outcome.isUrgent = true;
    return outcome;
}

bool PvPRivalProgressionData::PassNode()
{
    MapPayments payments(*this, "REWARD_PVP");
    const bool goesOn = PayAndGoOn(payments);
    if (!goesOn) FinishEpisode(payments);
    PlayerSaveData::MarkDirty(Section() | eSave::MY_PLAYER);
    return goesOn;
}

void PvPRivalProgressionData::FinishEpisode(MapPayments& payments)
{
    const int points = CalculatePvPRivalRewardPoints();
    VersusMode::Current().ModePoints = points;
    Stats().AddWin(eVersusMode::RIVALS, points);
    VersusMode::AddToSeason(points);
    NotifyRival(true, points);
    const Reward& reward = m_episode->GetDifficulty(0)->m_difficultyReward;
    if (payments.Pay(reward)) {
        const MapPayments::Rewards rewards = Utility::GenerateValidRewardList(reward.m_ItemList, 1.0f);
        Reports::Record("OnRivalDefeated", {{"rewards", rewards}, {"count", CurrentMap()->m_nodes.size()}});
        Reports::Record("OnRivalDefeatedRewards", {{"rewards", rewards}});
    }
    VersusMode::CountAsProgress(points);
    PlayerSaveData::RefreshProfile();
    EndSession();
}

/// Tells the rival's game of the match, so that the rival may take revenge.
void PvPRivalProgressionData::NotifyRival(bool isWon, int points) const
{
    std::string best;
    for (const auto& owned : PlayerData::Current().GetTopCharacters(1))
        best = EnumText(owned->m_character->m_eNames) + "|" + EnumText(owned->m_character->m_characterRarity);
    KeptRequests::Send({.kind = KeptRequest::Kind::Match,
                        .what = {{"to", m_userName},
                                 {"isWon", isWon ? "1" : ""},
                                 {"respect", std::to_string(points)},
                                 {"best", best},
                                 {"answers", m_activeSessionId}}});
}

void PvPRivalProgressionData::ResetProgression()
{
    NotifyRival(false, 0);
    Stats().AddLoss(eVersusMode::RIVALS);
    EndSession();
}

// --- Saves

void PvPRivalProgressionData::Pack(PackedText& f)
{
    constexpr int difficulty = 0;
    f(m_bPvpRivalSessionOn);
    f(m_currentNodeIndex, 0);
    f.Part([this] { return m_episode ? m_episode->Pack() : ""; },
           [this](const std::string& text) {
               if (text.empty()) return;
               // the rival's map, whose rewards were drawn before it was saved
               auto episode = std::make_shared<EpisodeData>();
               episode->Load(text);
               SetEpisode(std::move(episode));
           });
    f.Part([this] { return m_episode ? m_progress.Pack(difficulty) : ""; },
           [this](const std::string& text) { return text.empty() || !m_episode || m_progress.Load(text, *m_episode); });
    f.SkipField(); // formerly the rival's defenders, who are now saved with the episode
    f.Part([this] { return m_squadIncome.Pack(); },
           [this](const std::string& text) { return m_squadIncome.Load(text); });
    f(m_userName);
    f(m_totalIncome, 0);
    f(m_activeSessionId);
    f(m_rivalAlliance);
    f(m_rivalLevel, 0);
    f(m_rivalName);
    f.SkipField();
}

static constexpr const char* rivalEnd = "a;";

std::string PvPRivalProgressionData::Pack() const { return PackedText::Write(rivalEnd, *this); }

/// Reads the saved progress. If its map can't be read, the rival is forgotten, since the player couldn't go on.
bool PvPRivalProgressionData::Load(const std::string& text)
{
    const bool isSound = text.empty() || PackedText::Read(text, rivalEnd, *this);
    const DifficultyProgressionData* map = m_episode ? CurrentMap() : nullptr;
    if (!map || map->m_nodes.empty()) {
        m_episode = nullptr;
        m_bPvpRivalSessionOn = false;
        m_userName.clear();
    }
    m_currentNodeIndex = m_episode ? map->GetCurrentNode(false) : 0;
    if (m_rivalName.empty()) m_rivalName = UserNames::NameOfBot(m_userName); // older saves lack the name
    return isSound;
}
