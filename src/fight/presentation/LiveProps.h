// The props of a special that a page shows: a chair in the wrestler's hand, or a ladder in the ring. LiveMove owns
// them.
#pragma once

#include "engine/base/Ref.h"

#include <string>
#include <vector>

class Card;
class LegacyAnimation;
class MoveInfo;
class SceneObject;

class LiveProps
{
public:
    /// Brings the props of the card's move onto the stage, for a wrestler who begins the move in its middle. Props that
    /// the special has only in some matches stay away.
    void Bring(const Card& card, const MoveInfo& move, SceneObject& stage, SceneObject& wrestler);
    /// Shows the props as they are after this many seconds of the move.
    void Show(float seconds) const;

private:
    struct Part // a clip of a prop, and when it plays
    {
        Ref<SceneObject> prop;
        std::string clip;
        float begin = 0.0f, end = 0.0f; // seconds from the move's start
    };
    std::vector<Part> m_parts; // in the order in which they begin
};
