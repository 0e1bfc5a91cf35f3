#include "fight/teams/TagPlayer.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "fight/cards/Deck.h"
#include "fight/engine/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/moves/MoveMapBase.h"
#include "roster/CharacterDetails.h"

void TagPlayer::Describe(Fields& f)
{
    MEMBERS(f, m_isPlayer, m_charInfo, m_charDetail, m_playerObject, m_controlScript, m_currentDeck, m_moveMap);
}
