#include "backend/client/Achievement.h"

#include "backend/client/Reply.h"
#include "backend/client/Request.h"
#include "backend/client/VXUser.h"

using Vantorix::Events::Achievements;

Goal Goal::Create(const Json& data)
{
    const Json& needs = Reply::Need(data, "requirements");
    return {.description = data["description"].Text(),
            .op = Reply::Need(needs, "operator").Text(),
            .field = Reply::Need(needs, "field").Text(),
            .value = Reply::Text(needs["value"]),
            .reward = data["reward"]};
}

void Achievement::parse(const Json& data)
{
    id = Reply::Text(Reply::Need(data, "id"));
    name = data["name"].Text();
    description = data["descr"].Text();
    incremental = data["incremental"].Bool();
    repeatable = data["repeatable"].Bool();
    total_goals = data["total_goals"].Int();
    goals = Reply::ListOf(data[data.Has("goals") ? "goals" : "completed_goals"].AllItems(), Goal::Create);
}

void Achievement::FetchAll(const ReplyTag& tag)
{
    Request(Achievements::listAll, {}, tag).Execute([](const Json& reply) {
        return Reply::ListOf(Reply::NeedList(reply, "achievements"), [](const Json& data) {
            Achievement achievement;
            achievement.parse(data);
            return achievement;
        });
    });
}

void VXUser::FetchAchievements(const ReplyTag& tag)
{
    Request(Achievements::listOfUser, Path(), tag).Execute([user = shared_from_this()](const Json& reply) {
        return Reply::ListOf(Reply::NeedList(reply, "achievements"), [&](const Json& data) {
            UserAchievement achievement;
            achievement.parse(data);
            achievement.owner = user;
            achievement.completion_percentage = data["completion"].Float();
            if (!data["next_goal"].IsNull()) achievement.next_goal = Goal::Create(data["next_goal"]);
            return achievement;
        });
    });
}
