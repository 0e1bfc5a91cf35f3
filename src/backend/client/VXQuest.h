// Quests at the backend, and a user's progress in them.
// At rest: a server that has quests; the game's own come from tables.
#pragma once

#include "backend/client/ReplyTag.h"
#include "engine/base/Fields.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class VXUser;

struct VXQuest
{
    std::string id; // the quest's id: 32 hexadecimal digits
    std::string name, description, image_url, quest_type, eligibility, rewards;
    std::string start_time, end_time; // the quest's start and end, in the backend's format for dates
    std::vector<OrderedMap<std::string, std::string>> criteria;
    bool repeatable = false, deleted = false;

    void Describe(Fields& f);
    /// Fetches only the deleted quests (true), only the others (false), or all (absent).
    static void FetchAll(std::optional<bool> deleted, const ReplyTag& tag);
};

struct VXUserQuestProgress
{
    std::shared_ptr<VXUser> owner;
    VXQuest quest;
    std::string status; // how far the user is: "complete", "active", "in_progress" or "inactive"
    OrderedMap<std::string, double> progress;
    int64_t completion_count = 0;

    void Describe(Fields& f);
    /// Sends the quest's new status. Returns false and sends nothing if there is no such status.
    bool UpdateStatus(const std::string& new_status, const ReplyTag& tag) const;
    /// Sends the user's progress. Returns false and sends nothing if `new_progress` is empty.
    bool UpdateProgress(const OrderedMap<std::string, double>& new_progress, const ReplyTag& tag) const;
};
