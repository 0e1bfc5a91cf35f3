/*
 * Celebrates further copies of a wrestler, one entry of RewardAnalyser at a time. ShowNext takes
 * the next unseen entry and opens the popup, and ShowPopup shows him at the level from before the
 * copies. Celebrate then raises the level, if it has changed, and slides him aside for the items
 * of the base class. FinishCelebration reaches the same end without the waits. Both work from
 * m_levelBefore and m_level, which ShowPopup sets.
 */
#include "screens/frame/PanelPopupOverdriveReward.h"

#include "core/audio/AudioManager.h"
#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "roster/CharacterDetails.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"
#include "ui/shared/effects/StarBurst.h"

#include <algorithm>

LISTED_COMPONENT(PanelPopupOverdriveReward);

static constexpr Vec3 aside{-310.0f, 0.0f, 0.0f}; // where the wrestler moves to make room for the items

void PanelPopupOverdriveReward::Describe(Fields& f)
{
    PanelPopupItemReward::Describe(f);
    MEMBERS(f, objCharacter, widgetCharacter, labelOverdrive, vfxOverdrive, objSkipButton,
            &PanelPopupOverdriveReward::OnButton_Skip);
    SKIPPED(f, m_who, m_levelBefore, m_level);
}

/// Whether these copies are among the loot of opened cases that the player will still be shown.
static bool AreInOpenedCases(const RewardAnalyser::OverdriveInfo& copies)
{
    // For a CHARACTERS item the subtypes hold the wrestler's ID and rarity. Both must match, so
    // the same wrestler in another rarity doesn't count.
    return std::ranges::any_of(PlayerData::Current().m_inventory->UnseenLoot(), [&](const ItemInfo& item) {
        return item.Item == eItemCategory::CHARACTERS && item.Subtype1 == static_cast<int>(copies.ID) &&
               item.Subtype2 == static_cast<int>(copies.Rarity);
    });
}

bool PanelPopupOverdriveReward::ShowNext()
{
    // The loop relies on TakeOverdriveReward using up the entry; otherwise a wrestler who is
    // skipped below would come up again and again.
    while (const auto next = RewardAnalyser::FirstUnseenOverdrive()) {
        // The entry isn't taken here, so it waits for a later call, when the loot of the cases has
        // been seen. Entries behind it wait as well.
        if (AreInOpenedCases(*next)) return false;
        const RewardAnalyser::RewardItems rewards = RewardAnalyser::TakeOverdriveReward(next->ID, next->Rarity);
        // skips wrestlers whom the player no longer has
        if (!PlayerData::Current().GetOwnedCharacter(next->ID, next->Rarity)) continue;
        Popups::Open<PanelPopupOverdriveReward>(*next, rewards);
        return true;
    }
    return false;
}

/// Returns the wrestler's overdrive level from before these copies came, which may have raised it. Copies beyond the
/// maximum don't count.
static int LevelBefore(const COwnedCharacter& owned, int copies)
{
    const int most = GameVariables::Instance().CharData.MAX_OVERDRIVE_COUNT;
    // The first copy is the wrestler himself, hence the minus one. With a maximum of 5, a quantity
    // of 7 and 3 new copies, `now` is 5 and `before` is 3, so the copies account for two levels.
    const int now = std::min(owned.GetQuantity() - 1, most), before = std::min(owned.GetQuantity() - 1 - copies, most);
    return std::max(owned.m_character->m_OverDriveLevel - (now - before), 0);
}

void PanelPopupOverdriveReward::ShowPopup(const RewardAnalyser::OverdriveInfo& copies,
                                          const RewardAnalyser::RewardItems& rewards)
{
    // ShowLevel reads the rarity from m_who, so this must be set before its first call.
    m_who = copies;
    const PlayerData::OwnedCharacter owned = PlayerData::Current().GetOwnedCharacter(copies.ID, copies.Rarity);
    const CharacterDetails& details = *owned->m_character;
    m_level = details.m_OverDriveLevel;
    m_levelBefore = LevelBefore(*owned, copies.Count);
    widgetCharacter->EnableSquad(eSquadState::ALL, details);
    ShowLevel(m_levelBefore);
    const std::string name = details.GetNameDisplay();
    // If the copies haven't raised the level, as when he was at the maximum already, the text
    // speaks of the reward instead.
    const char* info = m_level > m_levelBefore ? "k_COPY_INFO" : "k_COPY_INFO_REWARD";
    PanelPopupItemReward::ShowPopup(Texts::Format("k_COPY_TITLE", name), Texts::Format(info, name),
                                    {rewards.begin(), rewards.end()});
    // ShowNext has already taken the entry on display, so anything found here is still waiting.
    objSkipButton->SetActive(RewardAnalyser::FirstUnseenOverdrive().has_value());
}

/// Shows the wrestler's overdrive level. The first level also changes the colour of the stars.
void PanelPopupOverdriveReward::ShowLevel(int level)
{
    PanelMenuSquadObject::ShowStars(*widgetCharacter->gridStars, widgetCharacter->objHero.Get(),
                                    widgetCharacter->spriteHero.Get(), m_who.Rarity, level > 0);
    labelOverdrive->SetText(level > 0 ? Texts::Format("k_OVERDRIVE_LEVEL", level) : "");
}

// With a new level this takes 0.8 + 0.9 + 0.35 = 2.05 seconds, without one 1.15.
Routine PanelPopupOverdriveReward::Celebrate()
{
    constexpr float looks = 0.8f, rises = 0.9f, slides = 0.35f, large = 1.5f, pop = 0.3f;
    co_await Seconds(looks);
    if (m_level > m_levelBefore) {
        ShowLevel(m_level);
        vfxOverdrive->Play();
        AudioManager::Instance().PlayAudio(eAudioSource::UI, "Upgrade_Level");
        // The label jumps to one and a half times its size and shrinks back, so the new level
        // seems to pop out.
        labelOverdrive->Object().SetLocalScale(Vec3(large));
        TweenScale::Begin(labelOverdrive->Object(), pop, Vec3(1.0f), {.ease = Ease::Out});
        co_await Seconds(rises);
    }
    TweenPosition::Begin(*objCharacter, slides, aside, {.ease = Ease::InOut});
    co_await Seconds(slides);
}

void PanelPopupOverdriveReward::FinishCelebration()
{
    ShowLevel(m_level);
    TweenPosition::Begin(*objCharacter, 0.0f, aside);
}

/// Leaves room for the wrestler beside the items.
void PanelPopupOverdriveReward::FitPage()
{
    constexpr float largest = 1.15f, room = 640.0f;
    SceneObject& items = gridItems->Object();
    // The clamp counts an empty grid as one tile and needs a maxPerLine of at least 1.
    const float row =
        gridItems->cellWidth * static_cast<float>(std::clamp(items.ChildCount(), 1, gridItems->maxPerLine));
    // Five tiles of width 200 in one line make 1000, which gives a scale of 0.64. A single tile
    // would allow 3.2 and is held at 1.15. The present scale is a limit too, so the grid can
    // shrink here but not grow.
    items.SetLocalScale(Vec3(std::min({items.LocalScale().x, largest, room / row})));
}

void PanelPopupOverdriveReward::OnButton_Skip()
{
    // The entries go before the popup closes, so that a ShowNext that follows the closing finds
    // none of them.
    RewardAnalyser::RemoveOverdrives();
    objSkipButton->SetActive(false);
    OnButton_Close();
}
