// What the arena does while a fight lasts: its big screen, its light, its ropes and the places of its effects. Whoever
// fights raises the events; the arena of the scene answers them.
#pragma once

#include "engine/base/Color.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "fight/cards/eCardTier.h"
#include "items/kinds/eRarity.h"

#include <array>
#include <string>
#include <vector>

class ArensVfxDock;
class Atmosphere;
class BigScreen;
class MultiRopeController;

// At rest: the props of cages and title fights, and a picture without colours for the greatest specials.
class ArenaManager : public Component
{
public:
    enum class BigScreenState : int
    {
        NONE,
        DEFAULT,
        PLAYER1_0,
        PLAYER1_1,
        PLAYER1_2,
        PLAYER2_0,
        PLAYER2_1,
        PLAYER2_2,
        REVERSAL1,
        REVERSAL2,
        TANDEMTAG,
        LADDER
    };

    /// A text, after how many seconds, its colour, and for how many seconds.
    static Event<const std::string&, float, Color, int>& OnSetBigScreenTextEvent;
    /// What it shows of the fight; forced even when it shows that.
    static Event<BigScreenState, bool>& OnSetBigScreenEvent;
    /// The referee's count; 0: the pin is broken.
    static Event<int>& OnSetBigScreenCountEvent;
    /// A special begins, of a fighter of that rarity, or it is over.
    static Event<bool, eRarity, eCardTier>& OnSetSPMomentEvent;
    /// A clip of the props of a title fight.
    static Event<const std::string&>& OnAnimateModifierEvent;
    /// What ends a special moment.
    static void EndSpecialMoment();

    Ref<BigScreen> m_mainScreen;
    Ref<MultiRopeController> m_multiRopeController;
    Ref<ArensVfxDock> m_arenaVFXDocks;
    std::vector<Ref<SceneObject>> RingObjects; // in whose place props may come that break
    bool IsRingAnimationLoaded = false;        // the match has taken it over

    void OnStarted() override;
    void Describe(Fields& f) override;

private:
    void OnSetBigScreen(BigScreenState state, bool force);
    void OnSetBigScreenText(const std::string& text, float delay, Color color, int seconds);
    void ShowLateText();
    void OnSetBigScreenCount(int count);
    void OnSetSPMoment(bool isOn, eRarity rarity);

    BigScreenState m_bigScreenState = BigScreenState::NONE;
    std::string m_lateText;
    Color m_lateColor;
    int m_lateSeconds = 0;
    bool m_isMoment = false; // a special darkens the hall
    Color m_light[2];        // from above and below, as it was before
    std::array<Connection, 4> m_connections;
};
