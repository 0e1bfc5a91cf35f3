// Plays one fight after the other for show, the computer against itself. Once something is pressed, the first wrestler
// does what the player wants.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "ui/framework/UIManager.h"

class Exhibition : public Component, public UIManager::Fight
{
public:
    bool isForShow = true; // else it is the player's own: he plays from the start, and it isn't followed by another

    void OnCreated() override;
    void OnStarted() override;
    void OnDestroyed() override;
    void OnFrame() override;
    void Describe(Fields& f) override;

    // As soon as its screens stand, it begins.
    Routine AttemptStartGame() override;
    bool IsInitialized() const override;
    bool IsRunning() const override;
    bool CanPlayReplay() const override { return false; }
    bool IsLocalMpMatch() const override { return false; }

private:
    void BeginFight();
    void BeginAgain();
    void TakeOver();

    Connection m_audience;
    Connection m_begin;
    Connection m_end;
};
