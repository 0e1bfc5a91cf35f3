// Checks every layout that ships with the game, so that a screen's own tests only check what is special about it.
#include "engine/base/Event.h"
#include "engine/base/program/Log.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/layout/Template.h"
#include "fight/FightTypes.h"
#include "game/stage/MenuStage.h"
#include "player/PlayerTypes.h"
#include "screens/UiFramework.h"
#include "services/platform/PlatformTypes.h"
#include "support/FieldCoverage.h"
#include "support/UiPlayer.h"
#include "ui/framework/PanelBase.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <gmock/gmock.h>
#include <regex>
#include <set>

static std::vector<std::string> AllTemplates()
{
    std::vector<std::string> paths;
    for (const auto& file : std::filesystem::recursive_directory_iterator("content")) {
        std::string path = std::filesystem::relative(file.path(), "content").replace_extension().generic_string();
        if (path.starts_with("ui/")) path.erase(0, 3);
        // Archetypes aren't complete templates: the layouts that use them add the contents.
        if (file.path().extension() == ".xml" && !path.starts_with("archetypes/")) paths.push_back(path);
    }
    std::sort(paths.begin(), paths.end());
    return paths;
}

/// Records the log's complaints while it exists, including missing texts and sprites.
class Complaints
{
public:
    Complaints()
    {
        m_listener = Log::AddListener([this](LogKind kind, std::string_view message, std::string_view) {
            if (kind != LogKind::Log) lines.emplace_back(message);
        });
    }
    ~Complaints() { Log::RemoveListener(m_listener); }
    std::vector<std::string> lines;

private:
    int m_listener = 0;
};

/// Whether the screen's object has the class after which its layout is named.
static bool HasItsClass(const SceneObject& object, const std::string& path)
{
    const auto& components = object.Components();
    return !path.starts_with("03_UI_Assets/") ||
           std::any_of(components.begin(), components.end(), [&](const auto& component) {
               const std::string name = ComponentTypes::NameOf(*component);
               return name.starts_with("Panel") || path.ends_with("/" + name);
           });
}

TEST(Templates, ClassesListAllTheirMembers)
{
    UiFramework::Start();
    RegisterFightTypes();
    RegisterPlatformTypes();
    RegisterMenuStageTypes();
    EXPECT_THAT(ForgottenMembers(), testing::IsEmpty());
}

static void OpenAndClose(const std::string& path)
{
    Ref<SceneObject> object = Templates::Make(path, UiRoot::Get().Object());
    ASSERT_TRUE(object);
    EXPECT_TRUE(HasItsClass(*object, path)) << "nobody registered its class";
    if (auto* panel = object->Get<PanelBase>()) {
        panel->Initialize(true);
        panel->Enable(false);
        UiPlayer::RunSeconds(panel->delayOn + 0.2f);
        EXPECT_TRUE(panel->GetActive());
        panel->Disable(false);
        UiPlayer::RunSeconds(panel->delayOff + 0.2f);
        EXPECT_FALSE(panel->GetActive());
    }
    UiPlayer::RunFrames(2);
    object->Destroy();
    UiPlayer::RunFrames();
}

TEST(Templates, EachOneLoadsOpensClosesAndLeavesNothingBehind)
{
    UiFramework::Start();
    RegisterFightTypes();
    RegisterPlatformTypes();
    RegisterMenuStageTypes();
    UiPlayer::RunFrames();
    for (const std::string& path : AllTemplates()) {
        SCOPED_TRACE(path);
        EXPECT_THAT(Templates::ProblemsOf(path), testing::IsEmpty());
        Complaints complaints;
        // the first opening isn't compared, since objects that live until the program ends may begin to listen then
        OpenAndClose(path);
        int subscribers = EventState::totalSubscribers;
        OpenAndClose(path);
        EXPECT_EQ(EventState::totalSubscribers, subscribers) << "something still listens";
        EXPECT_THAT(complaints.lines, testing::IsEmpty());
    }
}

/// Shows each popup with the example contents that its screens define. PICTURES=/tmp saves pictures of them.
TEST(Templates, PopupsShowWhatTheyAreGiven)
{
    UiFramework::Start();
    RegisterFightTypes();
    RegisterPlatformTypes();
    RegisterPlayerTypes();
    UiPlayer::RunFrames();
    for (const Popups::Example& example : Popups::All()) {
        SCOPED_TRACE(example.name);
        Complaints complaints;
        example.show();
        UiPlayer::RunSeconds(1.0f);
        EXPECT_TRUE(PopupManager::GetInstance()->GetPopupReallyActive());
        UiPlayer::Picture(example.name);
        while (PopupManager::GetInstance()->GetPopupActive()) PopupManager::GetInstance()->DeactivatePopup();
        UiPlayer::RunFrames(2);
        EXPECT_THAT(complaints.lines, testing::IsEmpty());
    }
}

/// Opens each popup on a free screen and behind another one, and closes it while it is still coming in.
TEST(Templates, PopupsMayBeInterruptedAtAnyMoment)
{
    UiFramework::Start();
    RegisterFightTypes();
    RegisterPlatformTypes();
    UiPlayer::RunFrames();
    // opens the menu first, as it is there before anybody opens a popup
    OpenAndClose("03_UI_Assets/Prefabs/Menu/PanelMenuHome");
    double first = 0.0, later = 0.0; // milliseconds of the slowest screen: at its first opening, and at later ones
    auto open = [](const std::string& name, double& slowest) {
        timespec begun{}, now{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &begun);
        auto popup = PopupManager::GetInstance()->ActivatePopUp<PopUpBase>(name);
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
        double taken = static_cast<double>(now.tv_sec - begun.tv_sec) * 1e3 +
                       static_cast<double>(now.tv_nsec - begun.tv_nsec) / 1e6;
        slowest = std::max(slowest, taken);
        return popup;
    };
    constexpr std::string_view folder = "03_UI_Assets/Prefabs/Popup/";
    for (const std::string& path : AllTemplates()) {
        if (!path.starts_with(folder) || path.ends_with("Object")) continue;
        SCOPED_TRACE(path);
        std::string name = path.substr(folder.size());
        int subscribers = EventState::totalSubscribers;
        Complaints complaints;
        for (bool isBehind : {false, true}) {
            Ref<PopUpBase> front =
                isBehind ? PopupManager::GetInstance()->ActivatePopUp<PopUpBase>("PanelPopupOk") : Ref<PopUpBase>();
            Ref<PopUpBase> popup = open(name, isBehind ? later : first);
            ASSERT_TRUE(popup);
            EXPECT_TRUE(std::ranges::count(Popups::All(), ComponentTypes::NameOf(*popup), &Popups::Example::name))
                << "its family of screens doesn't list it";
            UiPlayer::RunFrames(2);
            if (front) front->ClosePopup(true);
            UiPlayer::RunSeconds(0.05f);
            EXPECT_TRUE(popup->Object().IsActive());
            popup->ClosePopup(true);
            UiPlayer::RunFrames(2);
            EXPECT_FALSE(popup);
        }
        EXPECT_EQ(EventState::totalSubscribers, subscribers) << "something still listens";
        EXPECT_THAT(complaints.lines, testing::IsEmpty());
    }
    std::printf("opened in %.2f ms the first time, in %.2f ms later\n", first, later);
}

/// Each size that only one page has makes the pages look less alike.
TEST(Templates, WriteInAFewSizesOnly)
{
    const std::set<std::string> sizes{"28", "34", "40", "48", "58", "70", "84", "100", "120", "150", "200", "240"};
    const std::regex font(R"re([ {]font(?:="|:)(\d+))re");
    for (const auto& file : std::filesystem::recursive_directory_iterator("content/ui")) {
        if (file.path().extension() != ".xml") continue;
        std::ifstream in(file.path());
        const std::string layout{std::istreambuf_iterator<char>(in), {}};
        for (std::sregex_iterator found(layout.begin(), layout.end(), font), end; found != end; ++found)
            EXPECT_TRUE(sizes.contains((*found)[1])) << (*found)[1] << " in " << file.path();
    }
}
