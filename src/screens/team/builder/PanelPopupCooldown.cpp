#include "screens/team/builder/PanelPopupCooldown.h"

#include "core/audio/AudioManager.h"
#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "game/GameManager.h"
#include "player/COwnedCharacter.h"
#include "roster/CharacterDetails.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/PriceTag.h"
#include "ui/shared/cards/PanelMenuSquadListObject.h"

LISTED_COMPONENT(PanelPopupCooldown);

void PanelPopupCooldown::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelCharacter, card, labelTimer, labelInfo, buttonGoldCost, priceCost, labelSeasonPass);
    SKIPPED(f, _ownedCharacter);
}

void PanelPopupCooldown::ShowPopup(std::shared_ptr<COwnedCharacter> character)
{
    const bool isOfAlliance = GameManager::Mode() == eGameMode::ALLIANCE_EVENT;
    const QVAsyncTimer& timer = isOfAlliance ? character->m_AllianceCoolDownTimer : character->m_PVPCoolDownTimer;
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Popup");
    _ownedCharacter = std::move(character);
    labelCharacter->SetText(_ownedCharacter->m_character->GetNameDisplay());
    card->InitSquad(_ownedCharacter->m_CharacterName, _ownedCharacter->m_RarityType, true);
    card->EnableSquad(eSquadState::DEFENSE, *_ownedCharacter->m_character);
    labelTimer->Show(timer.m_TimeInSeconds, [this] { ClosePopup(true); });
    labelInfo->SetText(Texts::Get(isOfAlliance ? "k_POPUP_ALLIANCE_COOLDOWN_DESC" : "k_POP_COOLDOWN_DESC"));
    buttonGoldCost->SetActive(!isOfAlliance);
    labelSeasonPass->Object().SetActive(!isOfAlliance);
    const float shorter = 1.0f - GameVariables::Instance().m_PvPConfig.SeasonPassCoolDownFactor;
    labelSeasonPass->SetText(Texts::Format("k_ENERGY_SEASON_PASS", shorter * 100.0f));
}

void PanelPopupCooldown::OnShown()
{
    if (_ownedCharacter) StartRoutine(FollowPrice());
}

/// The less there is left to sleep, the less it costs.
Routine PanelPopupCooldown::FollowPrice()
{
    for (;;) {
        _ownedCharacter->UpdateCoolDownTimer();
        priceCost->Show(_ownedCharacter->GetCooldownCurrency(), _ownedCharacter->CalculateCoolDownCost());
        co_await Seconds(10.0f);
    }
}
