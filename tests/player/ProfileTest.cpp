// The player's name, picture and titles, and what other players may read about them.
#include "player/OnePlayer.h"

#include "backend/UserNames.h"
#include "backend/ZPLPlayerStats.h"
#include "items/kinds/ePasses.h"
#include "items/tables/Collectables.h"
#include "online/AsyncGameManager.h"
#include "player/COwnedCharacter.h"
#include "player/profile/PlayerProfileData.h"
#include "player/profile/ProfileScores.h"
#include "player/profile/SummaryData.h"
#include "player/save/ServerSave.h"
#include "roster/CharacterDetails.h"

using Profile = OnePlayer;

constexpr auto titan = static_cast<eCharacterNames>(2), juniper = static_cast<eCharacterNames>(11);

// A name needs 3 to 14 characters, and these aren't bytes: the Arabic name has 10 characters but
// takes 19 bytes in UTF-8.
TEST(UserName, MayHaveLettersOfEveryAlphabet)
{
    // Cassandra and Scunthorpe contain rude words as mere parts of a word, which must not count
    // against them.
    for (const char* good : {"Max", "Jörg_7", "بطل_الحلبة", "12345678901234", "Cassandra", "Scunthorpe"})
        EXPECT_TRUE(UserNames::IsValid(good)) << good;
    // These go through UpdateUserName, so the rules must also hold where a name is changed. Digits
    // in place of letters, a capital or an underscore don't hide a rude word, and Bot_ at the
    // start is refused in capitals or not.
    for (const char* bad :
         {"", "ab", "two words", "123456789012345", "Bot_77", "bOT_x", "a`b~c", "5h1tHappens", "Big_Ass"})
        EXPECT_FALSE(AsyncGameManager::UpdateUserName(bad)) << bad;
    // The signs go but the letter between the brackets stays, so a tag loses its effect and leaves
    // a b.
    EXPECT_EQ(UserNames::Filter("[b]M a#x^"), "bMax");
}

TEST(UserName, LinesKeepWhatEverybodyTypes)
{
    // U+202E reverses the writing direction of what follows, so it is dropped along with the line
    // break and the signs of markup, while Arabic letters stay.
    const std::pair<const char*, const char*> typed[] = {
        {"  für dich, ok?", "für dich, ok?"}, {"مرحبا! كيف الحال؟", "مرحبا! كيف الحال؟"}, {"[b]<x>=1\n\u202E", "bx1"}};
    for (const auto& [line, kept] : typed) EXPECT_EQ(UserNames::FilterLine(line), kept);
    // The stars replace everything between two spaces, punctuation included: "(oak.com)," becomes
    // "***". A dot alone makes no address, as Well.done and 3.5 show.
    const std::pair<const char*, const char*> said[] = {{"see www.x.y now", "see *** now"},
                                                        {"Example.com/a is mine.", "*** is mine."},
                                                        {"mine (oak.com), see:oak.eu", "mine *** ***"},
                                                        {"what,ass! a.s.s", "*** ***"},
                                                        {"Well.done, 3.5 points...", "Well.done, 3.5 points..."},
                                                        {"455 points by 7:17, 5h1t!", "455 points by 7:17, ***"},
                                                        {"risikofreudig, scraping by", "risikofreudig, scraping by"}};
    for (const auto& [line, tamed] : said) EXPECT_EQ(UserNames::CensorLine(line), tamed);
}

TEST_F(Profile, ShowsOthersWhatIsStillGood)
{
    Player().AddedCharactersToOwnedList(titan, eRarity::STAR_1, 1, "");
    Items().AddTitles(static_cast<eTitle>(2), "");
    Player().SetActiveTitle(static_cast<eTitle>(2));
    Player().SetCustomProfileIcon("Profile_02");
    Player().m_inventory->m_OwnedSeasonPass.m_SubscriptionEndTime = now + 10;
    PlayerProfileData own;
    own.UpdateMyProfileData();
    // The VIP pass is filled in by hand, while title, picture and season pass come from the player
    // through UpdateMyProfileData.
    own.VipPassExpireTime = now + 10;
    own.VipPassType = 2;

    PlayerProfileData seen; // the profile on another player's device
    seen.Load(own.Pack());
    ASSERT_TRUE(seen.GetActiveTitle());
    EXPECT_EQ(seen.GetActiveTitle()->m_eTitle, static_cast<eTitle>(2));
    EXPECT_EQ(seen.GetAllTitles().size(), 1u);
    EXPECT_EQ(seen.CustomProfileIcon, "Profile_02");
    // Both passes end at now + 10, and that second itself no longer counts.
    EXPECT_TRUE(seen.IsSeasonPassValid(now + 9));
    EXPECT_FALSE(seen.IsSeasonPassValid(now + 10));
    EXPECT_EQ(seen.GetValidVipPass(now + 9), eSubscriptionVipPassType::VIP_PASS_PLUS);
    EXPECT_EQ(seen.GetValidVipPass(now + 10), eSubscriptionVipPassType::NONE);
    seen.ActiveSelectedTitle = static_cast<eTitle>(99); // a title of a newer version
    // A title that this game doesn't know gives nothing, so callers must check the result before
    // they use it.
    EXPECT_FALSE(seen.GetActiveTitle());
}

TEST_F(Profile, ScoresTellMenFromWomen)
{
    Player().AddedCharactersToOwnedList(titan, eRarity::STAR_1, 1, "");
    Player().AddedCharactersToOwnedList(juniper, eRarity::STAR_1, 1, "");
    // The half point tells rounded scores from exact ones: 101 comes from 100.5, while 170.5 is
    // the exact sum of both ratings.
    Player().GetOwnedCharacterDetails(titan, eRarity::STAR_1)->m_CharRating = 100.5f;
    Player().GetOwnedCharacterDetails(juniper, eRarity::STAR_1)->m_CharRating = 70.0f;
    ProfileScores scores = ProfileScores::Of(Player());
    EXPECT_EQ(scores.rank, 2);
    EXPECT_EQ(scores.hp, 171.0);
    EXPECT_EQ(scores.x1, 101.0);
    EXPECT_EQ(scores.x6, 170.5);
    EXPECT_EQ(scores.x14, 1.0);
    EXPECT_EQ(scores.x16, 70.0);
}

TEST_F(Profile, TheServersCopyOfTheSaveComesBackWhole)
{
    Player().AddedCharactersToOwnedList(titan, eRarity::STAR_1, 1, "");
    Json save = Json::Object();
    // The quotes and the backslash need escaping in JSON, so they show whether a value survives
    // packing unchanged.
    save.Set("Wallet", "10|\"60\"\\|0");
    save.Set("progessionData", Json::Parse(R"({"tutorial": [1, 2]})").ValueOr({}));
    save.Set("ZUV_LocalProfile", "of this device");
    ServerSave::Fields fields = ServerSave::Pack(save, SummaryData::PackPlayerData(Player()));
    // the wallet can't be found in the text, since the save is packed so that others can't read it
    EXPECT_EQ(fields.at("gameData").find("Wallet"), std::string::npos);

    Result<Json> back = ServerSave::Unpack(fields);
    ASSERT_TRUE(back) << back.Error();
    // What belongs to the device stays out of the server's copy, so it is removed before
    // comparing.
    save.Remove("ZUV_LocalProfile");
    EXPECT_EQ(back->Write(), save.Write());
    // The summary is packed like the save itself, so Unpack can read it once it stands under
    // gameData.
    Result<Json> summary = ServerSave::Unpack({{"gameData", fields.at("summary")}, {"compressed", "1"}});
    ASSERT_TRUE(summary);
    EXPECT_EQ(SummaryData::Load((*summary)["mysummary"].Text()).PlayerTopCharacters.size(), 1u);

    // An empty text, rubbish and a packed save without its first 40 characters must give an error
    // rather than part of a save.
    for (const std::string& damaged : {std::string(), std::string("rubbish"), fields.at("gameData").substr(40)})
        EXPECT_FALSE(ServerSave::Unpack({{"gameData", damaged}, {"compressed", "1"}}));
}

TEST(ZPLPlayerStats, ReadsNumbersThatAreTexts)
{
    // Numbers and truth values may come as texts, and a null doesn't spoil the rest. No clan icon
    // is given here, so ClanIcon falls back to Alliance_01.
    auto stats = ZPLPlayerStats::UserExtractedData(
        R"({"clanName": "Red", "RarityType_HERO": "4", "level": 12, "isPaidUser": "True", "xp": null})");
    ASSERT_TRUE(stats);
    EXPECT_EQ(stats->clanName, "Red");
    EXPECT_EQ(stats->countHero, 4);
    EXPECT_EQ(stats->level, 12);
    EXPECT_TRUE(stats->isPaidUser);
    EXPECT_EQ(stats->ClanIcon(), "Alliance_01");
    EXPECT_FALSE(ZPLPlayerStats::UserExtractedData("[1]"));
    // A text that is no number makes the whole reading fail instead of leaving the level at some
    // default.
    EXPECT_FALSE(ZPLPlayerStats::UserExtractedData(R"({"level": "twelve"})"));
}
