/*
 * Shows the wrestlers of a batch, turns surplus copies into rewards, and finally lets all tiles
 * fly to panelClaim. ShowPopup prepares entries and tiles, OnOpened starts their entrance, and
 * AnimateDupesOutThenLoadOverdrive replaces the tiles of copies by rewards. After that
 * ShowCollectButton makes closing possible, which runs DelayedClaimItems. m_isConverted and
 * _stateClaim keep a repeated press from starting the conversion or the claim twice. Tiles whose
 * Info is empty are done with, which lets OnUncovered resume after an interruption.
 */
#include "screens/loot/PanelPopupBatchOverdriveReward.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/render/Screen.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eRarity.h"
#include "player/rewards/RewardAnalyser.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/frame/RewardFlight.h"
#include "ui/framework/UIManager.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <algorithm>
#include <tuple>

LISTED_COMPONENT(PanelPopupBatchOverdriveReward);

void PanelPopupBatchOverdriveReward::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, spriteBackground, labelTitle, labelSummary, labelOverdriveRewards, gridCharacters, gridOverdriveRewards,
            objNoNewCharacter, objOverdriveButton, objCloseLabel, batchButtons, panelClaim,
            &PanelPopupBatchOverdriveReward::OnButton_Overdrive);
    SKIPPED(f, m_batch, _characterEntries, _characterItemObjects, _overdriveItemObjects, m_isConverted, _stateClaim);
}

// --- The wrestlers in the reward

static eCharacterNames NameOf(const ItemInfo& info) { return static_cast<eCharacterNames>(info.Subtype1); }
static eRarity RarityOf(const ItemInfo& info) { return static_cast<eRarity>(info.Subtype2); }

// Gathers the wrestlers through AddTo, then splits each gathered item into at most two entries,
// one for a new wrestler and one for copies. With quantity 3 and 2 copies, the result is a new
// entry of quantity 1 and an entry with DuplicateCount 2. With 3 copies, only the entry for copies
// remains.
std::vector<PanelPopupBatchOverdriveReward::CharacterRewardEntry>
PanelPopupBatchOverdriveReward::BuildCharacterEntries(const std::vector<ItemInfo>& characters)
{
    std::vector<ItemInfo> each;
    for (const ItemInfo& character : characters) character.AddTo(each);
    std::vector<CharacterRewardEntry> entries;
    for (const ItemInfo& character : each) {
        const int copies = RewardAnalyser::OverdriveCount(NameOf(character), RarityOf(character));
        ItemInfo one = character, others = character;
        one.Quantity = 1;
        others.Quantity = copies;
        // A quantity of 0 counts as 1, so a wrestler without copies still gets an entry.
        if (copies < std::max(character.Quantity, 1)) entries.push_back({one, true, 0});
        if (copies > 0) entries.push_back({others, false, copies});
    }
    // Descending order puts copies before new wrestlers, and the higher Subtype2 first within both
    // groups. Equal entries keep their order.
    std::ranges::stable_sort(entries, std::greater<>(), [](const CharacterRewardEntry& entry) {
        return std::tuple(entry.DuplicateCount > 0, entry.Info.Subtype2);
    });
    return entries;
}

static constexpr size_t inOneRow = 7;

/// Makes the tiles smaller if they need a second row.
static void Fit(Grid& grid, size_t count, float smaller)
{
    // Seven tiles keep their size; an eighth shrinks the whole grid.
    if (count > inOneRow) grid.Object().SetLocalScale(Vec3(smaller));
    grid.Reposition();
}

void PanelPopupBatchOverdriveReward::ShowPopup(const std::vector<ItemInfo>& characters, const LootBatch& batch)
{
    m_batch = batch;
    _characterEntries = BuildCharacterEntries(characters);
    // One tile for each entry, at the same index. The loops below and in
    // AnimateDupesOutThenLoadOverdrive rely on that pairing, so neither list may be sorted or
    // shortened on its own while the popup is open.
    _characterItemObjects = Templates::MakeMany<PanelMenuItemObject>("03_UI_Assets/Prefabs/Menu/PanelMenuItemObject",
                                                                     gridCharacters->Object(), _characterEntries.size(),
                                                                     "{0:D2}_CharReward");
    for (size_t i = 0; i < _characterItemObjects.size(); ++i) {
        PanelMenuItemObject& view = *_characterItemObjects[i];
        view.InitItem(false);
        view.EnableItem(_characterEntries[i].Info, false);
        view.ToggleInput(false);
        if (_characterEntries[i].IsNew) Templates::Make("Component/NewItem", view.Object());
        // Invisible until its turn in DelayedLoadCharacterRow. Input stays off until
        // RemoveCopiesLater.
        view.Object().SetLocalScale(Vec3(0.0f));
    }
    Fit(*gridCharacters, _characterEntries.size(), 0.72f);
    labelTitle->SetText(batch.Title());
    objOverdriveButton->SetActive(false);
    objCloseLabel->SetActive(false);
    batchButtons->Hide();
    ShowSummary();
}

void PanelPopupBatchOverdriveReward::ShowSummary()
{
    int newOnes = 0, copies = 0;
    for (const CharacterRewardEntry& entry : _characterEntries) {
        // An entry is either new, with a DuplicateCount of 0, or stands for copies, so it adds to
        // just one of the sums.
        newOnes += entry.IsNew;
        copies += entry.DuplicateCount;
    }
    const std::string green = newOnes > 0 ? Text::Format("[6BE38A]{0}[FFFFFF]", newOnes) : "0";
    labelSummary->SetText(copies > 0 ? Texts::Format("k_OVERDRIVE_OD_DESC", green, copies)
                                     : Texts::Format("k_OVERDRIVE_NEW_DESC", green));
    labelOverdriveRewards->SetText(copies > 0 ? Texts::Get("k_OVERDRIVE_RWD_TITLE") : "");
    // Without copies the conversion counts as done from the start. That keeps the overdrive button
    // hidden and spares RemoveCopiesLater its pause.
    m_isConverted = copies == 0;
    if (!m_isConverted) return;
    FillPage();
    untilDestroyed.Add(Screen::SizeChanged(), this, &PanelPopupBatchOverdriveReward::FillPage);
}

/// Uses the room of the prizes for copies, if there are none, to show the new wrestlers larger.
void PanelPopupBatchOverdriveReward::FillPage()
{
    constexpr float largest = 1.6f, margins = 240.0f, middle = 40.0f;
    // Counts at least one tile, so an empty list can't divide by zero, and at most one full row.
    // With cells 150 wide and a screen width of 1280, three wrestlers give 1040 / 450 = 2.3,
    // capped at 1.6; seven give 1040 / 1050 = 0.99. This replaces the scale set by Fit.
    const float row =
        gridCharacters->cellWidth * static_cast<float>(std::clamp<size_t>(_characterEntries.size(), 1, inOneRow));
    gridCharacters->Object().SetLocalScale(Vec3(std::min(largest, (UIManager::GetRelativeSize().x - margins) / row)));
    gridCharacters->Object().SetLocalPosition({0.0f, middle, 0.0f});
}

// --- They come, and copies leave

void PanelPopupBatchOverdriveReward::OnOpened() { StartRoutine(DelayedLoadCharacterRow()); }

// Picks up where another popup interrupted. A claim that had begun is cut short by closing at
// once. Otherwise the tiles that still hold an item jump to full size, even if they were only half
// shown, and the remaining copies are converted.
void PanelPopupBatchOverdriveReward::OnUncovered()
{
    if (_stateClaim) return PopUpBase::OnButton_Close();
    for (const auto& view : _characterItemObjects)
        if (view->Info()) TweenScale::Begin(view->Object(), 0.0f, Vec3(1.0f));
    StartRoutine(RemoveCopiesLater());
}

Routine PanelPopupBatchOverdriveReward::DelayedLoadCharacterRow()
{
    constexpr float pop = 0.25f, between = 0.075f;
    for (const auto& view : _characterItemObjects) {
        TweenScale::Begin(view->Object(), pop, Vec3(1.0f), {.ease = Ease::BackOut});
        co_await Seconds(between);
    }
    // Tiles start 0.075 seconds apart but take 0.25 to grow, so the last one still needs this
    // wait. Ten tiles take 0.75 + 0.25 = 1 second.
    co_await Seconds(pop);
    co_await RemoveCopiesLater();
}

/// Removes the copies after a moment, once all wrestlers are shown. If another popup interrupts it, the rest follows
/// later.
Routine PanelPopupBatchOverdriveReward::RemoveCopiesLater()
{
    constexpr float looks = 1.0f;
    for (const auto& view : _characterItemObjects) view->ToggleInput(true);
    objOverdriveButton->SetActive(!m_isConverted && !m_batch.goesOn);
    // With the button on show, the routine ends here and OnButton_Overdrive continues. If
    // m_batch.goesOn is set, the button stays hidden and the conversion starts without a press.
    if (objOverdriveButton->IsSetActive()) co_return;
    // Sets the flag before the pause. A run that resumes after an interruption finds it set and
    // goes on without waiting.
    if (!std::exchange(m_isConverted, true)) co_await Seconds(looks);
    co_await AnimateDupesOutThenLoadOverdrive();
}

void PanelPopupBatchOverdriveReward::OnButton_Overdrive()
{
    if (std::exchange(m_isConverted, true)) return;
    objOverdriveButton->SetActive(false);
    StartRoutine(AnimateDupesOutThenLoadOverdrive());
}

Routine PanelPopupBatchOverdriveReward::AnimateDupesOutThenLoadOverdrive()
{
    constexpr float leaves = 0.22f, comes = 0.15f;
    for (size_t i = 0; i < _characterEntries.size(); ++i) {
        const CharacterRewardEntry& entry = _characterEntries[i];
        // Skips new wrestlers, and copies whose tile was emptied in an earlier run, so their
        // rewards aren't taken again.
        if (entry.DuplicateCount < 1 || !_characterItemObjects[i]->Info()) continue;
        SceneObject& view = _characterItemObjects[i]->Object();
        TweenScale::Begin(view, leaves, Vec3(0.0f), {.ease = Ease::In});
        AudioManager::Instance().PlayAudio(eAudioSource::UI, "Upgrade_Level");
        co_await Seconds(leaves);
        // There is no co_await between emptying the tile and adding its rewards, so the routine
        // can't be suspended with one done and the other not.
        _characterItemObjects[i]->DisableItem();
        gridCharacters->Reposition();
        for (const RewardItem& reward : RewardAnalyser::TakeOverdriveReward(NameOf(entry.Info), RarityOf(entry.Info)))
            AddOverdriveReward(ItemInfo(reward));
        // the tiles have to fit between the heading and the buttons
        Fit(*gridOverdriveRewards, _overdriveItemObjects.size(), 0.56f);
        co_await Seconds(comes);
    }
    // Also reached if there were no copies, since the loop then passes over all entries. The way
    // to the collect button is the same in both cases.
    objNoNewCharacter->SetActive(std::ranges::none_of(_characterEntries, &CharacterRewardEntry::IsNew));
    ShowCollectButton();
}

/// Adds a reward. Equal rewards share a tile, which shows their sum.
void PanelPopupBatchOverdriveReward::AddOverdriveReward(const ItemInfo& reward)
{
    constexpr float pop = 0.25f, pulse = 1.18f;
    for (const auto& view : _overdriveItemObjects) {
        // Tiles enter this list after EnableItem and aren't emptied in this class, so Info can be
        // read without a check. Merge works on a copy; if it refuses, the tile is unchanged and
        // the search goes on.
        ItemInfo sum = *view->Info();
        if (!sum.Merge(reward)) continue;
        view->EnableItem(sum, false);
        view->Object().SetLocalScale(Vec3(pulse));
        TweenScale::Begin(view->Object(), pop, Vec3(1.0f));
        return;
    }
    auto view = Templates::Make<PanelMenuItemObject>("03_UI_Assets/Prefabs/Menu/PanelMenuItemObject",
                                                     gridOverdriveRewards->Object());
    view->InitItem(false);
    view->EnableItem(reward, false);
    view->Object().SetLocalScale(Vec3(0.0f));
    TweenScale::Begin(view->Object(), pop, Vec3(1.0f), {.ease = Ease::BackOut});
    _overdriveItemObjects.push_back(view);
}

// --- They go

void PanelPopupBatchOverdriveReward::ShowCollectButton()
{
    // The label doubles as the sign that closing is allowed: OnButton_Close ignores presses while
    // it is hidden.
    objCloseLabel->SetActive(true);
    batchButtons->Show(m_batch, Bind(this, &PanelPopupBatchOverdriveReward::OnButton_Close));
}

void PanelPopupBatchOverdriveReward::OnButton_Close()
{
    // as long as copies are shown, any button first converts them into their rewards
    if (objOverdriveButton->IsSetActive()) return OnButton_Overdrive();
    // The first press after the conversion starts the flight. Later ones find _stateClaim set, or
    // the label hidden again.
    if (objCloseLabel->IsSetActive() && !std::exchange(_stateClaim, true)) StartRoutine(DelayedClaimItems());
}

void PanelPopupBatchOverdriveReward::EscapeKeyHandler()
{
    // Escape first tries to stop the batch. The usual handling follows only if Stop returns false.
    if (!batchButtons->Stop(m_batch)) PopUpBase::EscapeKeyHandler();
}

Routine PanelPopupBatchOverdriveReward::DelayedClaimItems()
{
    constexpr float between = 0.08f;
    objCloseLabel->SetActive(false);
    batchButtons->Hide();
    TweenAlpha::Begin(*spriteBackground, RewardFlight::seconds, 0.0f);
    // Tiles leave 0.08 seconds apart, wrestlers before rewards. An emptied tile, or one whose
    // flight doesn't begin, costs no pause.
    for (const Views* views : {&_characterItemObjects, &_overdriveItemObjects})
        for (const auto& view : *views)
            if (view->Info() && RewardFlight::Begin(*view, *panelClaim)) co_await Seconds(between);
    co_await Seconds(RewardFlight::seconds);
    // Calls the base class directly, because the override in this class would do nothing now that
    // the label is hidden.
    PopUpBase::OnButton_Close();
}

/// Forgets the copies whose rewards weren't shown. The player has the rewards already.
void PanelPopupBatchOverdriveReward::DestroyPanel()
{
    for (const CharacterRewardEntry& entry : _characterEntries)
        RewardAnalyser::RemoveOverdrive(NameOf(entry.Info), RarityOf(entry.Info));
    // With the list empty, a second call has nothing left to remove.
    _characterEntries.clear();
    PopUpBase::DestroyPanel();
}
