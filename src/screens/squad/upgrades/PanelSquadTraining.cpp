/*
 * Lets the player spend items on a trainee's level, or materials and cash on a promotion. The
 * trainee comes as a set of functions: `training` gives the present state, `project` shows the
 * expected gain, `begin` records the numbers before payment and `done` receives the celebration.
 * m_units, m_tiles and m_chosen belong together by index and are rebuilt by ShowUnits. Each change
 * of the choice updates the tiles, the projection and the button. After payment, items fly to the
 * trainee before `done` is called, and m_isFlying blocks changes meanwhile.
 */
#include "screens/squad/upgrades/PanelSquadTraining.h"

#include "core/audio/AudioManager.h"
#include "core/input/iOSHapticFeedback.h"
#include "engine/base/Bind.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/render/Screen.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/TouchArea.h"
#include "items/kinds/eTierType.h"
#include "player/save/TutorialProgressionData.h"
#include "screens/adverts/VideoRewards.h"
#include "screens/squad/upgrades/PanelMenuSquadInfoRankObject.h"
#include "screens/store/PanelPopupStoreItemInfo.h"
#include "shop/StoreDataManager.h"
#include "ui/framework/MainButton.h"
#include "ui/framework/PanelTooltip.h"
#include "ui/framework/TabStrip.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/PriceTag.h"
#include "ui/shared/Rows.h"
#include "ui/shared/VideoButton.h"

#include <algorithm>

LISTED_COMPONENT(PanelSquadTraining);

static constexpr int TAB_LEVELUP = 0, TAB_RANKUP = 1;

void PanelSquadTraining::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, tabs, objEmpty, objLevelUp, objRankUp, objUpgradeMax, labelOverdrive, labelUpgradeHeader, scrollLevelUp,
            gridLevelUp, gridRankUp, toggleSmartSelect, buttonUpgrade, labelUpgradeTitle, priceUpgrade, buttonFree,
            objFlight, &PanelSquadTraining::OnButton_Upgrade, &PanelSquadTraining::OnSmartSelect,
            &PanelSquadTraining::OnButton_Info);
    f("flightTarget", flightTarget).SetByCode();
    SKIPPED(f, m_trainee, m_units, m_tiles, m_chosen, _smartSelectUserOverridden, m_isFlying, m_onSizeChanged);
}

void PanelSquadTraining::OnCreated()
{
    tabs->Init({"k_SQUAD_TRAIN", "k_SQUAD_PROMOTE"}, [this](int tab) {
        // Changing the tab gives up the player's own choice, so ShowUnits goes back to what the
        // switch says.
        _smartSelectUserOverridden = false;
        ShowTab(tab);
    });
    // A hidden panel can skip this, because ShowUnits fits the columns whenever the tabs are shown
    // again.
    m_onSizeChanged = Screen::SizeChanged().Connect([this] {
        if (IsActive()) StartRoutine(FitWindow());
    });
}

/// Fits the list's columns into the window, after the layout has given the list its new width.
Routine PanelSquadTraining::FitWindow()
{
    // Measuring earlier would give the old width.
    co_await EndOfFrame();
    FitColumns();
}

void PanelSquadTraining::Show(Trainee trainee)
{
    // stops items that are still flying to the trainee who was shown before
    if (std::exchange(m_isFlying, false)) StopAllRoutines();
    m_trainee = std::move(trainee);
    // switches the automatic choice of items on, except during the lesson, in which the player chooses them
    toggleSmartSelect->Set(TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1), false);
    _smartSelectUserOverridden = false;
    const Training training = m_trainee.training();
    // Opens the training while XP is still needed, and also at the very end, where ShowTab hides
    // both tabs. If no XP is needed but a promotion is left, it opens the promotion.
    ShowTab(training.Needed() > 0 || training.IsMaxedOut() ? TAB_LEVELUP : TAB_RANKUP);
}

void PanelSquadTraining::Refresh()
{
    // Before the first Show there is no trainee to ask. During a flight, ShowUnits would rebuild
    // the tiles that are on their way.
    if (m_trainee.training && !m_isFlying) ShowTab(tabs->Highlighted());
}

/// Ends the flight of items, so that it doesn't continue when the player comes back to this panel.
void PanelSquadTraining::OnDeactivated()
{
    StopAllRoutines();
    // The stopped routine never reaches its own reset of the flag; left set, it would block taps
    // and refreshes.
    m_isFlying = false;
}

// Redraws everything for the tab, in a fixed order. The tab is highlighted first, because the
// methods below read it from the strip. ShowUnits comes before ShowButton, whose price depends on
// the choice. OfferVideo comes last, since it reads m_units and may hide the button that
// ShowButton has just switched on.
void PanelSquadTraining::ShowTab(int tab)
{
    const bool isMaxedOut = m_trainee.training().IsMaxedOut();
    tabs->Highlight(tab);
    tabs->Object().SetActive(!isMaxedOut);
    objUpgradeMax->SetActive(isMaxedOut);
    labelOverdrive->SetText(m_trainee.overdrive ? m_trainee.overdrive() : "");
    objLevelUp->SetActive(!isMaxedOut && tab == TAB_LEVELUP);
    objRankUp->SetActive(!isMaxedOut && tab == TAB_RANKUP);
    ShowUnits();
    ShowMaterials();
    ShowButton();
    OfferVideo();
}

// --- The items for the training

static ItemInfo InfoOf(const Training::Unit& unit)
{
    // The quantity is 1 because every unit has a tile of its own.
    ItemInfo info = ItemInfo::Of(unit.id.category, unit.id.subtype1, unit.id.subtype2, 1);
    info.Value = unit.xp;
    return info;
}

void PanelSquadTraining::ShowUnits()
{
    const Training training = m_trainee.training();
    // Saved before m_units is replaced, as the marks in m_chosen only make sense with the old
    // list.
    const Training::Units own = Chosen();
    m_units = training.All();
    m_tiles.clear();
    for (PanelMenuItemObject* tile : Rows::MakeRows<PanelMenuItemObject>(
             *gridLevelUp, "03_UI_Assets/Prefabs/Menu/PanelMenuItemObject", m_units.size()))
        m_tiles.emplace_back(tile);
    for (size_t i = 0; i < m_tiles.size(); ++i) {
        m_tiles[i]->InitItem(false);
        m_tiles[i]->EnableItem(InfoOf(m_units[i]), false);
        m_tiles[i]->OnSelect = [this, i] { OnLevelUpItemSelect(i); };
    }
    FitColumns();
    // Outside the training tab nothing is chosen, which also clears the projection. The player's
    // own choice survives a refresh, except for units that are no longer there: Choose finds no
    // tile for them. Otherwise the switch decides between the suggestion and nothing.
    if (tabs->Highlighted() != TAB_LEVELUP)
        Choose({});
    else if (_smartSelectUserOverridden)
        Choose(own);
    else
        Choose(toggleSmartSelect->IsOn() ? training.SuggestedUnits() : Training::Units());
}

void PanelSquadTraining::FitColumns()
{
    Rows::FitColumns(*gridLevelUp, *scrollLevelUp->Object().Parent()->Get<Widget>());
    // The centres of the first and last column are one cell width less apart than there are
    // columns. Moving the grid left by half of that centres it: 5 columns of 200 span 800, and at
    // a scale of 0.5 the grid moves to -200.
    const float width = gridLevelUp->cellWidth * static_cast<float>(gridLevelUp->maxPerLine - 1);
    gridLevelUp->Object().SetLocalX(-width * gridLevelUp->Object().LocalScale().x / 2.0f);
    gridLevelUp->Reposition();
    // Comes after Reposition, so that the scroll position is reset for the new layout.
    scrollLevelUp->ResetPosition();
}

PanelMenuItemObject* PanelSquadTraining::FirstTile() const { return m_tiles.empty() ? nullptr : m_tiles.front().Get(); }

/// Chooses the tiles of these items. If several tiles show the same item, the first ones are chosen.
void PanelSquadTraining::Choose(const Training::Units& units)
{
    // Each unit takes the first equal tile that is still free. For tiles A, A, B and the units A,
    // A, the first A marks tile 0 and the second tile 1; without the check of m_chosen both would
    // end at tile 0.
    m_chosen.assign(m_units.size(), false);
    for (const Training::Unit& unit : units)
        for (size_t i = 0; i < m_units.size(); ++i)
            if (!m_chosen[i] && m_units[i] == unit) {
                m_chosen[i] = true;
                break;
            }
    for (size_t i = 0; i < m_tiles.size(); ++i) m_tiles[i]->ToggleSpriteSelected(m_chosen[i]);
    // If no XP is needed, an empty choice is already full (0 >= 0), and all tiles turn grey.
    GreyTheOthers(Training::XpOf(Chosen()) >= m_trainee.training().Needed());
    // Called for an empty choice as well, so that the gain projected before disappears.
    m_trainee.project(Training::XpOf(Chosen()));
}

void PanelSquadTraining::GreyTheOthers(bool isFull)
{
    // Chosen tiles stay bright, because they can still be tapped to take them back.
    for (size_t i = 0; i < m_tiles.size(); ++i) m_tiles[i]->SetInactive(isFull && !m_chosen[i]);
}

Training::Units PanelSquadTraining::Chosen() const
{
    // Collected in the order of the tiles, not in the order of the taps.
    Training::Units units;
    for (size_t i = 0; i < m_units.size(); ++i)
        if (m_chosen[i]) units.push_back(m_units[i]);
    return units;
}

void PanelSquadTraining::OnLevelUpItemSelect(size_t index)
{
    const int needed = m_trainee.training().Needed();
    const bool wasFull = Training::XpOf(Chosen()) >= needed;
    // When the choice is full, only chosen tiles react. The last item may overshoot: with 100
    // needed and 60 chosen, another 50 is accepted and gives 110; a third is then refused until
    // one is taken back.
    if (m_isFlying || (wasFull && !m_chosen[index])) return;
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Toggle");
    // Makes ShowUnits keep this choice at the next refresh instead of replacing it with the
    // suggestion.
    _smartSelectUserOverridden = true;
    m_chosen[index] = !m_chosen[index];
    m_tiles[index]->ToggleSpriteSelected(m_chosen[index]);
    const int xp = Training::XpOf(Chosen());
    GreyTheOthers(xp >= needed);
    m_trainee.project(xp);
    ShowButton();
    // Tells the player only at the moment when the choice becomes full. Going from 110 back to 100
    // with 100 needed opens nothing, because it was full before.
    if (xp >= needed && !wasFull)
        Popups::Open<PanelPopupOk>(Texts::Get("k_HEADER_MAX_PROJ_LVLUP"), Texts::Get("k_MSG_MAX_PROJ_LVLUP"), false);
}

void PanelSquadTraining::OnSmartSelect(bool isOn)
{
    if (m_isFlying || !m_trainee.training) return;
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Toggle");
    // Using the switch hands the choice back to it, so a later refresh follows the switch again.
    _smartSelectUserOverridden = false;
    Choose(isOn ? m_trainee.training().SuggestedUnits() : Training::Units());
    ShowButton();
}

// --- The materials for a promotion

void PanelSquadTraining::ShowMaterials()
{
    constexpr float room = 940.0f;
    const Training training = m_trainee.training();
    const size_t count = training.Materials().size();
    // One row more than there are materials, for the cash price. So `rows.back()` below exists
    // even if no materials are needed.
    const auto rows = Rows::MakeRows<PanelMenuSquadInfoRankObject>(
        *gridRankUp, "03_UI_Assets/Prefabs/Menu/PanelMenuSquadInfoRankObject", count + 1);
    for (size_t i = 0; i < count; ++i) rows[i]->EnableRank(training.Materials()[i]);
    rows.back()->ShowPrice(training.PromotionPrice());
    Rows::ShrinkLine(*gridRankUp, rows.size(), room);
    gridRankUp->Reposition();
}

// --- The button

/// Returns the product with which the store offers the item that the player lacks for this training; null if there is
/// none.
static const StoreDataItem* GearFor(const Training& training)
{
    // Null has two causes: nothing is missing, or the store doesn't sell what is missing.
    const std::optional<ItemInfo> missing = training.MissingItem();
    return missing ? StoreDataManager::Current().GetStoreDataItem(*missing) : nullptr;
}

/// Returns the key of the button's text if an item is missing that the store sells.
static const char* CaptionOf(eItemCategory missing)
{
    switch (missing) {
    case eItemCategory::CHAR_RANKUP_MATERIAL:
        return "k_SQUAD_BELTS";
    case eItemCategory::MGR_CONTRACT_MATERIAL:
        return "k_SQUAD_CONTRACTS";
    case eItemCategory::MGR_RANKUP_CARDS:
        return "k_SQUAD_CARDS";
    default:
        return "k_SQUAD_GEAR";
    }
}

// Decides what the button does next: lead to the store, promote or train. It has to run after
// every change of the choice or the tab, and its conditions have to match the order of checks in
// OnButton_Upgrade, where the store also comes first.
void PanelSquadTraining::ShowButton()
{
    const Training training = m_trainee.training();
    const bool isRankUp = tabs->Highlighted() == TAB_RANKUP, isTooEarly = isRankUp && training.Needed() > 0;
    const bool isDone = !isRankUp && training.Needed() == 0;
    // No product is looked up when the promotion is too early or the training is done, as the
    // button is hidden then.
    const StoreDataItem* gear = isTooEarly || isDone ? nullptr : GearFor(training);
    const int price = isRankUp ? training.PromotionPrice() : Training::PriceOf(Chosen());
    // A missing item that the store sells makes the button ready, since a tap leads there. Without
    // one, a promotion needs its requirements, and training needs a choice with a price above 0.
    const bool isReady = gear || (isRankUp ? training.CanPromote() : price > 0);
    // The order matters: the last level is checked before the completed one, so that a trainee who
    // can't be promoted isn't shown the ordinary text for a finished level.
    const char* header = isTooEarly                           ? "k_LEVEL_INCOMPLETE"
                         : isRankUp                           ? "k_RANKUP_REQUIREMENTS"
                         : training.IsMaxedOut()              ? "k_LEVEL_LAST"
                         : isDone                             ? "k_LEVEL_COMPLETE"
                         : training.UnitsForLaterRanks() == 0 ? "k_TAP_SELECT_MAT"
                                                              : "k_TAP_SELECT_MAT_SPARE";
    const bool isEmpty = !isRankUp && !isDone && training.All().empty();
    objEmpty->SetActive(isEmpty);
    labelUpgradeHeader->Object().SetActive(!isEmpty);
    labelUpgradeHeader->SetText(Texts::Format(header, training.UnitsForLaterRanks()));
    constexpr int margin = 8, besideToggle = 336;
    const bool hasToggle = !isRankUp && !training.All().empty();
    toggleSmartSelect->Object().SetActive(hasToggle);
    // The header ends 336 from the right edge when the switch stands beside it, and only 8 when it
    // doesn't.
    labelUpgradeHeader->rightAnchor.absolute = hasToggle ? -besideToggle : -margin;
    labelUpgradeHeader->UpdateAnchors();
    buttonUpgrade->Object().SetActive(!training.IsMaxedOut() && !isTooEarly && !isDone);
    MainButton::ShowReady(*buttonUpgrade, isReady);
    // A product that holds 3 pieces adds " x3" to the title; a single one adds nothing.
    const std::string count = gear && gear->Quantity() > 1 ? " x" + std::to_string(gear->Quantity()) : "";
    // MissingItem has a value whenever `gear` is set, because GearFor found the product through
    // it.
    const std::string title = Texts::Get(gear       ? CaptionOf(training.MissingItem()->Item)
                                         : isRankUp ? "k_SQUAD_PROMOTE"
                                                    : "k_SQUAD_TRAIN") +
                              count;
    // a touch that began while the button had another meaning is dropped
    if (labelUpgradeTitle->Text() != title) buttonUpgrade->Get<TouchArea>()->Renew();
    labelUpgradeTitle->SetText(title);
    if (gear) {
        const Currency cost = gear->CostOf(1);
        priceUpgrade->Show(cost.Type, static_cast<int64_t>(cost.Amount));
    } else {
        priceUpgrade->Show(eCurrency::Cash, price);
    }
    // Hides the tag when there is nothing to pay, such as before any item is chosen. A store
    // product always shows its price.
    priceUpgrade->Object().SetActive(gear || price > 0);
}

/// If the player has no items for the training, offers some for watching a video. Wrestlers get items of the third
/// tier.
void PanelSquadTraining::OfferVideo()
{
    // Clears an earlier offer first, since the player may have got items since then.
    buttonFree->Hide();
    const Training training = m_trainee.training();
    // Only the training tab counts, and only when XP is needed and the player owns no unit at all.
    const bool isStuck = objLevelUp->IsSetActive() && training.Needed() > 0 && m_units.empty();
    if (!isStuck) return;
    // Relies on Training naming a missing item whenever XP is needed and no unit is there.
    ItemInfo gift = *training.MissingItem();
    if (gift.Item == eItemCategory::CHAR_LEVELUP_MATERIAL) gift.Subtype1 = static_cast<int>(eTierType::TIER_3);
    const auto refresh = Bind(this, [this] { Refresh(); });
    // The gift is captured by value, because the reward comes after this method has returned. It
    // is given before the refresh, so that the new items appear in the list.
    const bool isThere = buttonFree->Offer("FreeUpgrade", [gift, refresh](float worth) {
        VideoRewards::Give(RewardItem(gift.Item, gift.Subtype1, gift.Subtype2, static_cast<int>(worth)));
        refresh();
    });
    // The video button takes the place of the upgrade button, which ShowButton switches on again
    // at the next redraw.
    if (isThere) buttonUpgrade->Object().SetActive(false);
}

void PanelSquadTraining::OnButton_Info()
{
    PanelPopupOk::OpenLong(Texts::Get("k_POP_UPGRADE_INFO_TXT_TITLE"), Texts::Get("k_POP_UPGRADE_INFO"));
}

void PanelSquadTraining::OnButton_Upgrade()
{
    if (m_isFlying) return;
    const Training training = m_trainee.training();
    const bool isRankUp = tabs->Highlighted() == TAB_RANKUP;
    // Comes before the checks for either tab: as long as an item is missing that the store sells,
    // the button only opens its popup.
    if (const StoreDataItem* gear = GearFor(training)) {
        Popups::Open<PanelPopupStoreItemInfo>(*gear);
        return;
    }
    if (!isRankUp && Chosen().empty())
        return PanelTooltip::AttemptShowTooltip(buttonUpgrade->Object(), Texts::Get("k_TAP_SELECT_MAT"),
                                                {.offset = 60.0f});
    // Has to happen before Train or Promote, which change the numbers that the celebration records
    // as the old ones. If the payment fails, the record is simply dropped.
    const Celebration celebration = m_trainee.begin(isRankUp ? Celebration::Step::RankUp : Celebration::Step::LevelUp);
    // Holds its own copy of the celebration, so the answer doesn't depend on this method still
    // running.
    const auto answer = Bind(this, [this, celebration](bool isPaid) {
        if (isPaid) OnPaid(celebration);
    });
    if (isRankUp)
        training.Promote(answer);
    else
        training.Train(Chosen(), answer);
}

/// Shows how the items fly to the trainee. The training itself has been carried out before.
void PanelSquadTraining::OnPaid(Celebration celebration)
{
    // Only training has items to fly, and only a visible panel can show it. A promotion goes
    // straight to `done`.
    if (celebration.step == Celebration::Step::LevelUp && IsActive())
        StartRoutine(FlyItemsToTrainee(std::move(celebration)));
    else
        CallDone(std::move(celebration));
}

/// Calls a copy of the trainee's function `done`, since the celebration may replace `m_trainee`.
void PanelSquadTraining::CallDone(Celebration celebration) const
{
    const auto done = m_trainee.done;
    done(std::move(celebration));
}

Routine PanelSquadTraining::FlyItemsToTrainee(Celebration celebration)
{
    constexpr float seconds = 0.35f, longest = 0.6f, apart = 0.05f, small = 0.15f;
    // Blocks taps, the switch and refreshes, so that m_chosen and m_tiles stay as they are while
    // the loop waits between tiles.
    m_isFlying = true;
    iOSHapticFeedback::Trigger(HapticType::Failure);
    const auto count = static_cast<float>(std::ranges::count(m_chosen, true));
    for (size_t i = 0; i < m_tiles.size(); ++i) {
        if (!m_chosen[i]) continue;
        SceneObject& tile = m_tiles[i]->Object();
        // Takes the tile out of the list, so that it moves independently of the grid; the target
        // is given in world coordinates for the same reason.
        tile.SetParent(objFlight.Get());
        TweenScale::Begin(tile, seconds, Vec3(small), {.ease = Ease::In});
        TweenPosition::BeginWorld(tile, seconds, flightTarget->Position(),
                                  {.ease = Ease::In, .then = [&tile] { tile.Destroy(); }});
        // Tiles start 0.05 seconds apart, but closer if there are many, so that all starts fit
        // into 0.6 seconds: 5 tiles keep 0.05, 30 tiles get 0.02. The count can't be 0 here,
        // because only a chosen tile gets this far.
        co_await Seconds(std::min(apart, longest / count));
    }
    // Gives the tile that started last the time to arrive.
    co_await Seconds(seconds);
    AudioManager::Instance().PlayAudio(eAudioSource::UI, "Upgrade_Level");
    // Reset before `done`, because a Refresh called from there would otherwise do nothing.
    m_isFlying = false;
    CallDone(std::move(celebration));
}
