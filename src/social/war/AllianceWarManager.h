// The player's alliance at war. It follows the war that runs through its phases, and does in each what the alliance
// needs: it enlists, gets to know its rival, puts up defenders, lets one member at a time fight for a node, and learns
// who has won. Screens show it and listen:
//
//     untilDestroyed.Add(AllianceWarManager::OnWarStatusChanged, this, &PanelMenuAllianceWars::ShowWar);
//     AllianceWarManager::Instance()->AttemptEnlist(true, Bind(this, &PanelMenuAllianceWars::OnEnlisted));
//
// Who takes part, who meets whom and who has won is the war service's to say. Whom members defend with and what they
// have captured lies in their alliance's saved data, under the war's league: "Warx17:_WarMap".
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
    /// Comes exactly once, never before the caller has gone on.
    using Answer = std::function<void(bool isDone)>;

    /// Of the game that runs; null without one.
    static AllianceWarManager* Instance() { return m_instance.Get(); }

#define EVENT(name, ...) [[clang::no_destroy]] static inline constinit Event<__VA_ARGS__> name
    EVENT(OnWarStatusChanged, const EventPtr&, eAllianceWarStates /* now */, eAllianceWarStates /* before */);
    EVENT(OnRefreshEnlistStatusEvent, bool /* the alliance takes part */);
    EVENT(OnRivalFound, const RivalInfo&, const EventPtr&);
    EVENT(OnRefreshMemsInfoEvent);                     // who defends and attacks, on either side
    EVENT(OnRefreshMapInfoEvent);                      // how far we are, and who fights
    EVENT(OnRefreshRivalMapInfoEvent);                 // the same of the rival
    EVENT(OnGetResultInfoEvent, const QV_ResultInfo&); // and once more with the rating
    EVENT(OnStandingEvent);                            // of points, for either side
#undef EVENT

    // --- Which wars there are

    /// The wars that run, and those that come.
    static std::vector<EventPtr> GetWars();
    /// The war that runs, and the season around it. Null for none.
    const EventPtr& CurrentEventData() const { return m_eventData; }
    static EventPtr CurrentSeasonEventData();
    /// The first of those that haven't begun; null while none is known.
    static EventPtr NextWar();
    /// The war with that league runs, and the player belongs to an alliance.
    bool IsOn(const std::string& league) const;
    /// NONE before it begins.
    eAllianceWarStates WarStatus(const EventData& war) const;
    eAllianceWarStates WarStatus() const { return m_status; }
    /// The seconds to the end of the war's phase, or to its beginning.
    int64_t TimeRemaining(const EventData& war) const;

    // --- Where the alliance stands in it

    bool IsEnlisted() const { return m_participation && m_participation->isActive; }
    bool CanParticipate() const { return m_status == eAllianceWarStates::ENLISTING; }
    bool CanPerformDefence() const { return m_rival && m_status < eAllianceWarStates::BATTLE; }
    bool CanAttack() const { return m_rival && m_status == eAllianceWarStates::BATTLE; }
    bool IsBattleOver() const { return m_status >= eAllianceWarStates::RESULT; }
    // Null while none is known.
    const RivalInfo* Rival() const { return m_rival ? &*m_rival : nullptr; }
    const QV_ResultInfo* ResultInfo() const { return m_result ? &*m_result : nullptr; }
    static std::string TextOf(const QV_ResultInfo& result); // who has won, in a word or two
    /// What that war's card tells of points: how it stands, or until it begins for the alliance, how the last one has
    /// ended. Null for neither.
    const QV_StandingInfo* StandingOn(const EventData& war) const;
    /// How the result has changed the alliance's rating; absent until that is known.
    std::optional<WarPersistentData> RatingAfterwards() const;
    /// The tier of the alliance as it is now.
    static eAllianceWarTier Tier();

    // What he asks for. He sees the overlay until it is answered

    /// Only those who lead it may. He reads why it can't be.
    void AttemptEnlist(bool enlists, const Answer& answer);
    /// Before he enters the war: all that its phase needs.
    void LoadMissingData(const Answer& answer);

    // --- Its defence

    /// Who has told whom he brings.
    const std::vector<ActiveMemberInfo>& Members() const { return m_members; }
    /// Null where he himself brings nobody.
    const ActiveMemberInfo* OwnMemberInfo() const;
    /// Null where nobody of ours stands there.
    const ActiveMemberInfo* GetMemberDefenderAtNode(int node) const
    {
        return ActiveMemberInfo::AtNode(m_members, node);
    }
    int DefendersPlaced() const;
    /// Somebody of ours stands on each node.
    bool IsDefenceFull() const;
    /// The part of the nodes that is explored, from 0 to 1.
    float DefendersExplored() const;
    /// The player's teams for defence and attack are chosen: the others get to know them.
    void UpdateMyActiveMemberData(const Answer& answer);

    /// One member at a time places defenders, for as long as EditTimeRemaining says.
    void TryGetEditAccessLock(const Answer& answer);
    bool HasEditLock() const { return m_editLock.IsHeld(); }
    /// The seconds until what the player has placed must be saved.
    int64_t EditTimeRemaining() const;
    /// Places one of the player's defenders, by his number among those whom he brings. -1 takes him back.
    void PlaceDefender(int defender, int node);
    /// Whoever stands on one of them goes to the other.
    void SwapNodeIndex(int node, int target);
    /// The others get to know it, and the lock is given back. To be called when he leaves the map, too.
    void UpdateMemsInfo(const Answer& answer);

    // --- Its attack

    /// What we attack; null while there is no rival.
    const std::shared_ptr<WarMapData>& MapData() const { return m_mapData; }
    /// What the rival attacks, with our defenders; null while there is none.
    std::shared_ptr<WarMapData> DefenceMap() const { return m_rival ? m_rival->MapData : nullptr; }

    /// One member at a time fights for a node: it is his for five minutes, and everybody sees it.
    void TryGetFightAccessLock(int node, const Answer& answer);
    bool HasFightLock(int node) const { return node >= 0 && node == m_fightNode && m_fightLock.IsHeld(); }
    void ReleaseFightLock();
    /// Whoever looks elsewhere before his fight leaves the node to the others, also where its lock is still on its way.
    void StopChoosing();
    /// The player stands at a node and goes into the ring, as soon as the servers know it.
    void EnterFight(const Answer& answer);
    /// The last fight's result, until they know that, too. The map calls it.
    void TellFight();

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnFrame() override;

private:
    static inline auto& m_instance = *new Ref<AllianceWarManager>;

    /// What a war is known by. Each is asked for by itself, again and again.
    enum class Piece : int
    {
        Enlistment,
        Rival,
        Shared, // what members keep in their alliance's saved data
        Board,  // and what their scores tell
        RivalShared,
        RivalBoard,
        Result,
        Standing,
        Count
    };
    struct Known
    {
        bool isLoaded = false;
        double awaitedUntil = 0.0; // in real seconds since the start; some answers never come
        double next = 0.0;         // when it is asked for again
    };
    Known& Of(Piece piece) { return m_known[static_cast<size_t>(piece)]; }
    bool IsAwaited(Piece piece);
    /// An answer that comes when the war is another one, or fought for another alliance, means nothing any more.
    template <class Handler> auto ForThisWar(Handler handler)
    {
        return Bind(this, [this, war = m_eventData, clan = m_clanId, handler](const auto& told) {
            if (war == m_eventData && clan == m_clanId) handler(told);
        });
    }
    std::vector<Piece> NeededNow() const;
    void Fetch(Piece piece);
    void End(Piece piece, bool isLoaded);
    Routine Load(Answer answer, EventPtr war);

    /// The one that runs, or else the next one. Null for none.
    EventPtr NearestWar() const;
    void FollowWar();
    void Begin(const EventPtr& war);
    void SetStatus(eAllianceWarStates status);
    void Poll();

    void OnEnlistment(const Result<QV_ParticipationInfo>& told);
    void OnRival(const Result<QV_OpponentInfo>& told);
    void LearnNames();
    void OnResult(const Result<QV_ResultInfo>& told);
    void NoteRating();
    void OnStanding(const Result<QV_StandingInfo>& told);
    void FetchShared(Piece piece, const std::shared_ptr<QV_Clan>& clan);
    void AskForShared(const std::shared_ptr<QV_Clan>& clan, const Answer& end);
    void OnSavedData(const std::shared_ptr<QV_Clan>& clan);
    void AskForBoard(const std::string& clan, const std::function<void(const QV_GameScores*)>& answer);
    void OnBoard(Piece piece, const QV_GameScores* scores);
    void PutUpDefenders();
    void WriteMap();
    void TryLater();
    Routine TakePlace(int node, Answer answer);
    void TakeFightLock(const Answer& answer, bool mayBeOld);
    void ShowWhoFights(const QV_ClanLock* lock);
    void LookBeforeFight(const Answer& answer);

    void JoinWarChannel();
    void LeaveWarChannel();
    void Tell(Piece changed);
    void TellPlayer(const std::string& text, int priority = 0) const;
    void TellOfEnlistment() const;
    void TellOfRival() const;
    void TellOfDefenders() const;
    void TellOfTime();
    void OnNotice(const std::string& data, const std::string& tag);

    std::string Key(const char* what) const;
    std::vector<ActiveMemberInfo> MembersIn(const QV_Clan& clan) const;
    ActiveMemberInfo& Own();
    void BringOwnTeams();
    /// The player sees the overlay until the answer.
    static Answer Shown(const Answer& answer);

    EventPtr m_eventData;
    std::string m_clanId; // for whom it is fought
    eAllianceWarStates m_status = eAllianceWarStates::NONE;
    std::array<Known, static_cast<size_t>(Piece::Count)> m_known;
    std::optional<QV_ParticipationInfo> m_participation;
    std::optional<RivalInfo> m_rival;
    std::optional<QV_ResultInfo> m_result;
    std::optional<QV_StandingInfo> m_standing; // or the last war's
    std::vector<ActiveMemberInfo> m_members;   // our own
    std::shared_ptr<WarMapData> m_mapData;
    bool m_isMapWritten = true; // the others know what we have captured
    bool m_isTelling = false;   // a fight's result
    double m_nextTry = 0.0;     // to tell either after a failure, in real seconds since the start
    bool m_isTimeTold = false;  // that is left for defenders
    HeldClanLock m_editLock, m_fightLock;
    int m_fightNode = -1;
    double m_updatedAt = 0.0; // in seconds since the start
    PastMoment m_followedAt;
    double m_joinsAgainAt = 0.0; // the war's channel, likewise
    Connections m_listening;
};
