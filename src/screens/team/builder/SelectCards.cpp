/*
 * Fills and switches the cards of the team builder, both in the list and in the team. Two
 * templates, SelectListCard and TeamCard, keep the entry that a card shows and drive the parts
 * common to wrestlers and managers, while the overloads of Bind hide how each kind is drawn. The
 * slot class for wrestlers adds a lock, a synergy count and a defence bonus. OpenTeam or LockTeam
 * has to run before ShowBonus and the button handlers, since these ask Locked, which reads whether
 * the lock object is active.
 */
#include "screens/team/builder/SelectCards.h"

#include "engine/base/Fields.h"
#include "engine/base/Rounding.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/tweens/Tweens.h"
#include "fight/texts/GameNames.h"
#include "roster/CharacterDetails.h"
#include "roster/teams/CharacterSlot.h"
#include "ui/framework/PanelTooltip.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"

LISTED_COMPONENT(PanelMenuSquadSelectListObject);
LISTED_COMPONENT(PanelMenuMgrSelectListObject);
LISTED_COMPONENT(PanelMenuSquadSelectTeamListObject);
LISTED_COMPONENT(PanelMenuMgrSelectTeamListObject);
LISTED_COMPONENT(PanelMenuSquadSelectTeamObject);
LISTED_COMPONENT(PanelMenuMgrSelectTeamObject);

// The templates call Bind with their own Info type, and overloading picks the fitting InitSquad; a
// new kind of card needs its own overload.
static void Bind(PanelMenuSquadObject& card, const SquadInfo& who) { card.InitSquad(who.ID, who.Rarity, true); }
static void Bind(PanelMenuMgrObject& card, const ManagerInfo& who) { card.InitSquad(who.ID, true); }

// --- In the list

template <class Card, class Info> void SelectListCard<Card, Info>::Describe(Fields& f)
{
    Card::Describe(f);
    SKIPPED(f, m_info, m_selected);
}

// Resets whatever the card's last entry left behind. Selection and lock both end up off, so a
// caller that wants either has to set it after this call.
template <class Card, class Info> void SelectListCard<Card, Info>::EnableList(const Info& info)
{
    m_info = info;
    Bind(*this, info);
    this->widgetCard->SetActive(true);
    this->EnableSquadAll();
    // Instant, because a reused card would otherwise fade out the selection of the entry it showed
    // before.
    SelectList(false, true);
    LockList(false);
}

template <class Card, class Info> void SelectListCard<Card, Info>::DisableList()
{
    m_info = {};
    m_selected = false;
    this->DisableSquad();
}

template <class Card, class Info> void SelectListCard<Card, Info>::SelectList(bool select, bool instant)
{
    constexpr float seconds = 0.25f;
    m_selected = select;
    this->ToggleSelected(select, instant ? 0.0f : seconds);
}

// Leaves the selection as it is. A card without a touch area just changes its look.
template <class Card, class Info> void SelectListCard<Card, Info>::LockList(bool isLocked)
{
    this->EnableSquadInactive(isLocked);
    if (auto* touch = this->template Get<TouchArea>()) touch->SetEnabled(!isLocked);
}

void PanelMenuSquadSelectListObject::Describe(Fields& f)
{
    SelectListCard::Describe(f);
    MEMBERS(f, objGetMore);
}

// Hides the base method instead of overriding it, as that one is not virtual. It has to be called
// through this class, or a card that last led to the store would keep that sign.
void PanelMenuSquadSelectListObject::EnableList(const SquadInfo& info)
{
    objGetMore->SetActive(false);
    SelectListCard::EnableList(info);
}

void PanelMenuSquadSelectListObject::ShowGetMore()
{
    // Clears the old entry first, so that Who returns an empty one; then the object is switched on
    // with the store sign in place of the card.
    DisableList();
    Object().SetActive(true);
    widgetCard->SetActive(false);
    objGetMore->SetActive(true);
}

// --- In the team

template <class Card, class Info> void TeamCard<Card, Info>::Describe(Fields& f)
{
    Card::Describe(f);
    MEMBERS(f, objEmpty);
    SKIPPED(f, m_info);
}

// An invalid entry is stored too, so Who and the picture agree that the place is empty.
template <class Card, class Info> void TeamCard<Card, Info>::EnableTeam(const Info& info)
{
    m_info = info;
    if (!info.Valid()) return ShowEmpty();
    objEmpty->SetActive(false);
    this->widgetCard->SetActive(true);
    Bind(*this, info);
    this->EnableSquadInfo();
}

template <class Card, class Info> void TeamCard<Card, Info>::ShowEmpty()
{
    this->DisableSquad();
    this->Object().SetActive(true);
    this->widgetCard->SetActive(false);
    objEmpty->SetActive(true);
}

// Unlike EnableTeam with an empty entry, this does not bring up the sign for an empty place.
template <class Card, class Info> void TeamCard<Card, Info>::DisableTeam()
{
    m_info = {};
    this->DisableSquad();
}

template <class Card, class Info> void TeamCard<Card, Info>::HighlightTeam(bool highlight)
{
    constexpr float seconds = 0.125f, larger = 1.1f;
    this->ToggleSelected(highlight);
    const Vec3 scale(highlight ? larger : 1.0f);
    TweenScale::Begin(this->Object(), seconds, scale, {.ease = Ease::InOut});
}

// --- Slots

void PanelMenuSquadSelectTeamObject::Describe(Fields& f)
{
    TeamCard::Describe(f);
    MEMBERS(f, objLocked, labelLocked, objSynergy, labelSynergy, &PanelMenuSquadSelectTeamObject::OnButton_Synergy);
    MEMBERS(f, objBonus, spriteBonus, labelBonus, &PanelMenuSquadSelectTeamObject::OnButton_Bonus);
    SKIPPED(f, OnSynergy, m_bonus, m_level);
}

// The bonus stays hidden until ShowBonus is called for this slot.
void PanelMenuSquadSelectTeamObject::OpenTeam(const SquadInfo& info)
{
    objLocked->SetActive(false);
    objBonus->Object().SetActive(false);
    EnableTeam(info);
}

void PanelMenuSquadSelectTeamObject::LockTeam(int level)
{
    m_level = level;
    // Shows the sign for an empty place as a side effect, so that sign has to be switched off
    // after this call, not before.
    EnableTeam({});
    objEmpty->SetActive(false);
    objLocked->SetActive(true);
    labelLocked->SetText(Texts::Format("k_LEVEL_LABEL", level));
    objSynergy->Object().SetActive(false);
    objBonus->Object().SetActive(false);
}

void PanelMenuSquadSelectTeamObject::CheckSynergy(const CharacterDetails* details, eGameMode mode)
{
    int all = 0, active = 0;
    if (details)
        for (const SynergyConfig& synergy : details->m_SynergyList) {
            // Synergies that don't count in this mode are left out of both numbers: of four, with
            // one invalid and one of the others active, the label says 1/3.
            if (!synergy.Valid(mode)) continue;
            ++all;
            if (synergy.m_ActiveCount > 0) ++active;
        }
    // hidden if none of the wrestler's synergies (bonuses for certain partners) works in this team; the popup about the
    // wrestler lists all of them
    objSynergy->Object().SetActive(active > 0);
    labelSynergy->SetText(Text::Format("{0}/{1}", active, all));
}

void PanelMenuSquadSelectTeamObject::ShowBonus(const CharacterSlot& slot)
{
    const bool hasOne = slot.m_SlotColor != eCharacterColors::TRANSPERENT && slot.m_SlotColor != eCharacterColors::MAX;
    objSynergy->Object().SetActive(false); // defenders fight one by one, so synergies don't help them
    objBonus->Object().SetActive(hasOne && !Locked());
    // Stands before the early return because a slot without a bonus shows its wrestler's rating as
    // well.
    if (slot.m_characterRef) WriteRating(slot.DefenseRating(*slot.m_characterRef));
    if (!hasOne) return;
    // A bonus of 0.125 gives 12.5, shown as 12.
    const int percent = RoundDown(slot.m_SlotBonus * 100.0f);
    // An empty slot counts as not favoured, so its bonus is dimmed.
    const bool isFavoured = slot.m_characterRef && slot.m_characterRef->m_characterColors == slot.m_SlotColor;
    spriteBonus->SetSpriteName(PanelMenuSquadObject::GetTypeSprite(slot.m_SlotColor));
    labelBonus->SetText(Texts::Fill("+{0}%", percent));
    objBonus->SetAlpha(isFavoured ? 1.0f : 0.7f);
    // Kept for OnButton_Bonus, so that the popup names the same class and percentage as the label.
    m_bonus = Texts::Format("k_POP_DEFENSE_BONUS_INFO", GameTexts::GetClassName(slot.m_SlotColor), percent);
}

void PanelMenuSquadSelectTeamObject::OnButton_Bonus()
{
    Popups::Open<PanelPopupOk>(Texts::Get("k_POP_DEFENSE_BONUS"), m_bonus, false);
}

void PanelMenuSquadSelectTeamObject::OnButton_Select()
{
    // A locked slot can't be picked; the tap explains which level opens it, using the number that
    // LockTeam stored.
    if (!Locked()) return TeamCard::OnButton_Select();
    PanelTooltip::AttemptShowTooltip(Object(), Texts::Format("k_TEAM_SLOT_LOCKED", m_level), {});
}

void PanelMenuSquadSelectTeamObject::OnButton_Synergy()
{
    if (!Locked() && OnSynergy) OnSynergy();
}

// The template bodies stand in this source file, so other files can link just the pairs
// instantiated here. A new pair needs its own line, below the definitions.
template class SelectListCard<PanelMenuSquadListObject, SquadInfo>;
template class SelectListCard<PanelMenuMgrListObject, ManagerInfo>;
template class TeamCard<PanelMenuSquadObject, SquadInfo>;
template class TeamCard<PanelMenuMgrObject, ManagerInfo>;
