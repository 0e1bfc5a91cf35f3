// One member of a team, and all that a fight has made for him.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Heap.h"
#include "engine/base/Ref.h"

#include <memory>

class CharacterDetails;
class ControlsScript;
class Deck;
class HealthManager;
class KRNCharacterInfo;
class MoveMapBase;
class SceneObject;
class TagTeam;

class TagPlayer : public HeapObject
{
public:
    static Event<TagPlayer&>& OnPlayerDefeated;

    bool m_isPlayer = false; // of the player's team
    std::shared_ptr<KRNCharacterInfo> m_charInfo;
    Ptr<CharacterDetails> m_charDetail;
    Ref<SceneObject> m_playerObject;
    Ref<ControlsScript> m_controlScript;
    Ptr<Deck> m_currentDeck;
    Ptr<MoveMapBase> m_moveMap;
    Ptr<TagTeam> m_myTeam;
    bool IsDefeated = false;

    /// Loads his body and deals his cards; false where his record or his model is missing.
    [[nodiscard]] bool PreInitialiaze(Ptr<CharacterDetails> character);
    /// Ties him to his controller.
    void Initialiaze(ControlsScript& controller, int index);
    HealthManager* HealthMgr() const;
    void SetDefeated();

    void Describe(Fields& f) override;
};
