// The game's own servers in one, on this machine: they keep accounts and what belongs to them. Tests hold one in their
// process; server/ makes a program of it. It hears this machine only.
//
//     BackendServer server;
//     ... the game signs up at server.Url() ...
//     EXPECT_EQ(server.Player("Kim")["attribs"]["name"].Text(), "Kim");
//
// An operation is a route below the app's address and what it answers; a function lists those of each module:
//
//     ForPlayer("GET wallet/*/*", [](Call& call) { return Reply({{"wallet", call.player["wallet"]}}); });
#pragma once

#include "engine/data/DateTime.h"
#include "engine/data/Json.h"
#include "support/servers/StandInServer.h"

struct BackendOptions
{
    uint16_t port = 0;  // any free one
    std::string folder; // where accounts are kept; empty: nowhere
    size_t mostRemembered = 1'000'000;
    bool isForDevelopment = false; // everybody may clear leaderboards and add to the catalogue of items
};

class BackendServer : public StandInServer
{
public:
    explicit BackendServer(const BackendOptions& options = {});
    ~BackendServer();

    /// What it knows of a player: null where there is none of that name.
    Json Player(const std::string& userName) const;
    size_t PlayerCount() const;
    struct NewPlayer
    {
        Json attributes; // his user name among them
        Json scores = Json::Object();
        Json save = Json::Object(); // texts by their keys
        bool isMadeUp = false;      // people are found before him, and nobody tells him anything
    };
    /// Who is there already stays as he is.
    void AddPlayer(const NewPlayer& player);

    /// Those that it runs, each once, in the form of the game's calendar.
    void SetLeagues(Json leagues);

    /// On a leaderboard.
    struct Place
    {
        const Json* player = nullptr;
        double score = 0.0;
        int64_t rank = 0;
    };
    /// As others see him: without what reaches him elsewhere, or tells his devices and accounts.
    static Json Shown(const Json& player);

    /// To the catalogue, which games only read. Its id; empty where there is one of that name, or it has none.
    std::string AddItem(Json item);
    /// Its id. Players join factions and leave them, but make none.
    std::string AddFaction(Json faction);

private:
    struct Call
    {
        std::vector<std::pair<std::string, std::string>> fields;
        std::vector<std::string> parts = {}; // of the path, that stand for the stars
        Json& player = nobody;               // whom it names first
        std::string device = {};             // that asks: what its key comes to
        Json& group = nobody;                // the clan or faction that it is about

        /// The first with that name; empty where there is none.
        const std::string& operator[](std::string_view field) const;
        /// Those whose names begin so, without it.
        Json Named(const std::string& prefix) const;
        int64_t Number(std::string_view field, int64_t otherwise = 0) const;

        static inline Json nobody; // null, and stays so
    };
    struct SignIn
    {
        std::string redirect, client, challenge, login;
    };
    using Operation = std::function<Json(Call&)>;

    void For(const std::string& route, Operation operation);
    /// Refused but by a development server: whatever keys a game has, every player has them.
    void ForDevelopers(const std::string& route, Operation operation);
    /// Refused where nobody has the mode and the id that the path begins with.
    void AboutPlayer(const std::string& route, Operation operation);
    /// Only his own devices may ask. Whatever it changes is kept.
    void ForPlayer(const std::string& route, Operation operation);
    /// Where an answer was lost, the same question comes again: with the key in its field "once", by which it is known.
    static bool WasDone(const Call& call);
    static void NoteDone(Call& call);
    static Json Reply(Json::Members members) { return members; }
    /// Those members of it.
    static Json Pick(const Json& from, const std::vector<std::string>& members);
    static Json KeysOf(const Json& object);
    static Json Refuse(int code, const char* name, const std::string& message, Json extra = {});

    void ServeTime();
    void ServeProfiles();
    void ServeStorage();
    void ServeScores();
    void ServeItems();
    void ServeMatches();
    void ServeFriends();
    void ServeLeagues();
    void ServeClans();
    void ServeClanRoles();
    void ServeGroups();
    void ServeInbox();
    void ServeSocialNetwork();

    /// Null where there is nobody.
    Json* Find(const std::string& mode, const std::string& id);
    Json* FindBy(const std::string& attribute, const std::string& value);
    Json& MakePlayer();
    /// Whoever knows a name may be anybody. Without a device an account belongs to the first that logs in.
    static bool IsTheirs(const Json& player, const std::string& device);
    /// From now on it may do what the player may.
    static void Trust(Json& player, const std::string& device);
    /// Others aren't told such an attribute, and find nobody by a part of it.
    static bool IsPrivate(const std::string& attribute);
    static bool Fits(const Json& player, const std::string& query);
    /// "level>=10": what is searched for.
    struct Query
    {
        std::string name, sign, value;

        static Query Of(const std::string& text);
        bool Fits(const Json& found) const;
    };
    /// Nobody else is known by one of them.
    bool AreFree(const Json& attributes, const Json* player = nullptr);
    static void SetAttributes(Json& player, const Json& attributes);
    /// He hears of it when his game asks next.
    void Notify(Json& player, Json message);
    static Json Flat(const Json& player);
    /// The part that a call asks for by "start" and "limit".
    static Json::Items Page(const Json::Items& all, const Call& call);
    void ServeGifts();
    std::vector<Json*> Asked(const Call& call);
    /// Null where nobody has asked for that, or he wants it no longer.
    Json* AskerOf(const std::string& request);
    Json AskForGift(Call& call);
    Json AnswerGift(Call& call);
    /// What the servers themselves hand over goes from one to the other: refused where the giver hasn't got it.
    Json Give(Json& receiver, Call& from, const std::string& id);
    Json FindOpponents(const Call& call);
    Json TakeSession(Call& call);
    /// In his history.
    void Remember(Json& player, Json record);
    /// The newest comes first, and the oldest goes.
    static void PutFirst(Json& list, Json item, size_t most);
    /// What a call asks for of all that is kept there; refused where that is nothing.
    static Json StatesFor(const Call& call, const Json& states, const std::string& version);
    /// What a call brings. Where a key has a minus before it and no value, it goes.
    static Json TakeStates(const Call& call, Json& owner, const std::string& version);
    static constexpr size_t mostNumbers = 200; // scores or currencies that somebody has
    /// A number with a sign is added, another one takes the old one's place.
    static void Change(Json& numbers, const std::string& name, const std::string& change);
    /// Null where it's done; refused where somebody would owe some.
    static Json ChangeMoney(const Call& call, Json& owner, char sign);
    Json JoinLeague(Call& call);
    Json LeaguesWhere(const std::function<bool(double remaining)>& isMeant) const;
    std::vector<Place> Rank(const std::string& board) const;
    std::string Enter(Json item);
    /// Null where the catalogue has none.
    Json* FindItem(const std::string& id);
    /// Owners are players and clans. Replies have an item as it is then.
    Json ItemsOf(const Json& owner);
    Json ChangeItem(Json& owner, const std::string& id, const std::function<void(Json& owned)>& change);
    static std::function<void(Json& owned)> StateOf(const Call& call);
    Json AddUnits(Json& owner, const std::string& id, int64_t units, int sign);
    /// It lies with the item for whoever gets it.
    void NameGiver(Json& taker, const std::string& id, const Json& giver);
    Json Transfer(Call& call, Json& owner, const std::string& id);

    // Clans and factions. Whoever acts is named in the path, in the form, or not at all: then it's the member who plays
    // on that device.
    void AboutGroup(const std::string& route, Operation operation);
    /// Only his own devices may ask for whoever acts. What it changes is kept.
    void ForActor(const std::string& route, Operation operation);
    /// He must be in it, in a role that has the right; any where none is named.
    void ForMember(const std::string& route, const char* right, Operation operation);
    static Json Denied(const std::string& why);
    Json* WhoActs(const Call& call, const Json& group);
    /// Who plays on that device.
    Json* MemberWith(const std::string& device, const Json& group);
    Json* FindGroup(const std::string& kind, const std::string& id);
    /// That he is in; null where that is none.
    Json* GroupOf(const Json& player, const std::string& kind);
    Json GroupsOf(const Json& player);
    /// As everybody sees it, or one of its members.
    Json Told(const Json& group, const Json* member = nullptr) const;
    Json MembersOf(const Json& group, bool isOfLeaders) const;
    static Json NameOf(const Json& player);
    /// With what else is known of him.
    static Json SenderOf(const Json& player);
    static Json InviteOf(const std::string& id, const Json& invite);

    /// Which part of a form can't be, in the words of an error; null where it has taken all.
    static Json SetGroup(Json& group, const Call& call);
    bool IsNameTaken(const Json& clan) const;
    static bool IsFull(const Json& clan, size_t comers = 1);
    Json Join(Call& call);
    Json AnswerRequests(Call& call);
    void Admit(Json& group, Json& player, const std::string& role, Json told);
    /// The clan may be gone afterwards.
    void TakeOut(Json& group, Json& player, const char* activity, Json told);
    void Dissolve(const std::string& id);

    /// 0 is the highest.
    static size_t RankOf(const std::string& role);
    static Json RoleNamed(const std::string& name);
    static const std::string& RoleIn(const Json& group, const Json& player);
    static bool May(const Json& group, const Json& player, const std::string& right);
    static bool IsAbove(const Json& group, const Json& player, const Json& other);
    Json ChangeRole(Call& call, const std::string& role, bool isPromotion);
    void HandOver(Json& group, Json& to, const std::string& newRole, bool isForced);

    /// In a group's feed, or a player's.
    static void PutActivity(Json& owner, const Json& by, const std::string& type, Json told);
    /// There, and in the trail of whom it concerns.
    void Record(Json& group, const Json& by, Json& whom, const std::string& activity, Json told);
    Json ActivitiesOf(const Json& feed, const Call& call) const;
    void TellMembers(const Json& group, const Json& message);
    Json Lock(Call& call, const std::string& key);
    Json Unlock(Call& call, const std::string& key);

    void Load();
    void Keep(const Json& player) const;
    /// Where it's gone, so is its file.
    void KeepGroup(const std::string& id) const;
    void KeepCatalogue() const;

    /// An object, also where there was none.
    static Json& Member(Json& object, std::string_view name);
    /// By which the accounts of a service are told apart.
    static std::string IdAttribute(const std::string& mode);
    static std::string TimeText(const DateTime& time = DateTime::UtcNow());
    static std::string NewId();

    std::string m_folder;
    bool m_isForDevelopment;
    mutable std::mutex m_lock;
    std::map<std::string, Json> m_players; // by the server's own id
    std::map<std::string, Json> m_groups;  // clans and factions, likewise
    Json m_leagues = Json::List();
    Json m_catalogue = Json::List();             // of the items that there are
    std::map<std::string, SignIn> m_signIns;     // into the social network: by code
    std::map<std::string, std::string> m_tokens; // who has which
};
