// What the arena does while a fight lasts: its big screen above all.
#pragma once

#include "engine/base/Color.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <string>

// At rest: the arena.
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

    /// A text, for how many seconds, its colour and its size.
    static Event<const std::string&, float, Color, int>& OnSetBigScreenTextEvent;
    static Event<BigScreenState, bool>& OnSetBigScreenEvent;
    /// A clip of the props of a title fight.
    static Event<const std::string&>& OnAnimateModifierEvent;
};
