// One member of a team, and all that a fight has made for him.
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
    bool m_isPlayer = false; // of the player's team
    std::shared_ptr<KRNCharacterInfo> m_charInfo;
    Ptr<CharacterDetails> m_charDetail;
    Ref<SceneObject> m_playerObject;
    Ref<ControlsScript> m_controlScript;
    Ptr<Deck> m_currentDeck;
    Ptr<MoveMapBase> m_moveMap;
    Ptr<TagTeam> m_myTeam;
    Ptr<AADetails> m_assist; // what his card does for the team; absent without one
    bool IsDefeated = false;

    /// Loads his body and deals his cards; false where his record or his model is missing.
    [[nodiscard]] bool PreInitialiaze(Ptr<CharacterDetails> character);
    /// Of the moves for two partners, he only keeps those that he has partners for.
    void ExcludeTandemTagMoves(const std::vector<Ptr<CharacterDetails>>& mates);
    /// Ties him to his controller.
    void Initialiaze(ControlsScript& controller, int index);
    HealthManager* HealthMgr() const;

    void Describe(Fields& f) override;
};
