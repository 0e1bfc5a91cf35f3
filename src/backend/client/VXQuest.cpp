/*
 * Reads quests and users' progress from the backend's replies, and sends changes to that progress.
 * A progress read from JSON has no owner, so ReaderFor sets it afterwards, and PathOf later needs
 * that owner to address a request. Both update methods check their input before they build a
 * request. They hand on a new record made from the reply, while the record they were called on
 * keeps its old values.
 */
#include "backend/client/VXQuest.h"

#include "backend/client/Reply.h"
#include "backend/client/Request.h"
#include "backend/client/VXUser.h"

using Vantorix::Events::Quests;

void VXQuest::Describe(Fields& f)
{
    f("id", id).Required();
    MEMBERS(f, name, description, image_url, quest_type, eligibility, rewards, start_time, end_time, criteria);
    MEMBERS(f, repeatable, deleted);
}

void VXUserQuestProgress::Describe(Fields& f)
{
    MEMBERS(f, quest, status, progress, completion_count);
    SKIPPED(f, owner);
}

// The returned function holds a shared pointer to the owner, so the user stays alive until the
// reply has been read.
static auto ReaderFor(const std::shared_ptr<VXUser>& owner)
{
    return [owner](const Json& json) {
        VXUserQuestProgress progress = Reply::As<VXUserQuestProgress>(json);
        progress.owner = owner;
        return progress;
    };
}

void VXQuest::FetchAll(std::optional<bool> deleted, const ReplyTag& tag)
{
    Request request(Quests::listAll, {}, tag);
    // Absent and false differ: an absent value leaves the parameter out of the request, while
    // false is sent.
    if (deleted) request.Add("deleted", *deleted);
    request.Execute([](const Json& reply) { return Reply::ListOf<VXQuest>(Reply::NeedList(reply, "quests")); });
}

void VXUser::FetchQuests(const std::string& quest_status, const ReplyTag& tag)
{
    Request(Quests::listOfUser, Path(), tag)
        .AddIfAny("status", quest_status)
        .Execute([user = shared_from_this()](const Json& reply) {
            return Reply::ListOf(Reply::NeedList(reply, "user_quests"), ReaderFor(user));
        });
}

static std::vector<std::string> PathOf(const VXUserQuestProgress& progress)
{
    return {Reply::Id(progress.quest.id), progress.owner->mode, progress.owner->id};
}

bool VXUserQuestProgress::UpdateStatus(const std::string& new_status, const ReplyTag& tag) const
{
    constexpr std::string_view known[] = {"complete", "active", "in_progress", "inactive"};
    if (std::ranges::find(known, new_status) == std::end(known)) return false;
    // Copies the owner out of this record, since the record may be gone when the reply comes.
    Request(Quests::updateStatus, PathOf(*this), tag)
        .Add("status", new_status)
        .Execute([owner = owner](const Json& reply) { return ReaderFor(owner)(Reply::Need(reply, "user_quest")); });
    return true;
}

bool VXUserQuestProgress::UpdateProgress(const OrderedMap<std::string, double>& new_progress, const ReplyTag& tag) const
{
    if (new_progress.empty()) return false;
    Request(Quests::updateProgress, PathOf(*this), tag).Add(new_progress).Execute([owner = owner](const Json& reply) {
        return ReaderFor(owner)(Reply::Need(reply, "user_quest"));
    });
    return true;
}
