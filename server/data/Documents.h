// All that the servers keep, in one database: documents of several kinds, found by their ids and by the keys that their
// kind gives them. A request reads and changes what it likes; then all of that is kept, or nothing.
//
//     Documents documents(database, {{"player", KeysOfPlayer}});
//     if (Json* kim = documents.Change("player", documents.IdBy("player", "username", "kim"))) kim->Set("level", 7);
//     documents.Keep();
//
// What it hands out stays in its place until the request is over. One thread at a time.
#pragma once

#include "engine/data/Json.h"
#include "engine/data/Sqlite.h"
#include "server/WorkTime.h"
#include "server/data/Ranking.h"

#include <functional>
#include <limits>
#include <map>
#include <optional>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

namespace Servers {

class Documents
{
public:
    /// A text or a number by which a document is found. It may have several of one name.
    struct Key
    {
        std::string name;
        Sqlite::Value value;

        bool operator==(const Key&) const = default;
    };
    using Keys = std::vector<Key>;
    using KeysOf = Keys (*)(const Json& document);

    /// Of a text that is found by what it begins with, where a condition says "~".
    static Key Beginning(const std::string& name, const std::string& text);

    /// Kinds that aren't named have no keys. With another version than the last time, all documents get theirs anew.
    Documents(Sqlite database, std::map<std::string, KeysOf> kinds, int version = 0);

    /// Null where there is none. Where the disk refuses to read it, the request ends with an exception.
    const Json* Find(const std::string& kind, const std::string& id);
    /// The same, to be changed. Each search among its kind writes it until the request ends: what is only read is
    /// found.
    Json* Change(const std::string& kind, const std::string& id);
    /// An empty object where there was none.
    Json& Make(const std::string& kind, const std::string& id);
    /// Whoever still looks at it sees it as it was.
    void Remove(const std::string& kind, const std::string& id);
    size_t CountOf(const std::string& kind);

    /// "=", "<", ">", "<=", ">=", or "~" for what a text begins with.
    struct Condition
    {
        std::string key, sign;
        Sqlite::Value value;
    };
    static constexpr size_t mostConditions = 15;
    /// The ids of the documents that fulfil all conditions; none where there are more conditions than that.
    std::vector<std::string> IdsWhere(const std::string& kind, std::vector<Condition> conditions, int64_t most,
                                      int64_t from = 0);
    /// Some of them by the order of their ids, from that one on and then from the beginning.
    std::vector<std::string> IdsFrom(const std::string& first, const std::string& kind,
                                     const std::vector<Condition>& conditions, size_t most);
    /// Empty where there is none.
    std::string IdBy(const std::string& kind, const std::string& key, const Sqlite::Value& value);

    /// By the numbers of that key, as they were when the request began.
    const Ranking& RankingOf(const std::string& kind, const std::string& key);
    const Json* At(const Ranking::Entry& entry);
    /// Nothing where it has no such number.
    std::optional<Ranking::Entry> EntryOf(const std::string& kind, const std::string& key, const std::string& id);

    /// Ends the request. False, and nothing is kept, where the disk refuses, a document that others read, too, has
    /// grown too long, and may not, or all of it may not grow by that many bytes.
    struct Bounds
    {
        std::function<bool(const Json& document)> mayGrow;
        std::function<bool(double bytes)> mayStay;
    };
    [[nodiscard]] bool Keep(const Bounds& bounds);
    [[nodiscard]] bool Keep() { return Keep(Bounds()); }
    /// False where the disk has refused to read something: what this request hasn't found may be there.
    bool HasReadAll() const { return !m_isRefused; }
    void Forget();
    /// What a request has begun and not kept by its end, however it ends, is forgotten.
    struct Whole
    {
        /// Where it has worked for longer, in seconds, the next document that it would read ends it with TooMuchWork.
        explicit Whole(Documents& of, double longest = std::numeric_limits<double>::infinity()) : documents(of)
        {
            documents.m_worksUntil = WorkTime() + longest;
        }
        Whole(const Whole&) = delete;
        ~Whole()
        {
            documents.Forget();
            documents.m_worksUntil = std::numeric_limits<double>::infinity();
        }
        Documents& documents;
    };
    struct TooMuchWork : std::runtime_error
    {
        using std::runtime_error::runtime_error;
    };

private:
    struct Document
    {
        Json value;
        std::string text;   // as it is kept; empty: not at all
        size_t before = 0;  // how long that was before this request
        int64_t number = 0; // by which its keys name it
        bool mayHaveChanged = false, isGone = false;
    };
    struct Move
    {
        std::string ranking;
        Ranking::Entry entry;
        bool isNew;
    };

    Document* Load(const std::string& kind, const std::string& id);
    /// Null where its text is damaged.
    Document* Open(const std::string& kind, const std::string& id, const std::string& text, int64_t number);
    /// False where the disk refuses: the next start tries it again.
    bool MakeKeysAnew();
    /// What has been changed so far reaches the database, so that it is found by its new keys.
    void Write(const std::string& kind);
    void Write(const std::string& kind, const std::string& id, Document& document);
    void CheckWork() const;
    bool IsWithin(const Bounds& bounds) const;
    void WriteKeys(const std::string& kind, Keys keys, int64_t number);
    Sqlite::Rows RunWith(std::string_view statement, std::span<const Sqlite::Value> values);
    template <class... Args> Sqlite::Rows Run(std::string_view statement, const Args&... args)
    {
        const std::array<Sqlite::Value, sizeof...(Args)> values{Sqlite::Value(args)...};
        return RunWith(statement, values);
    }

    using Opened = std::map<std::pair<std::string, std::string>, Document>; // by kind and id

    Sqlite m_database;
    std::map<std::string, KeysOf> m_kinds;
    Opened m_open;                                // by this request
    Opened m_atHand;                              // by earlier ones, and as the database has them
    size_t m_atHandSize = 0;                      // of their texts
    std::optional<Sqlite::Transaction> m_request; // once it has read something
    bool m_hasWritten = false, m_isRefused = false;
    double m_worksUntil = std::numeric_limits<double>::infinity(); // by WorkTime
    std::vector<Move> m_moves;                                     // in rankings, once all is kept
    std::map<std::string, Ranking> m_rankings;
    std::vector<std::string> m_unsettled; // rankings that were read amid changes
};

}
