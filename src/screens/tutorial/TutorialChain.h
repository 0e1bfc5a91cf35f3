// Leads a new player from the first fight to the first upgrade, lesson by lesson, and teaches further things when the
// player needs them. The save only contains the completed lessons, from which the next one follows, even if the game
// was ended during a lesson. The component belongs to the UIManager's object. Its source files are divided by subject.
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
    // --- The order of the lessons (TutorialChain.cpp)

    /// The next lesson on the way to the first upgrade; NONE after the last one. A lesson counts as complete if the
    /// player has already done what it teaches.
    static eTutorial GetDue();
    /// Begins the next lesson if it takes place in a fight. False if it doesn't.
    static bool GetGameplayTutorialActive();
    /// Marks a lesson as complete, and saves this. After the last lesson, the player can use the whole game.
    static void CompleteTutorial(eTutorial step);
    /// Skips all lessons, for players who know games of this kind. They get the rewards of the skipped lessons, and go
    /// to the home screen.
    void SkipTutorial();

    bool LeadsIntoRing() override { return GetGameplayTutorialActive(); }
    bool LeadsOn() const override { return GetDue() != eTutorial::NONE; }
    bool HoldsMenu() const override;
    bool IsMenuQuiet() const override { return IsQuiet(); }
    bool IsLeadingToOtherScreen() const override;
    void OnCreated() override;
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    static void FTUEComplete();
    void OnStateChanged(eGameState state);
    bool CountIdleTime();
    void BeginLessonOfFight();
    void BeginLessonOfMenu();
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
    static Routine WaitForReversal(TaughtFight* fight);

    // --- Between them (MenuTutorials.cpp)

    Routine DelayedWayIntoRing();
    Routine DelayedMenuTutorialLoot_1();
    Routine DelayedMenuTutorialStory(eTutorial step);
    Routine DelayedMenuTutorialUpgrade_1();
    /// Whether the lesson is due in which a partner comes out of a loot case: the player has at most two wrestlers, and
    /// the case can be opened.
    static bool IsPartnerWaiting();
    Routine DelayedMenuTutorialPartner();
    Routine OpenCase(GachaType type, eCurrency currency, int price, std::string line = {});
    static Routine LeadToFight(int node);
    static bool IsQuiet();
    Routine WaitForQuiet();

    // --- Lessons for later (LaterTutorials.cpp)

    /// Returns the lesson that a player needs now who has completed those of the first days; NONE if nothing has to be
    /// explained.
    static eTutorial GetLaterDue();
    static bool IsTagDue();
    Routine DelayedMenuTutorialTeam();
    void OnUseItem(const ItemId& item);
    Routine DelayedMenuTutorialKit(eTutorial step);
    Routine DelayedTagTeamTutorial();

    RoutineHandle m_step;
    // the screens on which the running lesson takes place: it begins on the first and leads to the second
    UIManager::MenuState m_from{}, m_to{};
    float m_idle = 0.0f; // for how many seconds the lesson has left the player nothing to do
    Connections m_listening;
};
