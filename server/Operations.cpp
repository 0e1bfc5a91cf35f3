#include "server/Operations.h"

#include "engine/base/program/Log.h"
#include "engine/data/Text.h"
#include "engine/data/bytes/Encoding.h"
#include "server/accounts/Players.h"
#include "server/clans/Groups.h"

#include <algorithm>
#include <filesystem>

namespace Servers {

void Operations::CatchUp()
{
    constexpr int64_t longest = 3600, soon = 60;
    const int64_t now = Now();
    // whether the clock was put back: then all duties (work at certain times) are due at once, and undo what they did
    // too early
    const bool isPutBack = now < std::exchange(m_lookedAt, now);
    if (now < m_nextDuty && !isPutBack) return;
    int64_t next = now + longest;
    for (const Duty& duty : m_duties) {
        const Documents::Whole whole(m_documents);
        try {
            const int64_t wanted = duty(m_documents);
            next = std::min(next, m_documents.Keep() ? wanted : now + soon);
            if (next == 0) break;
            // logs the exception, since a failure in the servers' own work must not stop requests
        } catch (const std::exception& exception) {
            Log::Error(std::string("What had to be done couldn't be: ") + exception.what());
            next = std::min(next, now + soon);
        }
    }
    m_nextDuty = next;
}

/// Whether the owner of some data is a player on this device, or an alliance of such a player. Only then does new data
/// count against the owner's limit: what others or the servers add has limits of its own, so that a full account
/// doesn't block them.
static bool BelongsToDevice(Documents& documents, const std::string& device, const Json& owner)
{
    if (owner.Has("kind")) return Groups::MemberWith(documents, device, owner);
    return owner.Has("vantorix_id") && Players::IsTheirs(owner, device);
}

/// Refuses a request before its operation has seen it. Games read the reason in the answer to an operation. Anything
/// else is a page or a file: there the status says it, too, or a web server in between might keep the refusal in place
/// of the file, for all players.
static HttpReply RefuseUnread(const HttpRequest& request, int code, const char* name, const std::string& words)
{
    constexpr int badRequest = 400;
    HttpReply reply = HttpReply::Json(Refuse(code, name, words).Write());
    if (!request.path.starts_with("/v1/")) reply.status = badRequest;
    return reply;
}

/// Tells the game to repeat the request automatically after this time. The request has changed nothing.
static HttpReply TryAgainIn(int seconds)
{
    const std::string words = "Too much was asked from there. Try again in " + std::to_string(seconds) + " s.";
    HttpReply reply = HttpReply::Json(Refuse(-429, "E_BUSY", words).Write());
    reply.status = 429;
    reply.headers.Add("Retry-After", std::to_string(seconds));
    return reply;
}

int Operations::WaitFor(const Budgets::Asker& asker, const Cost& next, const std::function<bool()>& isOfPlayer)
{
    return m_budgets.SecondsToWait(asker, next, SteadyTime(), isOfPlayer);
}

bool Operations::HasRoomFor(const Cost& next) const
{
    if (m_folder.empty() || (next.accounts == 0.0 && next.kept <= Limits::littleKept)) return true;
    std::error_code isUnknown;
    const std::filesystem::space_info disk = std::filesystem::space(m_folder, isUnknown);
    if (isUnknown || disk.available >= m_spareRoom) return true;
    Log::Error("There is little room left on the disk of " + m_folder +
               ". Until you make some, nobody can join, and players can only save what is short.");
    return false;
}

bool Operations::IsKnown(const std::string& device)
{
    std::lock_guard guard(m_playersLock);
    return m_players.contains(device);
}

bool Operations::IsOfPlayer(const std::string& device)
{
    if (IsKnown(device)) return true;
    const bool isSo = !device.empty() && !m_documents.IdBy("player", "device", device).empty();
    std::lock_guard guard(m_playersLock);
    if (isSo) m_players.insert(device);
    return isSo;
}

static Budgets::Asker AskerOf(const HttpRequest& request)
{
    const std::string key = request.headers.Get("Device-Key");
    return {key.empty() ? "" : Hidden(key), request.from};
}

Budgets::Recent Operations::RecentOf(const HttpRequest& request)
{
    Budgets::Asker asker = AskerOf(request);
    if (!IsKnown(asker.device)) asker.device.clear();
    return m_budgets.RecentOf(asker, SteadyTime());
}

/// Refuses a request only if it takes too long twice. The first time, an honest one may meet what is slow only once,
/// such as tables and parts of the program that are still on a busy disk.
HttpReply Operations::AnswerInTime(const HttpRequest& request, const Budgets::Asker& asker, Cost& cost)
{
    constexpr int most = 2;
    for (int i = 0; i < most; ++i) {
        try {
            return AnswerNow(request, asker, cost);
        } catch (const Documents::TooMuchWork&) {
            cost.KeepNothing();
        }
    }
    Log::Error(request.method + " " + request.path + " was given up: it takes too long");
    return RefuseUnread(request, -432, "E_TOO_MUCH", "That is too much at once.");
}

HttpReply Operations::Answer(const HttpRequest& request)
{
    const Budgets::Asker asker = AskerOf(request);
    const int wait = WaitFor(asker, {.work = 1.0, .answered = 1.0}, [&] {
        std::lock_guard guard(m_lock);
        const Documents::Whole whole(m_documents);
        return IsOfPlayer(asker.device);
    });
    if (wait > 0) return TryAgainIn(wait);
    const double begun = WorkTime();
    Cost cost{.work = Limits::leastWork};
    HttpReply reply = AnswerInTime(request, asker, cost);
    cost.work += WorkTime() - begun;
    if (cost.work > Limits::longAnswer) cost.slow = cost.work * cost.work / Limits::longAnswer;
    cost.work *= 1.0 + cost.work / Limits::longWork;
    cost.answered = static_cast<double>(reply.body.size());
    m_budgets.Charge(asker, cost, SteadyTime());
    return reply;
}

/// Refuses a request that isn't as its operation declares. Real games never send one, so the first one of each
/// operation is logged.
static HttpReply Unfit(const HttpRequest& request, const Route& route, const std::string& why)
{
    static std::mutex lock;
    static std::set<std::string> told;
    std::lock_guard guard(lock);
    if (told.insert(route.path).second) Log::Warning(request.method + " " + request.path + " was refused: " + why);
    return RefuseUnread(request, -433, "E_FIELD", why);
}

HttpReply Operations::AnswerNow(const HttpRequest& request, const Budgets::Asker& asker, Cost& cost)
{
    auto entry = m_pages.Find(request.method, request.path);
    const auto isLine = [](const std::string& part) { return IsLine(part); };
    if (!entry || !std::ranges::all_of(entry->parts, isLine)) return {.status = 404, .body = "nothing here"};
    if (request.body.size() > entry->handler.longest)
        return RefuseUnread(request, -431, "E_TOO_LONG", "That is too long.");
    const Route& route = *entry->handler.route;
    Result<Sent> sent = Read(request, route.fields);
    if (!sent) return Unfit(request, route, sent.Error());
    Call call{m_documents, request, route, std::move(sent->texts), std::move(sent->values), std::move(entry->parts),
              asker.device};
    std::lock_guard guard(m_lock);
    try {
        const double before = WorkTime();
        CatchUp();
        // work that was due by the clock isn't charged to the request that happens to come next
        cost.work -= WorkTime() - before;
        const Documents::Whole whole(m_documents, Limits::longestWork, request.mustGiveWay, &cost.work);
        const bool isOfPlayer = IsOfPlayer(asker.device);
        int wait = 0;
        call.mayLeave = [&](double bytes) {
            cost.kept += std::max(bytes, 0.0);
            cost.accounts = call.accounts;
            cost.names = call.names;
            const auto hasReserve = [&] { return call.accounts == 0 && call.names == 0 && isOfPlayer; };
            const Cost next{.kept = cost.kept, .accounts = cost.accounts, .names = cost.names};
            wait = HasRoomFor(next) ? WaitFor(asker, next, hasReserve) : Limits::waitsForRoom;
            // a refused request stores no bytes and creates no accounts, so it doesn't pay for them
            if (wait > 0) cost.KeepNothing();
            return wait == 0;
        };
        HttpReply reply = entry->handler.page(call);
        cost.work += call.workApart;
        if (reply.isPutOff) return reply;
        const auto mayGrow = [&](const Json& owner) { return !BelongsToDevice(m_documents, asker.device, owner); };
        const bool changesNothing = reply.isRefused || entry->handler.who == Who::Asks;
        const bool isTrue = changesNothing ? m_documents.HasReadAll() : m_documents.Keep({mayGrow, call.mayLeave});
        if (wait > 0) return TryAgainIn(wait);
        return isTrue ? reply : HttpReply{.status = 500, .body = "The disk has refused something."};
    } catch (const Documents::GivesWay&) {
        cost.KeepNothing();
        return {.isPutOff = true};
    } catch (const Documents::TooMuchWork&) {
        throw;
        // handling a request may fail, for example if there is too little memory
    } catch (const std::exception& exception) {
        Log::Error(request.method + " " + request.path + ": " + exception.what());
        return {.status = 500, .body = "That went wrong."};
    }
}

/// Returns the request without user names, since these may have changed when it is repeated.
static std::string WithoutNames(const Call& call)
{
    std::vector<std::string> path = Text::Split(call.request.path, "/");
    for (size_t i = 1; i < path.size(); ++i)
        if (path[i - 1] == "username")
            if (const Json* player = Players::Find(call.documents, path[i - 1], Encoding::FromUrl(path[i])))
                path[i] = IdOf(*player);
    return Text::Join(path, "/");
}

/// Whether the stored answer isn't needed any more: the player's game has started again since, and has had an hour to
/// repeat the request.
static bool HasAskedAgain(Documents& documents, const Json& done)
{
    constexpr int64_t soon = 3600, most = 10;
    const auto players = documents.IdsWhere("player", {{"device", "=", done["device"].Text()}}, most);
    return std::ranges::all_of(players, [&](const std::string& id) {
        const std::optional<int64_t> start = Players::LastStart(*Players::Read(documents, id));
        return start && *start > done["time"].Int64() && *start + soon < Now();
    });
}

/// Removes old stored answers. An answer stays if a player of the device hasn't started the game since it was stored,
/// because that game may still repeat the request.
static void DropDone(Documents& documents)
{
    for (const std::string& key : documents.IdsWhere("done", {{"ends", "<", static_cast<double>(Now())}}, 2)) {
        Json& done = *documents.Change("done", key);
        done["isSoon"].Bool() || HasAskedAgain(documents, done) ? documents.Remove("done", key)
                                                                : void(done.Set("time", Now()));
    }
}

/// Carries out an operation only once, even if its answer gets lost and the game repeats the request. The repetition
/// has the same key in its field "once", and gets the stored answer. A different request with the same key is treated
/// as a new one. Keys that begin with "soon:" come from games that don't save them: these repeat requests only within
/// minutes.
static Json DoOnce(Call& call, const Operations::Operation& operation)
{
    if (call["once"].empty()) return operation(call);
    if (call["once"].size() > Limits::onceKey) return Refuse(-430, "E_KEY", "That is no key.");
    const std::string key = Hidden(WithoutNames(call) + " " + call["once"]);
    const bool isSoon = call["once"].starts_with("soon:");
    // looks for the stored answer under today's key, and under the one that older servers made from the request's whole
    // path
    for (const std::string& each : {key, Hidden(call.request.path + " " + call["once"])})
        if (const Json* done = call.documents.Find("done", each)) return (*done)["answer"];
    DropDone(call.documents);
    std::erase_if(call.fields, [](const HttpRequest::Field& field) { return field.first == "once"; });
    Documents& documents = call.documents;
    const std::string device = call.device;
    Json answer = operation(call);
    if (answer.Write().size() > Limits::onceAnswer) return Refuse(-430, "E_KEY", "Its answer is too long to be kept.");
    documents.Make("done", key) =
        Json::Members{{"answer", answer}, {"time", Now()}, {"device", device}, {"isSoon", isSoon}};
    return answer;
}

void Operations::On(Route route, Who who, Page page)
{
    const size_t longest = LongestBody(route.fields);
    m_all.push_back(std::make_shared<Route>(std::move(route)));
    m_pages.Set(m_all.back()->path, {who, m_all.back(), longest, std::move(page)});
}

void Operations::For(Route route, Who who, Operation operation)
{
    const size_t path = route.path.find(' ') + 1;
    const bool mayBook = who != Who::Asks && route.path.starts_with("POST");
    route.path.insert(path, "/v1/app/*/");
    route.Add(Line("secret_key"));
    if (mayBook) route.Add(Line("once", Limits::onceKey));
    On(std::move(route), who, [=, operation = std::move(operation)](Call& call) {
        call.app = std::move(call.parts.front());
        call.parts.erase(call.parts.begin());
        std::erase_if(call.fields, [](const HttpRequest::Field& field) { return field.first == "secret_key"; });
        Json answer = mayBook ? DoOnce(call, operation) : operation(call);
        if (!answer.Has("status")) answer.Set("status", "ok");
        HttpReply reply = HttpReply::Json(answer.Write());
        reply.isRefused = IsRefused(answer);
        return reply;
    });
}

void Operations::ForDevelopers(const Route& route, Operation operation)
{
    if (!m_isForDevelopment)
        operation = [](Call&) { return Refuse(-420, "E_NOT_ALLOWED", "Only a development server does that."); };
    For(route, Who::IsChecked, std::move(operation));
}

void Operations::AboutPlayer(const Route& route, Who who, Operation operation)
{
    For(route, who, [operation = std::move(operation)](Call& call) {
        const Json* player = Players::Find(call, call.parts[0], call.parts[1]);
        if (!player) return Refuse(-10001, "E_NO_PROFILE", "There is no such profile.");
        Call about = std::move(call).About(*player, call.group);
        return operation(about);
    });
}

void Operations::ForPlayer(const Route& route, Operation operation)
{
    AboutPlayer(route, Who::IsChecked, [operation = std::move(operation)](Call& call) {
        if (!Players::IsTheirs(call.player, call.device)) return Players::RefuseStranger(call);
        return operation(call);
    });
}

static const Json* WhoActs(const Call& call, const Json& group)
{
    if (call.parts.size() > 2) return Players::Find(call, call.parts[1], call.parts[2]);
    return call["id"].empty() ? Groups::MemberWith(call.documents, call.device, group) : Players::Named(call);
}

void Operations::AboutGroup(Route route, Who who, Operation operation, Operation whereGone)
{
    // leaving or deleting a clan that is gone succeeds: it is a repeated request, whose first answer was lost
    const bool isOver = route.path.ends_with("/leave") || route.path.ends_with("/*/delete");
    const bool namesActor = std::ranges::count(route.path, '*') > 2;
    if (!namesActor) route.Add(Player());
    For(std::move(route), who, [=, operation = std::move(operation), whereGone = std::move(whereGone)](Call& call) {
        const Json* group = Groups::Find(call.documents, call.parts[0]);
        if (!group && isOver) return Json::Object();
        if (!group && whereGone) return whereGone(call);
        if (!group) return Refuse(-150001, "E_GROUP_NOT_FOUND", "There is no such clan.");
        const Json* player = WhoActs(call, *group);
        Call about = std::move(call).About(player ? *player : Call::nobody, *group);
        return operation(about);
    });
}

void Operations::ForActor(const Route& route, Operation operation)
{
    AboutGroup(route, Who::IsChecked, [operation = std::move(operation)](Call& call) {
        if (!Players::IsTheirs(call.player, call.device)) return Groups::Denied("That is somebody else.");
        return operation(call);
    });
}

void Operations::ForMember(const Route& route, const char* right, Operation operation)
{
    ForActor(route, [=, operation = std::move(operation)](Call& call) {
        if (!Groups::IsIn(call.group, call.player) || (*right && !Groups::May(call.group, call.player, right)))
            return Groups::Denied("The player has no right to that.");
        return operation(call);
    });
}

}
