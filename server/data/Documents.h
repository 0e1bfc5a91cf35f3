// All data of the servers in one database: documents of several kinds, which are found by their ids and by the keys of
// their kind. A request reads and changes documents; at its end, all changes are stored, or none.
//
//     Documents documents(database, {{"player", KeysOfPlayer}});
//     if (Json* kim = documents.Change("player", documents.IdBy("player", "username", "kim"))) kim->Set("level", 7);
//     documents.Keep();
//
// Returned pointers stay valid until the end of the request. Only one thread may use it at a time.
#pragma once

#include "engine/data/Json.h"
#include "engine/data/Sqlite.h"
#include "server/WorkTime.h"
#include "server/data/Ranking.h"

#include <functional>
#include <limits>
#include <map>
#include <optional>
#include <set>
#include <stdexcept>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

namespace Servers {

class Documents
{
public:
    /// A text or a number by which a document is found. A document may have several keys with the same name.
    struct Key
    {
        std::string name;
        Sqlite::Value value;

        bool operator==(const Key&) const = default;
    };
    using Keys = std::vector<Key>;
    using KeysOf = Keys (*)(const Json& document);

    /// A key for texts that are found by their beginning, with the sign "~" in a condition.
    static Key Beginning(const std::string& name, const std::string& text);

    /// `kinds` names kinds of documents, such as players, each with the function that returns a document's keys.
    /// Searches find documents by these keys; documents of other kinds are only found by their ids. If `version`
    /// differs from that at the program's last start, the keys of all documents are made again. Unless the database
    /// `isSound`, looks for damaged documents.
    Documents(Sqlite database, std::map<std::string, KeysOf> kinds, int version = 0, bool isSound = false);

    /// Names the member that `Look` leaves out.
    void SetLongest(std::string member) { m_longest = std::move(member); }
    /// From now on, no documents of other kinds can be made.
    void AllowOnly(std::set<std::string> kinds) { m_allowed = std::move(kinds); }

    /// Returns the document; null if there is none. If the disk refuses the read, the request ends with an exception.
    const Json* Find(const std::string& kind, const std::string& id);
    /// Like Find, but the longest member may be missing, see SetLongest. For lists of many documents, of which only a
    /// few words are shown: these are read in half the time, and take less memory.
    const Json* Look(const std::string& kind, const std::string& id);
    /// Looks at the next documents of this kind, so that later lists find them in memory. They come in the order of
    /// their ids, after the id `last`, which becomes that of the last one. Returns false if there are no more.
    bool LookAhead(const std::string& kind, std::string& last);
    /// Returns a document so that it can be changed. The next search among documents of this kind first writes the
    /// changes into the database, so that the document is found by its new keys.
    Json* Change(const std::string& kind, const std::string& id);
    /// Returns a document, which is an empty object if there was none.
    Json& Make(const std::string& kind, const std::string& id);
    /// Removes a document. Pointers to it stay valid and show its last content.
    void Remove(const std::string& kind, const std::string& id);
    size_t CountOf(const std::string& kind);

    /// A condition for a key. The sign is "=", "<", ">", "<=", ">=", or "~" for texts that begin with the value.
    struct Condition
    {
        std::string key, sign;
        Sqlite::Value value;
    };
    static constexpr size_t mostConditions = 15;
    /// Returns the ids of documents that meet all conditions; none if there are too many conditions.
    std::vector<std::string> IdsWhere(const std::string& kind, std::vector<Condition> conditions, int64_t most,
                                      int64_t from = 0);
    /// Returns some of the documents that meet the conditions, in the order of their ids: from the id `first` to the
    /// end, then from the beginning.
    std::vector<std::string> IdsFrom(const std::string& first, const std::string& kind,
                                     const std::vector<Condition>& conditions, size_t most);
    /// Returns the ids of documents with a key that is the id of another document which doesn't exist.
    std::vector<std::string> IdsMissing(const std::string& otherKind, const std::string& kind, const std::string& key);
    /// Looks at the next documents of all kinds in the database, in the order in which they were made, after the one
    /// with the number `last`. Returns the kinds and ids of those whose text or id is wanted. `last` becomes
    /// the number of the last document; 0 if there are no more.
    using Names = std::vector<std::pair<std::string, std::string>>;
    using IsWanted = std::function<bool(const std::string& text)>;
    static Result<Names> NextIn(Sqlite& database, int64_t& last, const IsWanted& isWanted);
    Result<Names> Next(int64_t& last, const IsWanted& isWanted) { return NextIn(m_database, last, isWanted); }
    /// Returns the id of the document whose key has this value; empty if there is none.
    std::string IdBy(const std::string& kind, const std::string& key, const Sqlite::Value& value);

    /// Returns the documents sorted by the numbers of a key, as they were at the start of the request.
    const Ranking& RankingOf(const std::string& kind, const std::string& key);
    const Json* At(const Ranking::Entry& entry);
    const Json* LookAt(const Ranking::Entry& entry);
    /// Returns the document's entry in the ranking by this key, for which Ranking::PlaceOf returns the place. Absent if
    /// the document has no such number.
    std::optional<Ranking::Entry> EntryOf(const std::string& kind, const std::string& key, const std::string& id);
    /// Returns the number of another key of the document in a ranking, without reading the document.
    std::optional<double> NumberOf(const std::string& kind, const std::string& key, const Ranking::Entry& entry);

    /// What limits a request's changes: whether a shared document may grow, and by how many bytes all documents
    /// together may grow. Keep, which ends a request, stores nothing if the changes exceed a limit.
    struct Bounds
    {
        std::function<bool(const Json& document)> mayGrow;
        std::function<bool(double bytes)> mayStay;
    };
    [[nodiscard]] bool Keep(const Bounds& bounds);
    [[nodiscard]] bool Keep() { return Keep(Bounds()); }
    /// Whether all reads have succeeded. If the disk has refused one, something that wasn't found may still exist.
    bool HasReadAll() const { return !m_isRefused; }
    /// Whether the database has ever refused something, or had a damaged document.
    bool HasFailed() const { return m_hasFailed; }
    void Forget();
    /// Drops a request's unstored changes at the end of the scope, however it is left.
    struct Whole
    {
        /// After `longest` seconds of work, reading or writing the next document throws TooMuchWork. If `mustGiveWay`
        /// returns true, it throws GivesWay. At the end, the work in scopes of ForAll is taken off `charged`.
        explicit Whole(Documents& of, double longest = std::numeric_limits<double>::infinity(),
                       std::function<bool()> mustGiveWay = {}, double* charged = nullptr)
            : documents(of), cost(charged)
        {
            documents.m_worksUntil = WorkTime() + longest;
            documents.m_mustGiveWay = std::move(mustGiveWay);
            documents.m_workForAll = 0.0;
        }
        Whole(const Whole&) = delete;
        ~Whole()
        {
            documents.Forget();
            documents.m_worksUntil = std::numeric_limits<double>::infinity();
            documents.m_mustGiveWay = {};
            if (cost) *cost -= documents.m_workForAll;
        }
        Documents& documents;
        double* cost;
    };
    /// Until the end of the scope, work counts as that of all requests, not as that of the one that happens to come
    /// first: later ones need its result, too, or earlier ones have caused it. So nothing ends it before it is done.
    struct ForAll
    {
        explicit ForAll(Documents& of) : documents(of), isInner(std::exchange(of.m_isForAll, true)) {}
        ForAll(const ForAll&) = delete;
        ~ForAll()
        {
            documents.m_isForAll = isInner;
            if (isInner || isForOne) return; // if inner, the outer scope counts this work
            const double took = WorkTime() - begun;
            documents.m_worksUntil += took;
            documents.m_workForAll += took;
        }
        Documents& documents;
        const bool isInner;
        bool isForOne = false; // set if there is no room to keep the result for others: then whoever has asked pays
        const double begun = WorkTime();
    };
    struct TooMuchWork : std::runtime_error
    {
        using std::runtime_error::runtime_error;
    };
    struct GivesWay : std::runtime_error
    {
        using std::runtime_error::runtime_error;
    };
    /// Throws, as `Whole` does, if the request has worked for too long. Called between the steps of long work that uses
    /// no documents.
    void CheckWork();

private:
    struct Document
    {
        Json value;
        std::string text;   // the document as it is stored in the database; empty if it isn't stored
        size_t before = 0;  // length of the stored text before this request
        int64_t number = 0; // number by which the document's keys refer to it
        bool mayHaveChanged = false, isGone = false;
    };
    struct Move
    {
        std::string ranking;
        Ranking::Entry entry;
        bool isNew;
    };

    using Name = std::pair<std::string, std::string>; // a document's kind and id
    struct HashOfName
    {
        size_t operator()(const Name& name) const
        {
            const std::hash<std::string> hash;
            return hash(name.second) ^ (hash(name.first) << 1);
        }
    };
    using Opened = std::unordered_map<Name, Document, HashOfName>;

    Document* Load(const std::string& kind, const std::string& id);
    /// Returns the document if an earlier request has opened it, or this one; otherwise null.
    Document* Known(const Name& name);
    /// Called before a document may change. From then on, it is written before each search among its kind.
    void Mark(const Name& name, Document& document);
    /// Returns the document if it is in memory, perhaps without its longest member; otherwise null.
    const Document* Glimpsed(const Name& name) const;
    const Document* Glimpse(const std::string& kind, const std::string& id);
    enum class Part
    {
        Whole,
        WithoutLongest
    };
    /// Reads a document from its stored text, and returns it; null if the text is damaged.
    Document* Open(const Name& name, const std::string& text, int64_t number, Part part = Part::Whole);
    const Json* At(const Ranking::Entry& entry, Part part);
    /// Ends long work that needs only documents in memory. Reading the clock takes longer than finding one of these, so
    /// this does it only now and then.
    void CheckLookups();
    /// Makes the keys of all documents again. Returns false if the disk refuses; the next start tries again.
    bool MakeKeysAnew();
    /// Takes documents whose text is damaged out of all searches, since callers rely on being able to read every
    /// document that is found. The damaged ones are kept, under a kind whose name begins with "damaged".
    void SetDamagedAside();
    /// Writes all changes to documents of this kind into the database, so that searches find them by their new keys.
    void Write(const std::string& kind);
    void Write(const std::string& kind, const std::string& id, Document& document);
    std::map<std::string, Ranking>::iterator ShortestRanking();
    bool IsWithin(const Bounds& bounds) const;
    /// Ends the request's transaction. Returns false if the disk refuses.
    bool Store();
    void WriteKeys(const std::string& kind, Keys keys, int64_t number);
    Sqlite::Rows RunWith(std::string_view statement, std::span<const Sqlite::Value> values);
    template <class... Args> Sqlite::Rows Run(std::string_view statement, const Args&... args)
    {
        const std::array<Sqlite::Value, sizeof...(Args)> values{Sqlite::Value(args)...};
        return RunWith(statement, values);
    }

    Sqlite m_database;
    std::map<std::string, KeysOf> m_kinds;
    std::set<std::string> m_allowed;            // the kinds of documents that can be made; empty: all
    Opened m_open;                              // documents that this request has opened
    std::vector<Opened::value_type*> m_changed; // those of them that may have changed, or are gone
    /// Documents from earlier requests, unchanged since they were stored. If there are too many, those are dropped that
    /// nobody has needed lately.
    struct Shelf
    {
        Opened latest, older;
        size_t size = 0; // total length of the texts in `latest`
    };
    // Saves and histories are long, and only their players' own games need them. They have a shelf of their own, so
    // that they don't take the place of what many need.
    Shelf m_short, m_long;
    Shelf m_glimpsed; // documents without their longest members
    std::string m_longest;
    // kinds and ids of documents in rankings, by their numbers
    std::unordered_map<int64_t, Name> m_numbers;
    // the current request's transaction; absent until the request has read something
    std::optional<Sqlite::Transaction> m_request;
    bool m_hasWritten = false, m_isRefused = false, m_hasFailed = false;
    // when the request will have worked for too long, as a value of WorkTime
    double m_worksUntil = std::numeric_limits<double>::infinity();
    std::function<bool()> m_mustGiveWay;
    bool m_isForAll = false;   // whether the present work is for all, see ForAll
    double m_workForAll = 0.0; // seconds of this request's work that were for all
    unsigned m_lookups = 0;    // how often documents were looked up
    std::vector<Move> m_moves; // changes of places in rankings, which are made once the documents are stored
    std::map<std::string, Ranking> m_rankings;
    // rankings that contain unstored changes; if these changes are dropped, the rankings are read again
    std::vector<std::string> m_unsettled;
};

}
