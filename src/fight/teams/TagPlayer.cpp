/*
 * Prepares one member of a team in three steps, which TagTeam calls in this order. PreInitialiaze
 * loads the body and deals the deck, ExcludeTandemTagMoves removes cards from that deck, and
 * Initialiaze later hands the results to the controller.
 */
#include "fight/teams/TagPlayer.h"

#include "determinism/run/DeterminismMode.h"
#include "determinism/services/BootStreamScope.h"
#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "fight/abilities/assist/AADetails.h"
#include "fight/cards/Card.h"
#include "fight/cards/Deck.h"
#include "fight/cards/PlayerDeck.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/teams/TagManager.h"
#include "roster/CharacterDetails.h"
#include "services/logging/GameLog.h"

#include <algorithm>

bool TagPlayer::PreInitialiaze(Ptr<CharacterDetails> character)
{
    m_charDetail = character;
    m_charInfo = KRN::LoadCharacter(*character, m_isPlayer);
    const Ptr<TagTeam>& others = TagManager::Current().TeamOf(m_isPlayer ? 2 : 1);
    // Null if the other team isn't set or has nobody of this gender; the deck is then dealt
    // without an opponent.
    const Ptr<CharacterDetails> opponent = others ? others->GetPlayerDetailsByGender(character->m_IsMale) : nullptr;
    // Lives until the end of the function, so the deal below runs within the boot stream of the
    // member's own side.
    const BootStreamScope own = DeterminismMode::BootStream(m_isPlayer);
    m_currentDeck = PlayerDeck::GetDeckForKey(KRN::Objects(), *character,
                                              {.isPlayer = m_isPlayer, .checkMatch = true, .opponent = opponent.Get()});
    if (m_currentDeck->m_cardDict.empty()) GameLog::Error("A fighter has no cards: " + EnumText(character->m_eNames));
    // False makes TagTeam give up on the whole team, and CreateFighters reports the failure.
    return m_charInfo && !m_currentDeck->m_cardDict.empty();
}

void TagPlayer::ExcludeTandemTagMoves(const std::vector<Ptr<CharacterDetails>>& mates)
{
    const auto isMate = [&](eCharacterNames name) {
        return std::ranges::any_of(mates, [&](const auto& mate) { return mate->m_eNames == name; });
    };
    // The keys are collected first, since erasing a card inside the loop would disturb the
    // iteration over the same dictionary.
    std::vector<std::string> useless;
    for (const auto& [key, card] : m_currentDeck->m_cardDict) {
        const bool isForAnybody = card->m_tandemTagCat == eTandemTagCategory::Generic;
        // A generic move needs any partner at all, a specific one a partner whose name is on the
        // card. Alone in a team, a fighter therefore loses both kinds; cards that aren't tandem
        // moves stay whatever the result here.
        const bool hasPartner = isForAnybody ? !mates.empty() : std::ranges::any_of(card->m_teamMate, isMate);
        if (card->m_isTandemTagMove && !hasPartner) useless.push_back(key);
    }
    for (const std::string& key : useless) m_currentDeck->m_cardDict.erase(key);
}

void TagPlayer::Initialiaze(ControlsScript& controller, int index)
{
    // The links go both ways: the member finds its controller, and the controller its member,
    // character and body. The body must have been loaded by PreInitialiaze before.
    IsDefeated = false;
    m_controlScript = controller;
    controller.m_CharacterDetailsRef = m_charDetail;
    controller.myInfo = m_charInfo;
    controller.m_myTagPlayer = this;
    controller.SetTagTeamIndex(index);
}

HealthManager* TagPlayer::HealthMgr() const
{
    // Null until the controller is connected and has a health manager. FindBetterPartner relies on
    // this and then takes the active fighter's health instead.
    return m_controlScript ? m_controlScript->m_healthManager.Get() : nullptr;
}

void TagPlayer::Describe(Fields& f)
{
    MEMBERS(f, m_isPlayer, m_charInfo, m_charDetail, m_playerObject, m_controlScript, m_currentDeck, m_moveMap,
            m_myTeam, m_assist, IsDefeated);
}
