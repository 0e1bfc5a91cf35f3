// What a quick-time event is about: the fighter who makes the move, such as a pin or a hold, and the card of that move.
#pragma once

#include "engine/base/NamedEnum.h"
#include "engine/base/Ref.h"

class Card;
class ControlsScript;
class Fields;

struct QTEInfo
{
    NAMED_MEMBER_ENUM(EventType, NULL_ = -1, PIN, PIN_FORCE_END, SUBMISSION, SUBMISSION_TAP, LADDER_OFFENSE,
                      LADDER_DEFENSE, DAMAGE_BAR)

    Ref<ControlsScript> ControlScript; // the fighter who makes the move
    EventType QTE = EventType::NULL_;
    bool IsPlayerPin = false;
    int winByForQVA = 99; // the kind of special for analytics
    int counted = 0;      // the count that a pin had reached when somebody else took over the decision

    QTEInfo() = default;
    QTEInfo(ControlsScript& fighter, bool isPlayer, EventType type, const Card& card);
    /// Describes the event in which a special ends: a submission or a pin. `isForced`: the pinned fighter can't get
    /// free in the usual way. `isPlayer`: the player's fighter is the one who is held or pinned.
    static QTEInfo ForCard(ControlsScript& fighter, const Card& card, bool isForced, bool isPlayer);

    void Describe(Fields& f);
};
