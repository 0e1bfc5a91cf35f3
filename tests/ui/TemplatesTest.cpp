// One sweep over every layout that ships with the game. A screen's own tests then only check what is special about it.
#include "engine/base/Event.h"
#include "engine/base/Log.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/layout/Template.h"
#include "fight/engine/FightTypes.h"
#include "services/platform/PlatformTypes.h"
#include "support/FieldCoverage.h"
#include "support/UiPlayer.h"
#include "ui/UiFramework.h"
#include "ui/framework/PanelBase.h"

#include <algorithm>
#include <filesystem>
#include <gmock/gmock.h>

static std::vector<std::string> AllTemplates()
{
    std::vector<std::string> paths;
    for (const auto& file : std::filesystem::recursive_directory_iterator("content")) {
        std::string path = std::filesystem::relative(file.path(), "content").replace_extension().generic_string();
        if (path.starts_with("ui/")) path.erase(0, 3);
        // Archetypes are no templates of their own: they show what their users give them.
        if (file.path().extension() == ".xml" && !path.starts_with("archetypes/")) paths.push_back(path);
    }
    std::sort(paths.begin(), paths.end());
    return paths;
}

/// What the log complains of while it lives: missing texts and sprites that code asks for, too.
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

/// Screens are named like their classes.
static bool HasItsClass(const SceneObject& object, const std::string& path)
{
    const auto& components = object.Components();
    return !path.starts_with("03_UI_Assets/") ||
           std::any_of(components.begin(), components.end(),
                       [](const auto& component) { return ComponentTypes::NameOf(*component).starts_with("Panel"); });
}

TEST(Templates, ClassesListAllTheirMembers)
{
    UiFramework::Start();
    RegisterFightTypes();
    RegisterPlatformTypes();
    EXPECT_THAT(ForgottenMembers(), testing::IsEmpty());
}

TEST(Templates, EachOneLoadsOpensClosesAndLeavesNothingBehind)
{
    UiFramework::Start();
    RegisterFightTypes();
    RegisterPlatformTypes();
    UiPlayer::RunFrames();
    for (const std::string& path : AllTemplates()) {
        SCOPED_TRACE(path);
        EXPECT_THAT(Templates::ProblemsOf(path), testing::IsEmpty());
        int subscribers = EventState::totalSubscribers;
        Complaints complaints;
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
        EXPECT_EQ(EventState::totalSubscribers, subscribers) << "something still listens";
        EXPECT_THAT(complaints.lines, testing::IsEmpty());
    }
}
