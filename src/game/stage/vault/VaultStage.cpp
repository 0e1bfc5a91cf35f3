#include "game/stage/vault/VaultStage.h"

#include "core/audio/AudioManager.h"
#include "core/helpers/Utility.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/ui/layout/ObjectTemplate.h"
#include "game/RemoteSwitches.h"
#include "game/stage/vault/LootController.h"
#include "game/stage/vault/VaultController.h"
#include "game/stage/vault/VaultDoor.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "roster/teams/SquadInfo.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/loot/AutoOpenGachaController.h"
#include "screens/loot/PanelMenuLoot.h"
#include "screens/loot/PanelPopupBatchOverdriveReward.h"
#include "screens/loot/PanelPopupSelectReward.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>
#include <set>

void VaultStage::Describe(Fields& f)
{
    MEMBERS(f, vault);
    SKIPPED(f, m_cases, m_current, m_opened, m_wasTapped, m_hasUnit, m_wantsReroll, m_listening);
}

void VaultStage::OnCreated()
{
    vault->Object().SetActive(false);
    Listen();
}

void VaultStage::Listen()
{
    m_listening.Add(MenuManager::OnCameraTransitionEvent, this, [this](View view) {
        const bool isSeen = view == View::LOOT || view >= View::LOOT_OUTER;
        if (!isSeen && !PanelMenuLoot::IsOpening()) HideCases();
        vault->Object().SetActive(isSeen || PanelMenuLoot::IsOpening());
    });
    m_listening.Add(MenuManager::OnLootLoadEvent, this, &VaultStage::OnLootLoad);
    m_listening.Add(MenuManager::OnLootOpenEvent, this, &VaultStage::OnLootOpen);
    m_listening.Add(MenuManager::OnLootSkipEvent, this, [this] { m_wasTapped = true; });
    m_listening.Add(MenuManager::OnLootDragEvent, this, [this](bool isBeforeDoor) {
        if (PanelMenuLoot::IsOpening()) return;
        vault->SetSteps(0, 0);
        isBeforeDoor ? vault->door->Open() : vault->door->Close();
    });
    m_listening.Add(MenuManager::OnSetUnit, this, [this](bool isPlayer) { m_hasUnit |= isPlayer; });
}

// --- Cases that can be opened

static const Gacha* DefinitionOf(GachaType type) { return ItemTables::Current().GetGacha(type); }

void VaultStage::HideCases()
{
    for (const Ref<LootController>& one : m_cases) one->DisableLoot();
    m_current = {};
}

void VaultStage::OnLootLoad(const std::vector<MenuManager::LootPlace>& places)
{
    if (places.empty() && PanelMenuLoot::IsOpening()) StopOpening();
    HideCases();
    for (const MenuManager::LootPlace& place : places)
        if (LootController* loot = FindFreeModel(place.type)) loot->EnableLoot(*place.place);
}

LootController* VaultStage::FindFreeModel(GachaType type)
{
    auto free = std::ranges::find_if(m_cases, [&](const auto& one) { return one->Type() == type && one->IsFree(); });
    if (free != m_cases.end()) return free->Get();
    const Gacha* gacha = DefinitionOf(type);
    auto model = gacha ? Resources::Load<ObjectTemplate>("17_Loot_Assets/Prefabs/" + gacha->m_Path3D) : nullptr;
    auto* made = model ? model->Instantiate(&vault->Object()).Get<LootController>() : nullptr;
    if (!made) return nullptr;
    made->InitLoot(*gacha);
    made->DisableLoot();
    m_cases.emplace_back(made);
    return made;
}

/// Returns the case of this type that hovers on the stage, or else one that can be shown; null if the type has no
/// model.
LootController* VaultStage::LootOf(GachaType type)
{
    auto shown = std::ranges::find_if(m_cases, [&](const auto& one) { return one->Type() == type && !one->IsFree(); });
    return shown == m_cases.end() ? FindFreeModel(type) : shown->Get();
}

// --- The course of an opening

void VaultStage::OnLootOpen(const Types& types, bool all)
{
    if (!types.empty() && !PanelMenuLoot::IsOpening()) StartRoutine(Open(types, all));
}

static bool IsChosenFrom(GachaType type)
{
    const Gacha* gacha = DefinitionOf(type);
    return gacha && gacha->IsChosenFrom();
}

Routine VaultStage::Open(Types types, bool all)
{
    constexpr float shows = 0.5f;
    PanelMenuLoot::SetOpener(this);
    // hides the display that counts money up, which would reveal the contents too early
    PanelMenuPlayer::OnToggleTallyEvent(false);
    vault->Object().SetActive(true);
    MenuManager::OnCameraTransitionEvent(View::LOOT_OUTER);
    // a routine of its own, so that an error in it doesn't leave the player without controls
    co_await StartRoutine(OpenAll(std::move(types), all));
    HideCases();
    Close();
    MenuManager::OnCameraTransitionEvent(View::LOOT);
    co_await Seconds(shows);
    End();
}

void VaultStage::Close()
{
    vault->ResetMonitor();
    vault->Shine(false);
    vault->door->Close();
}

Routine VaultStage::OpenAll(Types types, bool all)
{
    const auto choices = std::ranges::stable_partition(types, [](GachaType type) { return !IsChosenFrom(type); });
    const Types chosenFrom(choices.begin(), choices.end());
    types.erase(choices.begin(), choices.end());
    if (types.size() == 1 && !all) {
        co_await OpenOne(types.front());
    } else if (!types.empty()) {
        co_await OpenSeveral(types);
    }
    co_await OpenChoices(chosenFrom);
}

void VaultStage::End()
{
    if (std::exchange(m_hasUnit, false)) MenuManager::OnUnitPlayerPreviewEvent({}, View::LOOT);
    PanelMenuPlayer::OnToggleTallyEvent(true);
    PanelMenuLoot::SetOpener(nullptr);
    PanelMenuLoot::ShowOfferOnLootOpenEvent(std::exchange(m_opened, {}));
}

/// Ends the opening of cases when the player leaves the vault. What opened cases contained already belongs to the
/// player, and the other cases remain closed.
void VaultStage::StopOpening()
{
    StopAllRoutines();
    PanelMenuLoot::OnShowTapToStopEvent(false);
    Close();
    End();
}

Routine VaultStage::WaitForTap()
{
    m_wasTapped = false;
    PanelMenuLoot::OnShowTapToStopEvent(true);
    co_await Until([this] { return m_wasTapped; });
    PanelMenuLoot::OnShowTapToStopEvent(false);
}

// --- One by itself

Routine VaultStage::FlyIn(GachaType type)
{
    constexpr float flies = 0.7f, rests = 0.15f, locks = 0.65f;
    m_current = LootOf(type);
    for (const Ref<LootController>& one : m_cases)
        if (one != m_current) one->DisableLoot();
    vault->SetSteps(0, 0);
    vault->door->Open();
    co_await Seconds(rests * 2.0f);
    AudioManager::Instance().PlayAudio(eAudioSource::UI, "Vault_Transition");
    if (m_current) m_current->MoveLoot(*vault->lootTarget, flies);
    co_await Seconds(flies + rests);
    vault->door->Close();
    co_await Seconds(locks);
}

/// Stores contents that the player hasn't seen yet; the home screen shows them later.
static void SetUnseen(std::vector<ItemInfo> items)
{
    PlayerData::Current().m_inventory->SetUnseenLoot(std::move(items));
}

static std::vector<ItemInfo> LogosOf(const Gacha& gacha)
{
    std::vector<ItemInfo> logos;
    for (const GachaItemOption& option : gacha.m_GachaOption)
        for (const GachaItem* item : option.ItemsFor(PlayerData::Level())) logos.emplace_back(*item);
    Utility::ShuffleList(logos);
    return logos;
}

Routine VaultStage::RunReel(GachaType type, std::optional<Loot>& loot)
{
    constexpr float arrives = 0.45f, runsAtLeast = 0.5f;
    const std::vector<ItemInfo> logos = LogosOf(LootOpening::CaseForPlayer(*DefinitionOf(type)));
    if (logos.empty()) co_return; // there is nothing to open if the server's table has no contents for this case
    vault->LoadMonitor(logos);
    MenuManager::OnCameraTransitionEvent(View::LOOT_SCREEN);
    co_await Seconds(arrives);
    vault->SpinMonitor();
    co_await Seconds(runsAtLeast);
    co_await WaitForTap();
    loot = LootOpening::ClaimGacha(type);
    if (!loot) co_return;
    SetUnseen({ItemInfo(loot->item)});
    vault->StopMonitor(ItemInfo(loot->item));
    co_await Until([this] { return !vault->SpinActive(); });
}

/// Asks whether the player wants another reward, and waits for the answer. If the question can't be shown, the answer
/// is no.
Until VaultStage::AskForReroll(const GachaItem& drawn)
{
    m_wantsReroll.reset();
    // Only the panel's way to answer keeps this value alive. Once the value is gone, the panel can't answer any more,
    // which counts as a no.
    const auto asked = std::make_shared<bool>();
    const auto answer = [this, asked](bool wants) { m_wantsReroll = wants; };
    PanelMenuLoot::OnAttemptLootRerollEvent(ItemInfo(drawn), Bind(this, answer));
    return Until([this, isAsked = std::weak_ptr(asked)] { return m_wantsReroll || isAsked.expired(); });
}

/// Offers another reward in place of the drawn one, as long as the player wants this and is allowed to.
Routine VaultStage::OfferRerolls(std::optional<Loot>& loot)
{
    constexpr float runsAtLeast = 0.5f;
    while (LootOpening::CanReroll(*loot) && PlayerData::Current().m_inventory->GetGachaRerollCount() > 0) {
        co_await AskForReroll(loot->item);
        std::optional<Loot> other = m_wantsReroll.value_or(false) ? LootOpening::RerollGacha(*loot) : std::nullopt;
        if (!other) co_return;
        loot = other;
        SetUnseen({ItemInfo(loot->item)});
        vault->SpinMonitor();
        co_await Seconds(runsAtLeast);
        co_await WaitForTap(); // the monitor runs through rewards again until the player taps
        vault->StopMonitor(ItemInfo(loot->item));
        co_await Until([this] { return !vault->SpinActive(); });
    }
}

Routine VaultStage::OpenOne(GachaType type)
{
    co_await FlyIn(type);
    std::optional<Loot> loot;
    {
        const LootOpening::Undecided undecided;
        co_await RunReel(type, loot);
        if (loot) co_await OfferRerolls(loot);
    }
    vault->ResetMonitor();
    if (!loot) co_return; // the case couldn't be opened
    m_opened.push_back(loot->item);
    if (loot->item.m_ItemCategory == eItemCategory::CHARACTERS)
        co_await RevealCharacter(loot->item);
    else
        co_await RevealItem(loot->item);
    co_await UIManager::UntilUncovered();
}

Routine VaultStage::RevealItem(GachaItem item)
{
    constexpr float opens = 0.55f, comesNearer = 0.6f, flies = 0.75f;
    MenuManager::OnCameraTransitionEvent(View::LOOT_OUTER);
    vault->door->Open();
    co_await Seconds(opens);
    MenuManager::OnCameraTransitionEvent(View::LOOT_INNER);
    co_await Seconds(comesNearer);
    if (m_current) m_current->SpringOpen();
    vault->Shine(true);
    vault->PlayParticles(item.m_ItemCategory == eItemCategory::CURRENCY ? eVaultParticleType::CASH
                                                                        : eVaultParticleType::ITEMS);
    co_await Seconds(flies);
    Popups::Open<PanelPopupItemReward>(Texts::Get("k_REWARDS"), "", std::vector{ItemInfo(item)});
    SetUnseen({});
}

/// Presents a new wrestler: the crowd counts the stars, then the name is announced.
static Routine Announce(SquadInfo who)
{
    constexpr float pause = 0.1f;
    AudioManager& audio = AudioManager::Instance();
    if (who.Rarity != eRarity::HERO) audio.PlayAudio(eAudioSource::CROWD, "SuperStar_" + EnumText(who.Rarity));
    co_await Until([&audio] { return !audio.IsPlaying(eAudioSource::CROWD); });
    co_await Seconds(pause);
    audio.PlayVO(EnumText(who.ID));
}

/// Shows the character at the place of the case.
Routine VaultStage::RevealCharacter(GachaItem item)
{
    constexpr float opens = 0.6f, comesNearer = 0.5f, longest = 3.0f, isSeen = 1.0f;
    HideCases();
    m_hasUnit = false;
    const SquadInfo who{static_cast<eCharacterNames>(item.m_subType1), static_cast<eRarity>(item.m_subType2)};
    MenuManager::OnUnitPlayerPreviewEvent(who, View::LOOT);
    float waited = 0.0f;
    while (!m_hasUnit && waited < longest) {
        co_await Seconds(0.05f);
        waited += 0.05f;
    }
    vault->Shine(true);
    MenuManager::OnCameraTransitionEvent(View::LOOT_OUTER);
    vault->door->Open();
    co_await Seconds(opens);
    MenuManager::OnCameraTransitionEvent(View::LOOT_INNER);
    co_await Seconds(comesNearer);
    vault->PlayParticles(eVaultParticleType::CHARACTER);
    MenuManager::OnUnitAnimEvent(MenuManager::eCharAnimStates::OnUnlock);
    if (who.Rarity != eRarity::RISING_STAR) StartRoutine(Announce(who));
    PanelMenuLoot::OnLootOpenedEvent(item);
    SetUnseen({});
    // a pause, so that the tap that has opened the case doesn't skip the picture of its contents
    co_await Seconds(isSeen);
    co_await WaitForTap();
    PanelMenuLoot::OnLootOpenedResetEvent();
    PanelPopupItemReward::ShowWaitingRewards();
}

// --- Several at once

/// Opens all cases together. They stand on one or two steps behind the door.
Routine VaultStage::SpringOpen(Types types)
{
    constexpr size_t most = 10, widest = 5;
    constexpr float apart = 0.82f, small = 0.66f, between = 0.09f, rests = 0.6f;
    HideCases();
    types.resize(std::min(types.size(), most));
    std::vector<LootController*> cases;
    // from the round stand, up and towards the viewer
    constexpr Vec2 onlyRow{0.03f, 0.0f}, lowerRow{0.03f, 0.36f}, upperRow{0.45f, -0.5f};
    const size_t rows = types.size() > widest ? 2 : 1, perRow = (types.size() + rows - 1) / rows;
    vault->SetSteps(rows, perRow);
    for (size_t i = 0; i < types.size(); ++i) {
        LootController* loot = FindFreeModel(types[i]);
        if (!loot) continue;
        const size_t row = i / perRow, inRow = std::min(types.size() - row * perRow, perRow);
        const float across = (static_cast<float>(i % perRow) - 0.5f * static_cast<float>(inRow - 1)) * apart;
        const Vec2 place = rows == 1 ? onlyRow : row == 0 ? upperRow : lowerRow;
        loot->ResetLoot(vault->lootTarget->ToWorld({-across, place.x, place.y}), vault->lootTarget->Rotation(), small);
        cases.push_back(loot);
    }
    vault->door->Open();
    co_await Seconds(rests);
    MenuManager::OnCameraTransitionEvent(View::LOOT_INNER);
    co_await Seconds(rests);
    vault->Shine(true);
    vault->PlayParticles(eVaultParticleType::ITEMS);
    const auto burst = Resources::Load<ObjectTemplate>("effects/FX_Loot_Burst");
    for (LootController* loot : cases) {
        loot->SpringOpen();
        if (burst) burst->InstantiateAt(loot->Object().Position()).DestroyAfter(2.0f);
        co_await Seconds(between);
    }
    co_await Seconds(rests);
}

/// How far the opening of several cases is, including the number of cases that are left.
static LootBatch BatchOf(const std::vector<GachaType>& opened,
                         const std::optional<AutoOpenGachaController::AutoOpenContext>& context)
{
    if (context)
        return {context->OpenedSoFar + context->BatchSize, context->TotalCount, context->BatchSize,
                context->OpenedSoFar + context->BatchSize < context->TotalCount};
    const std::set<GachaType> kinds(opened.begin(), opened.end());
    const int count = static_cast<int>(opened.size());
    int left = 0;
    for (GachaType kind : kinds)
        left += PlayerData::Current().m_inventory->m_ItemsInventory.m_LootCases.GetGachaQuantity(kind);
    return {count, count + left, RemoteSwitches::Get().LootOpenAllCount};
}

Routine VaultStage::OpenSeveral(Types types)
{
    std::vector<ItemInfo> items, characters;
    Types opened;
    const auto context = AutoOpenGachaController::ConsumePendingContext();
    for (GachaType type : types)
        if (std::optional<Loot> loot = LootOpening::ClaimGacha(type, context ? "AutoOpen" : "OpenAll")) {
            const bool isCharacter = loot->item.m_ItemCategory == eItemCategory::CHARACTERS;
            (isCharacter ? characters : items).emplace_back(loot->item);
            opened.push_back(type);
            m_opened.push_back(loot->item);
        }
    if (opened.empty()) co_return;
    std::vector<ItemInfo> unseen = items;
    unseen.insert(unseen.end(), characters.begin(), characters.end());
    SetUnseen(std::move(unseen));
    LootBatch batch = BatchOf(opened, context);
    co_await SpringOpen(opened);
    if (characters.size() == 1 && !batch.HasMore()) items.push_back(std::exchange(characters, {}).front());
    if (!items.empty()) {
        LootBatch first = batch;
        first.isLast = characters.empty();
        const auto popup = Popups::Open<PanelPopupItemReward>(Texts::Get("k_REWARDS"), "", items);
        if (popup) popup->SetBatch(first);
        SetUnseen(characters);
        co_await UIManager::UntilUncovered();
    }
    SetUnseen({});
    if (!characters.empty()) Popups::Open<PanelPopupBatchOverdriveReward>(characters, batch);
    co_await UIManager::UntilUncovered();
}

// --- Cases from which the player chooses

/// All cases spring open together, and the player chooses a reward from each. A reward that was taken from one case
/// isn't offered again by the next.
Routine VaultStage::OpenChoices(Types types)
{
    std::erase_if(types, [](GachaType type) { return LootOpening::ItemsToChooseFrom(type).empty(); });
    if (types.empty()) co_return;
    co_await SpringOpen(types);
    for (GachaType type : types) {
        const std::vector<Loot> offer = LootOpening::ItemsToChooseFrom(type);
        if (offer.empty()) continue;
        Popups::Open<PanelPopupSelectReward>(offer);
        co_await UIManager::UntilUncovered();
    }
}
