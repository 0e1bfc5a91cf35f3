// One member of a team, and all that a fight has made for him.
#pragma once

#include "engine/base/Heap.h"
#include "engine/base/Ref.h"

class CharacterDetails;
class ControlsScript;
class Deck;
class KRNCharacterInfo;
class MoveMapBase;
class SceneObject;

// At rest: making and starting a fighter.
class TagPlayer : public HeapObject
{
public:
    bool m_isPlayer = false; // of the player's team
    std::shared_ptr<KRNCharacterInfo> m_charInfo;
    Ptr<CharacterDetails> m_charDetail;
    Ref<SceneObject> m_playerObject;
    Ref<ControlsScript> m_controlScript;
    Ptr<Deck> m_currentDeck;
    Ptr<MoveMapBase> m_moveMap;

    void Describe(Fields& f) override;
};
