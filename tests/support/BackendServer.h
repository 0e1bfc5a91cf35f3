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

#include "engine/data/Json.h"
#include "support/StandInServer.h"

struct BackendOptions
{
    uint16_t port = 0;  // any free one
    std::string folder; // where accounts are kept; empty: nowhere
    size_t mostRemembered = 1'000'000;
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

private:
    struct Call
    {
        std::vector<std::pair<std::string, std::string>> fields;
        std::vector<std::string> parts = {}; // of the path, that stand for the stars
        Json& player = nobody;               // whom it names first
        std::string device = {};             // that asks: what its key comes to

        /// The first with that name; empty where there is none.
        const std::string& operator[](std::string_view field) const;
        /// Those whose names begin so, without it.
        Json Named(const std::string& prefix) const;

        static inline Json nobody; // null, and stays so
    };
    struct SignIn
    {
        std::string redirect, client, challenge, login;
    };
    using Operation = std::function<Json(Call&)>;

    void For(const std::string& route, Operation operation);
    /// Refused where nobody has the mode and the id that the path begins with.
    void AboutPlayer(const std::string& route, Operation operation);
    /// Only his own devices may ask. Whatever it changes is kept.
    void ForPlayer(const std::string& route, Operation operation);
    static Json Reply(Json::Members members) { return members; }
    /// Those members of it.
    static Json Pick(const Json& from, const std::vector<std::string>& members);
    static Json Refuse(int code, const char* name, const std::string& message);

    void ServeTime();
    void ServeProfiles();
    void ServeStorage();
    void ServeScores();
    void ServeItems();
    void ServeMatches();
    void ServeFriends();
    void ServeLeagues();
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
    /// Nobody else is known by one of them.
    bool AreFree(const Json& attributes, const Json* player = nullptr);
    static void SetAttributes(Json& player, const Json& attributes);
    /// He hears of it when his game asks next.
    void Notify(Json& player, Json message);
    static Json Flat(const Json& player);
    /// The part that a call asks for by "start" and "limit".
    static Json::Items Page(const Json::Items& all, const Call& call);
    std::vector<Json*> Asked(const Call& call);
    void GiveTo(Json& receiver, const Call& from, const std::string& id);
    Json FindOpponents(const Call& call);
    Json TakeSession(Call& call);
    /// In his history, whose newest comes first.
    void Remember(Json& player, Json record);
    Json LeaguesWhere(const std::function<bool(double remaining)>& isMeant) const;
    std::vector<Place> Rank(const std::string& board) const;
    /// Null where the catalogue has none.
    Json* FindItem(const std::string& id);
    /// Of the player whom the call names; the reply has it as it is then.
    Json ChangeItem(Call& call, const std::function<void(Json& owned)>& change);
    void Load();
    void Keep(const Json& player) const;
    void KeepCatalogue() const;

    /// An object, also where there was none.
    static Json& Member(Json& object, std::string_view name);
    /// By which the accounts of a service are told apart.
    static std::string IdAttribute(const std::string& mode);
    static std::string TimeText();
    static std::string NewId();

    std::string m_folder;
    mutable std::mutex m_lock;
    std::map<std::string, Json> m_players; // by the server's own id
    Json m_leagues = Json::List();
    Json m_catalogue = Json::List();             // of the items that there are
    std::map<std::string, SignIn> m_signIns;     // into the social network: by code
    std::map<std::string, std::string> m_tokens; // who has which
};
