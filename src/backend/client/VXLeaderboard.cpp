// At rest: leaderboards that the backend itself has for wins, matches and levels. The game only asks for those of
// leagues.
#include "backend/client/VXLeaderboard.h"

#include "backend/client/Reply.h"
#include "backend/client/Request.h"
#include "backend/client/VXUser.h"

using Vantorix::Events::Leaderboards;

namespace {

/// A page of a leaderboard. Each reply contains one board, under the name of its score.
struct Page
{
    std::string field;
    const Json& board;

    static Page Of(const Json& reply)
    {
        const Json::Members& boards = Reply::Need(reply, "leaderboards").AllMembers();
        if (boards.empty()) throw Reply::Unreadable("no leaderboard");
        return {boards.front().first, boards.front().second};
    }

    LBEntry Row(const Json& row, std::shared_ptr<VXUser> user, const char* rank, const char* delta) const
    {
        LBEntry entry{.user = std::move(user),
                      .rank = row[rank].Int64(),
                      .rank_friends = row["rank_friends"].Int64(),
                      .score = row[field].Double(row["score"].Double())};
        if (row[delta].IsInt()) entry.pos_delta = row[delta].Int64();
        entry.clan = row["clan_id"].Text();
        entry.is_late = row["is_late"].Bool();
        return entry;
    }

    VXLeaderboard Rows(const char* list, const std::string& id, const char* delta) const
    {
        VXLeaderboard read{.lb_id = id,
                           .field = field,
                           .total_entries = board["total_entries"].Int64(-1),
                           .total_score = board["total_score"].Double(-1.0),
                           .is_final = board["is_final"].Bool(true)};
        read.entries = Reply::ListOf(board[list].AllItems(), [&](const Json& row) {
            const Json& who = row["user"];
            std::shared_ptr<VXUser> user = who.IsNull() ? VXUser::ReadFlat(row) : VXUser::Make();
            user->update_attribs(who);
            user->update_flags(who);
            if (who["profile_scores"].IsObject()) user->update_scores(who);
            (void)Reply::Need(row, "rank");
            return Row(row, std::move(user), "rank", delta);
        });
        return read;
    }
};

}

void VXLeaderboard::FetchGlobalLeaderboards(int64_t start, int64_t limit, const std::string& lb_id,
                                            const Texts& extra_params, const ReplyTag& tag)
{
    Request(Leaderboards::global, {}, tag)
        .Add(readsFinal, true)
        .Add("start", start)
        .Add("limit", limit)
        .AddIfAny("lb_id", lb_id)
        .Add(extra_params)
        .Execute([lb_id](const Json& reply) { return Page::Of(reply).Rows("all", lb_id, "delta"); });
}

void VXLeaderboard::ClearLeaderboards(const std::string& lb_id, std::optional<double> reset_score,
                                      const Texts& lb_params, const ReplyTag& tag)
{
    Request request(Leaderboards::clear, {}, tag);
    request.Add("lb_id", lb_id).Add("action", reset_score ? "reset" : "clear");
    request.Add("filter", lb_params.empty() ? "all" : "params");
    if (reset_score) request.Add("reset_score", *reset_score);
    request.Add(lb_params).Execute([lb_id, reset_score](const Json&) {
        return std::tuple(lb_id, reset_score ? ClearLBAction::RESET_SCORES : ClearLBAction::CLEAR);
    });
}

void VXUser::FetchLeaderboards(int64_t start, int64_t limit, const std::string& lb_id, const Attributes& extra_params,
                               const ReplyTag& tag)
{
    Request(Leaderboards::user, Path(), tag)
        .Add(VXLeaderboard::readsFinal, true)
        .Add("start", start)
        .Add("limit", limit)
        .AddIfAny("lb_id", lb_id)
        .Add(extra_params)
        .Execute([user = shared_from_this(), lb_id](const Json& reply) {
            const Page page = Page::Of(reply);
            return std::tuple(page.Row(page.board["you"], user, "rank_global", "global_delta"),
                              page.Rows("global", lb_id, "delta"), page.Rows("friends", lb_id, "delta"));
        });
}

void VXUser::FetchMyLBEntry(const std::string& lb_id, const Attributes& extra_params, const ReplyTag& tag)
{
    Request(Leaderboards::entry, {mode, id, lb_id}, tag)
        .Add(extra_params)
        .Execute([user = shared_from_this(), lb_id](const Json& reply) {
            const Page page{"score", Reply::Need(reply, "you")};
            return std::tuple(page.Row(page.board, user, "rank_global", "global_delta"),
                              reply["total_entries"].Int64(-1), reply["total_score"].Double(-1.0), lb_id);
        });
}

void VXUser::FetchMyLBNearbyEntries(const std::string& lb_id, int64_t top_count, int64_t limit, int64_t higher_count,
                                    int64_t lower_count, const Attributes& extra_params, const ReplyTag& tag)
{
    Request request(Leaderboards::nearby, {mode, id, lb_id}, tag);
    request.Add(VXLeaderboard::readsFinal, true).Add("limit", limit).Add("top", top_count);
    if (higher_count >= 0) request.Add("higher", higher_count);
    if (lower_count >= 0) request.Add("lower", lower_count);
    request.Add(extra_params).Execute([user = shared_from_this(), lb_id](const Json& reply) {
        const Page page = Page::Of(reply);
        return std::tuple(page.Row(page.board["you"], user, "rank_global", "global_delta"),
                          page.Rows("global", lb_id, "global_delta"), page.Rows("top", lb_id, "global_delta"));
    });
}
