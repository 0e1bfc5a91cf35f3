#include "server/accounts/Passwords.h"

#include "engine/data/Text.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"
#include "server/WorkTime.h"

#include <algorithm>
#include <cmath>

namespace Servers {

static PasswordHasher::Hashed HashNow(const std::string& password, const std::string& salt)
{
    const double begun = WorkTime();
    std::string hash = Encoding::ToHex(Digest::OfPassword(password, salt));
    return {salt, std::move(hash), WorkTime() - begun};
}

std::pair<PasswordHasher::State, PasswordHasher::Hashed> PasswordHasher::Hash(const Order& order)
{
    constexpr size_t longest = 20;       // most waiting passwords, which take a fifth of a second
    constexpr std::ptrdiff_t ofOne = 5;  // most of them from one address
    constexpr double isForgotten = 10.0; // seconds after which a result is dropped that nobody has asked for
    const std::string key = Hidden(Json(Json::Items{order.account, order.salt, order.password}).Write());
    const std::string salt = order.salt.empty() ? NewId() : order.salt;
    std::unique_lock guard(m_lock);
    const auto found = m_jobs.find(key);
    if (found != m_jobs.end() && !found->second.result.hash.empty()) {
        Hashed result = std::move(found->second.result);
        m_jobs.erase(found);
        return {State::IsDone, std::move(result)};
    }
    if (order.mustWait) {
        guard.unlock();
        return {State::IsDone, HashNow(order.password, salt)};
    }
    if (found != m_jobs.end()) return {State::IsWaiting, {}};

    std::erase_if(m_jobs, [now = SteadyTime()](const auto& each) {
        return !each.second.result.hash.empty() && now - each.second.doneAt > isForgotten;
    });
    const auto isFromThere = [&](const std::string& waiting) { return m_jobs[waiting].from == order.from; };
    const bool isFull = m_queue.size() >= longest && !order.isFirst;
    if (isFull || std::ranges::count_if(m_queue, isFromThere) >= ofOne) return {State::IsFull, {}};
    m_jobs[key] = {.password = order.password, .from = order.from, .result = {.salt = salt, .hash = {}}};
    m_queue.insert(order.isFirst ? m_queue.begin() : m_queue.end(), key);
    m_wakes.notify_one();
    return {State::IsWaiting, {}};
}

void PasswordHasher::Run(const std::stop_token& stop)
{
    std::unique_lock guard(m_lock);
    while (m_wakes.wait(guard, stop, [&] { return !m_queue.empty(); }) && !stop.stop_requested()) {
        Job& job = m_jobs[m_queue.front()]; // stays there until it has a result
        m_queue.pop_front();
        const std::string password = std::move(job.password), salt = job.result.salt;
        guard.unlock();
        Hashed result = HashNow(password, salt);
        guard.lock();
        job.result = std::move(result);
        job.doneAt = SteadyTime();
    }
}

/// Returns why nobody should choose this password; empty if it is good enough.
static std::string WeaknessOf(const std::string& password, const std::string& name)
{
    constexpr size_t shortest = 8;
    // the passwords of this length that strangers try first
    static constexpr const char* common[] = {
        "password",  "password1",  "password123", "passw0rd",    "12345678", "123456789", "1234567890", "87654321",
        "11111111",  "00000000",   "88888888",    "12341234",    "11223344", "abcd1234",  "abc12345",   "a1b2c3d4",
        "qwertyui",  "qwertyuiop", "qwerty123",   "qwerty12345", "1q2w3e4r", "1qaz2wsx",  "q1w2e3r4",   "asdfghjk",
        "asdfghjkl", "iloveyou",   "sunshine",    "princess",    "football", "baseball",  "trustno1",   "letmein1",
        "welcome1",  "whatever",   "computer",    "wrestling",   "wrestler", "champion",  "changeme",   "internet"};
    const std::string lower = Text::ToLower(password);
    if (Text::Length(password) < shortest) return "A new password needs at least 8 characters.";
    if (lower == Text::ToLower(name)) return "Your password can't be your name. Choose another password.";
    const bool isCommon = std::ranges::any_of(common, [&](const char* each) { return lower == each; });
    return isCommon ? "Many people use this password, so others would guess it. Choose another one." : "";
}

int Passwords::WaitOf(const std::string& guessed) const
{
    const auto found = m_guesses.find(guessed);
    if (found == m_guesses.end()) return 0;
    return static_cast<int>(std::ceil(std::max(found->second.pausesUntil - SteadyTime(), 0.0)));
}

void Passwords::NoteWrong(const std::string& guessed)
{
    constexpr int free = 10;                        // wrong passwords before the first pause
    constexpr double first = 15.0, longest = 900.0; // the pauses, in seconds: each is twice as long as the last one
    constexpr double isForgotten = 86400.0;         // seconds after the last wrong password
    const double now = SteadyTime();
    std::erase_if(m_guesses, [&](const auto& each) { return now - each.second.last > isForgotten; });
    Guesses& guesses = m_guesses[guessed];
    guesses.last = now;
    if (++guesses.count >= free) guesses.pausesUntil = now + std::min(std::ldexp(first, guesses.count - free), longest);
}

Passwords::Verdict Passwords::Check(Call& call, const std::string& account, const std::string& name)
{
    const std::string &password = call["password"], &from = call.request.from;
    const Json* known = call.documents.Find("password", account);
    const std::string weakness = known ? "" : WeaknessOf(password, name);
    if (!weakness.empty()) return {.problem = weakness};

    // Addresses from which the owner has signed in. Wrong passwords from there are counted separately, so that nobody
    // elsewhere can keep the owner out.
    Json places = known ? (*known)["places"] : Json();
    const auto placeWith = [&](const std::string& salt) { return Hidden(salt + " " + from); };
    const std::string knownSalt = known ? (*known)["salt"].Text() : "", place = placeWith(knownSalt);
    const bool isOwnPlace =
        std::ranges::any_of(places.AllItems(), [&](const Json& each) { return each.Text() == place; });
    const std::string guessed = isOwnPlace ? account + " " + place : account;
    if (const int wait = WaitOf(guessed); wait > 0)
        return {.problem = "Too many wrong passwords were tried for this name.", .wait = wait};

    constexpr int soon = 5;
    const auto [state, hashed] = m_hasher.Hash({.account = account,
                                                .password = password,
                                                .salt = knownSalt,
                                                .from = from,
                                                .isFirst = isOwnPlace,
                                                .mustWait = !call.request.mustGiveWay});
    if (state == PasswordHasher::State::IsFull) return {.problem = "Too many people are signing in.", .wait = soon};
    if (state == PasswordHasher::State::IsWaiting) return {.isPutOff = true};
    call.workApart += hashed.took;
    if (known && (*known)["hash"].Text() != hashed.hash) {
        NoteWrong(guessed);
        return {.problem = "This name has another password. If it isn't yours, choose another name."};
    }
    m_guesses.erase(guessed);
    if (!isOwnPlace) {
        constexpr size_t most = 10;
        PutFirst(places, placeWith(hashed.salt), most);
        call.documents.Make("password", account) =
            Json::Members{{"salt", hashed.salt}, {"hash", hashed.hash}, {"places", places}};
    }
    return {.isRight = true};
}

}
