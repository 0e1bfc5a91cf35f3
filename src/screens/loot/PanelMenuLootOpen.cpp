/*
 * Reacts to the events of PanelMenuLoot while cases open: it fills and slides in the card of a
 * drawn wrestler, drops the card on a reset, and switches the hint for tapping. LootOpenToggle
 * resets the card before it shows or hides the whole object, so nothing from an earlier opening
 * stays visible. Taps aren't handled here but sent on as an event of MenuManager.
 */
#include "screens/loot/PanelMenuLootOpen.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "items/GachaItem.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/teams/TeamSystem.h"
#include "screens/loot/PanelMenuLoot.h"
#include "screens/squad/details/SquadSummary.h"
#include "ui/shared/DeviceWords.h"
#include "ui/shared/MenuManager.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuLootOpen);

static constexpr Vec3 below{0.0f, -700.0f, 0.0f};

void PanelMenuLootOpen::Describe(Fields& f)
{
    MEMBERS(f, tapToStop, widgetCharacter, spriteCharacterBkg, spriteNote, labelNote, labelName, labelRating,
            spriteType, gridStars, objHero, spriteHero, &PanelMenuLootOpen::OnButton_Skip);
    SKIPPED(f, m_listening);
}

void PanelMenuLootOpen::OnCreated()
{
    m_listening.Add(PanelMenuLoot::OnLootOpenedEvent, this, &PanelMenuLootOpen::LootOpened);
    m_listening.Add(PanelMenuLoot::OnLootOpenedResetEvent, this, &PanelMenuLootOpen::LootOpenedReset);
    m_listening.Add(PanelMenuLoot::OnShowTapToStopEvent, this, [this](bool status) {
        // The hint's words depend on whether a card is up at this moment: with a wrestler on show
        // a tap continues, otherwise it stops the reel.
        const bool isOpened = widgetCharacter->IsSetActive();
        tapToStop->GetInChildren<DeviceWords>(true)->SetTextKey(isOpened ? "k_NARRATION_CONTINUE" : "k_LOOT_TAP");
        tapToStop->SetActive(status);
    });
    LootOpenToggle(false);
}

void PanelMenuLootOpen::LootOpenToggle(bool toggle)
{
    LootOpenedReset();
    tapToStop->SetActive(false);
    Object().SetActive(toggle);
}

/// Whether the story team has set out without this wrestler.
static bool IsMissedInStory(const CharacterDetails& who)
{
    Team& team = *PlayerData::Current().m_teamSystem->GetTeam(eGameMode::STORY_MODE);
    // While the team can be edited the answer is false, whoever is in it.
    return !team.m_bTeamEditOptionEnabled && !team.IsCharacterInTeam(who.m_eNames, who.m_characterRarity, false);
}

void PanelMenuLootOpen::LootOpened(const GachaItem& item)
{
    constexpr float slides = 0.5f;
    constexpr int narrowest = 512, frame = 90;
    const CharacterDetails* details = PlayerData::Current().GetOwnedCharacterDetails(
        static_cast<eCharacterNames>(item.m_subType1), static_cast<eRarity>(item.m_subType2));
    // The wrestler is looked up among those the player owns. If none is found, the card stays as
    // it was.
    if (!details) return;
    labelName->SetText(details->GetNameDisplay());
    labelRating->SetText(SquadSummary::RatingOf(*details));
    // The note about the story team takes precedence over the one about owned copies. If the
    // chosen text is empty, its background is hidden below.
    const std::string note = IsMissedInStory(*details) ? Texts::Get("k_LOOT_JOINS_LATER")
                                                       : PanelMenuItemObject::GetOwned(ItemInfo(item), item.m_quantity);
    labelNote->SetText(note);
    spriteNote->Object().SetActive(!note.empty());
    spriteNote->SetWidth(labelNote->Width() + frame);
    spriteType->SetSpriteName(PanelMenuSquadObject::GetTypeSprite(details->m_characterColors));
    PanelMenuSquadObject::ShowStars(*gridStars, objHero.Get(), spriteHero.Get(), *details);
    // Measured after the text is set. A name 300 wide gets 512 + 90 = 602, one 600 wide gets 690.
    spriteCharacterBkg->SetWidth(std::max(labelName->Width(), narrowest) + frame);
    widgetCharacter->SetActive(true);
    // No starting point is given, so the card slides from where LootOpenedReset left it. Without a
    // reset in between, a second wrestler would appear in place.
    TweenPosition::Begin(*widgetCharacter, slides, Vec3(0.0f), {.ease = Ease::InOut});
}

void PanelMenuLootOpen::LootOpenedReset()
{
    // Zero seconds makes this a jump to the place below, ready for the next slide.
    TweenPosition::Begin(*widgetCharacter, 0.0f, below);
    widgetCharacter->SetActive(false);
}

void PanelMenuLootOpen::OnButton_Skip() { MenuManager::OnLootSkipEvent(); }
