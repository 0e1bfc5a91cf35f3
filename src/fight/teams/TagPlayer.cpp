#include "fight/teams/TagPlayer.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "fight/cards/PlayerDeck.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/teams/TagTeam.h"
#include "roster/CharacterDetails.h"

Event<TagPlayer&>& TagPlayer::OnPlayerDefeated = *new Event<TagPlayer&>;

bool TagPlayer::PreInitialiaze(Ptr<CharacterDetails> character)
{
    m_charDetail = character;
    m_charInfo = KRN::LoadCharacter(*character, m_isPlayer);
    m_currentDeck = PlayerDeck::GetDeckForKey(*character);
    return m_charInfo && m_currentDeck;
}

void TagPlayer::Initialiaze(ControlsScript& controller, int index)
{
    IsDefeated = false;
    m_controlScript = controller;
    controller.m_CharacterDetailsRef = m_charDetail;
    controller.myInfo = m_charInfo;
    controller.m_myTagPlayer = this;
    controller.SetTagTeamIndex(index);
}

HealthManager* TagPlayer::HealthMgr() const
{
    return m_controlScript ? m_controlScript->m_healthManager.Get() : nullptr;
}

void TagPlayer::SetDefeated()
{
    if (std::exchange(IsDefeated, true)) return;
    OnPlayerDefeated(*this);
}

void TagPlayer::Describe(Fields& f)
{
    MEMBERS(f, m_isPlayer, m_charInfo, m_charDetail, m_playerObject, m_controlScript, m_currentDeck, m_moveMap,
            m_myTeam, IsDefeated);
}
