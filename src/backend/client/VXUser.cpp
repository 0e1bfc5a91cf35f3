/*
 * Keeps a user's attributes, scores, wallet, sessions and groups in step with the backend.
 * Requests change the local user only once their reply has arrived, and hold a shared pointer to
 * the user until then. Since replies can overtake each other, profile updates are numbered, and a
 * refresh collects the changes that are confirmed while it is under way. Where it stays unclear
 * whether a change of scores or wallet arrived, the current values are fetched.
 */
#include "backend/client/VXUser.h"

#include "backend/client/Reply.h"
#include "backend/client/Request.h"
#include "backend/client/VXManager.h"
#include "backend/client/VXSession.h"
#include "backend/client/groups/VXUserGroup.h"
#include "engine/data/Text.h"
#include "services/platform/ServerKeys.h"

using namespace Vantorix;
using Events::UserProfile;

std::shared_ptr<VXUser> VXUser::Make(const std::string& mode, const std::string& id)
{
    std::shared_ptr<VXUser> user(new VXUser);
    user->mode = mode;
    user->id = id;
    // Stores the id under the attribute of its service as well: the mode "fb" with the id "42"
    // sets "fbid" to "42". Equals and the search for session members depend on this.
    if (!mode.empty() && !id.empty()) user->_attribs[getModeForService(mode)] = id;
    return user;
}

const std::vector<std::string>& VXUser::ID_ATTRS()
{
    static const std::vector<std::string> names = {"fbid", "googleid", "twitterid", "email", "deviceid", "username"};
    return names;
}

// Several spellings of a service lead to one attribute: "g+" and "google" both give "googleid". An
// unknown or empty service gives "deviceid".
std::string VXUser::getModeForService(std::string_view service)
{
    static const std::map<std::string_view, const char*> names = {
        {"fb", "fbid"},          {"facebook", "fbid"},       {"g+", "googleid"},       {"google", "googleid"},
        {"google+", "googleid"}, {"googleplus", "googleid"}, {"tw", "twitterid"},      {"twitter", "twitterid"},
        {"email", "email"},      {"emailid", "email"},       {"username", "username"},
    };
    const auto name = names.find(service);
    return name == names.end() ? "deviceid" : name->second;
}

// Reverses getModeForService by trying one name for each service, so "fbid" gives "fb" and never
// "facebook". What matches none, such as "deviceid", gives "guest".
std::string VXUser::getServiceForMode(std::string_view attribute)
{
    for (const char* service : {"fb", "google", "twitter", "email", "username"})
        if (getModeForService(service) == attribute) return service;
    return "guest";
}

Json VXUser::PathsOf(const Users& users)
{
    Json paths = Json::List();
    for (const auto& user : users) paths.Add(Json::Members{{"mode", user->mode}, {"id", user->id}});
    return paths;
}

// A missing attribute gives an empty text, so a caller can't tell it from one that is empty.
std::string VXUser::Attribute(std::string_view name) const
{
    const auto found = _attribs.find(name);
    return found == _attribs.end() ? std::string() : found->second;
}

std::string VXUser::UserName() const
{
    return _attribs.find("username") == _attribs.end() ? id : Attribute("username");
}

std::string VXUser::picture_url() const
{
    const std::string url = Attribute("picture_url");
    return url.empty() ? Attribute("image_url") : url;
}

// Compares only attributes that both users have; one that the other lacks doesn't count as a
// difference. With the same "fbid" on both sides and an "email" on just one, the users are equal.
bool VXUser::Equals(const VXUser& other) const
{
    return std::all_of(_attribs.begin(), _attribs.end(), [&](const auto& attribute) {
        const auto same = other._attribs.find(attribute.first);
        return same == other._attribs.end() || same->second == attribute.second;
    });
}

void VXUser::update(const Json& data)
{
    // Both required parts are looked up before any field changes. If this came later, a reply that
    // lacks one could leave the user half updated.
    const Json& scores = Reply::Need(data, "profile_scores");
    const Json::Items& sessions = Reply::NeedList(data, "active_sessions");

    joined = data["joined"].Text(joined);
    login_status = data["login_status"].Text(login_status);
    if (const std::string& url = data["picture_url"].Text(); !url.empty()) _attribs["picture_url"] = url;
    if (data.Has("vantorix_id")) vx_id = Reply::Text(data["vantorix_id"]);
    update_flags(data);
    update_attribs(data);
    if (const std::string now = Attribute(getModeForService(mode)); !now.empty())
        id = now; // the id may be the user's name, which may have changed
    profile_scores.set(scores);
    // The attributes must be up to date by now, because each session recognises its owner by them
    // while it is read. The old session objects are replaced, not updated, so a pointer kept
    // elsewhere still shows the old state.
    active_sessions.clear();
    for (const auto& session : Reply::ListOf(sessions, [&](const Json& one) { return VXSession::Read(one, *this); }))
        active_sessions[session->sess_id] = session;
    wallet.update(data["wallet"]);
    // A reply without groups leaves the known groups as they are.
    if (!data["groups"].IsObject()) return;
    groups = Reply::ListOf(data["groups"].AllMembers(), [&](const Json::Member& one) {
        return VXUserGroup::Read(one.first, one.second, shared_from_this());
    });
}

void VXUser::update_attribs(const Json& data)
{
    for (const auto& [name, value] : data["attribs"].AllMembers()) _attribs[name] = Reply::Text(value);
    // Only fills an empty id, as for users made without one; an id that is set stays.
    if (id.empty()) id = Attribute("username");
}

void VXUser::update_scores(const Json& data) { profile_scores.set(Reply::Need(data, "profile_scores")); }

void VXUser::update_flags(const Json& data)
{
    // A flag may come as a boolean or as a text in any case, such as "True". A missing one keeps
    // its value.
    for (auto [name, flag] : {std::pair("is_bot", &is_bot), {"deleted", &deleted}, {"locked", &locked}})
        if (const Json& value = data[name]; !value.IsNull())
            *flag = value.IsText() ? Text::EqualsIgnoringCase(value.Text(), "true") : value.Bool();
}

std::shared_ptr<VXUser> VXUser::Read(const Json& entry)
{
    std::shared_ptr<VXUser> user = Make();
    user->update_flags(entry);
    user->update_attribs(entry);
    // Scores are optional here, whereas update() requires them.
    if (entry["profile_scores"].IsObject()) user->update_scores(entry);
    return user;
}

void VXWallet::update(const Json& data)
{
    // Currencies that the reply doesn't name keep their amounts.
    for (const auto& [name, amount] : data["currencies"].AllMembers()) currencies[name] = amount.Float();
}

// --- Requests

/// Called if the creation of an account wasn't answered: checks whether the account exists and belongs to this user.
static void FindCreated(const std::shared_ptr<VXUser>& user, const ReplyTag& tag)
{
    Request(UserProfile::findCreated, user->Path(), tag).Execute([user](const Json& profile) {
        const std::shared_ptr<VXUser> found = VXUser::Make();
        found->update_attribs(profile);
        if (found->Attribute("device_id") != user->Attribute("device_id")) throw Reply::Unreadable("another's profile");
        return user;
    });
}

void VXUser::Create(const std::string& mode, const std::string& id, const Attributes& attribs, const ReplyTag& tag)
{
    std::shared_ptr<VXUser> user = Make(mode, id);
    // Given attributes are set after the one from Make, so they win if the names are the same.
    for (const auto& [name, value] : attribs) user->_attribs[name] = value;
    Request request(UserProfile::create, user->Path(), tag);
    for (const auto& [name, value] : user->_attribs) request.Add("attrib:" + name, value);
    request.WhenUnclearFind([user, tag] { FindCreated(user, tag); });
    request.Execute([user](const Json&) { return user; });
}

void VXUser::Login(const std::string& password, const ReplyTag& tag)
{
    Request request(UserProfile::login, Path(), tag);
    request.AddIfAny("password", password);
    request.SendThen([user = shared_from_this(), tag](const Json& answer) {
        ServerKeys::HandleLoginAnswer(answer);
        // Set before the profile is fetched, so for a while the manager's user may still have old
        // or empty data.
        VXManager::User = user;
        Request(UserProfile::fetchAtLogin, user->Path(), tag).Execute([user](const Json& profile) {
            user->update(profile);
            return user;
        });
    });
}

// Changes nothing locally: the user keeps its data, and VXManager::User isn't reset here.
void VXUser::Logout(const ReplyTag& tag)
{
    Request(UserProfile::logout, Path(), tag).Execute([user = shared_from_this()](const Json&) { return user; });
}

// The fetched profile may be older than an update that is confirmed while the fetch is under way.
// Such changes are gathered in a list of this request and applied again on top of the profile. If
// the name becomes "B" in the meantime and the profile still says "A", the user ends with "B".
void VXUser::RefreshProfile(const ReplyTag& tag)
{
    const auto changedSince = std::make_shared<Attributes>();
    // The list belongs to the function that reads the reply. Once that is gone the weak pointer
    // has expired, and it is removed here so that they don't pile up.
    std::erase_if(m_changedSince, [](const auto& answered) { return answered.expired(); });
    m_changedSince.push_back(changedSince);
    Request(UserProfile::fetch, Path(), tag).Execute([user = shared_from_this(), changedSince](const Json& profile) {
        user->update(profile);
        user->Change(*changedSince);
        return user;
    });
}

void VXUser::Change(const Attributes& changes)
{
    for (const auto& [name, value] : changes) {
        SetAttribute(name, value);
        // Requests are addressed by mode and id, so the id must follow when the attribute it comes
        // from changes.
        if (name == getModeForService(mode) && !value.empty()) id = value;
    }
}

void VXUser::UpdateProfile(const Attributes& changes, const ReplyTag& tag)
{
    Request request(UserProfile::update, Path(), tag);
    for (const auto& [name, value] : changes) request.Add("attrib:" + name, value);
    // Numbers the updates in the order they are sent, which may differ from the order of their
    // replies.
    const int turn = ++m_turn;
    request.Execute([user = shared_from_this(), changes = changes, turn](const Json&) mutable {
        // Loops over a copy, since names are erased from the changes on the way. A name that a
        // later update has already set is dropped: if update 2 is answered before update 1, the
        // reply to 1 finds 2 as the newest and leaves that name alone.
        for (const auto& [name, value] : Attributes(changes))
            if (int& newest = user->m_newest[name]; newest > turn)
                changes.erase(name);
            else
                newest = turn;
        user->Change(changes);
        // Tells the refreshes that still wait for their profile what they may have missed.
        for (const auto& each : user->m_changedSince)
            if (const auto missed = each.lock())
                for (const auto& [name, value] : changes) (*missed)[name] = value;
        return user;
    });
}

void VXUser::DeleteAttrs(const std::vector<std::string>& names, const ReplyTag& tag)
{
    Request request(UserProfile::deleteAttrs, Path(), tag);
    for (const std::string& name : names) request.Add("attrib", name);
    request.Execute([user = shared_from_this(), names](const Json&) {
        for (const std::string& name : names) user->_attribs.erase(name);
        return user;
    });
}

void VXUser::Search(const Attributes& queries, const std::optional<std::vector<std::string>>& extra_fields,
                    const ReplyTag& tag)
{
    Request request(UserProfile::search, {}, tag);
    // Asks for the first 20 matches only.
    request.Add("start", 0).Add("limit", 20).AddQueries(queries);
    if (extra_fields) request.Add("extra_fields", Text::Join(*extra_fields, ","));
    request.Execute([](const Json& reply) {
        // Returns early, so a reply with a count of 0 doesn't need a list of profiles.
        if (Reply::Need(reply, "count").Int() == 0) return std::vector<std::shared_ptr<VXUser>>();
        return Reply::ListOf(Reply::NeedList(reply, "profiles"), Read);
    });
}

void VXUser::RefreshScores(const ReplyTag& tag)
{
    Request(Events::Scores::fetch, Path(), tag).Execute([user = shared_from_this()](const Json& reply) {
        user->update_scores(reply);
        return std::tie(user, user->profile_scores);
    });
}

void VXProfileScores::UpdateScores(const OrderedMap<std::string, std::string>& updates, const std::string& league_id,
                                   const ReplyTag& tag)
{
    std::shared_ptr<VXUser> user = parent->shared_from_this();
    Request request(Events::Scores::update, user->Path(), tag);
    request.AddScores(updates, league_id);
    // Fetches the scores if it is unclear whether the update arrived, so that the local ones match
    // the backend again.
    request.WhenUnclear([user] { user->RefreshScores({}); });
    request.Execute([user, updates](const Json& reply) {
        // Scores in the reply replace the local ones; without them, the updates that were sent are
        // applied locally.
        if (reply["profile_scores"].IsObject())
            user->update_scores(reply);
        else
            user->profile_scores.Apply(updates);
        return std::tie(user, user->profile_scores);
    });
}

static auto WalletReader(VXWallet& wallet)
{
    // The captured user isn't read. It keeps the wallet's owner alive, and the wallet with it,
    // until the reply has been handled.
    return [&wallet, user = wallet.owner->shared_from_this()](const Json& reply) {
        // The wallet may come under either of two names; the second is required if the first is
        // missing.
        wallet.update(reply["wallet"].IsNull() ? Reply::Need(reply, "updated_wallet") : reply["wallet"]);
        return std::tie(wallet);
    };
}

void VXWallet::Refresh(const ReplyTag& tag)
{
    Request(Events::Wallet::list, owner->Path(), tag).Execute(WalletReader(*this));
}

void VXWallet::Debit(const Currencies& amounts, const ReplyTag& tag)
{
    Request(Events::Wallet::debit, owner->Path(), tag)
        .Add(amounts)
        .WhenUnclear([user = owner->shared_from_this()] { user->wallet.Refresh({}); })
        .Execute(WalletReader(*this));
}

void VXWallet::Credit(const Currencies& amounts, const ReplyTag& tag)
{
    Request(Events::Wallet::credit, owner->Path(), tag)
        .Add(amounts)
        .WhenUnclear([user = owner->shared_from_this()] { user->wallet.Refresh({}); })
        .Execute(WalletReader(*this));
}
