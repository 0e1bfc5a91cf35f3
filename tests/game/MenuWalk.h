// A simulated player who takes random ways through the menus, into matches and out of their results, while hours and
// days go by: events, offers and seasons end at any time, and a nearby player offers matches. After each step, the walk
// checks that the requested screen is there, that the player can go on and return home, and that nothing was paid for
// unasked.
#pragma once

#include "game/ManyHands.h"
#include "game/Neighbour.h"
#include "game/online/AccountRun.h"
#include "support/KeyPlayer.h"

#include <atomic>
#include <deque>
#include <mutex>

class SeenByPlayer;
class TouchArea;

class MenuWalk : public AccountRun
{
protected:
    MenuWalk();
    ~MenuWalk() override;
    void SetUp() override;
    void TearDown() override;

    /// Takes as many steps through the menus as the environment variable STEPS says. A step is a press or a key, and
    /// its results.
    void Walk();

    /// The menus from which the walk starts again. One that is listed several times is chosen more often.
    std::vector<UIManager::MenuState> modes;
    bool hasManyHands = false;
    bool isHasty = false;                      // presses everything twice
    std::atomic<double> now = 1'797'000'000.0; // a Friday in December 2026
    /// Whether the player is waiting for another player's answer.
    virtual bool IsWaiting() const { return false; }
    virtual void OnTimePassed() {}
    /// Does something as another player, and returns a description; empty if nothing was done.
    virtual std::string OthersDo() { return {}; }
    int Draw(size_t count) { return std::uniform_int_distribution(0, static_cast<int>(count) - 1)(m_dice); }
    /// Whether the condition became true within so many frames. Files are read and servers answer meanwhile.
    bool Comes(const std::function<bool()>& holds, int frames = 8000) const;

private:
    struct Purse
    {
        int64_t gold, cash;
        int energy;
    };
    static Purse Owned();

    void Tell(std::string deed);
    void Complain(const std::string& fault) const;

    // --- Actions
    void TakeStep();
    std::string PressKeys();
    void PressOnce(const SceneObject& pressed, const SeenByPlayer& before);
    std::string PressAnother(bool& mayCost);
    const TouchArea& Choose(const std::vector<const TouchArea*>& areas);
    void LetTimePass();
    bool Settle();
    void LeaveRing();
    void SetOutAgain();
    void BeginAnew();
    void ComeBack();
    void GoHome();

    // --- Checks of the screen
    void Look();

    std::mt19937 m_dice;
    Connection m_frames;
    int m_steps = 0;
    double m_slept = 0.0; // seconds for which the machine has slept, so that no frame was drawn
    std::deque<std::string> m_way;
    std::vector<std::string> m_payments; // payments since the last press or key
    Connection m_pays;
    std::map<std::string, int> m_pressed; // number of presses for each kind of control
    std::mutex m_guard;
    std::vector<std::string> m_errors;
    int m_listener;
    KeyPlayer m_keys;
    Neighbour m_neighbour;
    ManyHands m_hands{m_dice, m_keys};
};
