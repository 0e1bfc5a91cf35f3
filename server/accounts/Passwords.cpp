/*
 * Checks a typed password for an account, lets people choose new ones, and slows down guessing.
 * Check is the way in: it turns closed names away, has CheckKnown compare the typed password with
 * the stored hash, and goes on to Choose when a password has to be set or replaced. Hashing is
 * slow, so calls that must give way queue it in PasswordHasher, get a verdict that is put off, and
 * find the result when the same order comes again. Salts, hashes and marks of addresses are stored
 * in "password" documents, while wrong guesses are only counted in memory. A changed password
 * first ends what the old one had opened.
 */
#include "server/accounts/Passwords.h"

#include "engine/base/Contains.h"
#include "engine/data/Text.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"
#include "server/WorkTime.h"
#include "server/accounts/Owners.h"

#include <algorithm>
#include <cmath>

namespace Servers {

// Measures the work of this thread alone, so that Passwords::Hash can add it to the call that uses
// the result, even if another thread has done it.
static PasswordHasher::Hashed HashNow(const std::string& password, const std::string& salt)
{
    const double begun = WorkTime();
    std::string hash = Encoding::ToHex(Digest::OfPassword(password, salt));
    return {salt, std::move(hash), WorkTime() - begun};
}

// Looks for a finished result first, then hashes at once or queues the order. An empty hash in a
// job means that it isn't done yet; the same order then waits on without being queued again or
// counted against the limits.
std::pair<PasswordHasher::State, PasswordHasher::Hashed> PasswordHasher::Hash(const Order& order)
{
    constexpr size_t longest = 20;       // most waiting passwords, which take a fifth of a second
    constexpr std::ptrdiff_t ofOne = 5;  // most of them from one address
    constexpr double isForgotten = 10.0; // seconds after which a result is dropped that nobody asks for any more
    // The key has the salt of the order, which is empty for a new password. Thus a repeated order
    // finds its job although the next line makes another salt each time; the salt that counts is
    // the one in the result.
    const std::string key = Hidden(Json(Json::Items{order.account, order.salt, order.password}).Write());
    const std::string salt = order.salt.empty() ? NewId() : order.salt;
    std::unique_lock guard(m_lock);
    const auto found = m_jobs.find(key);
    if (found != m_jobs.end() && !found->second.result.hash.empty()) {
        found->second.doneAt = SteadyTime();
        return {State::IsDone, found->second.result};
    }
    // The lock is released first, since hashing under it would hold up all other orders. The
    // result isn't kept in m_jobs.
    if (order.mustWait) {
        guard.unlock();
        return {State::IsDone, HashNow(order.password, salt)};
    }
    if (found != m_jobs.end()) return {State::IsWaiting, {}};

    // Only finished jobs may go. Run holds a reference to the job it is working on while the lock
    // is free, and each key in m_queue needs its job.
    std::erase_if(m_jobs, [now = SteadyTime()](const auto& each) {
        return !each.second.result.hash.empty() && now - each.second.doneAt > isForgotten;
    });
    const auto isFromThere = [&](const std::string& waiting) { return m_jobs[waiting].from == order.from; };
    // Orders that go first pass the limit for the whole queue, but not the one for their address:
    // with five waiting from there, the sixth is refused. A job that is being hashed has left the
    // queue and no longer counts.
    const bool isFull = m_queue.size() >= longest && !order.isFirst;
    if (isFull || std::ranges::count_if(m_queue, isFromThere) >= ofOne) return {State::IsFull, {}};
    m_jobs[key] = {.password = order.password, .from = order.from, .result = {.salt = salt, .hash = {}}};
    m_queue.insert(order.isFirst ? m_queue.begin() : m_queue.end(), key);
    m_wakes.notify_one();
    return {State::IsWaiting, {}};
}

// Takes one job at a time and hashes it without the lock, so that calls can ask for results
// meanwhile. When it is stopped, orders that still wait stay without a result.
void PasswordHasher::Run(const std::stop_token& stop)
{
    std::unique_lock guard(m_lock);
    // The wait also returns true if a stop is requested while the queue has entries, hence the
    // second condition.
    while (m_wakes.wait(guard, stop, [&] { return !m_queue.empty(); }) && !stop.stop_requested()) {
        Job& job = m_jobs[m_queue.front()]; // stays there until it has a result
        m_queue.pop_front();
        // Takes what the hashing needs while the lock is still held. The password is moved, as the
        // job has no more use for it.
        const std::string password = std::move(job.password), salt = job.result.salt;
        guard.unlock();
        Hashed result = HashNow(password, salt);
        guard.lock();
        // Both are set under one lock: as soon as the hash is there, Hash may return the job or
        // drop it by its doneAt.
        job.result = std::move(result);
        job.doneAt = SteadyTime();
    }
}

/// Returns a password without the digits and signs at its ends, which people add to a usual one.
static std::string CoreOf(const std::string& password)
{
    // Bytes from 0x80 on belong to UTF-8 characters beyond ASCII and count as letters. The
    // parameter is unsigned because isalpha isn't defined for negative values.
    const auto isLetter = [](unsigned char c) { return c >= 0x80 || std::isalpha(c); };
    const auto first = std::ranges::find_if(password, isLetter);
    // Searches backwards, no further than the first letter. "12Tiger7up99!" becomes "tiger7up":
    // digits between letters stay. Without any letter both ends meet at the end of the password,
    // and the core is empty.
    const auto last = std::find_if(password.rbegin(), std::make_reverse_iterator(first), isLetter);
    return Text::ToLower(std::string(first, last.base()));
}

/// Returns why nobody should choose this password; empty if it is good enough.
static std::string WeaknessOf(const std::string& password, const std::string& name)
{
    constexpr size_t shortest = 8;
    // the passwords of this length that strangers try first
    static constexpr const char* common[] = {
        "password",  "password1", "password123", "passw0rd",   "12345678",  "123456789",   "1234567890",
        "87654321",  "11111111",  "00000000",    "88888888",   "12341234",  "11223344",    "abcd1234",
        "abc12345",  "a1b2c3d4",  "qwertyui",    "qwertyuiop", "qwerty123", "qwerty12345", "1q2w3e4r",
        "1qaz2wsx",  "q1w2e3r4",  "asdfghjk",    "asdfghjkl",  "iloveyou",  "sunshine",    "princess",
        "football",  "baseball",  "trustno1",    "letmein1",   "welcome1",  "whatever",    "computer",
        "wrestling", "wrestler",  "champion",    "changeme",   "internet",  "kravix"};
    const std::string lower = Text::ToLower(password), core = CoreOf(password);
    std::vector<std::string> names = Text::SplitWithoutEmpty(Text::ToLower(name), " ");
    // Adds the whole name without spaces: for "Red Fox", the cores "red", "fox" and "redfox" are
    // refused, so "Fox12345" is, too.
    names.push_back(Text::Join(names, ""));
    if (Text::Length(password) < shortest) return "A new password needs at least 8 characters.";
    // The whole name is compared as well, since a core lacks the digits at its ends: for the name
    // "fox12345", the core "fox" alone wouldn't match. Empty cores match nothing, or each password
    // of mere digits would count as common below.
    if (lower == Text::ToLower(name) || (!core.empty() && Contains(names, core)))
        return "Your password can't be your name. Choose another password.";
    // "Football2024!" has the core "football" and is refused like the listed word. Listed
    // passwords without letters are only compared as a whole.
    const bool isCommon = std::ranges::any_of(
        common, [&](const char* each) { return lower == each || (!core.empty() && core == CoreOf(each)); });
    return isCommon ? "Many people use this password, so others would guess it. Choose another one." : "";
}

// Rounds up, so that 0.2 seconds are still a wait of 1; callers take 0 as leave to go on. Times
// that have passed give 0.
static int SecondsUntil(double time) { return static_cast<int>(std::ceil(std::max(time - SteadyTime(), 0.0))); }

// The key is the account alone or, for one of its owner's addresses, the account and the mark of
// that address. CheckKnown builds it, and NoteWrong has to get the same one.
int Passwords::WaitOf(const std::string& guessed) const
{
    const auto found = m_guesses.find(guessed);
    return found == m_guesses.end() ? 0 : SecondsUntil(found->second.pausesUntil);
}

int Passwords::WaitAt(const std::string& address) const
{
    const auto found = m_guessers.find(address);
    return found == m_guessers.end() ? 0 : SecondsUntil(found->second.pausesUntil);
}

// Counts different names, not attempts: ten wrong passwords for one name are one entry with the
// latest time. The 41st name within an hour brings the first pause.
void Passwords::NoteWrongAt(const std::string& address, const std::string& account)
{
    constexpr size_t free = 40;            // names whose players may mistype: hundreds may play behind one address
    constexpr double pause = 20.0;         // seconds after each further wrong password
    constexpr double isForgotten = 3600.0; // seconds after the last wrong password for a name
    const double now = SteadyTime();
    const auto isOver = [&](const auto& guess) { return now - guess.second > isForgotten; };
    Guesser& guesser = m_guessers[address];
    guesser.names[account] = now;
    // Old names go before the count is taken. The one just noted stays, so this guesser isn't
    // among those erased at the end.
    std::erase_if(guesser.names, isOver);
    if (guesser.names.size() > free) guesser.pausesUntil = now + pause;
    std::erase_if(m_guessers, [&](const auto& each) { return std::ranges::all_of(each.second.names, isOver); });
}

void Passwords::NoteWrong(const std::string& guessed)
{
    constexpr int free = 10;                        // wrong passwords before the first pause
    constexpr double first = 15.0, longest = 900.0; // the pauses, in seconds: each is twice as long as the last one
    constexpr double isForgotten = 86400.0;         // seconds after the last wrong password
    const double now = SteadyTime();
    // Comes before the lookup, so that an old count of this very key is dropped, too, and begins
    // again at 1.
    std::erase_if(m_guesses, [&](const auto& each) { return now - each.second.last > isForgotten; });
    Guesses& guesses = m_guesses[guessed];
    guesses.last = now;
    // The 10th wrong password pauses for 15 seconds, the 11th for 30, the 12th for 60 and the 15th
    // for 480; from the 16th on, 960 and more are cut to 900.
    if (++guesses.count >= free) guesses.pausesUntil = now + std::min(std::ldexp(first, guesses.count - free), longest);
}

// Returns nothing when `hashed` has been filled in, or else the verdict with which the caller has
// to end the call for now.
std::optional<Passwords::Verdict> Passwords::Hash(Call& call, PasswordHasher::Order order,
                                                  PasswordHasher::Hashed& hashed)
{
    constexpr int soon = 5;
    order.from = call.request.from;
    order.mustWait = !call.request.mustGiveWay;
    const auto [state, result] = m_hasher.Hash(order);
    if (state == PasswordHasher::State::IsFull)
        return Verdict{.problem = "Too many people are signing in.", .wait = soon};
    if (state == PasswordHasher::State::IsWaiting) return Verdict{.isPutOff = true};
    call.workApart += result.took;
    hashed = result;
    return {};
}

static constexpr const char* kind = "password";

/// Returns the account's password; null if the first one that is typed becomes it.
static const Json* PasswordOf(Documents& documents, const std::string& account)
{
    // A document alone isn't a password: LeaveOpen makes one without a hash.
    const Json* known = documents.Find(kind, account);
    return known && known->Has("hash") ? known : nullptr;
}

/// Marks of the addresses from which the account's owner has signed in. They stay when the password changes, so they
/// have a salt of their own.
static constexpr const char *places = "places", *saltOfPlaces = "saltOfPlaces";

/// Returns the salt of the account's marks; in earlier versions, it was the password's.
static std::string SaltOfPlaces(const Json& known)
{
    return known[known.Has(saltOfPlaces) ? saltOfPlaces : "salt"].Text();
}

/// Returns the mark by which the asking address is recognised.
static std::string PlaceOf(const Call& call, const std::string& salt) { return Hidden(salt + " " + call.request.from); }

/// Gives the account another password.
static Json& Change(Documents& documents, const std::string& account, const std::string& name,
                    const PasswordHasher::Hashed& hashed)
{
    const Json* before = PasswordOf(documents, account);
    Json changed = before ? *before : Json::Object();
    // Has to precede the new salt: if the document has no salt for places yet, the old password's
    // is kept here, or the marks would no longer match. A first password lends its own salt.
    changed.Set(saltOfPlaces, before ? SaltOfPlaces(*before) : hashed.salt);
    for (const auto& [part, text] : {std::pair("name", name), {"salt", hashed.salt}, {"hash", hashed.hash}})
        changed.Set(part, text);
    // Any change makes the password a lasting one; GiveOnce sets the mark again afterwards.
    changed.Remove("isOnce");
    return documents.Make(kind, account) = std::move(changed);
}

static void NotePlace(const Call& call, Json& known)
{
    constexpr size_t most = 10;
    Json all = known[places];
    const Json place = PlaceOf(call, SaltOfPlaces(known));
    // An address that is known already keeps its position in the list.
    if (Contains(all.AllItems(), place)) return;
    PutFirst(all, place, most);
    known.Set(places, std::move(all));
}

// Looks at the pauses before any hashing, so that a paused attempt costs little. Wrong passwords
// are noted only when everything typed has been hashed; a call that is put off and repeated
// therefore counts once.
Passwords::Verdict Passwords::CheckKnown(Call& call, const std::string& account, const Json& known)
{
    // Wrong passwords from the owner's addresses are counted separately, so that nobody elsewhere can keep the owner
    // out.
    const std::string salt = known["salt"].Text(), place = PlaceOf(call, SaltOfPlaces(known));
    const bool isOwnPlace = Contains(known[places].AllItems(), Json(place));
    // A right password clears the count of this key only. What was guessed elsewhere for the
    // account still counts there.
    const std::string guessed = isOwnPlace ? account + " " + place : account;
    const bool isOnce = known["isOnce"].Bool(); // nobody can guess such a password, so nobody has to wait
    if (const int wait = isOnce ? 0 : WaitOf(guessed); wait > 0)
        return {.problem = "Too many wrong passwords were tried for this name.", .wait = wait};
    // The owner's addresses are exempt, so that others who share one can't hold up the owner with
    // wrong passwords for many names.
    if (const int wait = isOnce || isOwnPlace ? 0 : WaitAt(call.request.from); wait > 0)
        return {.problem = "Too many wrong passwords were tried from here, for many names.", .wait = wait};
    // The new password may be the account's already: a double click has sent the form twice, or the first answer was
    // lost.
    std::vector<std::string> typed{call["password"]};
    if (!isOnce && !call["new"].empty() && call["new"] != typed.front()) typed.push_back(call["new"]);
    bool isRight = false;
    // With two passwords, the call may be put off twice: the first result stays in the hasher
    // while the second is made, and asking for it again keeps it from being dropped.
    for (const std::string& password : typed) {
        PasswordHasher::Hashed hashed;
        const auto unclear =
            Hash(call, {.account = account, .password = password, .salt = salt, .isFirst = isOwnPlace}, hashed);
        if (unclear) return *unclear;
        isRight |= known["hash"].Text() == hashed.hash;
    }
    if (!isRight) {
        // A form with two wrong passwords has made two guesses, so five such forms bring the first
        // pause. For the address it is still one name.
        for (size_t i = 0; i < typed.size(); ++i) NoteWrong(guessed);
        NoteWrongAt(call.request.from, account);
        return {.problem = "This name has another password. If it isn't yours, choose another name."};
    }
    m_guesses.erase(guessed);
    if (!isOwnPlace) NotePlace(call, *call.documents.Change(kind, account));
    return {.isRight = true};
}

static std::string IdFor(const std::string& name)
{
    std::string id;
    // Five bytes of the digest give 15 digits, three for each: 7 becomes "007". The cast to
    // unsigned char keeps bytes from 128 on from becoming negative. Names that differ only in case
    // get the same id.
    for (const char byte : Digest::Sha256(Text::ToLower(name)).substr(0, 5))
        id += Text::Format("{0:D3}", static_cast<int>(static_cast<unsigned char>(byte)));
    return id;
}

// Joins the words with single spaces, so that "  Red   Fox " and "Red Fox" are one name.
Json Passwords::AccountNamed(Documents& documents, const std::string& typed)
{
    const std::vector<std::string> names = Text::SplitWithoutEmpty(typed, " ");
    const std::string name = Text::Join(names, " ");
    const auto isUsed = [&](const std::string& id) {
        return documents.Find(kind, id) || !Owners::PlayersWith(documents, id).empty();
    };
    std::string id = IdFor(name);
    // Accounts may exist under ids made from other spellings. One for exactly what was typed goes
    // before the tidy name's; one for the name with a space after it is taken only if the id found
    // so far is unused.
    for (const std::string& before : {typed, name + " "})
        if (const std::string older = IdFor(before); (before == typed || !isUsed(id)) && isUsed(older)) id = older;
    // A single word is the first name, and the last one is empty. Words in the middle are only in
    // the full name.
    const std::string first = names.empty() ? "" : names.front(), last = names.size() > 1 ? names.back() : "";
    Json account = Json::Members{{"id", id}, {"name", name}, {"first_name", first}, {"last_name", last}};
    account.Set("email", Text::ToLower(Text::Replace(name, " ", ".")) + "@people.example");
    account.Set("picture", Json::Members{{"data", Json::Members{{"url", ""}}}});
    return account;
}

bool Passwords::IsSet(Documents& documents, const std::string& account) { return PasswordOf(documents, account); }

// EndAll and DropUnused search by this "account" key, so both forms of stored documents have to
// yield it.
Documents::Keys Passwords::KeysOfOpened(const Json& opened)
{
    const Json& account = opened.Has("account") ? opened["account"]["id"] : opened["fbid"];
    return {{"ends", opened["expires"].Double()}, {"account", account.Text()}};
}

/// Ends everything that the account's password has opened.
static void EndAll(Documents& documents, const std::string& account)
{
    constexpr int64_t some = 100;
    // Each round removes what it has found, until a search finds nothing: 250 tokens take rounds
    // of 100, 100 and 50, and a fourth search that ends the loop.
    for (const char* opened : {"sign-in", "token", "proof"})
        for (std::vector<std::string> ids;
             !(ids = documents.IdsWhere(opened, {{"account", "=", account}}, some)).empty();)
            for (const std::string& id : ids) documents.Remove(opened, id);
    Owners::EndOpened(documents, account);
}

static constexpr const char* unusedUntil = "unusedUntil";
static constexpr int64_t week = 7 * 86400;

Documents::Keys Passwords::KeysOf(const Json& password)
{
    // Only names on trial get the key "ends", so the search in DropUnused passes over all others.
    return password.Has(unusedUntil) ? Documents::Keys{{"ends", password[unusedUntil].Double()}} : Documents::Keys();
}

/// Frees names that somebody has taken without ever playing, so that nobody can keep them from others.
static void DropUnused(Documents& documents)
{
    // Each new name can free up to five old ones, which bounds the work that one call has to do.
    constexpr int64_t some = 5;
    for (const std::string& account : documents.IdsWhere(kind, {{"ends", "<", static_cast<double>(Now())}}, some)) {
        const bool mayStillPlay = !documents.IdsWhere("token", {{"account", "=", account}}, 1).empty();
        // A name with a player is kept for good and leaves the search. Without one, a token gains
        // it another week, and then it is looked at again.
        if (!Owners::PlayersWith(documents, account).empty())
            documents.Change(kind, account)->Remove(unusedUntil);
        else if (mayStillPlay)
            documents.Change(kind, account)->Set(unusedUntil, Now() + week);
        else
            documents.Remove(kind, account);
    }
}

/// Changes the account's password to the one that the form has as the "new" one or, for an account that nobody uses
/// yet, as its password.
Passwords::Verdict Passwords::Choose(Call& call, const std::string& account, const std::string& name)
{
    // Doesn't compare the old password with the stored one: Check must have done that before it
    // comes here.
    const bool isFirst = !PasswordOf(call.documents, account);
    // Somebody who types an unused name and a password sets it at once. With a field "new", even
    // an empty one, that field counts.
    const std::string& chosen = call[isFirst && !call.Has("new") ? "password" : "new"];
    if (chosen.empty())
        return {.mustChoose = true,
                .problem = isFirst ? "Nobody has this name yet. If it is yours, choose a password for it."
                                   : "Your password works only once. Type it again, and choose a new one."};
    std::string problem = WeaknessOf(chosen, name);
    // Later checks replace the message of earlier ones, so the old password typed again is
    // reported as such even if it is also too short.
    if (call.Has("again") && call["again"] != chosen) problem = "You have typed two different new passwords.";
    if (!isFirst && chosen == call["password"]) problem = "That is the old password. Choose another one.";
    if (!problem.empty()) return {.mustChoose = call.Has("new"), .problem = problem};
    PasswordHasher::Hashed hashed;
    // Nothing has been changed up to here, so a call that is put off can simply be repeated.
    if (const auto unclear = Hash(call, {.account = account, .password = chosen}, hashed)) return *unclear;
    if (!isFirst) EndAll(call.documents, account);
    // Has to be found out before Change makes the document. A name that LeaveOpen has prepared
    // isn't new, and never gets a time limit here.
    const bool isNew = !call.documents.Find(kind, account) && Owners::PlayersWith(call.documents, account).empty();
    if (isNew) {
        ++call.names;
        DropUnused(call.documents);
    }
    Json& changed = Change(call.documents, account, name, hashed);
    if (isNew) changed.Set(unusedUntil, Now() + week);
    NotePlace(call, changed);
    return {.isRight = true};
}

// The document without a hash is what counts: IsClosed then lets the account pass, and the first
// password typed for it becomes its own.
void Passwords::LeaveOpen(Documents& documents, const std::string& account, const std::string& name)
{
    Json& open = documents.Make(kind, account);
    if (!name.empty()) open.Set("name", name);
}

static constexpr const char* firstPasswords = "first passwords";

void Passwords::BeginToAsk(Documents& documents)
{
    constexpr int64_t lasts = 90 * 86400;
    // The time is set once; later calls don't extend it.
    if (documents.Find("shared", firstPasswords)) return;
    // new servers have no accounts of earlier versions
    const int64_t until = documents.CountOf("player") > 0 ? Now() + lasts : 0;
    documents.Make("shared", firstPasswords).Set("until", until);
}

// Concerns accounts that players use but that have no document. They can get a first password
// during the time that BeginToAsk has set; an "until" of 0 has always passed. Names without
// players stay open to everybody.
bool Passwords::IsClosed(Documents& documents, const std::string& account)
{
    const Json* firsts = documents.Find("shared", firstPasswords);
    const bool mayChoose = firsts && (*firsts)["until"].Int64() > Now();
    return !mayChoose && !documents.Find(kind, account) && !Owners::PlayersWith(documents, account).empty();
}

Passwords::Verdict Passwords::Check(Call& call, const std::string& account, const std::string& name)
{
    const Json* known = PasswordOf(call.documents, account);
    if (IsClosed(call.documents, account))
        return {.problem = "This name has no password. Whoever runs these servers can give you one."};
    if (known) {
        // Leaves with any verdict but a right one, also when the call is put off or has to wait.
        if (Verdict verdict = CheckKnown(call, account, *known); !verdict.isRight) return verdict;
        // earlier versions haven't stored the name
        if (!known->Has("name")) call.documents.Change(kind, account)->Set("name", name);
    }
    // A password that works once, or a wish for a new one, leads on to Choose even though the
    // typed one was right.
    const bool isEnough = known && !(*known)["isOnce"].Bool() && call["new"].empty();
    return isEnough ? Verdict{.isRight = true} : Choose(call, account, name);
}

// Hashes at once, without the queue. Only the hash is stored, so the caller gets the sole readable
// copy.
std::string Passwords::GiveOnce(Documents& documents, const std::string& account)
{
    constexpr size_t length = 12; // characters of the password; hexadecimal ones, which can't be misread
    const std::string password = NewId().substr(0, length);
    const PasswordHasher::Hashed hashed = HashNow(password, NewId());
    EndAll(documents, account);
    // Read before Change, which writes the name anew and would otherwise lose it.
    const std::string name = NameOf(documents, account);
    Change(documents, account, name, hashed).Set("isOnce", true);
    return password;
}

std::string Passwords::NameOf(Documents& documents, const std::string& account)
{
    // Doesn't go through PasswordOf, so that an account without a hash has its name, too.
    const Json* known = documents.Find(kind, account);
    return known ? (*known)["name"].Text() : "";
}

}
