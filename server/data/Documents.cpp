#include "server/data/Documents.h"

#include "engine/base/program/Log.h"
#include "server/Limits.h"

#include <algorithm>
#include <set>

namespace Servers {

static std::string KeyOf(const std::string& kind, const std::string& name) { return kind + "." + name; }

Documents::Key Documents::Beginning(const std::string& name, const std::string& text) { return {name + "~", text}; }

Documents::Documents(Sqlite database, std::map<std::string, KeysOf> kinds, int version, bool isSound)
    : m_database(std::move(database)), m_kinds(std::move(kinds))
{
    for (const char* statement :
         {"create table if not exists documents(number integer primary key, kind text, id text, text text,"
          " unique(kind, id))",
          "create table if not exists keys(name text, value, document integer, primary key(name, value, document))"
          " without rowid",
          "create index if not exists keys_of_documents on keys(document, name, value)"})
        Run(statement);
    const Sqlite::Rows known = Run("pragma user_version");
    const bool areOld = known.empty() || known[0][0].Int64() != version;
    if (areOld && MakeKeysAnew()) Run("pragma user_version = " + std::to_string(version));
    // stores the tables for the keys, without which the new database would find no document
    ASSERT(Keep(), "a new database can't be made");
    if (!isSound) SetDamagedAside();
}

void Documents::SetDamagedAside()
{
    for (const Sqlite::Row& row : Run("select number, kind, id, text from documents"
                                      " where not json_valid(text) and kind not like 'damaged %'")) {
        if (Json::Parse(row[3].Text(), JsonLimits::Own())) continue;
        Log::Error("The " + row[1].Text() + " " + row[2].Text() + " is damaged, and was set aside");
        Run("delete from keys where document = ?", row[0].Int64());
        Run("update or replace documents set kind = 'damaged ' || kind where number = ?", row[0].Int64());
    }
    if (!Keep()) Log::Error("The disk has refused to tell which documents are damaged");
}

bool Documents::MakeKeysAnew()
{
    int64_t last = 0;
    while (true) {
        const Sqlite::Rows some =
            Run("select number, kind, id from documents where number > ? order by number limit 1000", last);
        if (some.empty()) return true;
        for (const Sqlite::Row& row : some) {
            const auto keysOf = m_kinds.find(row[1].Text());
            const Json* document = keysOf == m_kinds.end() ? nullptr : Find(row[1].Text(), row[2].Text());
            if (document) WriteKeys(row[1].Text(), keysOf->second(*document), row[0].Int64());
        }
        last = some.back()[0].Int64();
        if (!Keep()) return false;
    }
}

Sqlite::Rows Documents::RunWith(std::string_view statement, std::span<const Sqlite::Value> values)
{
    // begins a transaction; otherwise each statement would lock and unlock the file
    if (!m_request) m_request.emplace(m_database);
    Result<Sqlite::Rows> rows = m_database.RunWith(statement, values);
    if (rows) return std::move(*rows);
    Log::Error(rows.Error());
    m_isRefused = m_hasFailed = true;
    return {};
}

void Documents::CheckWork()
{
    if (m_isForAll) return;
    const double now = WorkTime();
    if (now > m_worksUntil) throw TooMuchWork("it takes too long");
    if (!m_mustGiveWay) return;
    if (m_mustGiveWay()) throw GivesWay("others wait");
    m_worksUntil += WorkTime() - now; // the time for storing earlier changes doesn't count as work of this request
}

// --- Single documents

Documents::Document* Documents::Load(const std::string& kind, const std::string& id)
{
    CheckLookups();
    if (Document* known = Known({kind, id})) return known->isGone ? nullptr : known;
    CheckWork();
    const Sqlite::Rows rows = Run("select number, text from documents where kind = ? and id = ?", kind, id);
    // Ends the request if the disk has refused to read the document: callers would otherwise think that there is none.
    if (m_isRefused) throw std::runtime_error(kind + " " + id + " can't be read");
    return rows.empty() ? nullptr : Open({kind, id}, rows[0][1].Text(), rows[0][0].Int64());
}

void Documents::CheckLookups()
{
    constexpr unsigned often = 16;
    if (++m_lookups % often == 0) CheckWork();
}

Documents::Document* Documents::Known(const Name& name)
{
    if (const auto open = m_open.find(name); open != m_open.end()) return &open->second;
    for (Shelf* shelf : {&m_short, &m_long}) {
        Opened::node_type known = shelf->latest.extract(name);
        if (known) shelf->size -= known.mapped().text.size();
        if (!known) known = shelf->older.extract(name);
        if (!known) continue;
        return &m_open.insert(std::move(known)).position->second;
    }
    return nullptr;
}

void Documents::Mark(const Name& name, Document& document)
{
    if (!std::exchange(document.mayHaveChanged, true)) m_changed.push_back(&*m_open.find(name));
}

/// Returns the place after a JSON value that begins at `at`, in a text as documents are stored.
static size_t EndOfValue(const std::string& text, size_t at)
{
    int depth = 0;
    for (; at < text.size(); ++at) {
        const char sign = text[at];
        if (sign == '"')
            while (++at < text.size() && text[at] != '"') at += text[at] == '\\';
        else if (sign == '{' || sign == '[')
            ++depth;
        else if ((sign == '}' || sign == ']') && --depth <= 0)
            return depth == 0 ? at + 1 : at;
        else if (sign == ',' && depth == 0)
            return at;
        if (sign == '"' && depth == 0) return at + 1;
    }
    return at;
}

/// Returns a stored document's text without the first member that has this name. Skipping its value is much quicker
/// than parsing it.
static std::string Without(const std::string& member, const std::string& text)
{
    const std::string key = "\"" + member + "\":"; // within a text, there would be a backslash before each quote
    size_t begin = member.empty() ? std::string::npos : text.find(key);
    if (begin == std::string::npos) return text;
    size_t end = EndOfValue(text, begin + key.size());
    if (text[begin - 1] == ',')
        --begin;
    else if (end < text.size() && text[end] == ',')
        ++end;
    return text.substr(0, begin) + text.substr(std::min(end, text.size()));
}

Documents::Document* Documents::Open(const Name& name, const std::string& text, int64_t number, Part part)
{
    const bool isWhole = part == Part::Whole;
    Result<Json> value = Json::Parse(isWhole ? text : Without(m_longest, text), JsonLimits::Own());
    if (!value) {
        Log::Error("The " + name.first + " " + name.second + " is damaged: " + value.Error());
        m_hasFailed = true;
        return nullptr;
    }
    if (!isWhole) return &(m_glimpsed.latest[name] = {.value = std::move(*value), .number = number});
    return &(m_open[name] = {.value = std::move(*value), .text = text, .before = text.size(), .number = number});
}

const Documents::Document* Documents::Glimpsed(const Name& name) const
{
    for (const Opened* some : {&m_open, &m_glimpsed.latest, &m_glimpsed.older, &m_short.latest, &m_short.older})
        if (const auto known = some->find(name); known != some->end()) return &known->second;
    return nullptr;
}

const Documents::Document* Documents::Glimpse(const std::string& kind, const std::string& id)
{
    CheckLookups();
    if (const Document* known = Glimpsed({kind, id})) return known->isGone ? nullptr : known;
    CheckWork();
    const Sqlite::Rows rows = Run("select number, text from documents where kind = ? and id = ?", kind, id);
    if (m_isRefused) throw std::runtime_error(kind + " " + id + " can't be read");
    return rows.empty() ? nullptr : Open({kind, id}, rows[0][1].Text(), rows[0][0].Int64(), Part::WithoutLongest);
}

const Json* Documents::Find(const std::string& kind, const std::string& id)
{
    const Document* document = Load(kind, id);
    return document ? &document->value : nullptr;
}

const Json* Documents::Look(const std::string& kind, const std::string& id)
{
    const Document* document = Glimpse(kind, id);
    return document ? &document->value : nullptr;
}

bool Documents::LookAhead(const std::string& kind, std::string& last)
{
    constexpr int atOnce = 10;
    const Sqlite::Rows next =
        Run("select id, number from documents where kind = ? and id > ? order by id limit ?", kind, last, atOnce);
    for (const Sqlite::Row& row : next) {
        Look(kind, last = row[0].Text());
        m_numbers[row[1].Int64()] = {kind, last};
    }
    return next.size() == atOnce;
}

Json* Documents::Change(const std::string& kind, const std::string& id)
{
    Document* document = Load(kind, id);
    if (!document) return nullptr;
    Mark({kind, id}, *document);
    return &document->value;
}

Json& Documents::Make(const std::string& kind, const std::string& id)
{
    if (Json* found = Change(kind, id)) return *found;
    if (!m_allowed.empty() && !m_allowed.contains(kind))
        throw std::logic_error("\"" + kind + "\" isn't listed in accounts/Known.cpp, which tells whom it is about");
    Document& made = m_open[{kind, id}];
    made.value = Json::Object();
    made.isGone = false;
    Mark({kind, id}, made);
    return made.value;
}

void Documents::Remove(const std::string& kind, const std::string& id)
{
    Document* document = Load(kind, id);
    if (!document) return;
    document->isGone = true;
    Mark({kind, id}, *document);
}

// --- Searching by keys

// Limits how many documents a search reads, since all other requests wait meanwhile.
static constexpr int64_t farthest = 5000;

static bool AreSound(const std::vector<Documents::Condition>& conditions)
{
    static const std::set<std::string> signs = {"=", "<", ">", "<=", ">=", "~"};
    return conditions.size() <= Documents::mostConditions &&
           std::ranges::all_of(conditions, [](const auto& each) { return signs.contains(each.sign); });
}

/// Returns the SQL test that finds the condition's documents in the table "keys". Adds the values that the test needs
/// to `values`.
static std::string TestOf(const std::string& kind, const Documents::Condition& condition,
                          std::vector<Sqlite::Value>& values)
{
    const bool isBeginning = condition.sign == "~";
    const std::string name = isBeginning ? Documents::Beginning(condition.key, "").name : condition.key;
    values.insert(values.end(), {KeyOf(kind, name), condition.value});
    // adds an upper bound: a text that is sorted behind all texts with this beginning
    if (isBeginning) values.emplace_back(condition.value.Text() + "\xF4\x8F\xBF\xBF");
    return "name = ? and value " + (isBeginning ? ">= ? and value < ?" : condition.sign + " ?");
}

std::vector<std::string> Documents::IdsWhere(const std::string& kind, std::vector<Condition> conditions, int64_t most,
                                             int64_t from)
{
    CheckWork();
    Write(kind);
    if (!AreSound(conditions) || from > farthest) return {};
    // Sorts the conditions so that the strictest one is first: texts with a certain beginning (~), then equal values
    // (=), then the others. The database goes through all documents that meet the first condition, until enough of them
    // meet the others, too.
    std::ranges::stable_partition(conditions, [](const Condition& each) { return each.sign == "="; });
    std::ranges::stable_partition(conditions, [](const Condition& each) { return each.sign == "~"; });
    std::string statement = conditions.empty() ? "select id from documents where kind = ? order by number"
                                               : "select distinct id from (select document from keys where ";
    std::vector<Sqlite::Value> values;
    if (conditions.empty()) values.emplace_back(kind);
    constexpr int64_t mostTests = 25'000;
    const int64_t looksAt = std::min(farthest, mostTests / std::max<int64_t>(std::ssize(conditions), 1));
    for (const Condition& condition : conditions) {
        const bool isFirst = values.empty();
        const std::string test = TestOf(kind, condition, values);
        statement += isFirst ? test + " limit " + std::to_string(looksAt) +
                                   ") cross join documents on number = document where true"
                             : " and exists(select 1 from keys where document = number and " + test + ")";
    }
    values.insert(values.end(), {most, from});
    std::vector<std::string> ids;
    for (const Sqlite::Row& row : RunWith(statement + " limit ? offset ?", values)) ids.push_back(row[0].Text());
    return ids;
}

std::vector<std::string> Documents::IdsFrom(const std::string& first, const std::string& kind,
                                            const std::vector<Condition>& conditions, size_t most)
{
    CheckWork();
    Write(kind);
    if (!AreSound(conditions)) return {};
    std::vector<std::string> ids;
    for (const std::string side : {">=", "<"}) {
        std::vector<Sqlite::Value> values{kind, first};
        std::string statement = "select id from (select number, id from documents where kind = ? and id " + side +
                                " ? order by id limit " + std::to_string(farthest) + ") where true";
        for (const Condition& condition : conditions)
            statement +=
                " and exists(select 1 from keys where document = number and " + TestOf(kind, condition, values) + ")";
        values.emplace_back(static_cast<int64_t>(most - ids.size()));
        for (const Sqlite::Row& row : RunWith(statement + " limit ?", values)) ids.push_back(row[0].Text());
    }
    return ids;
}

std::vector<std::string> Documents::IdsMissing(const std::string& otherKind, const std::string& kind,
                                               const std::string& key)
{
    Write(kind);
    Write(otherKind);
    std::vector<std::string> ids;
    for (const Sqlite::Row& row : Run("select distinct id from keys join documents on number = document where name = ?"
                                      " and value not in (select id from documents where kind = ?)",
                                      KeyOf(kind, key), otherKind))
        ids.push_back(row[0].Text());
    return ids;
}

Result<Documents::Names> Documents::NextIn(Sqlite& database, int64_t& last, const IsWanted& isWanted)
{
    constexpr size_t enough = 1 << 20; // bytes that are looked at in one call; a single document may have more
    Names found;
    for (size_t read = 0; read < enough;) {
        const Result<Sqlite::Rows> rows =
            database.Run("select number, kind, id, text from documents where number > ? order by number limit 1", last);
        if (!rows) return rows.Why();
        last = rows->empty() ? 0 : (*rows)[0][0].Int64();
        if (rows->empty()) break;
        const std::string &id = (*rows)[0][2].Text(), &text = (*rows)[0][3].Text();
        read += id.size() + text.size();
        if (isWanted(text) || isWanted(id)) found.emplace_back((*rows)[0][1].Text(), id);
    }
    return found;
}

std::string Documents::IdBy(const std::string& kind, const std::string& key, const Sqlite::Value& value)
{
    const std::vector<std::string> ids = IdsWhere(kind, {{key, "=", value}}, 1);
    return ids.empty() ? "" : ids.front();
}

size_t Documents::CountOf(const std::string& kind)
{
    Write(kind);
    const Sqlite::Rows rows = Run("select count(*) from documents where kind = ?", kind);
    return rows.empty() ? 0 : static_cast<size_t>(rows[0][0].Int64());
}

// --- Rankings

static constexpr size_t mostRankings = 200; // that are kept between requests

/// Returns the ranking that goes first when there are too many, since it can be read again most quickly.
std::map<std::string, Ranking>::iterator Documents::ShortestRanking()
{
    return std::ranges::min_element(m_rankings, {}, [](const auto& each) { return each.second.Count(); });
}

const Ranking& Documents::RankingOf(const std::string& kind, const std::string& key)
{
    // returned if there are no entries; empty rankings aren't kept, since each would take the place of another
    static const Ranking none;
    const std::string name = KeyOf(kind, key);
    if (const auto known = m_rankings.find(name); known != m_rankings.end()) return known->second;
    ForAll all(*this); // later requests use the ranking, too
    Ranking ranking;
    for (const Sqlite::Row& row : Run("select value, document from keys where name = ?", name))
        ranking.Add({row[0].Double(), row[1].Int64()});
    if (ranking.Count() == 0) return none;
    all.isForOne = m_rankings.size() >= mostRankings && ranking.Count() <= ShortestRanking()->second.Count();
    if (m_hasWritten) m_unsettled.push_back(name);
    return m_rankings[name] = std::move(ranking);
}

const Json* Documents::At(const Ranking::Entry& entry) { return At(entry, Part::Whole); }
const Json* Documents::LookAt(const Ranking::Entry& entry) { return At(entry, Part::WithoutLongest); }

const Json* Documents::At(const Ranking::Entry& entry, Part part)
{
    const auto find = [&](const Name& name) {
        return part == Part::Whole ? Find(name.first, name.second) : Look(name.first, name.second);
    };
    if (const auto known = m_numbers.find(entry.document); known != m_numbers.end()) return find(Name(known->second));
    CheckWork();
    const Sqlite::Rows rows = Run("select kind, id from documents where number = ?", entry.document);
    if (rows.empty()) return nullptr;
    const Name name(rows[0][0].Text(), rows[0][1].Text());
    // If this request has made the document and fails, another one gets the number.
    if (!m_open.contains(name)) m_numbers[entry.document] = name;
    return find(name);
}

std::optional<Ranking::Entry> Documents::EntryOf(const std::string& kind, const std::string& key, const std::string& id)
{
    const Document* document = Glimpse(kind, id);
    if (!document) return std::nullopt;
    const auto number = NumberOf(kind, key, {.document = document->number});
    return number ? std::optional(Ranking::Entry{*number, document->number}) : std::nullopt;
}

std::optional<double> Documents::NumberOf(const std::string& kind, const std::string& key, const Ranking::Entry& entry)
{
    const Sqlite::Rows rows =
        Run("select value from keys where document = ? and name = ?", entry.document, KeyOf(kind, key));
    return rows.empty() ? std::nullopt : std::optional(rows[0][0].Double());
}

// --- Writing

void Documents::Write(const std::string& kind)
{
    for (Opened::value_type* each : m_changed)
        if (each->first.first == kind) Write(kind, each->first.second, each->second);
}

void Documents::Write(const std::string& kind, const std::string& id, Document& document)
{
    CheckWork();
    std::string text = document.isGone ? "" : document.value.Write();
    if (text == document.text) return;
    m_hasWritten = true;
    const auto keysOf = m_kinds.find(kind);
    if (document.isGone) {
        Run("delete from documents where number = ?", document.number);
        m_numbers.erase(document.number); // the next new document may get the same number
    } else if (document.text.empty()) {
        Run("insert into documents(kind, id, text) values(?, ?, ?)", kind, id, text);
        document.number = m_database.LastId();
    } else {
        Run("update documents set text = ? where number = ?", text, document.number);
    }
    if (keysOf != m_kinds.end())
        WriteKeys(kind, document.isGone ? Keys() : keysOf->second(document.value), document.number);
    document.text = std::move(text);
}

void Documents::WriteKeys(const std::string& kind, Keys keys, int64_t number)
{
    Keys before;
    for (const Sqlite::Row& row : Run("select name, value from keys where document = ?", number))
        before.push_back({row[0].Text(), row[1]});
    for (Key& key : keys) key.name = KeyOf(kind, key.name);
    // sorts the keys by name for the search below, since there may be thousands
    for (Keys* some : {&before, &keys}) std::ranges::sort(*some, {}, &Key::name);
    const auto change = [&](const Keys& from, const Keys& to, const char* statement, bool isNew) {
        for (const Key& key : from) {
            if (std::ranges::count(std::ranges::equal_range(to, key.name, {}, &Key::name), key) > 0) continue;
            Run(statement, key.name, key.value, number);
            if (m_rankings.contains(key.name)) m_moves.push_back({key.name, {key.value.Double(), number}, isNew});
        }
    };
    change(before, keys, "delete from keys where name = ? and value = ? and document = ?", false);
    change(keys, before, "insert or ignore into keys(name, value, document) values(?, ?, ?)", true);
}

bool Documents::IsWithin(const Bounds& bounds) const
{
    double grown = 0.0;
    for (const auto& [key, document] : m_open) {
        grown += static_cast<double>(document.text.size()) - static_cast<double>(document.before);
        // whether other players' requests also read the document, as they do with all documents that have keys
        const bool isOfOthers = m_kinds.contains(key.first);
        if (bounds.mayGrow && isOfOthers && document.text.size() > std::max(Limits::owner, document.before) &&
            !bounds.mayGrow(document.value))
            return false;
    }
    return !bounds.mayStay || bounds.mayStay(grown);
}

bool Documents::Store()
{
    const ForAll all(*this); // now and then, this includes work on the database's log, which other requests have filled
    return !m_request || m_request->Commit();
}

bool Documents::Keep(const Bounds& bounds)
{
    for (Opened::value_type* each : m_changed) Write(each->first.first, each->first.second, each->second);
    m_isRefused |= !IsWithin(bounds);
    const bool isKept = !m_isRefused && Store();
    if (isKept)
        for (const Move& move : m_moves) {
            Ranking& ranking = m_rankings[move.ranking];
            move.isNew ? ranking.Add(move.entry) : ranking.Remove(move.entry);
        }
    if (isKept) {
        m_unsettled.clear();
        for (auto& [key, document] : m_open) {
            document.mayHaveChanged = false;
            document.before = document.text.size();
        }
    }
    Forget();
    return isKept;
}

void Documents::Forget()
{
    constexpr size_t longest = 16 << 10, mostShort = 32 << 20, mostLong = 16 << 20; // in bytes of texts
    constexpr size_t mostNumbers = 200'000;
    constexpr size_t mostGlimpsed = 120'000; // a player takes 6 KB
    m_request.reset(); // ends the database's transaction, which undoes changes that weren't stored
    for (const std::string& ranking : m_unsettled) m_rankings.erase(ranking);
    m_unsettled.clear();
    for (const Opened::value_type* each : m_changed)
        for (Opened* some : {&m_glimpsed.latest, &m_glimpsed.older}) some->erase(each->first);
    m_changed.clear();
    while (!m_open.empty()) {
        Opened::node_type each = m_open.extract(m_open.begin());
        if (each.mapped().mayHaveChanged || each.mapped().isGone) continue;
        const size_t length = each.mapped().text.size();
        Shelf& shelf = length > longest ? m_long : m_short;
        shelf.size += length;
        shelf.latest.insert(std::move(each));
    }
    if (m_short.size > mostShort) m_short = {.older = std::move(m_short.latest)};
    if (m_long.size > mostLong) m_long = {.older = std::move(m_long.latest)};
    if (m_glimpsed.latest.size() > mostGlimpsed) m_glimpsed = {.older = std::move(m_glimpsed.latest)};
    if (m_numbers.size() > mostNumbers) m_numbers.clear();
    m_moves.clear();
    m_hasWritten = m_isRefused = false;
    if (m_rankings.size() > mostRankings) m_rankings.erase(ShortestRanking());
}

}
