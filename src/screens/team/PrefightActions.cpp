// The buttons of the screen before a fight that open other screens or popups, and the one that begins the fight.
#include "core/audio/AudioManager.h"
#include "engine/data/Texts.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/AutoPlay.h"
#include "fight/flow/ModeProgression.h"
#include "fight/flow/TutorialManager.h"
#include "fight/texts/GameNames.h"
#include "items/ItemInfo.h"
#include "items/kinds/eBoostID.h"
#include "items/kinds/eCurrency.h"
#include "items/kinds/eHealKitType.h"
#include "items/tables/Consumables.h"
#include "modes/events/EventManager.h"
#include "online/IngameAccess.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/save/TutorialProgressionData.h"
#include "screens/nodemap/popups/PanelPopupWinCondition.h"
#include "screens/squad/PanelMenuSquadInfo.h"
#include "screens/store/PanelMenuStore.h"
#include "screens/store/PanelPopupStoreItemInfo.h"
#include "screens/team/ChallengeCheck.h"
#include "screens/team/PanelMenuItems.h"
#include "screens/team/PanelMenuSquadSelect.h"
#include "screens/team/popups/PanelPopupRewards.h"
#include "screens/team/popups/PanelPopupTeamInfo.h"
#include "screens/team/popups/PanelPopupTitleOffer.h"
#include "shop/StoreDataManager.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>

// --- Into the ring

void PanelMenuSquadSelect::OnButton_Fight()
{
    if (!GetInTransition() && !AskForChallenge()) FightSquad();
}

bool PanelMenuSquadSelect::AskForChallenge()
{
    const std::shared_ptr<EventData>& event = EventManager::Current().CurrentEvent();
    if (m_match.mode != eGameMode::PVE_EVENT || !event || !m_match.progression) return false;
    return ChallengeCheck::AskForFighters(event->eventTag, m_match.progression->GetPlace().target, Eligible(),
                                          Fighters(),
                                          While(StillOpen(), IfYes(Bind(this, &PanelMenuSquadSelect::FightSquad))));
}

/// Offers a bundle of items to a player who has lost a title match and tries again. `instant`: the player has seen the
/// offer before, so the animation is left out.
void PanelMenuSquadSelect::AttemptTitleOffer(bool instant)
{
    if (!m_match.progression || !FightBase::GetFightTitle(Fight().m_fightType)) return;
    const std::shared_ptr<TitleMatchOfferItem> offer = m_match.progression->GetTitleOffer();
    if (offer && offer->Valid())
        Popups::Ask<PanelPopupTitleOffer>("TITLE", While(StillOpen(), Bind(this, &PanelMenuSquadSelect::OnPopupTitle)),
                                          offer, instant);
}

void PanelMenuSquadSelect::OnPopupTitle(const std::string&, PopupButtonClick click, PopUpBase* popup)
{
    if (click == PopupButtonClick::CloseButtonClick) return;
    popup->ClosePopup(true);
    if (click != PopupButtonClick::CenterButtonClick) return;
    m_offer = Offer::Seen;
    PanelMenuStore::ShowStoreCategory(eItemCategory::CURRENCY, static_cast<int>(eCurrency::Gold));
}

void PanelMenuSquadSelect::FightSquad()
{
    const Squad fighters = Fighters();
    if (fighters.empty() || !m_match.node->GetEligibleGender(fighters, m_match.fightIndex)) return;
    IngameAccess::GetAccess(Bind(this, [this, fighters](bool mayFight) {
        if (!mayFight || GetInTransition()) return;
        AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Fight_Start");
        if (const SquadSelectCallback callback = std::exchange(m_callback, nullptr)) callback(fighters);
    }));
}

void PanelMenuSquadSelect::OnButton_Back()
{
    if (GetInTransition()) return;
    Disable(false);
    if (const SquadSelectCallback callback = std::exchange(m_callback, nullptr)) callback({});
}

void PanelMenuSquadSelect::OnButton_AutoPlay()
{
    if (GetInTransition()) return;
    AutoPlay::TogglePlayerAI(m_match.mode, !AutoPlay::IsPlayerBotActive(m_match.mode));
    markAutoplay->SetActive(AutoPlay::IsPlayerBotActive(m_match.mode));
    if (AutoPlay::CheckValidPlayerBotMode(m_match.mode)) return;
    const EventManager::EventPtr event =
        m_match.mode == eGameMode::ALLIANCE_EVENT ? EventManager::EventBeingPlayed(m_match.mode) : nullptr;
    Popups::Open<PanelPopupOk>(
        Texts::Get("k_AUTOPLAY"),
        Texts::Format("k_AUTOPLAY_DISABLE_MODE", event ? event->league->name : GameTexts::GetModeName(m_match.mode)),
        false);
}

// --- Elsewhere

void PanelMenuSquadSelect::OnButton_More()
{
    if (!GetInTransition()) ShowMore(!gridMore->Object().IsSetActive());
}

void PanelMenuSquadSelect::ShowItems(int slot, eItemsState state)
{
    if (!GetInTransition()) PanelMenuItems::Show(slot, ModeTeam(), state);
}

/// Opens the list of healing kits for the chosen wrestler, or for a hurt one if the chosen one is well. If nobody is
/// chosen and several are hurt, opens it for the whole team.
void PanelMenuSquadSelect::OnButton_Heal()
{
    int slot = m_selected;
    const auto hurt = std::ranges::count_if(m_team, PanelPopupTeamInfo::IsHurt);
    if (!PanelPopupTeamInfo::IsHurt(InSlot(slot)) && (hurt == 1 || (hurt > 1 && slot >= 0)))
        slot = static_cast<int>(std::ranges::find_if(m_team, PanelPopupTeamInfo::IsHurt) - m_team.begin());
    ShowItems(slot, eItemsState::HEAL_REVIVE);
}
void PanelMenuSquadSelect::OnButton_Boosts() { ShowItems(0, eItemsState::BOOST); }
void PanelMenuSquadSelect::OnButton_VersusBoosts() { ShowItems(0, eItemsState::VERSUS_BOOST); }

void PanelMenuSquadSelect::OnButton_Upgrade()
{
    const Squad fighters = Fighters();
    if (!GetInTransition() && !fighters.empty())
        PanelMenuSquadInfo::ShowSquad({fighters.front()->m_eNames, fighters.front()->m_characterRarity});
}

void PanelMenuSquadSelect::OnPopupTeamInfo(const std::string& tag, PopupButtonClick click, PopUpBase* popup)
{
    if (click == PopupButtonClick::CloseButtonClick) return;
    popup->ClosePopup(true);
    const int slot = Text::ToInt(tag).value_or(-1);
    if (click == PopupButtonClick::LeftButtonClick) ShowItems(slot, eItemsState::HEAL_REVIVE);
    const CharacterDetails* member = InSlot(slot);
    if (click == PopupButtonClick::RightButtonClick && member)
        PanelMenuSquadInfo::ShowSquad({member->m_eNames, member->m_characterRarity});
}

void PanelMenuSquadSelect::OnPopupRevive(const std::string& tag, PopupButtonClick click, PopUpBase* popup)
{
    if (click == PopupButtonClick::CloseButtonClick) return;
    popup->ClosePopup(true);
    if (click == PopupButtonClick::RightButtonClick) ShowItems(Text::ToInt(tag).value_or(0), eItemsState::HEAL_REVIVE);
}

/// Whether the player has a kit that revives. Kits for teams also work for a single wrestler.
static bool HasRevivalKit(eItemCategory category)
{
    const auto isOwned = [=](eHealKitType kit) {
        return PlayerData::Current().m_inventory->m_ItemsInventory.Count({category, static_cast<int>(kit), -1}) > 0;
    };
    return std::ranges::any_of(HealReviveKit::GetReviveKitTypes(false), isOwned) ||
           std::ranges::any_of(HealReviveKit::GetReviveKitTypes(true), isOwned);
}

/// Offers a revive kit if the whole team is beaten and the player has none. False if somebody can still fight.
bool PanelMenuSquadSelect::OfferRevival()
{
    const auto hurt =
        std::ranges::count_if(m_team, [](auto* member) { return member && member->m_CurrentHealth <= 0.0f; });
    const auto all = std::ranges::count_if(m_team, [](auto* member) { return member != nullptr; });
    if (!m_healEnabled || hurt == 0 || hurt < all) return false;
    const bool isOfAlliance = IsOfAlliance(m_match.mode); // events of alliances have their own kinds of healing kits
    if (!isOfAlliance && TutorialManager::teaches && !TutorialProgressionData::IsComplete(eTutorial::REVIVE_1))
        // the fight doesn't begin, and no kit is offered: the lesson about reviving gives the player the first one
        return true;
    const eItemCategory category =
        isOfAlliance ? eItemCategory::ALLIANCE_HEAL_REVIVE_KIT : eItemCategory::HEAL_REVIVE_KIT;
    const eHealKitType kit = all > 1 ? eHealKitType::TEAM_REVIVE_KIT : eHealKitType::REVIVE_KIT;
    const StoreDataItem* product =
        StoreDataManager::Current().GetStoreDataItem({category, static_cast<int>(kit), 0, 0, 0});
    if (!product || HasRevivalKit(category)) return true;
    if (const auto popup = Popups::Open<PanelPopupStoreItemInfo>(*product))
        popup->labelTitle->SetText(Texts::Get("k_POP_SQUAD_INJURED_TITLE"));
    return true;
}

/// Opens the list of items after a purchase, so that the player can use the new one at once.
void PanelMenuSquadSelect::OnSquadItemPurchase(const StoreDataItem& product, int)
{
    const ItemInfo item = product.Info();
    if (item.Item == eItemCategory::BOOSTS)
        ShowItems(0, item.Subtype1 >= static_cast<int>(eBoostID::CASH_MULTIPLIER_1) ? eItemsState::CURRENCY
                                                                                    : eItemsState::BOOST);
    if (item.Item == eItemCategory::VERSUS_BOOST) ShowItems(0, eItemsState::VERSUS_BOOST);
    if (item.Item != eItemCategory::HEAL_REVIVE_KIT && item.Item != eItemCategory::ALLIANCE_HEAL_REVIVE_KIT) return;
    const bool isForTeam = HealReviveKit::GetHealKitTeam(static_cast<eHealKitType>(item.Subtype1));
    ShowItems(isForTeam ? -1 : std::max(m_selected, 0), eItemsState::HEAL_REVIVE);
}

void PanelMenuSquadSelect::OnButton_Rewards()
{
    if (GetInTransition()) return;
    const EpisodeDifficulty& map = m_match.episode->m_difficulty[static_cast<size_t>(m_match.difficulty)];
    const ModeProgression::Place place =
        m_match.progression ? m_match.progression->GetPlace() : ModeProgression::Place();
    std::string title = Texts::Get("k_PVP_REWARD_TEXT");
    if (m_match.mode == eGameMode::STORY_MODE && m_match.progression)
        title = Texts::Format("k_EPISODE_MATCH_LABEL", place.episode + 1, map.GetCurrentFightNodeIndex(place.node));
    Popups::Open<PanelPopupRewards>(title, Fight(), m_match.mode, place.target);
}

/// Explains how the fight must be won: with a certain special, or with a certain kind of move. If the fight has no such
/// rule, explains which kind of victory opens further nodes or events.
void PanelMenuSquadSelect::OnButton_WinCondition()
{
    const Squad fighters = Fighters();
    const ExitEligibility& end = m_match.node->m_exitEligibility;
    if (GetInTransition()) return;
    if (!end.HasExitEligibility()) return m_match.onWish();
    if (end.winMoveType2.empty()) return PanelPopupWinCondition::ExplainMove(end.winMoveType.front(), false);
    if (fighters.empty()) return;
    Popups::Open<PanelPopupWinCondition>(
        PanelPopupWinCondition::Opening{.fighter = *fighters.front(), .move = end.winMoveType2.front()});
}
