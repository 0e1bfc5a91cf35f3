// News for the home screen: a file for each, and their pictures.
#include "engine/base/EnumTable.h"
#include "engine/data/Files.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"
#include "player/inbox/InboxMessage.h"
#include "screens/home/UIFeed.h"
#include "server/Rooms.h"
#include "server/data/WrittenFiles.h"
#include "services/utilities/CryptoUtil.h"
#include "services/utilities/Util.h"

#include <algorithm>

namespace Servers {

/// Returns the file's content with the texts in this language.
static Json NewsOf(const WrittenFile& file, const std::string& folder, const std::string& language)
{
    Json action = file.content, feed = Json::Members{{"feedId", file.Id(3)}, {"language", language}, {"canShow", true}};
    for (const auto& [key, own] :
         {std::pair("feedId", "feedId"), {"urlBanner", "picture"}, {"isConditional", "isConditional"}}) {
        if (action.Has(own)) feed.Set(key, action[own]);
        action.Remove(own);
    }
    feed.Set("urlBanner", AddressOfPicture(folder, feed["urlBanner"].Text()));
    for (const auto& [name, value] : file.content.AllMembers())
        if (value.IsObject()) action.Remove(name);
    const Json& words = file.content[file.content.Has(language) ? language : "English"];
    for (const auto& [name, text] : words.AllMembers()) action.Set(name, text);
    feed.Set("callOfAction", action.Write());
    feed.Set("feedVersion", Encoding::ToHex(Digest::Sha1(feed.Write())));
    return feed;
}

/// Whether the news have texts, but no English ones, which players see if their own language is missing.
static bool LacksEnglish(const Json& news)
{
    const bool isTranslated = news.Has("English") || std::ranges::any_of(news.AllMembers(), [](const auto& member) {
                                  return member.second.IsObject();
                              });
    return isTranslated && news["English"]["text"].Text().empty();
}

/// Returns a sentence with all valid names, for an author who has written an invalid one.
static std::string AllOf(const EnumTable& names)
{
    std::vector<std::string> all;
    for (const auto& [name, value] : names.All())
        if (value != 0) all.push_back(name); // leaves out NONE, which has the value 0 and isn't valid in news
    return ". There are: " + Text::Join(all, ", ");
}

/// Returns what is wrong with the news; empty if they are valid. Games silently skip news that they can't read.
static std::string ProblemOf(const Json& news, const std::string& folder)
{
    const auto category = EnumFrom<UIFeedCategory>(news["category"].Text()).value_or(UIFeedCategory::NONE);
    if (category == UIFeedCategory::NONE) return "has no \"category\" that there is" + AllOf(NamesOf(category));
    if (news.Has("navigate") && !EnumFrom<UIFeedNavigation>(news["navigate"].Text()))
        return "leads to \"" + news["navigate"].Text() + "\", which there isn't" + AllOf(NamesOf(UIFeedNavigation{}));
    for (const auto& [one, other] : {std::pair("startTime", "endTime"), {"endTime", "startTime"}, {"xp_min", "xp_max"}})
        if (news.Has(one) && !news.Has(other)) return Text::Format("has \"{0}\" without \"{1}\"", one, other);
    for (const char* number : {"startTime", "endTime", "xp_min", "xp_max", "position"})
        if (news.Has(number) && !news[number].IsInt())
            return Text::Format("has \"{0}\" that isn't a whole number", number);
    for (const char* time : {"startTime", "endTime"})
        if (IsInMilliseconds(news[time].Int64()))
            return Text::Format("has \"{0}\" in milliseconds, in place of seconds", time);
    if (LacksEnglish(news)) return "has no \"text\" in \"English\", which players of all other languages read";
    if (category != UIFeedCategory::FEATURE && news["picture"].Text().empty())
        return "is never shown: it has no \"picture\"";
    return ProblemOfPicture(folder, news["picture"].Text());
}

/// Returns the news that are new or changed for the device, and the ids of those that were removed.
static Json Answer(const Call& call, const std::string& folder)
{
    const Json known = call.Parsed("newsFeedsOnDevice");
    Json changed = Json::List(), gone = Json::List(), ids = Json::Object();
    for (const WrittenFile& file : WrittenFilesIn(folder.empty() ? "" : folder + "/news")) {
        if (const std::string problem = ProblemOf(file.content, folder); !problem.empty())
            TellAuthor(folder + "/news/" + file.name, problem);
        Json news = NewsOf(file, folder, call["language"]);
        const std::string id = std::to_string(news["feedId"].Int64());
        ids.Set(id, true);
        if (known[id] != news["feedVersion"]) changed.Add(std::move(news));
    }
    for (const auto& [id, version] : known.AllMembers())
        if (!ids.Has(id)) gone.Add(Text::ToInt(id).value_or(0));
    return Json::Members{{"status", "ok"}, {"newsFeeds", std::move(changed)}, {"deletedNewsFeed", std::move(gone)}};
}

static HttpReply Packed(const Json& reply)
{
    const std::optional<std::string> bytes =
        CryptoUtil::EncryptBytes(Util::CompressToBytes(reply.Write()).value_or(""));
    return {.body = Encoding::ToBase64(bytes.value_or(""))};
}

void ServeNews(Operations& on, const std::string& folder)
{
    on.On({"POST /news", Line("gameId"), Line("deviceId"), Line("language"), Line("newsfeedIds"),
           Object("newsFeedsOnDevice", {Line("*").Times(Limits::fields)})},
          [folder](Call& call) { return Packed(Answer(call, folder)); });
    // The address may end with a number, by which a game that has an older picture gets the new one.
    on.On({"GET /pictures/*", Line("*")}, [folder](Call& call) -> HttpReply {
        const std::string& name = call.parts[0];
        const std::string type = TypeOfPicture(name), picture = folder + "/pictures/" + name;
        const bool isPicture = !folder.empty() && !type.empty() && name.find_first_of("/\\") == name.npos;
        if (!isPicture || !Files::Exists(picture)) return {.status = 404};
        return {.headers = {{"Content-Type", type}}, .file = picture};
    });
}

}
