// What a quick-time event is about: who pins whom, and with which card.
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

    Ref<ControlsScript> ControlScript; // whose move it is
    EventType QTE = EventType::NULL_;
    bool IsPlayerPin = false;
    int winByForQVA = 99; // the kind of special for analytics
    int counted = 0;      // of a pin, by whoever decided it before

    QTEInfo() = default;
    QTEInfo(ControlsScript& fighter, bool isPlayer, EventType type, const Card& card);
    /// Of a special that ends in a submission, or in a pin that may be forced.
    static QTEInfo ForCard(ControlsScript& fighter, const Card& card, bool isForced, bool isPlayer);

    void Describe(Fields& f);
};
