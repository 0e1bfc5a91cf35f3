// One member of a team, and the objects that a fight has made for it.
#pragma once

#include "engine/base/Heap.h"
#include "engine/base/Ref.h"

#include <memory>
#include <vector>

class AADetails;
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
    bool m_isPlayer = false; // whether the member is in the player's team
    std::shared_ptr<KRNCharacterInfo> m_charInfo;
    Ptr<CharacterDetails> m_charDetail;
    Ref<SceneObject> m_playerObject;
    Ref<ControlsScript> m_controlScript;
    Ptr<Deck> m_currentDeck;
    Ptr<MoveMapBase> m_moveMap;
    Ptr<TagTeam> m_myTeam;
    Ptr<AADetails> m_assist; // the member's assist abilities; null if there are none
    bool IsDefeated = false;

    /// Loads the body and deals the cards; false if the record or the model is missing.
    [[nodiscard]] bool PreInitialiaze(Ptr<CharacterDetails> character);
    /// Removes the moves that two partners do together, if the team has no suitable partner for them.
    void ExcludeTandemTagMoves(const std::vector<Ptr<CharacterDetails>>& mates);
    /// Connects the member with its controller.
    void Initialiaze(ControlsScript& controller, int index);
    HealthManager* HealthMgr() const;

    void Describe(Fields& f) override;
};
