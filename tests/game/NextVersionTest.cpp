// A save that an imagined next version of the game has written: with another section, and another field in each of
// those that always have the same fields. Where this version may play on with it, all of that stays. Where it may not,
// nothing on the disk changes.
#include "engine/data/Files.h"
#include "engine/data/KeptFiles.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/data/Text.h"
#include "game/ManyDays.h"
#include "player/save/SyncInfo.h"
#include "services/platform/Device.h"
#include "support/Frames.h"
#include "support/GameProcess.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PopupManager.h"

#include <functional>
#include <gmock/gmock.h>
#include <map>

namespace {

constexpr const char* newSection = "hallOfFame";
constexpr const char* versionField = "^"; // separates the fields of the section "myPlayerData"

/// Returns the version's field in the section "myPlayerData".
std::string& VersionIn(std::vector<std::string>& fields) { return fields[7]; }

/// Each section's text, with a field that this version doesn't know. `add` gets the section's name, by which the field
/// is found again.
struct Addition
{
    const char* section;
    std::function<Json(const Json& saved, const std::string& field)> add;
};

auto After(const char* separator)
{
    return [=](const Json& saved, const std::string& field) { return Json(saved.Text() + separator + field); };
}
/// For texts in which the sign stands after each field.
auto Before(const char* end)
{
    return [=](const Json& saved, const std::string& field) { return Json(saved.Text() + field + end); };
}
Json WithMember(Json saved, const std::string& field)
{
    saved.Set(field, field);
    return saved;
}
/// For a record of an event, a JSON text after the event's mode and time.
Json InEachEvent(const Json& saved, const std::string& field)
{
    Json::Members events = saved.AllMembers();
    for (auto& [league, record] : events) {
        const size_t begin = record.Text().find('{');
        record = record.Text().substr(0, begin) + WithMember(*Json::Parse(record.Text().substr(begin)), field).Write();
    }
    return events;
}
Json ForEachWrestler(const Json& saved, const std::string& field)
{
    return Text::Replace(saved.Text(), "~", "|" + field + "~") + "|" + field;
}

const Addition additions[] = {
    {"paidRewards", WithMember},    {"myPlayerData", After("^")},        {"MyCharacters", ForEachWrestler},
    {"Wallet", After("|")},         {"AllianceData", After("|ALD|")},    {"PlayerModeEnergy", Before(";")},
    {"GiftData", After("@")},       {"TeamSystem", Before("^")},         {"syncInfo", Before("#")},
    {"progessionData", WithMember}, {"existingEventsData", InEachEvent}, {"inbox", WithMember},

    {"AchSaveData", WithMember},    {"collnSysData", WithMember}};

Json SectionIn(const Json& preferences, const std::string& key)
{
    return Json::Parse(preferences[key].Text(), JsonLimits::Own()).ValueOr({});
}

/// Returns the newest save in the folder of saves, as if the next version had played on with it.
Json SaveOfNextVersion(const std::string& version)
{
    const std::string folder = "tests/game/saves/";
    Json preferences = Json::Parse(Files::Read(folder + Files::List(folder).back()).ValueOr("")).ValueOr({});
    Json sections = Json::List();
    for (const Addition& each : additions) {
        const Json saved = SectionIn(preferences, each.section);
        EXPECT_FALSE(saved.IsNull()) << each.section;
        preferences.Set(each.section, each.add(saved, std::string("next-") + each.section).Write());
        sections.Add(each.section);
    }
    preferences.Set(newSection, Json(Json::Members{{"Oak", 1987}}).Write());
    sections.Add(newSection);
    preferences.Set("SaveSections", sections.Write());
    std::vector<std::string> player = Text::Split(SectionIn(preferences, "myPlayerData").Text(), versionField);
    VersionIn(player) = version;
    preferences.Set("myPlayerData", Json(Text::Join(player, versionField)).Write());
    return preferences;
}

/// Returns the files that the game keeps, each with the hash of its text.
std::map<std::string, size_t> KeptIn(const TemporaryFolder& data)
{
    std::map<std::string, size_t> kept;
    for (const std::string& name : Files::ListDeep(data.Path()))
        if (!name.starts_with("QVLogs/") && name != "running.lock")
            kept[name] = std::hash<std::string>()(Files::Read(data / name).ValueOr(""));
    return kept;
}

class NextVersion : public ManyDays
{
protected:
    void SetUp() override
    {
        ManyDays::SetUp();
        SyncInfo played;
        EXPECT_TRUE(played.Load(Json::Parse(Preferences::GetText(SyncInfo::saveKey)).ValueOr({}).Text()));
        now = static_cast<int64_t>(played.timeStampSec);
    }
};

}

TEST_F(NextVersion, DISABLED_IsFollowedByADay)
{
    StartGame();
    PlayEvents(60.0);
    ClaimAll();
    StartAgainAt(now + day);
    PlayEvents(120.0);
    ClaimAll();
    GameManager::m_instance->OnQuit();
    EXPECT_TRUE(KeptFiles::Finish());
}

TEST(Updates, TakeNothingOfWhatAnotherVersionHasAdded)
{
    const TemporaryFolder data;
    ASSERT_TRUE(Files::Write(data / "Preferences.json", SaveOfNextVersion(Device::BuildVersion()).Write()));
    ASSERT_EQ(GameProcess("NextVersion.DISABLED_IsFollowedByADay", data.Path()).Wait(), 0);
    const Json after = Json::Parse(Files::Read(data / "Preferences.json").ValueOr("")).ValueOr({});
    EXPECT_EQ(SectionIn(after, newSection)["Oak"].Int(), 1987);
    for (const Addition& each : additions)
        EXPECT_TRUE(Text::Contains(after[each.section].Text(), std::string("next-") + each.section)) << each.section;
}

/// The player is told to update the game, and can only close it.
TEST_F(NextVersion, DISABLED_IsLeftAlone)
{
    Game::Start();
    Scenes::Load(firstScene);
    const auto told = [] { return PopupManager::GetInstance()->GetPopup<PanelPopupOk>(); };
    ASSERT_TRUE(RunFramesUntil([&] { return PopupManager::GetInstance() && told() && !told()->GetInTransition(); }));
    EXPECT_EQ(UiPlayer::TextOf(*told(), "labelInfo"), Texts::Get("k_POP_LATER"));
    Preferences::SetInt("anything", 1);
    Preferences::Save();
    UiPlayer::RunSeconds(3.0f);
    told()->OnButton_Center();
    EXPECT_TRUE(Loop::IsQuitting());
}

TEST(Updates, LeaveALaterVersionsSaveAsItIs)
{
    const TemporaryFolder data;
    ASSERT_TRUE(Files::Write(data / "Preferences.json", SaveOfNextVersion("99.001.0000").Write()));
    const auto before = KeptIn(data);
    ASSERT_EQ(GameProcess("NextVersion.DISABLED_IsLeftAlone", data.Path()).Wait(), 0);
    EXPECT_EQ(KeptIn(data), before);
}
