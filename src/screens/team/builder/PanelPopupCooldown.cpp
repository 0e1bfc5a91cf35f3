/*
 * Shows one wrestler's rest in a popup, with a countdown and a price that follows it. ShowPopup
 * has to come first, because it stores the wrestler that the other methods read. It calls
 * ShowTimer, which picks the timer of the current mode and, outside alliance events, offers a
 * video. The callback of that offer lets SpeedUp bring the end nearer, then runs ShowTimer again.
 * OnOpened starts the price loop.
 */
#include "screens/team/builder/PanelPopupCooldown.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Bind.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "game/GameManager.h"
#include "items/RewardItem.h"
#include "player/COwnedCharacter.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"
#include "services/analytics/Reports.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/PriceTag.h"
#include "ui/shared/VideoButton.h"
#include "ui/shared/cards/PanelMenuSquadListObject.h"

LISTED_COMPONENT(PanelPopupCooldown);

void PanelPopupCooldown::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelCharacter, card, labelTimer, labelInfo, buttonGoldCost, priceCost, buttonSpeedUp, labelSeasonPass);
    SKIPPED(f, _ownedCharacter);
}

void PanelPopupCooldown::ShowPopup(std::shared_ptr<COwnedCharacter> character)
{
    const bool isOfAlliance = GameManager::Mode() == eGameMode::ALLIANCE_EVENT;
    _ownedCharacter = std::move(character);
    labelCharacter->SetText(_ownedCharacter->m_character->GetNameDisplay());
    card->InitSquad(_ownedCharacter->m_CharacterName, _ownedCharacter->m_RarityType, true);
    card->EnableSquad(eSquadState::DEFENSE, *_ownedCharacter->m_character);
    ShowTimer();
    labelInfo->SetText(Texts::Get(isOfAlliance ? "k_POPUP_ALLIANCE_COOLDOWN_DESC" : "k_POP_COOLDOWN_DESC"));
    buttonGoldCost->SetActive(!isOfAlliance);
    labelSeasonPass->Object().SetActive(!isOfAlliance);
    // The text gets the share that is taken off, not the one that remains: a factor of 0.75 gives
    // (1 - 0.75) * 100 = 25.
    const float shorter = 1.0f - GameVariables::Instance().m_PvPConfig.SeasonPassCoolDownFactor;
    labelSeasonPass->SetText(Texts::Format("k_ENERGY_SEASON_PASS", shorter * 100.0f));
}

void PanelPopupCooldown::ShowTimer()
{
    const bool isOfAlliance = GameManager::Mode() == eGameMode::ALLIANCE_EVENT;
    const QVAsyncTimer& timer =
        isOfAlliance ? _ownedCharacter->m_AllianceCoolDownTimer : _ownedCharacter->m_PVPCoolDownTimer;
    // Holds its own reference to the wrestler, so the minutes go to the one for whom the video was
    // offered.
    const auto speedUp = [who = _ownedCharacter, show = Bind(this, &PanelPopupCooldown::ShowTimer)](float minutes) {
        SpeedUp(*who, minutes);
        show(); // shows how long the wrestler must still rest; if not at all, this closes the popup
    };
    // The button takes the seconds that are left, the label below the end itself: an end at 1000
    // with the clock at 400 gives 600. SpeedUp changes just the versus timer, so alliance events
    // get no offer.
    if (!isOfAlliance)
        buttonSpeedUp->OfferTime("SpeedUp_Versus", timer.m_TimeInSeconds - GameManager::TimeInSeconds(), speedUp);
    labelTimer->Show(timer.m_TimeInSeconds, [this] { ClosePopup(true); });
}

void PanelPopupCooldown::SpeedUp(COwnedCharacter& who, float minutes)
{
    constexpr float minute = 60.0f;
    // 2.5 minutes become 150 seconds; the cast drops any fraction of a second.
    const int seconds = static_cast<int>(minutes * minute);
    who.m_PVPCoolDownTimer.m_TimeInSeconds -= seconds;
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    const RewardItem skipped(eItemCategory::CHARACTERS, static_cast<int>(who.m_character->m_eNames),
                             static_cast<int>(who.m_character->m_characterRarity), seconds);
    Reports::Record("On_Ad_Clicked", {{"kind", "Skip Timer"}, {"reward", skipped}});
}

void PanelPopupCooldown::OnOpened()
{
    if (_ownedCharacter) StartRoutine(UpdatePrice());
}

/// Updates the price each second, since it falls with the time that is left.
Routine PanelPopupCooldown::UpdatePrice()
{
    for (;;) {
        // Runs before the currency and the cost are read, so that both follow from the updated
        // timer.
        _ownedCharacter->UpdateCoolDownTimer();
        priceCost->Show(_ownedCharacter->GetCooldownCurrency(), _ownedCharacter->CalculateCoolDownCost());
        co_await Seconds(1.0f);
    }
}
