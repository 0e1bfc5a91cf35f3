/*
 * Fills the page about one wrestler and routes what the player does there to training, items,
 * outfits, offers and popups. `InitCharacter` picks the object to show, `Refresh` fills the parts
 * from it, and `ChangeState` chooses the visible tab and ends in `ShowNumbers`. The training panel
 * works through callbacks: chosen experience comes back as a projection, and a finished step leads
 * to another `Refresh` and then to the celebration. These steps share `_character`,
 * `_characterOwned`, `_state` and `upgradeExperience`, so a wrestler has to be set before a tab is
 * changed or a popup is opened.
 */
#include "screens/squad/details/PanelMenuSquadInfoDetails.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/base/program/EngineOptions.h"
#include "engine/data/Texts.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/tweens/Tweens.h"
#include "fight/texts/GameNames.h"
#include "modes/events/EventData.h"
#include "modes/events/EventManager.h"
#include "modes/events/PvEProgressionData.h"
#include "modes/events/RoadToGloryLeagues.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/Training.h"
#include "player/inventory/PlayerInventory.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "roster/stats/MaterialUse.h"
#include "screens/events/PanelMenuEventTypeSelection.h"
#include "screens/squad/PanelPopUpAbility.h"
#include "screens/squad/details/PanelMenuSquadInfoDetailCheat.h"
#include "screens/squad/details/PanelPopupMoves.h"
#include "screens/squad/details/PanelPopupTags.h"
#include "screens/squad/details/SquadItems.h"
#include "screens/squad/details/SquadOutfits.h"
#include "screens/squad/details/SquadShows.h"
#include "screens/squad/details/SquadSummary.h"
#include "screens/squad/upgrades/GainBar.h"
#include "screens/squad/upgrades/PanelSquadTraining.h"
#include "screens/squad/upgrades/TrainingLadder.h"
#include "screens/store/PanelPopupStoreItemInfo.h"
#include "screens/team/popups/PanelPopupSynergy.h"
#include "services/analytics/Reports.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "shop/StoreDataManager.h"
#include "shop/offers/OfferManager.h"
#include "shop/offers/UnownedCharacterOffers.h"
#include "ui/framework/Badge.h"
#include "ui/framework/PanelMenuSubNavigationObject.h"
#include "ui/framework/TabStrip.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/MenuManager.h"
#include "ui/shared/PanelMenuHomeCharacterObject.h"

LISTED_COMPONENT(PanelMenuSquadInfoDetails);

void PanelMenuSquadInfoDetails::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, widgetCharacter, ButtonScrollLeft, ButtonScrollRight, tabs, summary, panelRightUpgrade, panelRightItems,
            panelRightOutfits, objUnowned, UnownedOfferBtnObj, RTGButton, countdownRTG, panelCheat, shows);
    MEMBERS(f, &PanelMenuSquadInfoDetails::OnLeftButton_Scroll, &PanelMenuSquadInfoDetails::onRightButton_Scroll,
            &PanelMenuSquadInfoDetails::OnButton_Abilities, &PanelMenuSquadInfoDetails::OnButton_Moves,
            &PanelMenuSquadInfoDetails::OnButton_Synergy, &PanelMenuSquadInfoDetails::OnButton_Tags,
            &PanelMenuSquadInfoDetails::OnButton_UnownedSuperStarOffer, &PanelMenuSquadInfoDetails::OnButton_RTG,
            &PanelMenuSquadInfoDetails::OnButton_FreeAgent);
    SKIPPED(f, celebrate, ScrollZaruveroze, _character, _characterOwned, OfferShown, upgradeExperience, _state);
}

void PanelMenuSquadInfoDetails::InitializePanel()
{
    // The position of a key is cast to `eSquadDetailsState`, so this order has to match the enum;
    // `RefreshBadges` and `ChangeState` turn the enum back into a position.
    tabs->Init({"k_SQUAD_NAV_UPGRADE", "k_SQUAD_NAV_ITEMS", "k_SQUAD_NAV_OUTFITS"},
               [this](int tab) { ChangeState(static_cast<eSquadDetailsState>(tab)); });
    panelCheat->Initialize(true);
    panelRightUpgrade->flightTarget = &summary->ladder->barExperience->Object();
    // `celebrate` is looked up when the lambda runs, not here, so the surrounding screen can set
    // it after this point.
    panelRightItems->done = [this](Celebration celebration) { celebrate(std::move(celebration)); };
}

SquadInfo PanelMenuSquadInfoDetails::Who() const { return _character ? _character->Info() : SquadInfo(); }

// `isOwned` counts only if the player really has this wrestler in this rarity; otherwise the page
// falls back to a newly made one. An owned wrestler is the player's own object, so training and
// the developers' tool change it directly. While the page is inactive nothing is drawn here, since
// `PrepareEnablePanel` does that later.
bool PanelMenuSquadInfoDetails::InitCharacter(const SquadInfo& who, bool isOwned)
{
    const PlayerData::OwnedCharacter owned = PlayerData::Current().GetOwnedCharacter(who.ID, who.Rarity);
    _characterOwned = isOwned && owned;
    _character = _characterOwned ? owned->m_character
                                 : Warehouse::Current().m_CharMasterCollection.MakeCharacter(who.ID, who.Rarity);
    // A wrestler whom the player lacks is shown at the first rank and level, both counted from 0.
    if (_character && !_characterOwned) _character->InitCharacterDetailsForRankAndLevel(0, 0);
    if (GetActive()) Refresh();
    return _character != nullptr;
}

void PanelMenuSquadInfoDetails::ShowScrollButtons(bool areShown)
{
    ButtonScrollLeft->SetActive(areShown);
    ButtonScrollRight->SetActive(areShown);
}

void PanelMenuSquadInfoDetails::ReportIfMaxedOut() const
{
    if (_characterOwned && Training(*_character).IsMaxedOut())
        Reports::Record("OnZaruveroze_MaxUpgradePlayer", {{"who", *_character}});
}

void PanelMenuSquadInfoDetails::PrepareEnablePanel(bool)
{
    ReportIfMaxedOut();
    // Opens the way for one more offer in `AttemptOffer`, which sets the flag.
    OfferShown = false;
    panelCheat->Disable(true);
    Refresh();
    // A change of the save updates these parts alone. A full `Refresh` would set
    // `upgradeExperience` to 0 and so drop the projection of items that are being chosen.
    sinceFilled.Add(PlayerSaveData::OnChanged, this, [this](eSave) {
        RefreshBadges();
        if (_characterOwned) panelRightUpgrade->Refresh();
        if (panelRightOutfits->Object().IsActive()) panelRightOutfits->RefreshOutfits();
    });
    sinceFilled.Add(COwnedCharacter::OnAuthorityCharacterUpdatedEvent, this, [this](bool, eCharacterNames, eRarity) {
        if (_character) shows->Show(*_character);
    });
}

/// Lets the button to the wrestler's road to glory (an event for this wrestler alone) appear with an effect when the
/// player sees it for the first time.
static void ShowRoadButton(SceneObject& button, const CharacterDetails& character)
{
    // The mark is kept per wrestler and saved before the effect starts, so a further `Refresh`
    // doesn't play it again.
    const std::string key = "RTGButtonPlayed_" + character.m_name;
    if (PlayerPrefsManager::GetBool(key)) return;
    PlayerPrefsManager::SetBool(key, true);
    PlayerPrefsManager::Save();
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "RtgStamp");
    constexpr float seconds = 0.35f, high = 2.2f;
    // The button shrinks from 2.2 times its size to its normal size in 0.35 seconds and takes no
    // touches until then. The tween's callback holds a reference to the button, which has to
    // outlive it.
    button.SetLocalScale(Vec3(high));
    button.Get<TouchArea>()->SetEnabled(false);
    TweenScale::Begin(button, seconds, Vec3(1.0f),
                      {.ease = Ease::In, .then = [&button] { button.Get<TouchArea>()->SetEnabled(true); }});
}

void PanelMenuSquadInfoDetails::ShowRoadToGlory()
{
    const EventManager::EventPtr event =
        _characterOwned && _character->m_characterRarity == eRarity::STAR_7
            ? EventManager::Current().GetEventWRTLeagueID(RoadToGloryLeagues::IdFor(_character->m_eNames))
            : nullptr;
    const auto road = PvEProgressionData::Of(event); // null if there is no such event for the wrestler
    RTGButton->SetActive(road != nullptr);
    if (!road) return;
    const bool isWon = road->IsCompleted();
    // Three cases follow: a won road is closed even while its event runs, a started one that isn't
    // won is open, and the rest count as over.
    const bool isOpen = !isWon && event->Status() == QV_LeagueStatus::Started;
    RTGButton->SetLocalScale(Vec3(1.0f));
    RTGButton->Get<TouchArea>()->SetEnabled(isOpen); // a disabled touch area can't be selected with the keyboard
    RTGButton->Get<Button>()->SetEnabled(isOpen);
    // Once the road to glory is won or over, the button can't be pressed. It then has no plate, so that it looks like a
    // label, and tells how the event has ended.
    RTGButton->Get<Button>()->plate->SetEnabled(isOpen);
    countdownRTG->Stop();
    if (!isOpen)
        return countdownRTG->Object().Get<Label>()->SetText(
            Texts::Get(isWon ? "k_EV_REPLAY_STATUS" : "k_VS_COMPLETED"));
    // When the time is up, the callback runs this method again, which then reads the event's
    // status anew and can swap the countdown for the closing text.
    countdownRTG->Show(event->league->EndTime(), [this] { ShowRoadToGlory(); });
    ShowRoadButton(*RTGButton, *_character);
}

// `upgradeExperience` has to be cleared before `ChangeState`, because that ends in `ShowNumbers`,
// which would otherwise project experience chosen earlier, perhaps for another wrestler. Without a
// wrestler the page keeps what it showed.
void PanelMenuSquadInfoDetails::Refresh()
{
    if (!_character) return;
    widgetCharacter->EnableCharacter(*_character);
    shows->Show(*_character);
    upgradeExperience = 0;
    panelRightItems->Show(_characterOwned ? _character.get() : nullptr);
    panelRightOutfits->Show(*_character, _characterOwned);
    // The payload is a product's id or a word: "NA" hides the button, "OFFER_HOLD" makes it
    // yellow, and anything else makes it green. An owned wrestler gets "NA" without a question to
    // the store.
    const std::string payload = _characterOwned ? "NA" : PayloadOffer();
    const bool isOnHold = payload == "OFFER_HOLD";
    UnownedOfferBtnObj->SetActive(payload != "NA");
    UnownedOfferBtnObj->GetInChildren<Sprite>(true)->SetSpriteName(isOnHold ? "ButtonYellow" : "ButtonGreen");
    UnownedOfferBtnObj->GetInChildren<Label>(true)->SetText(Texts::Get(isOnHold ? "k_I_WANT_NOW" : "k_GET_IT_NOW"));
    ShowRoadToGlory();
    RefreshBadges();
    // Applies the remembered tab again, which is also how a choice made with `ChooseTab` takes
    // effect.
    ChangeState(_state);
    if (_characterOwned) ShowTraining();
    MenuManager::OnUnitPlayerPreviewEvent(_character->Info(), MenuManager::CameraState::SQUAD);
}

void PanelMenuSquadInfoDetails::RefreshBadges()
{
    const ItemInventory& items = PlayerData::Current().m_inventory->m_ItemsInventory;
    tabs->At(static_cast<int>(eSquadDetailsState::ITEMS))
        .SetBadge(Badge::Dot(_characterOwned ? items.GetValidCharacterItems(*_character) : 0));
}

void PanelMenuSquadInfoDetails::ChangeState(eSquadDetailsState state)
{
    using enum eSquadDetailsState;
    _state = state;
    tabs->Highlight(static_cast<int>(state));
    panelRightUpgrade->Object().SetActive(state == UPGRADE && _characterOwned);
    objUnowned->SetActive(state == UPGRADE && !_characterOwned);
    panelRightItems->Object().SetActive(state == ITEMS);
    panelRightOutfits->Object().SetActive(state == OUTFITS);
    if (state == UPGRADE && _characterOwned) panelRightUpgrade->Refresh();
    if (state == OUTFITS && _characterOwned) panelRightOutfits->ReportVisit();
    ShowNumbers();
}

void PanelMenuSquadInfoDetails::ShowNumbers()
{
    // The projection is written into the wrestler before the summary and the rating read him. On
    // other tabs it is 0: with 500 experience chosen, switching to the items shows his present
    // numbers, while `upgradeExperience` still holds 500.
    _character->ProjectedUpgradeLevel(_state == eSquadDetailsState::UPGRADE ? upgradeExperience : 0);
    summary->Show(*_character);
    widgetCharacter->labelRating->SetText(SquadSummary::RatingOf(*_character));
}

static bool TakesStones(const CharacterDetails& character)
{
    return MaterialUse::Of(character, eItemCategory::OVERDRIVE_MATERIAL).UsesLeft() > 0;
}

/// Says what can still improve a fully trained wrestler: overdrive stones or, after the last possible stone, only
/// further copies of the wrestler.
static std::string OverdriveLeft(const CharacterDetails& character)
{
    if (character.m_characterRarity == eRarity::STAR_1) return {};
    return Texts::Get(TakesStones(character) ? "k_SQUAD_MAXED_OVERDRIVE" : "k_SQUAD_MAXED_COPIES");
}

void PanelMenuSquadInfoDetails::ShowTraining()
{
    // `training` and `overdrive` hold their own share of the wrestler, so they stay with him and
    // keep him alive even if the page moves on to another. The other callbacks go through `this`
    // and use whichever wrestler the page shows when they run.
    panelRightUpgrade->Show({.training = [character = _character] { return Training(*character); },
                             .project =
                                 [this](int xp) {
                                     upgradeExperience = xp;
                                     ShowNumbers();
                                 },
                             .begin = [this](Celebration::Step step) { return Celebration::Of(*_character, step); },
                             .done =
                                 [this](Celebration celebration) {
                                     // `Finish` comes first so that the report and the refilled
                                     // page see the wrestler after the step. `celebrate` comes
                                     // last because the celebration is moved into it, and `step`
                                     // has to be read before that.
                                     celebration.Finish(*_character);
                                     if (celebration.step == Celebration::Step::RankUp) ReportIfMaxedOut();
                                     Refresh();
                                     celebrate(std::move(celebration));
                                 },
                             .overdrive = [character = _character] { return OverdriveLeft(*character); }});
}

// --- Popups with further details

void PanelMenuSquadInfoDetails::ReportVisit(const char* section) const
{
    Reports::Record("OnZaruveroze_Info", {{"who", *_character}, {"section", section}});
}

void PanelMenuSquadInfoDetails::OnButton_Abilities()
{
    ReportVisit("Abilities");
    Popups::Open<PanelPopUpAbility>(*_character);
}
void PanelMenuSquadInfoDetails::OnButton_Moves()
{
    ReportVisit("Moves");
    Popups::Open<PanelPopupMoves>(*_character);
}
void PanelMenuSquadInfoDetails::OnButton_Tags() { Popups::Open<PanelPopupTags>(*_character); }
void PanelMenuSquadInfoDetails::OnButton_FreeAgent() { panelRightItems->ShowFreeAgent(); }
void PanelMenuSquadInfoDetails::OnButton_Synergy()
{
    ReportVisit("Synergy");
    Popups::Open<PanelPopupSynergy>(*_character);
}

std::string PanelMenuSquadInfoDetails::PayloadOffer() const
{
    return UnownedCharacterOffers::Current().GetValidPayload(_character->m_eNames, _character->m_characterRarity);
}

// Asks for the payload again, as it may have changed since the button was drawn. A store product
// is tried first, then an active offer with that id, and if neither exists a message explains. For
// "OFFER_HOLD" its texts are `k_UNOWNED_SUPERSTAR_OFFER_ON_HOLD_TITLE` and the same key with
// `_MSG`.
void PanelMenuSquadInfoDetails::OnButton_UnownedSuperStarOffer()
{
    const std::string payload = PayloadOffer();
    const char* event = payload == "OFFER_HOLD" ? "Superstar_I_Want_Now" : "Superstar_Get_It_Now";
    Reports::Record("OnSuperStaGetNow", {{"event", event}, {"who", *_character}, {"payload", payload}});
    if (const StoreDataItem* product = StoreDataManager::Current().GetStoreDataItem(payload))
        return void(Popups::Open<PanelPopupStoreItemInfo>(*product));
    if (const auto offer = OfferManager::Instance().GetActiveIngameOfferByProductId(payload))
        return void(Popups::Open<PanelPopupStoreItemInfo>(*offer));
    const std::string key =
        payload == "OFFER_HOLD" ? "k_UNOWNED_SUPERSTAR_OFFER_ON_HOLD" : "k_UNOWNED_SUPERSTAR_UNAVAILABLE";
    const std::string rarity = GameTexts::GetRarityName(_character->m_characterRarity);
    Popups::Open<PanelPopupOk>(Texts::Get(key + "_TITLE"),
                               Texts::Format(key + "_MSG", rarity, _character->GetNameDisplay()), false);
}

void PanelMenuSquadInfoDetails::OnButton_RTG()
{
    PanelMenuEventTypeSelection::ShowEvent(RoadToGloryLeagues::IdFor(_character->m_eNames));
    Reports::Record("Rtg_MyTeam", {{"who", *_character}});
}

// --- For developers

void PanelMenuSquadInfoDetails::OnFrame()
{
    if constexpr (!Engine::isDevelopmentBuild) return;
    const Keyboard* keyboard = Input::Current<Keyboard>();
    if (!keyboard || !keyboard->Get(Key::F5).WasPressed() || !_characterOwned) return;
    // The tool gets the wrestler before it is enabled, since its buttons work on him. It shares
    // the page's object, and the callback redraws the page after a change.
    panelCheat->OnInit(_character, [this] { Refresh(); });
    panelCheat->Enable(true);
}

// --- Offers

static bool LacksOverdrive(const CharacterDetails& character)
{
    // A stone fits if it has the wrestler's rarity and either his own colour or `TRANSPERENT`: for
    // a `STAR_3` wrestler, a `STAR_4` stone doesn't count. The result is true if he is above
    // `STAR_1` and at most `STAR_4`, can still take a stone, and the inventory has none that fits.
    const auto has = [&](eCharacterColors color) {
        return PlayerData::Current().m_inventory->m_ItemsInventory.Count({eItemCategory::OVERDRIVE_MATERIAL,
                                                                          static_cast<int>(character.m_characterRarity),
                                                                          static_cast<int>(color)}) > 0;
    };
    return character.m_characterRarity > eRarity::STAR_1 && character.m_characterRarity <= eRarity::STAR_4 &&
           TakesStones(character) && !has(eCharacterColors::TRANSPERENT) && !has(character.m_characterColors);
}

bool PanelMenuSquadInfoDetails::AttemptOffer()
{
    // The flag is set even if no offer follows, so one call with an owned wrestler uses up the
    // chance until the page is enabled again. For a wrestler whom the player lacks, the test stops
    // before touching it.
    if (!_characterOwned || std::exchange(OfferShown, true)) return false;
    OfferMoment moment{.rarity = static_cast<int>(_character->m_characterRarity),
                       .color = static_cast<int>(_character->m_characterColors),
                       // the number of the next rank: `m_currentRank` counts from 0, offers count from 1
                       .rank = _character->m_currentRank + 2};
    const Training training(*_character);
    // A rank offer fits when no experience is lacking but an item is; on the items tab the
    // overdrive test decides. Other cases end without asking the offer manager.
    if (_state == eSquadDetailsState::UPGRADE && training.Needed() == 0 && training.MissingItem()) {
        moment.placement = eIngameOfferPlacement::CHARACTER_RANKUP;
    } else if (_state == eSquadDetailsState::ITEMS && LacksOverdrive(*_character)) {
        moment.placement = eIngameOfferPlacement::CHARACTER_OVERDRIVE;
    } else {
        return false;
    }
    return OfferManager::Instance().AttemptOffer(moment);
}
