/*
 * Announces the modes and drills that new levels have opened. They wait in the player's
 * levelUpModes, a queue saved under eSave::XP_LEVEL. ShowModeUnlocked empties it, keeps what there
 * is something to tell about and picks one of the three ShowPopup overloads, which all end in
 * Show; that fills in the texts and hides them. Once the popup is open, DelayedShowPopup reveals
 * them in step with the stars. ForgetModeOf takes a mode out of the same queue when its screen is
 * visited. Alliances bypass the queue: ShowAlliances relies on a tutorial flag instead.
 */
#include "screens/frame/PanelPopupModeUnlocked.h"

#include "backend/async/QV_ServerLayer.h"
#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/data/Texts.h"
#include "engine/render/Texture.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/widgets/UiBounds.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"
#include "player/drills/ScenarioDB.h"
#include "player/drills/UILoc.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/TutorialProgressionData.h"
#include "screens/frame/NavigationBadges.h"
#include "screens/frame/PanelMenuNavigation.h"
#include "services/analytics/Reports.h"
#include "social/alliance/AllianceManager.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/effects/StarBurst.h"

#include <algorithm>
#include <utility>

LISTED_COMPONENT(PanelPopupModeUnlocked);

void PanelPopupModeUnlocked::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, textureMode, objInfo, labelInfoTitle, labelInfo, vfxUnlock);
}

/// Returns the drills that were opened since the popup was last shown. `modes` lists everything that was opened since
/// then, with TRAINING once for each drill. So the drills that open at the highest levels are the new ones.
static std::vector<const ScenarioDef*> NewDrills(const std::deque<eGameMode>& modes)
{
    std::vector<const ScenarioDef*> open;
    // The loop variable must stay a reference, because the pointers kept in `open` have to point
    // into the database. Drills without a positive unlock level are left out, as no level opens
    // them.
    for (const ScenarioDef& drill : ScenarioDB::Get().scenarios)
        if (drill.unlockLevel > 0 && drill.IsUnlocked()) open.push_back(&drill);
    // The sort is stable, so drills that open at the same level keep the database's order.
    std::ranges::stable_sort(open, std::ranges::greater(), &ScenarioDef::unlockLevel);
    const auto waiting = static_cast<size_t>(std::ranges::count(modes, eGameMode::TRAINING));
    // With drills open at levels 3, 8 and 12 and TRAINING queued twice, the sorted list is 12, 8,
    // 3 and the first two remain. Without the minimum, a queue with more entries than open drills
    // would pad the list with null pointers.
    open.resize(std::min(open.size(), waiting));
    return open;
}

/// Opens the popup about the modes and drills that new levels have opened since it was last shown. Returns false if
/// there are none.
bool PanelPopupModeUnlocked::ShowModeUnlocked(PopupManagerButtonDelegate callback)
{
    // A reference, so that the exchange further down empties the player's own queue and not a
    // copy.
    std::deque<eGameMode>& waiting = PlayerData::Current().m_XpLevels.levelUpModes;
    if (waiting.empty()) return false;
    std::vector<eGameMode> modes;
    // TRAINING has no title in GetInfoTitle and drops out here; it comes back as the drills that
    // NewDrills finds.
    std::ranges::copy_if(waiting, std::back_inserter(modes),
                         [](eGameMode mode) { return !GetInfoTitle(mode).empty(); });
    std::erase(modes, eGameMode::ALLIANCE_EVENT); // events of alliances have a popup of their own
    // This has to happen before the queue is emptied, since NewDrills counts the TRAINING entries
    // in it.
    const std::vector<const ScenarioDef*> drills = NewDrills(waiting);
    // The whole queue is cleared, including entries that get no line in the popup, so they aren't
    // looked at again next time.
    const std::deque<eGameMode> told = std::exchange(waiting, {});
    PlayerSaveData::MarkDirty(eSave::XP_LEVEL);
    // Puts the complete old queue back, so that the same news can be told again. It holds its own
    // copy of the queue and doesn't depend on the locals of this call.
    const auto tellLater = [told] {
        PlayerData::Current().m_XpLevels.levelUpModes = told;
        PlayerSaveData::MarkDirty(eSave::XP_LEVEL);
    };
    // The callback is moved away here, so `tell` may run only once per call; each path below uses
    // it at most once.
    const auto tell = [&](const auto&... what) {
        const auto popup = Popups::Ask<PanelPopupModeUnlocked>("ModeUnlocked", std::move(callback), what...);
        PopupManager::GetInstance()->LetRestoreWhenPressing(popup, tellLater);
        return static_cast<bool>(popup);
    };
    // Two or more pieces of news share one page, while a single drill or mode gets a page of its
    // own. If nothing is left, the last line returns false without opening a popup.
    if (modes.size() + drills.size() > 1) return tell(modes, drills);
    if (!drills.empty()) return tell(*drills.front());
    return !modes.empty() && tell(modes.front());
}

// Screens other than these three map to NONE. The save is marked only if an entry was really
// removed.
void PanelPopupModeUnlocked::ForgetModeOf(UIManager::MenuState screen)
{
    using enum UIManager::MenuState;
    const eGameMode mode = screen == VERSUS    ? eGameMode::PVP_EVENT
                           : screen == EVENTS  ? eGameMode::PVE_EVENT
                           : screen == VEXHOLD ? eGameMode::VEXHOLD
                                               : eGameMode::NONE;
    if (PlayerData::Exists() && std::erase(PlayerData::Current().m_XpLevels.levelUpModes, mode) > 0)
        PlayerSaveData::MarkDirty(eSave::XP_LEVEL);
}

bool PanelPopupModeUnlocked::ShowAlliances()
{
    const bool isOpen = QV_ServerLayer::IsEnabled() && !NavigationBadges::IsLocked(NavigationState::ALLIANCE);
    // Leaving here doesn't touch the tutorial flag, so a later call can still tell the player once
    // alliances are open to him.
    if (!isOpen || TutorialProgressionData::IsComplete(eTutorial::ALLIANCE_1)) return false;
    GameManager::Manager<TutorialProgressionData>()->SetTutorialComplete(eTutorial::ALLIANCE_1);
    Reports::Record("OnAllianceUnlocked");
    PlayerSaveData::MarkDirty(eSave::PROGRESSION);
    // The flag is already set at this point, so a player who is in an alliance by now counts as
    // told and doesn't get the popup later either.
    return !AllianceManager::MyClan() &&
           static_cast<bool>(Popups::Open<PanelPopupModeUnlocked>(eGameMode::ALLIANCE_EVENT));
}

std::string PanelPopupModeUnlocked::GetInfoTitle(eGameMode mode)
{
    // The empty default also serves as the filter in ShowModeUnlocked. A mode that gets a key here
    // is announced from then on, and needs texts under that key with the endings _1 to _3 as well
    // as a fitting picture in PictureOf.
    switch (mode) {
    case eGameMode::PVE_EVENT:
    case eGameMode::CAMPAIGN_EVENT:
        return "k_POP_MODE_EV_INFO";
    case eGameMode::PVP_EVENT:
        return "k_POP_MODE_PVP_INFO";
    case eGameMode::ALLIANCE_EVENT:
        return "k_POP_MODE_ALLIANCE_INFO";
    case eGameMode::VEXHOLD:
        return "k_POP_MODE_VH_INFO";
    default:
        return "";
    }
}

std::string PanelPopupModeUnlocked::GetInfo(eGameMode mode, int index)
{
    const std::string title = GetInfoTitle(mode);
    // For PVP_EVENT and index 2 this gives k_POP_MODE_PVP_INFO_2.
    return title.empty() ? "" : title + "_" + std::to_string(index);
}

/// The picture that the mode's own screen shows while it is locked.
static const char* PictureOf(eGameMode mode)
{
    switch (mode) {
    case eGameMode::PVP_EVENT:
        return "NewsFeed/Versus";
    case eGameMode::VEXHOLD:
        return "Alliance/LockedCage";
    case eGameMode::ALLIANCE_EVENT:
        return "Alliance/Locked";
    default:
        return "Alliance/LockedEvents";
    }
}
static constexpr const char* pictureOfDrills = "NewsFeed/Squad";

void PanelPopupModeUnlocked::ShowPopup(eGameMode mode)
{
    std::vector<std::string> lines;
    for (int index = 1; index <= 3; ++index) lines.push_back(Texts::Get(GetInfo(mode, index)));
    Show(Texts::Get(GetInfoTitle(mode)), lines, PictureOf(mode));
}

void PanelPopupModeUnlocked::ShowPopup(const ScenarioDef& drill)
{
    // Only the page for a single drill replaces the popup's heading; the other two leave the one
    // that the label already has.
    labelTitle->SetText(Texts::Get("k_POP_DRILL_UNLOCK_TITLE"));
    Show(UILoc::Get(drill.unlockTitleKey, Texts::Format("k_POP_MODE_TRAINING_INFO", drill.GetName())),
         {UILoc::Get(drill.objectiveKey, drill.objective), Texts::Get("k_POP_MODE_TRAINING_INFO_1")}, pictureOfDrills);
}

void PanelPopupModeUnlocked::ShowPopup(const std::vector<eGameMode>& modes,
                                       const std::vector<const ScenarioDef*>& drills)
{
    constexpr size_t mostExplained = 3; // if more are new, there is room for their names only
    // All drills together take one row. Two modes and four drills make three rows, which are
    // explained; three modes and one drill make four, which show titles only.
    const bool areExplained = modes.size() + !drills.empty() <= mostExplained;
    std::vector<std::string> lines;
    const auto add = [&](const std::string& title, const std::string& info) {
        lines.push_back("[F5D67A]" + title + "[-]" + (areExplained ? "\n" + info : ""));
    };
    for (eGameMode mode : modes) add(Texts::Get(GetInfoTitle(mode)), Texts::Get(GetInfo(mode, 1)));
    std::vector<std::string> names;
    for (const ScenarioDef* drill : drills) names.push_back(drill->GetName());
    if (!names.empty())
        add(Texts::Format("k_POP_MODE_TRAINING_INFO", Texts::Listed(names)), Texts::Get("k_POP_MODE_TRAINING_INFO_1"));
    // One picture has to stand for all the news, and the first mode's is taken.
    Show(Texts::Get("k_POP_MODE_SEVERAL"), lines, modes.empty() ? pictureOfDrills : PictureOf(modes.front()));
}

void PanelPopupModeUnlocked::Show(const std::string& title, const std::vector<std::string>& lines,
                                  const std::string& picture)
{
    textureMode->SetTexture(Resources::Load<Texture>("03_UI_Assets/Textures/" + picture));
    labelInfoTitle->SetText(title);
    size_t index = 0;
    // Labels without a line are emptied, so that no earlier text remains in them; lines beyond the
    // last label aren't shown.
    for (Label* line : labelInfo->Object().GetAllInChildren<Label>()) {
        line->SetText(index < lines.size() ? lines[index] : "");
        ++index;
    }
    LayoutInfoRows();
    objInfo->SetActive(false);            // hidden until the effect with the stars begins
    labelInfo->Object().SetActive(false); // hidden until the stars have flown by, so that they don't cover the text
}

void PanelPopupModeUnlocked::OnOpened() { StartRoutine(DelayedShowPopup()); }
void PanelPopupModeUnlocked::OnUncovered()
{
    // Brings about the end state of DelayedShowPopup at once, so the texts are visible even if
    // that routine hasn't reached its end.
    objInfo->SetActive(true);
    labelInfo->Object().SetActive(true);
}

/// Places the lines one below the other, all in the same size of letters, which shrinks for languages that need more
/// room.
void PanelPopupModeUnlocked::LayoutInfoRows()
{
    constexpr float INFO_ROWS_BOTTOM_LIMIT = -300.0f;
    constexpr int INFO_MAX_FONT_STEP_DOWN = 12;
    const auto lines = labelInfo->Object().GetAllInChildren<Label>();
    if (lines.empty()) return;
    const int largest = lines.front()->FontSize();
    // If the labels start at size 40, this tries 40, 38 and so on down to 28. If even the smallest
    // size reaches below the limit, it stays. The rows must be repositioned before each
    // measurement, because their places depend on the size of the letters.
    for (int size = largest; size >= largest - INFO_MAX_FONT_STEP_DOWN; size -= 2) {
        for (Label* line : lines) line->SetFontSize(size);
        labelInfo->Reposition();
        if (UiBounds::InParent(labelInfo->Object()).y >= INFO_ROWS_BOTTOM_LIMIT) return;
    }
}

Routine PanelPopupModeUnlocked::DelayedShowPopup()
{
    constexpr float untilInfo = 0.35f, untilSound = 0.5f;
    co_await Seconds(untilInfo);
    vfxUnlock->Play();
    objInfo->SetActive(true);
    // The waits add up: the box and the stars come after 0.35 seconds, the sound and the text
    // after 0.85.
    co_await Seconds(untilSound);
    AudioManager::Instance().PlayAudio(eAudioSource::UI, "Badge_Unlock");
    labelInfo->Object().SetActive(true);
}
