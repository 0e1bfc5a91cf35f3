// Leads a new player from his first fight to his first upgrade, one lesson after the other, and teaches him some more
// things when they come up. What he has done is saved, and nothing else: whatever is due follows from it, also after
// the game was killed. Sits beside the UIManager; one class, whose sources are sorted by subject.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/Component.h"
#include "player/save/eTutorial.h"
#include "ui/framework/Guide.h"
#include "ui/framework/UIManager.h"

class TaughtFight;
enum class GachaType : int;
enum class eCurrency : int;
enum class eGameState : int;
struct ItemId;

class TutorialChain : public Component, public Guide
{
public:
    // --- What comes next (TutorialChain.cpp)

    /// Of the steps from the first start to the first upgrade; NONE after them. What he has reached in another way
    /// counts as done.
    static eTutorial GetDue();
    /// Begins the fight that is due. False where none is.
    static bool GetGameplayTutorialActive();
    /// The step counts as done, and is saved. With the last one, all that other players have begins.
    static void CompleteTutorial(eTutorial step);
    /// The player knows such games: he gets something for the way that he doesn't go, and is led home.
    void SkipTutorial();

    bool LeadsIntoRing() override { return GetGameplayTutorialActive(); }
    bool LeadsOn() const override { return GetDue() != eTutorial::NONE; }
    bool HoldsMenu() const override { return m_step.IsRunning(); }
    bool IsMenuQuiet() const override { return IsQuiet(); }
    void OnCreated() override;
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    static void FTUEComplete();
    void OnStateChanged(eGameState state);
    bool HasNothingToDo();
    void FollowFight();
    void FollowMenu();
    void StartGameplayTutorial(eTutorial step);
    void StartMenuTutorial(eTutorial step);

    // --- The first three fights (FightTutorials.cpp)

    Routine DelayedGameplayTutorial_1();
    Routine DelayedGameplayTutorial_2();
    Routine DelayedGameplayTutorial_3();
    static bool IsFightOver();
    static Routine GaspOfCrowd();
    static Routine WaitForDeeds(const int* count, int wanted, bool strikes);
    static Routine TeachFirstSpecial(TaughtFight* fight);

    // --- Between them (MenuTutorials.cpp)

    Routine DelayedWayIntoRing();
    Routine DelayedMenuTutorialLoot_1();
    Routine DelayedMenuTutorialStory(eTutorial step);
    Routine DelayedMenuTutorialUpgrade_1();
    /// Whoever has but two wrestlers needn't find a third one by accident.
    static bool IsPartnerWaiting();
    Routine DelayedMenuTutorialPartner();
    static Routine OpenCase(GachaType type, eCurrency currency, int price);
    static Routine LeadToFight(int node);
    static bool IsQuiet();
    static Routine WaitForQuiet();

    // --- What comes up later (LaterTutorials.cpp)

    /// NONE where nothing is to be explained now.
    static eTutorial GetLaterDue();
    static bool IsTagDue();
    Routine DelayedMenuTutorialTeam();
    void OnUseItem(const ItemId& item);
    Routine DelayedMenuTutorialKit(eTutorial step);
    Routine DelayedTagTeamTutorial();

    RoutineHandle m_step;
    UIManager::MenuState m_from{}, m_to{}; // between which a lesson about menus leads
    float m_idle = 0.0f;                   // seconds in which it has left him nothing to do
    Connections m_listening;
};
