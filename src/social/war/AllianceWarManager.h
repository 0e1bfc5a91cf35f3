// The war of the player's alliance. The manager follows the current war through its phases and does what each phase
// needs: enlists the alliance, finds out its rival, places defenders, lets one member at a time fight for a node, and
// learns the result. Screens show it and listen to its events:
//
//     untilDestroyed.Add(AllianceWarManager::OnWarStatusChanged, this, &PanelMenuAllianceWars::ShowWar);
//     AllianceWarManager::Instance()->AttemptEnlist(true, Bind(this, &PanelMenuAllianceWars::OnEnlisted));
//
// The war service decides who takes part, who the rivals are, and who has won. The members' defenders and captured
// nodes are in their alliance's saved data, under the war's league: "Warx17:_WarMap".
#pragma once

#include "backend/clans/HeldClanLock.h"
#include "backend/client/PastMoment.h"
#include "engine/scene/Component.h"
#include "social/war/AllianceWarAPI.h"
#include "social/war/RivalInfo.h"
#include "social/war/WarMapData.h"
#include "social/war/WarPersistentData.h"
#include "social/war/eAllianceWarStates.h"
#include "social/war/eAllianceWarTier.h"

#include <array>

struct QV_GameScores;

class AllianceWarManager : public Component
{
public:
    using EventPtr = std::shared_ptr<EventData>;
    /// The callback is called exactly once, and never before the function that takes it has returned.
    using Answer = std::function<void(bool isDone)>;

    /// Returns the running game's manager; null without a game.
    static AllianceWarManager* Instance() { return m_instance.Get(); }

#define EVENT(name, ...) [[clang::no_destroy]] static inline constinit Event<__VA_ARGS__> name
    EVENT(OnWarStatusChanged, const EventPtr&, eAllianceWarStates /* now */, eAllianceWarStates /* before */);
    EVENT(OnRefreshEnlistStatusEvent, bool /* the alliance takes part */);
    EVENT(OnRivalFound, const RivalInfo&, const EventPtr&);
    EVENT(OnRefreshMemsInfoEvent); // defenders or attackers of either side have changed
    // the player's alliance has captured nodes, or another member fights
    EVENT(OnRefreshMapInfoEvent);
    EVENT(OnRefreshRivalMapInfoEvent); // the rival has captured nodes, or another of its members fights
    // the war's result is known; raised again once the alliance's new rating is known
    EVENT(OnGetResultInfoEvent, const QV_ResultInfo&);
    EVENT(OnStandingEvent); // the points of either side have changed
#undef EVENT

    // --- Finding wars

    /// Returns the current wars and the next ones.
    static std::vector<EventPtr> GetWars();
    /// The current war and its season; null if there is none.
    const EventPtr& CurrentEventData() const { return m_eventData; }
    static EventPtr CurrentSeasonEventData();
    /// Returns the next war that hasn't begun; null if none is known.
    static EventPtr NextWar();
    /// Whether this league's war is the current one and the player is in an alliance.
    bool IsOn(const std::string& league) const;
    /// Returns the war's phase; NONE if it hasn't begun.
    eAllianceWarStates WarStatus(const EventData& war) const;
    eAllianceWarStates WarStatus() const { return m_status; }
    /// Returns the seconds until the war's phase ends; if the war hasn't begun, until it does.
    int64_t TimeRemaining(const EventData& war) const;

    // --- The alliance in the current war

    bool IsEnlisted() const { return m_participation && m_participation->isActive; }
    bool CanParticipate() const { return m_status == eAllianceWarStates::ENLISTING; }
    bool CanPerformDefence() const { return m_rival && m_status < eAllianceWarStates::BATTLE; }
    bool CanAttack() const { return m_rival && m_status == eAllianceWarStates::BATTLE; }
    bool IsBattleOver() const { return m_status >= eAllianceWarStates::RESULT; }
    // The rival and the war's result; each is null until the servers have told it.
    const RivalInfo* Rival() const { return m_rival ? &*m_rival : nullptr; }
    const QV_ResultInfo* ResultInfo() const { return m_result ? &*m_result : nullptr; }
    static std::string TextOf(const QV_ResultInfo& result); // Returns whether the alliance has won, as a text.
    /// Returns the points for the war's card: the current standing or, until the war begins for the alliance, the
    /// result of its last one. Null if neither is known.
    const QV_StandingInfo* StandingOn(const EventData& war) const;
    /// Returns how the result has changed the alliance's rating; absent until that is known.
    std::optional<WarPersistentData> RatingAfterwards() const;
    /// Returns the alliance's current tier.
    static eAllianceWarTier Tier();

    // Requests of the player. An overlay is shown until the servers have answered.

    /// Enlists the alliance, or withdraws it. Only leaders may do so; if it fails, a message tells why.
    void AttemptEnlist(bool enlists, const Answer& answer);
    /// Fetches everything that the war's current phase needs. Called before the player enters the war.
    void LoadMissingData(const Answer& answer);

    // --- Defence

    /// Returns the members whose wrestlers are known.
    const std::vector<ActiveMemberInfo>& Members() const { return m_members; }
    /// Returns the player's own wrestlers for the war; null if the player has chosen none.
    const ActiveMemberInfo* OwnMemberInfo() const;
    /// Returns the member of the player's alliance whose defender stands at the node; null if there is none.
    const ActiveMemberInfo* GetMemberDefenderAtNode(int node) const
    {
        return ActiveMemberInfo::AtNode(m_members, node);
    }
    int DefendersPlaced() const;
    /// Whether every node has a defender of the player's alliance.
    bool IsDefenceFull() const;
    /// Returns the part of the nodes that has defenders, from 0 to 1.
    float DefendersExplored() const;
    /// Writes the player's teams for defence and attack to the alliance's data.
    void UpdateMyActiveMemberData(const Answer& answer);

    /// Asks for the lock for placing defenders. One member at a time holds it, for as long as EditTimeRemaining tells.
    void TryGetEditAccessLock(const Answer& answer);
    bool HasEditLock() const { return m_editLock.IsHeld(); }
    /// Returns the seconds that the player has left to place defenders and save them.
    int64_t EditTimeRemaining() const;
    /// Places one of the player's defenders, given by index. Node -1 removes the defender from the map.
    void PlaceDefender(int defender, int node);
    /// Exchanges the defenders of two nodes.
    void SwapNodeIndex(int node, int target);
    /// Writes the defenders that the player has placed into the alliance's data, and releases the lock for placing
    /// them. Must also be called when the player leaves the map.
    void UpdateMemsInfo(const Answer& answer);

    // --- Attack

    /// Returns the map that the player's alliance attacks; null if there is no rival.
    const std::shared_ptr<WarMapData>& MapData() const { return m_mapData; }
    /// Returns the map that the rival attacks, with the defenders of the player's alliance; null if there is no rival.
    std::shared_ptr<WarMapData> DefenceMap() const { return m_rival ? m_rival->MapData : nullptr; }

    /// Asks for the lock of a node. Its holder may fight there for five minutes; other members see that.
    void TryGetFightAccessLock(int node, const Answer& answer);
    bool HasFightLock(int node) const { return node >= 0 && node == m_fightNode && m_fightLock.IsHeld(); }
    void ReleaseFightLock();
    /// Called when the player leaves the choice of fighters: frees the node for other members, even if the lock is
    /// still requested.
    void StopChoosing();
    /// Begins the player's fight at the node. Answers as soon as the servers know of the fight.
    void EnterFight(const Answer& answer);
    /// Sends the results of the player's fights until the servers have confirmed them. Called by the map.
    void SendFightResults();

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnFrame() override;

private:
    static inline auto& m_instance = *new Ref<AllianceWarManager>;

    /// The parts of the data about a war. Each is fetched separately and repeatedly.
    enum class Piece : int
    {
        Enlistment,
        Rival,
        Shared, // the texts that members keep in their alliance's saved data
        Board,  // the members' scores
        RivalShared,
        RivalBoard,
        Result,
        Standing,
        Count
    };
    struct Known
    {
        bool isLoaded = false;
        // until when an answer is expected, in real seconds since the start; some answers never come
        double awaitedUntil = 0.0;
        double next = 0.0; // when the data is requested next, in real seconds since the start
    };
    Known& PieceState(Piece piece) { return m_known[static_cast<size_t>(piece)]; }
    bool IsAwaited(Piece piece);
    /// Wraps a callback so that answers are ignored once the war or the player's alliance has changed.
    template <class Handler> auto ForThisWar(Handler handler)
    {
        return Bind(this, [this, war = m_eventData, clan = m_clanId, handler](const auto& told) {
            if (war == m_eventData && clan == m_clanId) handler(told);
        });
    }
    std::vector<Piece> PiecesNeededNow() const;
    void Fetch(Piece piece);
    void End(Piece piece, bool isLoaded);
    Routine Load(Answer answer, EventPtr war);

    /// Returns the current war, or else the next one; null if there is none.
    EventPtr NearestWar() const;
    void UpdateCurrentWar();
    void Begin(const EventPtr& war);
    void SetStatus(eAllianceWarStates status);
    void Poll();

    void OnEnlistment(const Result<QV_ParticipationInfo>& told);
    void OnRival(const Result<QV_OpponentInfo>& told);
    void FetchRivalNames();
    void OnResult(const Result<QV_ResultInfo>& told);
    void StoreRating();
    void OnStanding(const Result<QV_StandingInfo>& told);
    void FetchShared(Piece piece, const std::shared_ptr<QV_Clan>& clan);
    void AskForShared(const std::shared_ptr<QV_Clan>& clan, const Answer& end);
    void OnSavedData(const std::shared_ptr<QV_Clan>& clan);
    void AskForBoard(const std::string& clan, const std::function<void(const QV_GameScores*)>& answer);
    void OnBoard(Piece piece, const QV_GameScores* scores);
    void PlaceDefendersOnMaps();
    void WriteMap();
    void SendAgainLater();
    Routine ReserveNode(int node, Answer answer);
    void AcquireFightLock(const Answer& answer, bool mayBeOld);
    void ShowWhoFights(const QV_ClanLock* lock);
    void CheckNodeIsOpen(const Answer& answer);

    void JoinWarChannel();
    void LeaveWarChannel();
    void SendNotice(Piece changed);
    void ShowNotification(const std::string& text, int priority = 0) const;
    void ShowEnlistment() const;
    void ShowRival() const;
    void ShowDefenderCount() const;
    void RemindOfDefence();
    void OnNotice(const std::string& data, const std::string& tag);

    std::string Key(const char* what) const;
    std::vector<ActiveMemberInfo> MembersIn(const QV_Clan& clan) const;
    ActiveMemberInfo& OwnRecord();
    void WriteOwnTeams();
    /// Shows an overlay until the returned callback is called.
    static Answer Shown(const Answer& answer);

    EventPtr m_eventData;
    std::string m_clanId; // id of the player's alliance
    eAllianceWarStates m_status = eAllianceWarStates::NONE;
    std::array<Known, static_cast<size_t>(Piece::Count)> m_known;
    std::optional<QV_ParticipationInfo> m_participation;
    std::optional<RivalInfo> m_rival;
    std::optional<QV_ResultInfo> m_result;
    std::optional<QV_StandingInfo> m_standing; // points of the current war, or of the last one
    std::vector<ActiveMemberInfo> m_members;   // members of the player's alliance
    std::shared_ptr<WarMapData> m_mapData;
    bool m_isMapWritten = true; // whether the servers know all nodes that this game knows as captured
    bool m_isTelling = false;   // whether a fight's result is being sent
    // when the map or the result is sent again after a failure, in real seconds since the start
    double m_nextTry = 0.0;
    bool m_isTimeTold = false; // whether the player was reminded that the time for placing defenders ends soon
    HeldClanLock m_editLock, m_fightLock;
    int m_fightNode = -1;
    double m_updatedAt = 0.0; // when the war was last updated, in seconds since the start
    PastMoment m_followedAt;
    double m_joinsAgainAt = 0.0; // when the game joins the war's chat channel again, in seconds since the start
    Connections m_listening;
};
