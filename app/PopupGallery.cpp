// Scenes for looking at screens: `play --scene Popups`, `play --scene Controls`, and any layout by its path with
// `play --layout Gallery/Controls`.
#include "engine/data/Texts.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/layout/Template.h"
#include "engine/ui/widgets/Grid.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/TextKey.h"
#include "ui/UiFramework.h"
#include "ui/framework/PopupManager.h"
#include "ui/popups/PanelPopupRoster.h"

static void ClearScreen()
{
    UiFramework::Start();
    Camera& camera = UiRoot::Get().GetCamera();
    camera.clearsColor = true;
    camera.background = {0.08f, 0.1f, 0.2f, 1.0f};
}

static Routine BuildPopups(Scene&)
{
    ClearScreen();
    static const RosterEntry kinds[] = {{"", "The Colossus", "Powerhouse", {0.93f, 0.35f, 0.27f, 1.0f}, 0.92f},
                                        {"", "High Flyer", "Acrobat", {0.32f, 0.75f, 1.0f, 1.0f}, 0.71f},
                                        {"", "Master of Holds", "Technician", {0.36f, 0.82f, 0.47f, 1.0f}, 0.8f},
                                        {"", "Crowd Favourite", "Showman", {0.96f, 0.72f, 0.18f, 1.0f}, 0.64f}};
    std::vector<RosterEntry> entries;
    for (int i = 1; i <= 20; ++i) {
        RosterEntry entry = kinds[i % 4];
        entry.name = Texts::Get("k_ROSTER_NAME_" + std::to_string(i));
        entry.power -= static_cast<float>(i % 7) * 0.05f;
        entries.push_back(entry);
    }
    auto popup = PopupManager::GetInstance()->ActivatePopUp<PanelPopupRoster>("PanelPopupRoster");
    popup->ShowPopup(Texts::Get("k_ROSTER_TITLE"), entries);
    co_return;
}

static Routine BuildControls(Scene&)
{
    ClearScreen();
    Templates::Make("Gallery/Controls", UiRoot::Get().Object());
    co_return;
}

static void NameEmptyLabels(const SceneObject& object)
{
    for (Label* label : object.GetAllInChildren<Label>(true))
        if (label->Text().empty() && !label->Get<TextKey>() && label->Name().starts_with("label"))
            label->SetText(label->Name());
}

/// Lists get some rows, where their template is named like the screen: "PanelPopupRosterObject".
static void FillLists(const SceneObject& object, const std::string& path)
{
    if (!Templates::Exists(path + "Object")) return;
    for (Grid* grid : object.GetAllInChildren<Grid>(true)) {
        if (grid->Object().ChildCount() > 0) continue;
        for (int i = 0; i < 12; ++i) Templates::Make(path + "Object", grid->Object());
        grid->Reposition();
    }
}

/// As it is before any code fills it: its labels show their names.
static Routine BuildLayout(std::string path)
{
    ClearScreen();
    Ref<SceneObject> layout = Templates::Make(path, UiRoot::Get().Object());
    if (!layout) co_return;
    FillLists(*layout, path);
    NameEmptyLabels(*layout);
    if (auto* panel = layout->Get<PanelBase>()) {
        panel->Initialize(true);
        panel->Enable(true);
    }
}

void RegisterLayoutScene(const std::string& name, const std::string& path)
{
    Scenes::Register(name, [path](Scene&) { return BuildLayout(path); });
}

void RegisterPopupGallery()
{
    Scenes::Register("Popups", BuildPopups);
    Scenes::Register("Controls", BuildControls);
}
