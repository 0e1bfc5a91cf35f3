/*
 * Shows a card's name, cost and pictures on a button, and hides the button if there is no card.
 * SetButtonValue also stores the cost, which HasEnoughEnergy later compares with the player's
 * energy, so it must run first.
 */
#include "fight/hud/buttons/EnergyButtomMap.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/ui/Widgets.h"
#include "fight/cards/Card.h"
#include "fight/combat/EnergySystem.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "fight/moves/MoveMapBase.h"

void EnergyButtomMap::RefreshSpecialDisplay_AI()
{
    const ControlsScript* opponent = KRN::p2ControlsScript.Get();
    const Ptr<MoveMapBase> cards = opponent ? opponent->GetMyMoveMap() : nullptr;
    // A missing opponent or move map is treated like a missing card, which hides the button.
    SetButtonValue(cards ? cards->GetCardForUiButton(Name()).Get() : nullptr, false);
}

void EnergyButtomMap::SetButtonValue(const Card* card, bool isReversal)
{
    m_energyValue = card ? card->m_cost : -1.0f;
    const std::string name = card ? Texts::Get(card->m_name) : Texts::Get("k_SPECIAL_USED");
    m_nameText->SetText(isReversal ? Texts::Get("k_REVERSAL") + "\n" + name : name);
    m_energyText->SetText(card ? Texts::Fill("{0:0.##}", m_energyValue) : "0");
    if (card && m_baseImage) m_baseImage->SetSpriteName(card->m_spriteName + "_diasable");
    // Layouts without a base image get this general picture in place of the card's own.
    if (card && !m_baseImage && m_buttonImage) m_buttonImage->SetSpriteName("CTA");
    if (card && m_normalImage) m_normalImage->SetSpriteName(card->m_spriteName + "_normal");
    m_button->Object().SetActive(card != nullptr);
    Object().SetActive(card != nullptr);
}

void EnergyButtomMap::SetButtonInteraction(bool isOn)
{
    // The opponent's button can light up but never accepts a press.
    m_button->SetEnabled(isOn && m_isPlayerButton);
    if (m_normalImage) m_normalImage->Object().SetActive(isOn);
    // A picture that is still filling stays visible while the button is off, so that the progress
    // can be seen.
    if (m_buttonImage) m_buttonImage->Object().SetActive(isOn || m_buttonImage->FillAmount() < 1.0f);
}

bool EnergyButtomMap::HasEnoughEnergy() const
{
    const LevelManager* level = LevelManager::_instance.Get();
    // The comparison is strict: with a cost of 2, an energy of exactly 2 gives false.
    return level && level->m_playerEnergySystem && level->m_playerEnergySystem->m_energy > m_energyValue;
}

void EnergyButtomMap::Describe(Fields& f)
{
    MEMBERS(f, m_button, m_buttonImage, m_baseImage, m_normalImage, m_nameText, m_energyText, m_isPlayerButton);
    MEMBERS(f, &EnergyButtomMap::RefreshSpecialDisplay_AI);
    SKIPPED(f, m_energyValue);
}
