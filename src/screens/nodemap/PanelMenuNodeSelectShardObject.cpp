/*
 * Shows the player's shards of one loot case type and animates newly won ones. SetShards comes
 * first: it picks the type and limit, which the other methods use, and shows the count as it was
 * before the win. TallyShards then lets the won shards fly to this object and counts up to the
 * real total. Both draw the label and the bar through ShowCount.
 */
#include "screens/nodemap/PanelMenuNodeSelectShardObject.h"

#include "core/audio/CountingSound.h"
#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/UnscaledWait.h"
#include "engine/ui/Widgets.h"
#include "items/tables/Gacha.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "screens/loot/PanelMenuLoot.h"
#include "ui/framework/Badge.h"
#include "ui/framework/PanelBlocker.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/PanelPopupItemInfo.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuNodeSelectShardObject);

void PanelMenuNodeSelectShardObject::Describe(Fields& f)
{
    MEMBERS(f, labelName, labelCount, barCount, objCollect, objTween, labelTween, spriteShard, spriteTween,
            &PanelMenuNodeSelectShardObject::OnButton_Collect);
    SKIPPED(f, m_type, m_limit);
}

static const LootCases& Cases() { return PlayerData::Current().m_inventory->m_ItemsInventory.m_LootCases; }

void PanelMenuNodeSelectShardObject::SetShards(eGameMode mode, int earned)
{
    m_type = Gacha::GetGachaType(mode);
    const Gacha* gacha = ItemTables::Current().GetGacha(m_type);
    // The object stays hidden where shards have no use: in this mode, or once the player has
    // completed the type as often as possible.
    const bool bringsNone = mode == eGameMode::ROAD_TO_GLORY ||
                            PlayerData::Current().m_ShardCompletionMgr.CheckIfShardsFillMaxIterationsDone(m_type);
    Object().SetActive(gacha && gacha->m_IsShardGacha && !bringsNone);
    if (!Object().IsSetActive()) return;
    for (const auto& shard : {spriteShard, spriteTween}) {
        shard->SetSpriteName(gacha->m_PathShardBase);
        shard->SetColor(gacha->m_ColorBase);
    }
    labelName->SetText(
        PanelMenuItemObject::GetTitle(ItemInfo(eItemCategory::GACHA_SHARDS, static_cast<int>(m_type), 0, 0, 0)));
    // At least 1, because ShowCount divides by it.
    m_limit = std::max(gacha->m_MaxShardLimit, 1);
    objTween->SetActive(false);
    objCollect->Show(Cases().GetReadyQuantity(m_type));
    // The inventory already holds the won shards. With 130 in it and 30 of them earned, this shows
    // 100, and TallyShards later counts from 100 to 130.
    ShowCount(static_cast<float>(std::max(Cases().GetGachaShards(m_type) - earned, 0)));
}

// Takes a fraction so that the bar moves smoothly while the label shows whole shards. With a limit
// of 100, 40 shards read "40/100", but 130 read just "130".
void PanelMenuNodeSelectShardObject::ShowCount(float shards)
{
    const int count = ToInt(shards);
    labelCount->SetText(count < m_limit ? Text::Format("{0}/{1}", count, m_limit) : std::to_string(count));
    barCount->SetValue(shards / static_cast<float>(m_limit), false);
}

Routine PanelMenuNodeSelectShardObject::TallyShards(Vec3 from, int earned)
{
    constexpr float rises = 0.4f, flies = 0.25f, counts = 0.75f, small = 0.2f, height = 96.0f;
    // Nothing flies to a hidden object, and m_limit may not belong to the current type then.
    if (!Object().IsSetActive() || earned <= 0) co_return;
    labelTween->SetText("+" + std::to_string(earned));
    objTween->SetActive(true);
    objTween->SetPosition(from);
    objTween->SetLocalScale(Vec3(small));
    TweenScale::Begin(*objTween, rises * 0.5f, Vec3(1.0f));
    // The start was set as a place in the world, but the tween works with local positions, so its
    // target is worked out from LocalPosition() after SetPosition.
    TweenPosition::Begin(*objTween, rises, objTween->LocalPosition() + Vec3(0.0f, height, 0.0f), {.ease = Ease::InOut});
    // The shards rise for 0.4 s and then hover for 0.25 s. A press cuts this wait short, as it
    // does the later ones.
    co_await Within(rises + flies, PanelBlocker::HasMissedPress);
    // Local zero is the origin of objTween's parent, so the shards end there wherever they
    // started.
    TweenPosition::Begin(*objTween, flies, Vec3(0.0f), {.ease = Ease::In});
    TweenScale::Begin(*objTween, flies, Vec3(small));
    co_await Within(flies, PanelBlocker::HasMissedPress);
    objTween->SetActive(false);
    const auto total = static_cast<float>(Cases().GetGachaShards(m_type));
    const float before = std::max(total - static_cast<float>(earned), 0.0f);
    {
        // The block limits the sound's lifetime to the counting.
        const CountingSound sound;
        for (float time = 0.0f; time < counts && !PanelBlocker::HasMissedPress(); time += Time::UnscaledDelta()) {
            // Linear in time: from 100 to 130 shards, 0.375 s of the 0.75 s gives 115.
            ShowCount(before + (total - before) * time / counts);
            co_await NextFrame();
        }
    }
    // The loop stops before the time is up, or earlier after a press, so the exact total has to be
    // set here.
    ShowCount(total);
    objCollect->Show(Cases().GetReadyQuantity(m_type));
}

/// Opens the loot cases; if there is none, explains what the shards (parts of a loot case) are for.
void PanelMenuNodeSelectShardObject::OnButton_Collect()
{
    if (!PanelMenuLoot::ShowLootClaim(m_type))
        Popups::Open<PanelPopupItemInfo>(ItemInfo(eItemCategory::GACHA_SHARDS, static_cast<int>(m_type), 0, 0, 0));
}
