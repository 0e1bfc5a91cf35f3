// The passwords of the social network's accounts. A new one ends everything that the one before has opened: tokens,
// codes, and the right of devices to play as the account's player. Hashing a password takes about ten milliseconds, so
// a thread of its own does that while the servers answer others. After some wrong passwords for a name, the next ones
// have to wait, and so they have after wrong passwords for many names from one address. Neither keeps out owners at
// addresses from which they have signed in before.
#pragma once

#include "server/Call.h"

#include <condition_variable>
#include <deque>
#include <map>
#include <mutex>
#include <optional>
#include <thread>

namespace Servers {

/// Hashes passwords on a thread of its own. It only gets copies of texts, never a document.
class PasswordHasher
{
public:
    struct Order
    {
        std::string account, password;
        std::string salt;      // empty: a new one
        std::string from;      // the asking address
        bool isFirst = false;  // whether it comes before others, even if the queue is full
        bool mustWait = false; // whether the hash is needed at once, however long that takes
    };
    struct Hashed
    {
        std::string salt, hash;
        double took = 0.0; // seconds of processor time
    };
    enum class State
    {
        IsDone,
        IsWaiting, // ask again soon
        IsFull     // the queue is full; the order wasn't accepted
    };
    /// Accepts an order, or returns the result of the same order from some seconds ago.
    std::pair<State, Hashed> Hash(const Order& order);

private:
    struct Job
    {
        std::string password, from;
        Hashed result = {};
        double doneAt = 0.0;
    };
    void Run(const std::stop_token& stop);

    std::mutex m_lock;
    std::condition_variable_any m_wakes;
    std::map<std::string, Job> m_jobs;
    std::deque<std::string> m_queue; // keys of the jobs that haven't begun
    std::jthread m_thread{[this](const std::stop_token& stop) { Run(stop); }};
};

class Passwords
{
public:
    struct Verdict
    {
        bool isRight = false, isPutOff = false; // isPutOff: the password is still being checked
        bool mustChoose = false;                // whether the player has to choose a new password first
        std::string problem = {};               // what to tell the player if the password isn't accepted
        int wait = 0;                           // seconds after which the player may try again
    };
    /// Checks the "password" in the call's form. If the form has a "new" one, that is the account's password from then
    /// on; the page for signing in sends it twice, the second time as "again". An account that nobody uses yet gets the
    /// first password that is typed for it.
    Verdict Check(Call& call, const std::string& account, const std::string& name);

    /// Returns the keys of a password's document: while no player uses the account, when to look at it again.
    static Documents::Keys KeysOf(const Json& password);
    /// Returns the keys of a document that a password has opened: a code for signing in, a token or a device's proof.
    static Documents::Keys KeysOfOpened(const Json& opened);

    /// Returns the account of who signs in with this name; upper and lower case are equal, and so are names with more
    /// spaces than needed. Earlier versions knew the latter as accounts of their own: their players still get these.
    static Json AccountNamed(Documents& documents, const std::string& typed);
    /// Whether the account has a password already.
    static bool IsSet(Documents& documents, const std::string& account);
    /// Whether nobody can sign in to the account: players use it, but it has no password.
    static bool IsClosed(Documents& documents, const std::string& account);
    /// Gives the account a password that works once: its owner has to choose a new one with it. Returns the password.
    static std::string GiveOnce(Documents& documents, const std::string& account);
    /// Returns the name with which the account's owner signs in; empty if nobody has since servers store it.
    static std::string NameOf(Documents& documents, const std::string& account);
    /// Lets the first who signs in to the account choose its password, although a player uses it already.
    static void LeaveOpen(Documents& documents, const std::string& account, const std::string& name = {});
    /// Called at each start. Earlier versions had no passwords: for some weeks after the update, the first password
    /// that is typed for an account from then becomes its own.
    static void BeginToAsk(Documents& documents);

private:
    /// Wrong passwords for one name.
    struct Guesses
    {
        int count = 0;
        double last = 0.0, pausesUntil = 0.0;
    };
    /// Wrong passwords from one address. Who tries usual passwords for many names would otherwise find some.
    struct Guesser
    {
        std::map<std::string, double> names; // when each account's was tried last
        double pausesUntil = 0.0;
    };
    /// Returns the seconds for which the name or the address has to wait.
    int WaitOf(const std::string& guessed) const;
    int WaitAt(const std::string& address) const;
    void NoteWrong(const std::string& guessed);
    void NoteWrongAt(const std::string& address, const std::string& account);
    Verdict CheckKnown(Call& call, const std::string& account, const Json& known);
    Verdict Choose(Call& call, const std::string& account, const std::string& name);
    /// Hashes a password on the other thread. While there is no result, returns what to answer.
    std::optional<Verdict> Hash(Call& call, PasswordHasher::Order order, PasswordHasher::Hashed& hashed);

    PasswordHasher m_hasher;
    std::map<std::string, Guesses> m_guesses;
    std::map<std::string, Guesser> m_guessers; // by address
};

}
