#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/data/Resources.h"
#include "engine/data/Text.h"
#include "player/inbox/InboxMessage.h"
#include "server/starters/Starters.h"
#include "social/war/AllianceWarRewards.h"
#include "social/war/AllianceWarScoreInfo.h"

#include <algorithm>

/// Returns the league for teams of two from the packaged calendar, as a pattern for the leagues below; null if there is
/// none.
static Json WeekForTwo()
{
    const std::string calendar =
        Resources::ReadFile("QuovaneGamesData/game_variable_api_files/cdn_files/Event System/LeagueCalendar.txt")
            .value_or("");
    const Json all = Json::Parse(calendar).ValueOr(Json());
    const auto duos =
        std::ranges::find_if(all.AllItems(), [](const Json& league) { return league["id"].Text() == "Duos"; });
    if (duos == all.AllItems().end()) return {};
    Json league = *duos;
    for (const char* unused : {"author", "rivalScore"}) league.Remove(unused);
    return league;
}

using Words = std::vector<std::tuple<const char*, const char*, const char*>>;
static void Name(Json& league, const std::string& id, const Words& words)
{
    Json configs = league["configs"], texts = Json::Object();
    for (const auto& [language, name, description] : words)
        texts.Set(language, Json::Members{{"name", name}, {"description", description}});
    configs.Set("localization", Json::Items{texts});
    league.Set("configs", std::move(configs));
    league.Set("id", id);
    for (const char* text : {"name", "description"}) league.Set(text, texts["English"][text]);
}

/// Returns a league whose players are ranked in groups of three.
static Json GroupsOfThree()
{
    Json league = WeekForTwo(), configs = league["configs"];
    const Json ofPlayers = Json::Members{{"user", Json::Members{{"segment_size", 3}}}};
    const Json board = Json::Members{
        {"lb_id", "points"}, {"lb_description", "points"}, {"lb_params", Json::Items{"user.segment.segment_id"}}};
    configs.Set("segmentation", Json::Items{ofPlayers});
    configs.Set("leaderboards", Json::Items{board});
    league.Set("configs", std::move(configs));
    Name(league, "SmallCircle",
         {{"English", "Small Circle", "Your ranking has three places only."},
          {"German", "Kleiner Kreis", "Deine Rangliste hat nur drei Plätze."},
          {"Arabic", "الدائرة الصغيرة", "ترتيبك بين ثلاثة لاعبين فقط."}});
    return league;
}

/// A sponsored league, which only has rewards for places.
static Json OfSponsor()
{
    Json league = WeekForTwo(), configs = league["configs"], custom = configs["custom"][0], places = Json::List();
    for (const auto& [last, prize] : {std::pair(1, "SponsorItem1"), {3, "SponsorItem2"}, {10, "SponsorItem3"}})
        places.Add(Json::Members{
            {"cond", Text::Format("top;<=;{0}", last)},
            {"rwds", Json::Items{Json::Members{
                         {"rwItem", "SPONSORED_EV_ITEM"}, {"subType1", "1"}, {"subType2", prize}, {"qty", "1"}}}}});
    custom.Set("isSponsored", "true");
    league.Set("lastsHours", league["everyHours"]); // the league lasts until its next occurrence begins
    configs.Set("custom", Json::Items{custom});
    configs.Set("rewards", Json::Items{Json::Members{{"rankRewards", places}}});
    league.Set("configs", std::move(configs));
    Name(league, "KettleCup",
         {{"English", "Iron Kettle Cup", "Two against two, all equally strong. The gym gives the prizes."},
          {"German", "Eisenkessel-Cup", "Zwei gegen zwei, alle gleich stark. Die Preise kommen vom Studio."},
          {"Arabic", "كأس الغلاية الحديدية", "اثنان ضد اثنين، والجميع متساوون. الجوائز من النادي."}});
    return league;
}

/// Returns the rewards of wars for each tier, with the ratings of the tiers, from the game's tables.
static Json PaysOfWars()
{
    const auto textOf = [](const RewardList& rewards) {
        const std::string data = InboxMessage::RewardData(rewards.GetRewardItemList(1), false);
        return data.substr(data.rfind(',') + 1);
    };
    const AllianceWarRewards rewards = AllianceWarRewards::Load();
    Json pays = Json::List();
    for (const AllianceTierInfo& tier : AllianceWarScoreInfo::Load().AllianceTierInfoList) {
        const TierAllianceWarReward* pay = rewards.RewardsOfTier(tier.m_eAllianceWarTier);
        if (!pay) continue;
        Json& entry = pays.Add(Json::Members{{"from", tier.MinRange + 1}});
        entry.Set("win", textOf(pay->m_VictoryRewardList));
        entry.Set("lose", textOf(pay->m_DefeatRewardList));
        entry.Set("part", textOf(pay->m_ParticipationRewardList));
    }
    return pays;
}

static Json StarterLeagues()
{
    // A war of alliances every half hour, and the season around it.
    const Json wars = Json::Parse(Resources::ReadFile("services/leagues.json").value_or("")).ValueOr(Json());
    Json leagues = Json::Items{GroupsOfThree(), OfSponsor()};
    for (Json league : wars.AllItems()) {
        if (league.Has("results")) league.Set("pays", PaysOfWars());
        leagues.Add(std::move(league));
    }
    return leagues;
}

/// Returns the ids of all leagues that were ever written to the file. WriteLeagues doesn't write these again, since the
/// operator may have removed them on purpose.
static Json OfferedBefore(const std::string& path, const Json& leagues)
{
    Json offered = Json::Parse(Files::Read(path).ValueOr("")).ValueOr(Json());
    if (!offered.IsObject()) offered = Json::Object();
    for (const Json& league : leagues.AllItems()) offered.Set(league["id"].Text(), true);
    return offered;
}

void Starters::WriteLeagues(const std::string& folder)
{
    const std::string path = folder + "/shared/leagues.json", notes = folder + "/shared/leagues-offered";
    Json leagues = Json::List();
    const bool isThere = Files::Exists(path);
    if (isThere) {
        const Result<std::string> text = Files::Read(path);
        leagues = text ? Json::Parse(*text).ValueOr(Json()) : Json();
        if (!leagues.IsList()) return; // leaves an invalid file as it is; its author is told elsewhere
    }
    const size_t before = leagues.Count();
    Json offered = isThere ? OfferedBefore(notes, leagues) : Json::Object();
    const Json own = StarterLeagues();
    for (const Json& league : own.AllItems()) {
        if (offered.Has(league["id"].Text())) continue;
        offered.Set(league["id"].Text(), true);
        leagues.Add(league);
    }
    // Writes the file of leagues if some were added. If that fails, the next start tries again.
    if (leagues.Count() > before && !Files::Write(path, leagues.WriteIndented())) return;
    (void)Files::Write(notes, offered.Write());
}
