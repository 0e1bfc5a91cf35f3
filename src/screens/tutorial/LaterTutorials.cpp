// Lessons that come when they are first needed: filling a team, healing kits, and partners. Events and versus fights
// have no lessons: PanelPopupModeUnlocked introduces these modes when they open.
#include "determinism/run/DeterminismMode.h"
#include "engine/data/Texts.h"
#include "engine/scene/UnscaledWait.h"
#include "engine/ui/UiRoot.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/CallBackManager.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/TutorialManager.h"
#include "fight/hands/Hands.h"
#include "fight/hud/PanelGamePlayer.h"
#include "fight/hud/PanelGamePlayerTagObject.h"
#include "fight/teams/TagManager.h"
#include "game/GameManager.h"
#include "items/kinds/eHealKitType.h"
#include "items/tables/Consumables.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/save/TutorialProgressionData.h"
#include "roster/CharacterDetails.h"
#include "screens/team/PanelMenuItems.h"
#include "screens/team/PanelMenuSquadSelect.h"
#include "screens/team/builder/PanelMenuSquadSelectTeam.h"
#include "screens/team/builder/SelectCards.h"
#include "screens/tutorial/Lesson.h"
#include "screens/tutorial/PanelTutorial.h"
#include "screens/tutorial/PanelTutorialProgress.h"
#include "screens/tutorial/TutorialChain.h"
#include "services/analytics/Reports.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "ui/framework/PanelNotification.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/lists/UIGridWrap.h"
#include "ui/shared/PanelMenuItemObject.h"

using MenuState = UIManager::MenuState;

static const PanelMenuSquadSelect* Prefight() { return Lesson::Screen<PanelMenuSquadSelect>(); }

// --- The team builder

static const PanelMenuSquadSelectTeam* Builder() { return Lesson::Screen<PanelMenuSquadSelectTeam>(); }

/// Whether the player has such a wrestler, who would fight here.
static bool WouldFight(const PanelMenuSquadSelectTeam& builder, const SquadInfo& who)
{
    const CharacterDetails* own = PlayerData::Current().GetOwnedCharacterDetails(who.ID, who.Rarity);
    return own && !builder.OnlyWatches(*own);
}

/// Returns an empty place in the story team, if the player has a wrestler for it; otherwise null.
static const PanelMenuSquadSelectTeamObject* EmptyPlace()
{
    const PanelMenuSquadSelectTeam* builder = Builder();
    if (!builder || builder->ListActive() || UIManager::GetStateMenu() != MenuState::STORY) return nullptr;
    const auto places = builder->gridTeam->Object().GetAllInChildren<PanelMenuSquadSelectTeamObject>();
    const auto open = std::ranges::count_if(places, [](const auto* place) { return !place->Locked(); });
    if (open <= 2 || PlayerData::Current().m_ownedCharacters.size() < static_cast<size_t>(open)) return nullptr;
    const auto isNew = [&](const auto& owned) {
        const SquadInfo who = owned.second->m_character->Info();
        return WouldFight(*builder, who) &&
               std::ranges::none_of(places, [&](const auto* it) { return it->Who() == who; });
    };
    if (std::ranges::none_of(PlayerData::Current().m_ownedCharacters, isNew)) return nullptr;
    const auto empty =
        std::ranges::find_if(places, [](const auto* place) { return !place->Locked() && !place->Who().Valid(); });
    return empty == places.end() ? nullptr : *empty;
}

static PanelMenuSquadSelectListObject* Candidate()
{
    const PanelMenuSquadSelectTeam* builder = Builder();
    if (!builder || !builder->ListActive()) return nullptr;
    const auto listed = builder->gridList->Object().GetAllInChildren<PanelMenuSquadSelectListObject>();
    const auto free = std::ranges::find_if(listed, [builder](const auto* card) {
        return card->Object().IsActive() && !card->Selected() && WouldFight(*builder, card->Who());
    });
    return free == listed.end() ? nullptr : *free;
}

/// Teaches the player to add a wrestler to the team.
Routine TutorialChain::DelayedMenuTutorialTeam()
{
    const Lesson lesson(eTutorial::TEAM_1);
    co_await WaitForQuiet();
    if (!EmptyPlace()) co_return;
    Lesson::Point(*EmptyPlace(), "k_TUT_TEAM_1_1");
    co_await Until([] { return !Builder() || Builder()->ListActive(); });
    co_await WaitForQuiet();
    bool hasChosen = false;
    // repeated if the window changes its size, since the list then creates new cards
    while (!hasChosen && Candidate()) {
        const Ref<PanelMenuSquadSelectListObject> card = Candidate();
        Lesson::Point(*card);
        co_await Until([card] { return !card || card->Selected() || !Candidate(); });
        hasChosen = card && card->Selected();
    }
    if (Builder()) Lesson::Point(*Builder()->buttonList, hasChosen ? "k_TUT_TEAM_1_4" : "");
    co_await Until([] { return !Builder() || !Builder()->ListActive(); });
    CompleteTutorial(eTutorial::TEAM_1);
}

// --- Kits

namespace {

/// A hurt wrestler before a fight, and the lesson about the kind of healing kit that this wrestler needs.
struct Patient
{
    const CharacterDetails* who = nullptr;
    eTutorial lesson = eTutorial::NONE;
};

Patient FindPatient()
{
    constexpr float isHurt = 0.5f;
    const PanelMenuSquadSelect* prefight = Prefight();
    // events of alliances have their own kinds of healing kits
    const bool isOfAlliance = UIManager::GetStateMenu() == MenuState::ALLIANCE;
    if (!prefight || !prefight->buttonHeal->IsActive() || isOfAlliance) return {};
    for (const CharacterDetails* fighter : prefight->NeededFighters()) {
        if (fighter->m_CurrentHealth > isHurt * fighter->m_Health) continue;
        const eTutorial lesson = fighter->m_CurrentHealth > 0.0f ? eTutorial::HEAL_1 : eTutorial::REVIVE_1;
        if (!TutorialProgressionData::IsComplete(lesson)) return {fighter, lesson};
    }
    return {};
}

}

/// Returns the lesson that the player needs now: about an empty place in a team, or about a hurt wrestler before a
/// fight.
eTutorial TutorialChain::GetLaterDue()
{
    constexpr eTutorial lessons[] = {eTutorial::TEAM_1, eTutorial::HEAL_1, eTutorial::REVIVE_1};
    if (std::ranges::all_of(lessons, &TutorialProgressionData::IsComplete)) return eTutorial::NONE;
    if (!TutorialProgressionData::IsComplete(eTutorial::TEAM_1) && EmptyPlace()) return eTutorial::TEAM_1;
    return FindPatient().lesson;
}

static ItemId KitOf(eTutorial lesson)
{
    const eHealKitType kit = lesson == eTutorial::HEAL_1 ? eHealKitType::HEAL_KIT_XXL : eHealKitType::REVIVE_KIT_XXL;
    return {eItemCategory::HEAL_REVIVE_KIT, static_cast<int>(kit), -1};
}

/// The name of a setting, which stores that the player has been given the lesson's healing kit. It is deleted when the
/// lesson is over.
static std::string NoteOf(eTutorial lesson) { return "KIT_GIVEN_" + EnumText(lesson); }

static void GiveKit(eTutorial lesson)
{
    const ItemId id = KitOf(lesson);
    Reports::Record("OnKitForLesson", {{"kit", ItemInfo::Of(id.category, id.subtype1, 0, 1)}});
    PlayerData::Current().m_inventory->Add(id);
    PlayerPrefsManager::SetBool(NoteOf(lesson), true);
}

/// Gives the player the lesson's healing kit at its end. False if the player got it before, perhaps in an attempt that
/// was interrupted.
static bool GiveOwedKit(eTutorial lesson)
{
    const bool isOwed = !PlayerPrefsManager::GetBool(NoteOf(lesson));
    if (isOwed) GiveKit(lesson);
    PlayerPrefsManager::DeleteKey(NoteOf(lesson));
    return isOwed;
}

/// Notes that the player has used a healing kit. If this happens before the lesson about kits, the lesson counts as
/// complete, and the player still gets the kit that it would have given.
void TutorialChain::OnUseItem(const ItemId& item)
{
    if (item.category != eItemCategory::HEAL_REVIVE_KIT || m_step.IsRunning()) return;
    const bool revives = HealReviveKit::GetHealKitRevive(static_cast<eHealKitType>(item.subtype1));
    const eTutorial lesson = revives ? eTutorial::REVIVE_1 : eTutorial::HEAL_1;
    if (TutorialProgressionData::IsComplete(lesson)) return;
    CompleteTutorial(lesson);
    if (!GiveOwedKit(lesson)) return;
    constexpr float toRead = 3.0f;
    const int kit = KitOf(lesson).subtype1;
    PanelNotification::AddMessage("", PanelMenuItemObject::GetTitle(item.category, kit, -1),
                                  Texts::Get("k_TUT_KIT_GIVEN"), toRead)
        .Picture = PanelMenuItemObject::GetIcon(item.category, kit, -1);
}

/// Teaches the use of a healing kit. It costs the player nothing: the kit is given before, or replaced afterwards.
Routine TutorialChain::DelayedMenuTutorialKit(eTutorial step)
{
    const Lesson lesson(step);
    co_await WaitForQuiet();
    const Patient patient = FindPatient();
    if (patient.lesson != step) co_return;
    const bool heals = step == eTutorial::HEAL_1;
    const ItemId id = KitOf(step);
    const ItemInventory& items = PlayerData::Current().m_inventory->m_ItemsInventory;
    if (items.Count(id) == 0) GiveKit(step);
    Lesson::Point(*Prefight()->buttonHeal, heals ? "k_TUT_HEAL_1_1" : "k_TUT_REVIVE_1_1");
    co_await Until([] { return UIManager::GetStateMenu() == MenuState::ITEMS; });
    Lesson::LetPlayerLook();
    co_await Until(IsQuiet);
    auto* kits = MenuScreens::Get<PanelMenuItems>();
    const int owned = items.Count(id);
    if (const Widget* button = kits->GetUseButton(static_cast<eHealKitType>(id.subtype1), *patient.who)) {
        Lesson::Point(button->Object());
        co_await Until([&items, id, owned] { return items.Count(id) != owned; });
        GiveOwedKit(step);
    }
    CompleteTutorial(step);
    UIManager::GoBack();
}

// --- Partners

bool TutorialChain::IsTagDue()
{
    const LevelManager* level = LevelManager::_instance.Get();
    const Ptr<TagTeam>& team = TagManager::Current().m_playerTagTeam;
    return level && level->m_fightStarted && !level->m_fightEnded && !level->m_isForShow && team &&
           team->GetAnotherAlivePlayerIndex() >= 0 && !KRN::GetCPU(KRN::localPlayer) &&
           Hands::Of(KRN::localPlayer).CanCallPartner() && !DeterminismMode::InLinkedMatch() &&
           GameManager::Mode() != eGameMode::TRAINING && !TutorialProgressionData::IsComplete(eTutorial::TAG_TEAM) &&
           PlayerPrefsManager::GetInt("SHOULD_PLAY_TAG_TEAM_TUTORIAL") == 1;
}

Routine TutorialChain::DelayedTagTeamTutorial()
{
    // seconds after which a player who hasn't called the partner gets an explanation; until the call, all other buttons
    // are disabled
    constexpr double patience = 8.0;
    Lesson lesson(eTutorial::TAG_TEAM);
    TaughtFight& fight = lesson.fight;
    fight.HoldOpponent(true);
    fight.StopClock();
    fight.Allow({});
    co_await lesson.Explain("k_TUT_GAMEPLAY_4_1");

    bool isCalled = false;
    const ControlsScript& first = *KRN::GetLocalFighter();
    const Connection hears = first.m_callBackMgr->Del_OnTagPlayer.Connect([&isCalled] { isCalled = true; });
    TutorialManager::AsksForPartner = true;
    PanelTutorialProgress::OnProgressInitEvent("k_TUT_GAMEPLAY_4_2", 0, FightDeed::Tag);
    PanelTutorialProgress::OnProgressEnableEvent(true, false);
    const auto isDone = [&isCalled] { return isCalled || IsFightOver(); };
    const auto* panel = UiRoot::Get().Object().GetInChildren<PanelGamePlayer>();
    if (const auto* partner = panel ? panel->GamepadTagTarget(1) : nullptr)
        PanelTutorial::OnTutorialInputEvent("Tap", partner->Object().Position(), false);
    co_await Within(patience, isDone);
    // explained once; the text then stays, and the player can call the partner meanwhile
    if (!isDone()) PanelTutorial::OnTutorialTextEvent({"k_TUT_GAMEPLAY_4_4"}, nullptr, false, {});
    co_await Until(isDone);
    if (!isCalled) co_return; // the player hasn't called the partner, so the lesson is repeated in a later fight
    PanelTutorialProgress::OnProgressEnableEvent(false, false);
    Lesson::LetPlayerLook();
    co_await Within(patience, [&first] { return KRN::GetLocalFighter() != &first && !Hands::IsAnybodyTagging(); });
    // the partners' double attack has to end first; it may even win the fight with a pin
    co_await Until([] { return IsFightOver() || !KRN::IsInSpecial(); });
    if (!IsFightOver()) co_await lesson.Explain("k_TUT_GAMEPLAY_4_3");
    Reports::Record("On_FTUE_Tag_Tutorial_Complete");
    CompleteTutorial(eTutorial::TAG_TEAM);
}
