// The player's progress through an event in which all members of the alliance wear down the same strong opponents. The
// alliance's feed doesn't mention this, since the map shows what each member has done.
#include "social/events/CoopEventProgressionData.h"

#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/ClanWrite.h"
#include "backend/clans/QV_Clan.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/scene/Time.h"
#include "fight/episodes/EpisodeData.h"
#include "game/GameManager.h"
#include "modes/events/EventData.h"
#include "modes/story/MapPayments.h"
#include "player/rewards/RewardLedger.h"
#include "player/save/PlayerSaveData.h"
#include "social/alliance/AllianceManager.h"
#include "social/events/NodeHealth.h"
#include "social/season/AllianceMilestones.h"
#include "ui/framework/PanelNotificationText.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;

static constexpr const char *prizeSource = "REWARD_ALLIANCE", *clanKey = "clan", *formerKey = "former";

/// Returns the targets that the league names; otherwise all opponents on the map who are meant for several players.
static std::vector<CooperativeTarget> TargetsOf(const EventData& event, const EpisodeDifficulty& map)
{
    std::vector<CooperativeTarget> targets;
    for (const CooperativeTargetData& named : event.cooperativeTargets) {
        const std::string id = named.id.empty() ? std::to_string(&named - event.cooperativeTargets.data()) : named.id;
        const int fight = event.GetFightOf(id);
        const auto place = static_cast<size_t>(fight);
        if (place < map.Nodes.size() && map.Nodes[place].HasFight())
            targets.push_back(
                {.ID = id, .FightIndex = fight, .fight = map.Nodes[place].m_nodeType, .condition = named.condition});
    }
    if (!targets.empty()) return targets;
    for (const EpisodeNode& node : map.Nodes)
        if (node.m_nodeType == eNodeType::ALLIANCE_COOP_NODE)
            targets.push_back({.ID = std::to_string(targets.size() + 1), .FightIndex = node.m_id});
    return targets;
}

CoopEventProgressionData::CoopEventProgressionData(EventData& event, const std::shared_ptr<EpisodeData>& episode)
    : AllianceMapProgression(event, Episodes{episode}),
      m_shared(event.league->id, [this](const auto& saved) { ReceiveSharedData(saved); })
{
    coopTargets.targets = TargetsOf(event, *episode->GetDifficulty(0));
    m_shared.onLook = [this] {
        FightProgression::RequestPlaces(m_event, Bind(this, [this](const FightProgression::Positions& positions) {
                                            m_positions.clear();
                                            for (const auto& [userName, place] : positions)
                                                m_positions[coopTargets.NameOf(userName)] = place;
                                            OnChanged(*this);
                                        }));
    };
}

std::shared_ptr<CoopEventProgressionData> CoopEventProgressionData::Of(const std::shared_ptr<EventData>& event)
{
    return std::dynamic_pointer_cast<CoopEventProgressionData>(PvEProgressionData::Of(event));
}

std::vector<std::string> CoopEventProgressionData::GetUsersAtNode(int node) const
{
    std::vector<std::string> users;
    for (const auto& [name, position] : m_positions)
        if (position.fight == node) users.push_back(name);
    return users;
}

// --- The shared text: "8~7~{"3": "3;0;120;...", ...}"

static std::string CommonDataIn(const std::string& text)
{
    const size_t begin = text.find("~{");
    return begin == std::string::npos ? std::string() : text.substr(begin + 1);
}

void CoopEventProgressionData::ReceiveSharedData(const SharedEventData::Saved& saved)
{
    if (!coopTargets.LoadCommonData(CommonDataIn(ClanWrite::TextAt(saved, m_shared.Key())))) return;
    ShowTargets();
    OnChanged(*this);
}

/// Shows which targets are beaten. Their nodes need no fight any more and give the reward that a win would have given.
void CoopEventProgressionData::ShowTargets()
{
    std::map<std::string, bool> reached;
    for (const CooperativeTarget& target : coopTargets.targets) reached[target.ID] = target.IsAchieved();
    m_event.ReachTargets(reached);
    if (m_currentDifficultyIndex != 0) return;
    EpisodeDifficulty& map = *Episode()->GetDifficulty(0);
    for (const CooperativeTarget& target : coopTargets.targets) {
        // the player has just won here, and still has to get the reward
        if (m_event.unpaid && target.FightIndex == m_currentNodeIndex) continue;
        EpisodeNode& node = *map.GetNode(target.FightIndex);
        node.m_nodeType = CurrentMap()->GetNodeData(target.FightIndex)->NodeType =
            target.IsCompleted() ? eNodeType::REWARD_ONLY : target.fight;
        if (!target.IsCompleted())
            NodeHealth::ApplyDamage(*this, target.FightIndex, target.Score());
        else if (node.m_nodeReward.Count() == 0)
            node.m_nodeReward = map.GetFight(target.FightIndex, 0)->m_reward;
    }
}

void CoopEventProgressionData::Stand(int difficulty, bool isPaid)
{
    AllianceMapProgression::Stand(difficulty, isPaid);
    NoticeNewAlliance();
    ShowTargets();
    SendPlace();
}

void CoopEventProgressionData::SendPlace() const { FightProgression{.fight = m_currentNodeIndex}.SendPlace(m_event); }

bool CoopEventProgressionData::IsInEventsAlliance() const
{
    const auto clan = AllianceManager::MyClan();
    return clan && (m_clan.empty() || clan->id == m_clan);
}

/// Notices if the player has changed to another alliance. The player's place on the map stays, but the new alliance has
/// worn down the opponents (targets) on its own. So of the damage that the player has done, only the part that hasn't
/// been rewarded is kept. (In events for which an alliance has a shared map, the player begins anew instead.)
void CoopEventProgressionData::NoticeNewAlliance()
{
    const auto clan = AllianceManager::MyClan();
    const bool isOpen = m_event.mode == eGameMode::PVE_EVENT && m_event.Status() == QV_LeagueStatus::Started;
    if (!isOpen || !clan || clan->id == m_clan) return;
    PlayerSaveData::MarkDirty(Section());
    const std::string before = std::exchange(m_clan, clan->id);
    if (before.empty()) return;
    m_formerClans.insert(before);
    const std::string name = coopTargets.NameOf(Backend::userName);
    for (CooperativeTarget& target : coopTargets.targets) {
        const RwdData* prize = m_event.GetFightReward(target.FightIndex);
        target.ResetAllBut(prize && !prize->bRewarded() ? name : "");
        m_isTold &= target.playerList.empty();
    }
    (void)coopTargets.LoadCommonData(CommonDataIn(ClanWrite::TextAt(clan->savedData, m_shared.Key())));
    ShowTargets();
    OnChanged(*this);
}

void CoopEventProgressionData::Update()
{
    NoticeNewAlliance();
    const auto clan = AllianceManager::MyClan();
    const bool isOver = m_event.Status() == QV_LeagueStatus::Completed;
    if (isOver) AskFormerAlliances();
    const bool hasMoved = !m_event.clanId.empty() && (!clan || clan->id != m_event.clanId);
    if (isOver && hasMoved && (!clan || clan->id != m_clan)) return;
    const bool isFree = m_shared.Update() && !m_isTelling && Time::RealSinceStart() >= m_nextTry;
    if (!isFree) return;
    if (!m_isTold) WriteTargets();
    if (isOver) m_isSettled = SendShares(coopTargets);
}

/// Asks alliances in which the player has fought earlier for the rewards that are still due.
void CoopEventProgressionData::AskFormerAlliances()
{
    constexpr double pause = 300.0;
    const double now = Time::RealSinceStart();
    std::set<std::string> clans = m_formerClans;
    clans.insert({m_event.clanId, m_clan});
    for (const std::string& clan : clans) {
        if (clan.empty() || Backend::Instance()->player->IsJoinedToClan(clan) || now < m_nextQuestion[clan]) continue;
        m_nextQuestion[clan] = now + pause;
        AskFormerAlliance(clan);
    }
}

void CoopEventProgressionData::AskFormerAlliance(const std::string& id)
{
    const auto former = std::make_shared<QV_Clan>();
    former->id = id;
    const auto take = [this, id](const auto&, const SharedEventData::Saved& saved) {
        CooperativeTargets theirs = coopTargets;
        if (!m_clan.empty() && m_clan != id)
            for (CooperativeTarget& target : theirs.targets) target.ResetAllBut("");
        (void)theirs.LoadCommonData(CommonDataIn(ClanWrite::TextAt(saved, m_shared.Key())));
        if (SendShares(theirs)) m_nextQuestion[id] = std::numeric_limits<double>::infinity();
    };
    Backend::Instance()->clanData.GetClanSavedData(
        former, {m_event.league->id},
        ReplyTag("GIANTS").When(Backend::OnGetClanSavedDataSuccessEvent, Bind(this, take)));
}

/// After the event, sends the player the rewards for beaten targets that they have helped to beat. Returns true once
/// all results must have arrived, so that no more rewards can follow.
bool CoopEventProgressionData::SendShares(const CooperativeTargets& ofAll)
{
    constexpr int64_t lastOnesAreTold = 60, lastOnesAreHeard = 120;
    const int64_t since = GameManager::TimeInSeconds() - m_event.league->endTimeStamp;
    if (since < lastOnesAreTold) return false;
    const std::string name = ofAll.NameOf(Backend::userName);
    const auto write = [&league = *m_event.league] {
        league.Translate();
        return Inbox::Words{league.name, Texts::Get("k_GIANT_SHARE")};
    };
    for (const CooperativeTarget& target : ofAll.targets) {
        if (!target.IsCompleted() || !target.ContributionOf(name)) continue;
        const std::string message = Text::Format("{0}:{1}", m_event.league->id, target.FightIndex);
        if (const RwdData* share = m_event.GetFightReward(target.FightIndex))
            RewardLedger::Current().PayOnce(share->key, share->rewards,
                                            {message, write, AllianceMilestones::ClaimableUntil(m_event)});
    }
    return since >= lastOnesAreHeard;
}

// --- The player's fights

void CoopEventProgressionData::HandleStart()
{
    AllianceMapProgression::HandleStart();
    m_nodeStartHealth = NodeHealth::RemainingHealth(*this, m_currentNodeIndex);
}

/// Adds the damage of the player's fight to what the target has taken so far. Must run before the player moves on. If
/// another member has beaten the target already, nothing is added.
void CoopEventProgressionData::Count(bool isWon)
{
    constexpr float noticeSeconds = 5.0f;
    CooperativeTarget* target =
        m_currentDifficultyIndex == 0 ? coopTargets.GetTargetByFightIndex(m_currentNodeIndex) : nullptr;
    if (!target) return;
    if (target->IsCompleted()) {
        if (!isWon) PanelNotificationText::AttemptShowText(Texts::Get("k_UGE_DEFEATED_MEANWHILE"), noticeSeconds);
        return;
    }
    const float left = isWon ? 0.0f : NodeHealth::RemainingHealth(*this, m_currentNodeIndex);
    const int taken = std::max(isWon ? 1 : 0, ToInt(m_nodeStartHealth - left));
    if (taken < 1) return;
    const std::string name = coopTargets.NameOf(Backend::userName);
    const PlayerContribution* before = target->ContributionOf(name);
    const QV_Player& player = *Backend::Instance()->player;
    target->UpdatePlayerList({.userName = name,
                              .score = (before ? before->score : 0) + taken,
                              .name = player.name,
                              .country = player.country,
                              .bUGEDefeated = isWon});
    target->Status =
        std::max(target->Status, isWon ? CooperativeTarget::eStatus::completed : CooperativeTarget::eStatus::started);
    if (const auto clan = AllianceManager::MyClan(); clan && m_event.clanId.empty()) m_event.clanId = clan->id;
    m_isTold = false;
    if (!m_isTelling && IsInEventsAlliance()) WriteTargets();
}

MatchOutcome CoopEventProgressionData::HandleWin()
{
    Count(true);
    MatchOutcome outcome = AllianceMapProgression::HandleWin();
    // the win wasn't of the kind that the node asks for, so the player can't move on; the map must still show that the
    // target is beaten
    if (hasMissedMove) ShowTargets();
    return outcome;
}

MatchOutcome CoopEventProgressionData::PayNode()
{
    const int fight = m_currentNodeIndex;
    const bool leadsOn = m_event.unpaid->leadsOn;
    MatchOutcome outcome = AllianceMapProgression::PayNode();
    const RwdData* prize = leadsOn ? m_event.GetFightReward(fight) : nullptr;
    if (prize && RewardLedger::Current().PayOnce(prize->key, prize->rewards, prizeSource)) outcome.Add(prize->rewards);
    ShowTargets();
    SendPlace();
    return outcome;
}

MatchOutcome CoopEventProgressionData::HandleLoss()
{
    Count(false);
    ShowTargets();
    return AllianceMapProgression::HandleLoss();
}

bool CoopEventProgressionData::PassNode()
{
    const int fight = m_currentNodeIndex;
    const bool goesOn = AllianceMapProgression::PassNode();
    if (const RwdData* prize = coopTargets.GetTargetByFightIndex(fight) ? m_event.GetFightReward(fight) : nullptr)
        MapPayments(*this, prizeSource).PayOnce(prize->key, Reward(prize->rewards));
    SendPlace();
    return goesOn;
}

/// Writes the targets to the alliance's data. Two members may have fought at the same time, so what the others have
/// written is merged first.
void CoopEventProgressionData::WriteTargets()
{
    m_isTelling = m_isTold = true;
    const std::string key = m_shared.Key();
    const std::string begin =
        Text::Format("{0}~{1}~", static_cast<int>(m_event.mode), static_cast<int>(m_event.pveModeObjective));
    const auto merge = [this, self = Ref(this), key, begin](const ClanWrite::Texts& saved) {
        if (!self.Get()) return ClanWrite::Texts();
        const std::string known = ClanWrite::TextAt(saved, key);
        coopTargets.LoadCommonData(CommonDataIn(known));
        const std::string text = begin + coopTargets.PackCommonData();
        return text == known ? ClanWrite::Texts() : ClanWrite::Texts{{key, text}};
    };
    const auto end = [this](bool isWritten) {
        constexpr double pause = 5.0;
        m_isTelling = false;
        m_isTold &= isWritten;
        m_nextTry = isWritten ? 0.0 : Time::RealSinceStart() + pause;
        PlayerSaveData::MarkDirty(Section());
    };
    ClanWrite::Run(key, {key}, merge, Bind(this, end));
}

// --- The player's save, which also has results that other members may not know yet

std::string CoopEventProgressionData::Pack() const
{
    Json data = Json::Parse(coopTargets.PackCommonData()).ValueOr(Json::Object());
    if (!m_clan.empty()) data.Set(clanKey, m_clan);
    if (!m_formerClans.empty()) data.Set(formerKey, Json::Items(m_formerClans.begin(), m_formerClans.end()));
    return AllianceMapProgression::Pack() + "~" + data.Write();
}

bool CoopEventProgressionData::Load(const std::string& text)
{
    const bool isSound = AllianceMapProgression::Load(text.substr(0, text.find("~{")));
    m_isTold = !coopTargets.LoadCommonData(CommonDataIn(text));
    const Json data = Json::Parse(CommonDataIn(text)).ValueOr(Json());
    m_clan = data[clanKey].Text();
    for (const Json& clan : data[formerKey].AllItems()) m_formerClans.insert(clan.Text());
    ShowTargets();
    return isSound;
}
