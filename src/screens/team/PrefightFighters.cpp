// How the player's fighters are chosen: one, or one for each opponent.
#include "core/audio/AudioManager.h"
#include "core/balancing/GameVariables.h"
#include "engine/data/Texts.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeNode.h"
#include "fight/episodes/FightBase.h"
#include "player/PlayerData.h"
#include "roster/Warehouse.h"
#include "roster/master/CharMasterCollection.h"
#include "screens/team/PanelMenuSquadSelect.h"
#include "screens/team/PanelMenuSquadSelectObject.h"
#include "screens/team/PanelMenuSquadSelectVersusObject.h"
#include "screens/team/PanelMenuSquadSelectVersusTagObject.h"
#include "screens/team/SelectVersusInfo.h"
#include "screens/team/popups/PanelPopupTeamInfo.h"
#include "ui/framework/PanelTooltip.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/LivingGuest.h"
#include "ui/shared/MenuManager.h"

#include <algorithm>

namespace {

// Null counts as not alive, so a caller that looks for someone beaten has to rule out an empty
// slot itself.
bool IsAlive(const CharacterDetails* details) { return details && details->m_CurrentHealth > 0.0f; }

// Serves both sides through the event it is given. Null sends an empty SquadInfo and no outfit
// instead of skipping the call.
void ShowOnStage(Event<const SquadInfo&, eCharOutFitIDs, MenuManager::CameraState>& preview,
                 const CharacterDetails* details)
{
    preview(details ? SquadInfo{details->m_eNames, details->m_characterRarity} : SquadInfo(),
            details ? details->m_eAppliedOutFit : eCharOutFitIDs::None, MenuManager::CameraState::FIGHT);
}

}

// --- One against one

void PanelMenuSquadSelect::LoadSingle()
{
    MenuManager::OnCameraTransitionEvent(MenuManager::CameraState::FIGHT);
    MenuManager::OnStageBackgroundEvent(m_match.mode);
    const Squad opponents = Opponents();
    ShowOnStage(MenuManager::OnUnitOpponentPreviewEvent, opponents.empty() ? nullptr : opponents.front());
    // In a surprise fight, the fighter is made from the fight's own ID and rarity and owned by
    // m_surprise; the team is not used. His health is set last, because it is copied from
    // m_Health, which has to belong to the highest rank and level by then.
    if (IsSurprise()) {
        m_surprise =
            Warehouse::Current().m_CharMasterCollection.MakeCharacter(Fight().m_surpriseID, Fight().m_surpriseRarity);
        if (m_surprise) m_surprise->InitCharacterDetailsForMaxRankAndLevel();
        if (m_surprise) m_surprise->SetCurrentHealth(m_surprise->m_Health);
    }
    // An earlier choice is kept. Otherwise the best slot is taken, and slot 0 if
    // DefaultSelection_1v1 returns -1, so that the screen never opens without a selected slot.
    SelectSquad(m_selected >= 0 ? m_selected : std::max(DefaultSelection_1v1(), 0), true);
    MenuManager::OnStageAnimEvent("Entry");
}

/// Returns the slot of the wrestler with the best chances; -1 if nobody can fight.
int PanelMenuSquadSelect::DefaultSelection_1v1() const
{
    const Squad opponents = Opponents();
    // Lies just below the -99 that GetMeterValue_1v1 gives to beaten wrestlers, so one of them is
    // still chosen if nobody is alive. With the values -99, 0.2 and 0.1, slot 0 is taken first,
    // then slot 1, which stays.
    float best = -100.0f;
    int slot = -1;
    for (int i = 0; i < std::ssize(m_team); ++i) {
        if (!GetEligible(InSlot(i)) || opponents.empty()) continue;
        // The opponent's numbers depend on whom he faces, and the meter value reads them, so they
        // are calculated anew for each candidate. Afterwards they fit the last candidate, not the
        // best one; SelectSquad calculates them again for the chosen wrestler.
        CharacterDetails::CalculateOpponentClassBonusStat_1v1(opponents.front(), InSlot(i),
                                                              m_match.node->Enhancements());
        const float value = GetMeterValue_1v1(InSlot(i), opponents.front());
        // Has to come before `best` is raised, or the comparison could not succeed. On equal
        // values, the earlier slot stays.
        if (value > best) slot = i;
        best = std::max(value, best);
    }
    return slot;
}

// Touches just two slots, the old and the new one. With -1, no slot matches the new choice, so the
// old one merely loses its highlight.
void PanelMenuSquadSelect::Highlight(int slot)
{
    for (int i = 0; i < std::ssize(m_slots); ++i)
        if (i == slot || i == m_selected) m_slots[static_cast<size_t>(i)]->HighlightSelect(i == slot, false);
    // Has to follow the loop, which still needs the old choice to find the slot to reset.
    m_selected = slot;
}

// Makes a slot the current choice and brings the rest of the screen in line with it. The order
// matters: Highlight sets m_selected, which Fighters() reads for the meter and the fight button,
// and the class bonuses have to be calculated before the numbers and the meter are shown.
void PanelMenuSquadSelect::SelectSquad(int slot, bool instant)
{
    Highlight(slot);
    CharacterDetails* player = IsSurprise() ? m_surprise.get() : InSlot(slot);
    const Squad opponents = Opponents();
    CharacterDetails* opponent = opponents.empty() ? nullptr : opponents.front();
    const CharacterDetails::Enhancements enhancements = m_match.node->Enhancements();
    // Between two players at one device, each side is calculated with null as its foe, so that
    // classes don't change the numbers.
    const bool doClassesCount = m_match.mode != eGameMode::LOCAL_MULTIPLAYER;
    CharacterDetails::CalculateOpponentClassBonusStat_1v1(opponent, doClassesCount ? player : nullptr, enhancements);
    CharacterDetails::CalculatePlayerClassBonusStat_1v1(IsSurprise() ? Squad{player} : m_team,
                                                        doClassesCount ? opponent : nullptr, enhancements);
    versusObj->EnableVersus(player, opponent, *m_match.node);
    versusObj->infoOpponent->ShowBoosts(m_match.opponentBoosts);
    // A change that is still waiting reads m_selected only at its end. After quick taps, it would
    // put the new wrestler on the stage before his own half second is over.
    m_changing.Stop();
    if (instant)
        ShowOnStage(MenuManager::OnUnitPlayerPreviewWithOutfitEvent, player);
    else
        m_changing = StartRoutine(DelayedLoadPreview());
    // An empty slot is no reason to heal, hence the separate test for null.
    CallToHeal(player && !IsAlive(player));
    SetMeter();
    ShowFightButton();
}

/// Replaces the wrestler on the stage: the previous one leaves first.
Routine PanelMenuSquadSelect::DelayedLoadPreview()
{
    constexpr float seconds = 0.5f;
    MenuManager::OnStageAnimEvent("PlayerSlideOut");
    co_await Seconds(seconds);
    // The screen may have been left during the wait. The slot is read only now, not when the
    // routine began.
    if (GetActive()) ShowOnStage(MenuManager::OnUnitPlayerPreviewWithOutfitEvent, InSlot(m_selected));
}

/// Lets the heal button pulse if all possible fighters are beaten.
void PanelMenuSquadSelect::CallToHeal(bool isCalling)
{
    constexpr float seconds = 0.5f, large = 1.1f;
    // To stop the pulse, a tween without duration brings the button back to its normal size. While
    // calling, it swings to 1.1 times that size, half a second each way.
    auto& pulse = TweenScale::Begin(*buttonHeal, isCalling ? seconds : 0.0f, Vec3(isCalling ? large : 1.0f));
    pulse.style = isCalling ? TweenStyle::PingPong : TweenStyle::Once;
}

// --- One for each opponent

void PanelMenuSquadSelect::LoadTag()
{
    const Squad opponents = Opponents();
    const eFightType kind = Fight().m_fightType;
    const int fighters = FightBase::GetFightPlayers(kind, static_cast<int>(opponents.size()));
    // waiting: slots of the wrestlers who can fight, the strongest first; beaten: slots of those who have to be revived
    std::vector<int> waiting, beaten;
    // Wrestlers who aren't eligible for this fight land in neither list.
    for (int i = 0; i < std::ssize(m_team); ++i)
        if (GetEligible(InSlot(i))) (IsAlive(InSlot(i)) ? waiting : beaten).push_back(i);
    CallToHeal(waiting.empty() && !beaten.empty());
    // All are measured against the first opponent, whomever they will face later. The sort is
    // stable, so equal wrestlers, or all of them if there is no opponent, keep the order of the
    // team.
    std::ranges::stable_sort(waiting, std::greater<>(), [&](int slot) {
        return opponents.empty() ? 0.0f : GetMeterValue_1v1(InSlot(slot), opponents.front());
    });
    // Wrestlers who have a place keep it. The others fill empty places, for example after they were healed.
    for (const auto& entry : m_entries) std::erase(waiting, entry->TeamIndex);
    for (int i = 0; i < std::ssize(m_entries); ++i) {
        PanelMenuSquadSelectVersusTagObject& entry = *m_entries[static_cast<size_t>(i)];
        entry.Object().SetActive(i < std::ssize(opponents));
        if (i >= std::ssize(opponents)) continue;
        entry.EnableOpponent(opponents[static_cast<size_t>(i)]);
        // With one fighter against three opponents, entry 0 gets a place for the player, while
        // entries 1 and 2 show just their opponents.
        if (i >= fighters) {
            entry.DisablePlayer();
            continue;
        }
        // Set again although the wrestler stays the same, so that the entry shows his present
        // numbers. This also holds for one who has been beaten meanwhile.
        if (entry.TeamIndex >= 0) {
            entry.EnablePlayer(InSlot(entry.TeamIndex), entry.TeamIndex);
            continue;
        }
        // In a mixed fight, a woman has to face a woman and a man a man: for a woman, m_IsMale is
        // false and FacesWoman() has to be true.
        const auto suits = [&](int slot) {
            return kind != eFightType::FIGHT_2v2_MIX_TAG || InSlot(slot)->m_IsMale != entry.FacesWoman();
        };
        // Since the list is sorted, the first match is the strongest one left. He is then removed,
        // so that nobody gets two places. If there is no match, the place stays open with the
        // index -1.
        const auto next = std::ranges::find_if(waiting, suits);
        entry.EnablePlayer(next == waiting.end() ? nullptr : InSlot(*next), next == waiting.end() ? -1 : *next);
        if (next != waiting.end()) waiting.erase(next);
    }
    const bool isAlone = fighters == 1 && opponents.size() > 1;
    // Half the distance between the first and the last opponent, which is the middle of the list.
    // With three opponents and cells of height 100, this is 0.5 * 2 * 100 = 100.
    const float below = isAlone ? 0.5f * static_cast<float>(opponents.size() - 1) * gridVSTag->cellHeight : 0.0f;
    for (const auto& entry : m_entries) entry->StandAlone(isAlone, entry == m_entries.front() ? below : 0.0f);
    // If there are fewer than three opponents, their list is enlarged by `larger` and stands at the height `lower`.
    // Otherwise, it has its own size and stands at the height `usual`.
    constexpr float larger = 1.12f, lower = -70.0f, usual = -37.0f;
    const bool hasRoom = opponents.size() < 3;
    gridVSTag->Object().SetLocalScale(Vec3(hasRoom ? larger : 1.0f));
    gridVSTag->Object().SetLocalY(hasRoom ? lower : usual);
    gridVSTag->Reposition();
    ShowCorners();
    SetMeter();
    ShowFightButton();
}

/// Shows those who begin on both sides.
void PanelMenuSquadSelect::ShowCorners()
{
    const Squad fighters = Fighters(), opponents = Opponents();
    // Without a chosen fighter, the player's corner is emptied, since it would otherwise keep
    // showing the previous one.
    guestPlayer->Object().SetActive(!fighters.empty());
    if (!fighters.empty()) guestPlayer->Show(*fighters.front());
    if (!opponents.empty()) guestOpponent->Show(*opponents.front());
}

/// Gives a wrestler this place. A wrestler who already has another place changes places with the one who was here.
void PanelMenuSquadSelect::SelectSquadTag(int entry, int slot)
{
    PanelMenuSquadSelectVersusTagObject& chosen = *m_entries[static_cast<size_t>(entry)];
    // Has to be read before the place is given away. If entry 0 holds slot 2 and entry 1 holds
    // slot 4, choosing slot 4 for entry 0 gives slot 2 to entry 1. If entry 0 was open, -1 is
    // passed on and entry 1 becomes open.
    const int before = chosen.TeamIndex;
    for (const auto& other : m_entries)
        if (other->TeamIndex == slot && other.Get() != &chosen) other->EnablePlayer(InSlot(before), before);
    chosen.EnablePlayer(InSlot(slot), slot);
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Toggle");
    ShowCorners();
    SetMeter();
    ShowFightButton();
}

// --- Taps

void PanelMenuSquadSelect::OnSquadSelect(int slot)
{
    if (GetInTransition() || (IsSingle() && slot == m_selected)) return;
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Toggle");
    if (IsSingle()) return SelectSquad(slot, false);
    // In these fights the player has a single place, so one tap is enough: the wrestler goes
    // straight to entry 0, and OnSquadSelectTag clears m_selected again.
    if (Fight().m_fightType == eFightType::FIGHT_HANDICAP || Fight().m_fightType == eFightType::FIGHT_1v3_HANDICAP) {
        m_selected = slot;
        return OnSquadSelectTag(0);
    }
    // The first of two taps: it only picks a wrestler, and OnSquadSelectTag then gives him a
    // place. A second tap on the same wrestler drops the pick, after which no place is
    // highlighted.
    Highlight(slot == m_selected ? -1 : slot);
    const CharacterDetails* picked = InSlot(m_selected);
    for (const auto& entry : m_entries) {
        const bool suits =
            picked && (Fight().m_fightType != eFightType::FIGHT_2v2_MIX_TAG || picked->m_IsMale != entry->FacesWoman());
        entry->HighlightPlayer(suits, false);
    }
}

// Both callers ask only while m_healEnabled is false. The state of the heal button then decides
// between the two reasons.
std::string PanelMenuSquadSelect::WhyNoKitHelps() const
{
    const bool areUsedUp = buttonHeal->IsSetActive();
    return Texts::Get(areUsedUp ? "k_ITEMS_SET_LIMIT" : "k_POP_SQUAD_INJURED_INVALID");
}

void PanelMenuSquadSelect::OnSquadSelectTag(int entry)
{
    if (GetInTransition()) return;
    // Kept in a local variable, because Highlight(-1) below resets m_selected.
    const int slot = m_selected;
    const PanelMenuSquadSelectVersusTagObject& place = *m_entries[static_cast<size_t>(entry)];
    // Without a picked wrestler, a tap on a place asks for information. On an open place, the
    // tooltip says to pick someone first, and ShowInfo does nothing.
    if (slot < 0 && !InSlot(place.TeamIndex))
        PanelTooltip::AttemptShowTooltip(*place.objPlayer, Texts::Get("k_SQUAD_SELECT_FIRST"), {});
    if (slot < 0) return ShowInfo(place.TeamIndex);
    const CharacterDetails* picked = InSlot(slot);
    // The pick ends here, before the checks, so a tap on an unsuitable place also cancels it.
    Highlight(-1);
    for (const auto& each : m_entries) each->HighlightPlayer(false, false);
    if (!place.objPlayer->IsSetActive()) return;
    if (Fight().m_fightType == eFightType::FIGHT_2v2_MIX_TAG && picked->m_IsMale == place.FacesWoman()) return;
    if (IsAlive(picked)) return SelectSquadTag(entry, slot);
    const std::string title = Texts::Get("k_POP_SQUAD_INJURED_TITLE_2");
    if (!m_healEnabled) {
        Popups::Open<PanelPopupOk>(title, WhyNoKitHelps(), false);
    } else {
        Popups::Ask<PanelPopupYesNo>(
            std::to_string(slot), While(StillOpen(), Bind(this, &PanelMenuSquadSelect::OnPopupRevive)),
            PanelPopupYesNo::Question{.title = title,
                                      .info = Texts::Format("k_POP_SQUAD_INJURED_DESC", picked->GetNameDisplay()),
                                      .positive = true});
    }
}

void PanelMenuSquadSelect::ShowInfo(int slot)
{
    if (const CharacterDetails* member = InSlot(slot))
        Popups::Ask<PanelPopupTeamInfo>(std::to_string(slot),
                                        While(StillOpen(), Bind(this, &PanelMenuSquadSelect::OnPopupTeamInfo)), *member,
                                        m_match.mode, false, buttonHeal->IsSetActive());
}

// --- The chances

/// How far the share of `ours` in both is above a half: 0 if both are equal.
static float ShareAboveHalf(float ours, float theirs)
{
    // With 300 against 100, the share is 0.75 and the result 0.25. For values that aren't
    // negative, it stays between -0.5 and 0.5. The test avoids a division by zero if both sides
    // have nothing.
    return ours + theirs > 0.0f ? ours / (ours + theirs) - 0.5f : 0.0f;
}

// Reads the ratings with class bonuses, so these have to be calculated for this very pair
// beforehand.
float PanelMenuSquadSelect::GetMeterValue_1v1(const CharacterDetails* player, const CharacterDetails* opponent) const
{
    // Marks rather than chances. DefaultSelection_1v1 relies on -99 being above its starting value
    // of -100 and -999 being below it.
    constexpr float notEligible = -999.0f, beaten = -99.0f;
    if (!opponent || (!IsSurprise() && !GetEligible(player))) return notEligible;
    if (!IsAlive(player)) return beaten;
    const TEAM_CONSTANTS& constants = GameVariables::Instance().TeamConstants;
    // A weakened opponent's rating is too high for his real strength. With a rating of 1000 and a
    // remaining part of 0.6, he counts as 600. His current health is compared as it is.
    const float rating = opponent->m_CharRatingClassBonus * SelectVersusInfo::WeakenedTo(*opponent);
    return ShareAboveHalf(player->m_CurrentHealth, opponent->m_CurrentHealth) * constants.meterHealthConstant +
           ShareAboveHalf(player->m_CharRatingClassBonus, rating) * constants.meterRatingConstant;
}

// Compares the sums of both sides, with ratings that leave out class bonuses, since these belong
// to a single pair. Ratings of 3000 against 1000 with equal health give 0.25 * 1.25 = 0.3125. The
// result can reach 1.175 either way, so SetMeter has to limit it.
float PanelMenuSquadSelect::GetMeterValue_Tag(const Squad& players, const Squad& opponents)
{
    constexpr float ratingWeight = 1.25f, healthWeight = 1.1f;
    struct Side
    {
        float rating = 0.0f, health = 0.0f;
    } ours, theirs;
    for (const CharacterDetails* player : players) {
        ours.rating += player->m_CharRating;
        ours.health += player->m_CurrentHealth;
    }
    for (const CharacterDetails* opponent : opponents) {
        theirs.rating += opponent->m_CharRating * SelectVersusInfo::WeakenedTo(*opponent);
        theirs.health += opponent->m_CurrentHealth;
    }
    return ShareAboveHalf(ours.rating, theirs.rating) * ratingWeight +
           ShareAboveHalf(ours.health, theirs.health) * healthWeight;
}

void PanelMenuSquadSelect::SetMeter()
{
    const float degrees = IsSingle() ? 80.0f : 70.0f;
    const Squad fighters = Fighters(), opponents = Opponents();
    // If one side is empty, the needle rests in the middle.
    const float value = fighters.empty() || opponents.empty() ? 0.0f
                        : IsSingle()                          ? GetMeterValue_1v1(fighters.front(), opponents.front())
                                                              : GetMeterValue_Tag(fighters, opponents);
    TweenRotation::Begin(spriteMeter->Object(), 0.3f, {0.0f, 0.0f, std::clamp(value, -1.0f, 1.0f) * degrees});
    // Gets the value before it is limited, so the marks for beaten or ineligible wrestlers still
    // differ from a merely bad chance.
    ShowTitle(value);
}

// Returns those who would fight now, in the order of their places, so the first one begins. Open
// places are left out; beaten wrestlers are not. The pointers don't own anything.
PanelMenuSquadSelect::Squad PanelMenuSquadSelect::Fighters() const
{
    if (IsSurprise()) return m_surprise ? Squad{m_surprise.get()} : Squad();
    Squad fighters;
    if (IsSingle()) {
        fighters = {InSlot(m_selected)};
    } else {
        for (const auto& entry : m_entries)
            if (entry->Object().IsSetActive()) fighters.push_back(InSlot(entry->TeamIndex));
    }
    std::erase(fighters, nullptr);
    return fighters;
}

/// Returns a chosen wrestler who has to be revived before the fight can begin. Null if there is none.
const CharacterDetails* PanelMenuSquadSelect::Beaten() const
{
    // With several places, the whole team is searched, including wrestlers without a place, since
    // one of them could fill an open one.
    const Squad fighters = Fighters(), asked = IsSingle() ? fighters : m_team;
    const bool isMixed = Fight().m_fightType == eFightType::FIGHT_2v2_MIX_TAG;
    // In a mixed fight, a beaten wrestler counts only if nobody of the same gender has a place. If
    // a man is chosen and the woman is lacking, a beaten woman is returned, but not a beaten man.
    const auto isMissing = [&](const CharacterDetails* who) {
        const auto isSameGender = [who](const CharacterDetails* other) { return other->m_IsMale == who->m_IsMale; };
        return GetEligible(who) && !IsAlive(who) && (!isMixed || std::ranges::none_of(fighters, isSameGender));
    };
    const auto beaten = std::ranges::find_if(asked, isMissing);
    return beaten == asked.end() ? nullptr : *beaten;
}

std::vector<const CharacterDetails*> PanelMenuSquadSelect::NeededFighters() const
{
    const Squad fighters = Fighters();
    std::vector<const CharacterDetails*> needed(fighters.begin(), fighters.end());
    const auto isOpen = [](const auto& entry) {
        return entry->Object().IsSetActive() && entry->objPlayer->IsSetActive() && entry->TeamIndex < 0;
    };
    // An open place means that the present choice is not enough, so the wrestler who could fill it
    // after a revival is added.
    if (!IsSingle() && std::ranges::any_of(m_entries, isOpen)) needed.push_back(Beaten());
    std::erase_if(needed, [this](const CharacterDetails* who) { return !GetEligible(who); });
    return needed;
}

void PanelMenuSquadSelect::ShowFightButton()
{
    const Squad fighters = Fighters();
    const bool isMixed = Fight().m_fightType == eFightType::FIGHT_2v2_MIX_TAG;
    // A mixed fight needs a fighter for each opponent. Other fights can begin with a single one,
    // even if places are open.
    const size_t needed = isMixed ? Opponents().size() : 1;
    const bool isReady = fighters.size() >= needed && std::ranges::all_of(fighters, IsAlive) &&
                         (IsSurprise() || m_match.node->GetEligibleGender(fighters, m_match.fightIndex));
    buttonFight->SetActive(isReady);
    objFightInvalid->SetActive(!isReady);
    // Picks the explanation: nobody to revive means that the choice itself is incomplete;
    // otherwise the text names the beaten wrestler, or says why he can't be healed.
    const CharacterDetails* beaten = isReady ? nullptr : Beaten();
    labelFightInvalid->SetText(!beaten ? Texts::Get(isMixed ? "k_SQUAD_SELECT_INVALID_MIX" : "k_SQUAD_SELECT_INVALID")
                               : m_healEnabled ? Texts::Format("k_SQUAD_SELECT_BEATEN", beaten->GetNameDisplay())
                                               : WhyNoKitHelps());
}

/// Updates the numbers of both sides after a boost has ended. The player's choice of fighters is kept.
void PanelMenuSquadSelect::OnBoostExpire()
{
    // Opponents and team are renewed first, because everything below shows their numbers.
    EnableOpponents();
    LoadTeam();
    if (IsSingle()) return SelectSquad(m_selected, true);
    const Squad opponents = Opponents();
    // Unlike LoadTag, this fills no open places; it only hands each entry the same opponent and
    // slot again.
    for (size_t i = 0; i < std::min(m_entries.size(), opponents.size()); ++i) {
        m_entries[i]->EnableOpponent(opponents[i]);
        if (m_entries[i]->objPlayer->IsSetActive())
            m_entries[i]->EnablePlayer(InSlot(m_entries[i]->TeamIndex), m_entries[i]->TeamIndex);
    }
    SetMeter();
}
