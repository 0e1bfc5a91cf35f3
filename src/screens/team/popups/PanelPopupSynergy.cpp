/*
 * Shows what a team's synergies give to a wrestler, and below that the synergies that the wrestler
 * brings along, with their partners. ShowPopup passes the team to two loaders, which both rely on
 * SynergiesFor to count how often a synergy works. BoostFor and GainOf then turn a count into the
 * percentage in the text. The counts come from m_ActiveCount in the wrestlers' own lists, so these
 * must be up to date when the popup opens. A null team and an empty team differ: null leaves the
 * team's part out and darkens nobody, whereas an empty team is reported as having no synergies.
 */
#include "screens/team/popups/PanelPopupSynergy.h"

#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"
#include "fight/texts/AbilityNumbers.h"
#include "fight/texts/BonusTexts.h"
#include "fight/texts/GameNames.h"
#include "game/GameManager.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "roster/Warehouse.h"
#include "roster/stats/InFight.h"
#include "roster/synergies/SynergyCollection.h"
#include "roster/teams/TeamSystem.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/LivingGuest.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include <algorithm>
#include <cmath>
#include <memory>

LISTED_COMPONENT(PanelPopupSynergyTeamObject);
LISTED_COMPONENT(PanelPopupSynergyObject);
LISTED_COMPONENT(PanelPopupSynergy);

// The format keeps at most one decimal and drops a zero: 12.0 becomes 12, and 12.34 becomes 12.3.
static std::string Readable(float percent) { return Texts::Fill("{0:0.#}", AbilityNumbers::Readable(percent)); }

/// Returns the percentage that the synergy gives to this wrestler: between `least` and `most`, depending on the
/// wrestler's stars.
static float BoostFor(const CharacterDetails& details, float least, float most)
{
    // The clamp is needed because std::lerp goes on beyond its ends. From 4 to 10, a value of 0.5
    // gives 7, but 1.2 would give 11.2 instead of 10.
    return std::lerp(least, most, std::clamp(details.getRarityLerpSynergyValue(), 0.0f, 1.0f));
}

/// A synergy raises a number of the wrestler by `percent`. Returns by how many percent this raises the number's effect
/// in a fight.
static float GainOf(const CharacterDetails& details, const SynergyData& synergy, float percent)
{
    // InFight works with fractions, the texts with percentages: 5 goes in as 0.05, and a result of
    // 0.04 comes back as 4.
    return 100.0f * InFight::GainOf(details, synergy.m_eStatType, percent / 100.0f);
}

// --- Synergies from the team

void PanelPopupSynergyTeamObject::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, labelTitle, labelDesc);
}

// `percent` is the total for all `count` times, so it isn't multiplied here. The codes in square
// brackets colour the text until [-] ends the colour.
void PanelPopupSynergyTeamObject::EnableSynergy(const SynergyData& synergy, int count, float percent)
{
    const std::string name = "[00FFFF]" + GameTexts::GetSynergyName(synergy.m_eSynergyID) + "[-]";
    labelTitle->SetText(count > 1 ? Text::Format("{0} x{1}", name, count) : name);
    labelDesc->SetText(
        Texts::Fill(GameTexts::GetSynergyDescShort(synergy.m_eStatType), "[6BE38A]+" + Readable(percent) + "%[-]"));
}

namespace {

struct TeamSynergy
{
    // Identifies the synergy by its address and doesn't own it; the wrestler's synergy list must
    // outlive this entry.
    const SynergyData* data;
    int count = 0; // how many times the synergy works in this team
};

// Adds up the active synergies of all members that apply to this wrestler, in the order in which
// they are first found. The wrestler's own synergies count as well if the wrestler is in the team.
std::vector<TeamSynergy> SynergiesFor(const CharacterDetails& details, const CharacterDetails::Squad& team)
{
    std::vector<TeamSynergy> found;
    for (const CharacterDetails* member : team) {
        // The team may contain null for a place without a wrestler.
        if (!member) continue;
        for (const SynergyConfig& synergy : member->m_SynergyList) {
            // A member's synergy can be active and still not apply to this wrestler, so both
            // conditions are tested.
            if (synergy.m_ActiveCount <= 0 || !synergy.Valid(details)) continue;
            // Entries are merged if they share the same SynergyData object. If one member brings
            // it once and another twice, the result is a single entry with a count of 3.
            auto known = std::ranges::find(found, synergy.m_SynergyData.get(), &TeamSynergy::data);
            // Inserting can move the vector's storage, which would invalidate the old iterator, so
            // the new one is taken from insert. The entry starts with a count of 0, and the next
            // line adds to it.
            if (known == found.end()) known = found.insert(known, {synergy.m_SynergyData.get()});
            known->count += synergy.m_ActiveCount;
        }
    }
    return found;
}

}

void PanelPopupSynergy::LoadTeamSynergies(const CharacterDetails& details, const CharacterDetails::Squad* team)
{
    // A null team becomes an empty one, which gives no rows and leaves the choice of texts to the
    // end of the method.
    const std::vector<TeamSynergy> synergies = SynergiesFor(details, team ? *team : CharacterDetails::Squad());
    auto rows = Templates::MakeMany<PanelPopupSynergyTeamObject>(
        "03_UI_Assets/Prefabs/Popup/PanelPopupSynergyTeamObject", tableTeam->Object(), synergies.size(), "Team_{0:D2}");
    float rating = 0.0f;
    for (size_t i = 0; i < rows.size(); ++i) {
        const auto& [data, count] = synergies[i];
        const auto times = static_cast<float>(count);
        // The rating is summed over all synergies for the line below the list, whereas the
        // percentage is calculated anew for each row. A boost of 3 that works twice counts as 6 in
        // either.
        rating += BoostFor(details, data->m_fRatingBoost, data->m_fRatingBoostMax) * times;
        const float percent = BoostFor(details, data->m_fStatBoost, data->m_fStatBoostMax) * times;
        rows[i]->EnableSynergy(*data, count, GainOf(details, *data, percent));
    }
    tableTeam->Reposition();
    for (const Ref<Label>& label : {labelTeamTitle, labelSynergyTitle}) label->Object().SetActive(team != nullptr);
    // There are three cases: without a team, a general explanation is shown; a team without
    // synergies gets the label that says so, and no rating; otherwise the summed rating is shown.
    labelTeamNone->Object().SetActive(team && rows.empty());
    labelTeamRatingBoost->SetText(!team          ? Texts::Get("k_SYNERGY_HOW")
                                  : rows.empty() ? ""
                                                 : Texts::Format("k_POP_SYNERGY_TEAM_RATING", Readable(rating)));
}

// --- The synergies of one wrestler

void PanelPopupSynergyObject::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, labelTitle, labelDesc, gridCharacters);
}

// The first condition that applies names the receivers, so a synergy that requires both a class
// and a show type is described by its class alone. The values TRANSPERENT and NONE mean that there
// is no such condition.
static std::string Receivers(const SynergyData& synergy)
{
    if (!synergy.m_eAffectedCharacters.empty()) return Texts::Get("k_SYNERGY_SPECIFIC");
    if (synergy.m_eReqClassType != eCharacterColors::TRANSPERENT)
        return GameTexts::GetClassName(synergy.m_eReqClassType);
    if (synergy.m_eReqShowType != eShowType::NONE) return GameTexts::GetShowTypeName(synergy.m_eReqShowType);
    return Texts::Get("k_SYNERGY_ALL");
}

static std::string Description(const SynergyData& synergy, float percent)
{
    std::string text =
        Texts::Fill(GameTexts::GetSynergyDesc(synergy.m_eStatType), Receivers(synergy), Readable(percent));
    if (synergy.m_eReqGameMode != eGameMode::NONE)
        text = "[FF6100]" + GameTexts::GetModeName(synergy.m_eReqGameMode) + ":[-] " + text;
    // Each separator ends the colour of the previous name and starts that of the next, and the end
    // of the text closes the last one. Two names A and B give "[6BE38A]A[-], [6BE38A]B[-].".
    std::string names;
    for (const eCharacterNames name : synergy.m_eAffectedCharacters)
        if (const auto* one = Warehouse::Current().m_CharMasterCollection.GetCharacterOfLowestRarity(name, true))
            names += (names.empty() ? "[6BE38A]" : "[-], [6BE38A]") + one->GetNameDisplay();
    return names.empty() ? text : text + Texts::Get("k_SYNERGY_SPECIFIC_CHAR") + names + "[-].";
}

/// Returns the name by which a synergy recognises the partners whom it needs: some ask for a certain variant of a
/// wrestler, others accept all variants.
static auto NameFor(const SynergyConfig& synergy)
{
    // The result is a pointer to a member, not a name: the caller applies it to each wrestler with
    // ->* and compares the field that it selects.
    return SynergyCollection::IsThisCharacterClassSpecificSynergy(synergy.m_eSynergyID)
               ? &CharacterDetails::m_eNames
               : &CharacterDetails::m_IsActualChar;
}

static bool IsThere(const SynergyConfig& synergy, const CharacterDetails::Squad& team, eCharacterNames name)
{
    return std::ranges::any_of(team, [&](const auto* member) { return member && member->*NameFor(synergy) == name; });
}

// Returns 0 if the synergy isn't active for this wrestler. It uses the same count as the list of
// team synergies, so both parts of the popup agree.
static int CountIn(const CharacterDetails::Squad& team, const SynergyConfig& synergy, const CharacterDetails& details)
{
    const std::vector<TeamSynergy> found = SynergiesFor(details, team);
    const auto own = std::ranges::find(found, synergy.m_SynergyData.get(), &TeamSynergy::data);
    return own == found.end() ? 0 : own->count;
}

/// Returns how many times the synergy would work if its first partner joined the team. Each member with this synergy
/// adds to it. In a full team, the partner replaces the member who contributes least.
static int CountWithPartner(const SynergyConfig& synergy, const CharacterDetails& details,
                            const CharacterDetails::Squad& team, bool isFull)
{
    // The synergy must name at least one partner, since front() may not be called on an empty
    // list.
    const eCharacterNames partner = synergy.m_Requirements.m_eEnablingCharName.front();
    // This can be null; the squad is then counted without the partner, and the lower limit of 1
    // below still gives the text a number.
    const CharacterDetails* original =
        Warehouse::Current().m_CharMasterCollection.GetCharacterOfLowestRarity(partner, false);
    // Builds a trial squad without `leaver` and counts the synergy in it; null means that nobody
    // leaves.
    const auto countWithout = [&](const CharacterDetails* leaver) {
        // copies, since computing the synergies changes the wrestlers
        std::vector<std::unique_ptr<CharacterDetails>> copies;
        // The squad holds plain pointers to wrestlers that `copies` owns. Each copy has its own
        // allocation, so the pointers stay valid while `copies` grows.
        CharacterDetails::Squad squad;
        const auto join = [&](const CharacterDetails& member) {
            squad.push_back(copies.emplace_back(std::make_unique<CharacterDetails>(member)).get());
        };
        // The wrestler joins first and is skipped in the loop below, so a wrestler who is already
        // in the team isn't counted twice.
        join(details);
        for (const CharacterDetails* member : team)
            if (member && member != leaver && member->m_eNames != details.m_eNames) join(*member);
        if (original) join(*original);
        // The copies still have the counts of their old team. They are updated after everyone has
        // joined, because each update looks at the whole squad.
        for (CharacterDetails* member : squad) member->UpdateMySynergies(squad);
        // CountIn finds the synergy by the address of its data, so this relies on the copies
        // keeping the same SynergyData pointers as the originals.
        return CountIn(squad, synergy, details);
    };
    if (!isFull) return std::max(countWithout(nullptr), 1);
    // Tries every other member as the one who leaves and keeps the best count. If the trials give
    // 1, 2 and 1, the result is 2. The wrestler whom the popup describes is never replaced.
    int most = 1;
    for (const CharacterDetails* member : team)
        if (member && member->m_eNames != details.m_eNames) most = std::max(most, countWithout(member));
    return most;
}

void PanelPopupSynergyObject::EnableSynergy(const SynergyConfig& synergy, const CharacterDetails& details,
                                            const CharacterDetails::Squad* team, bool isFull)
{
    // LoadCharacters creates the partners' cards as well as telling whether one of them is there,
    // so it is called just once per row.
    const float alpha = LoadCharacters(synergy, team) ? 1.0f : 0.5f;
    const SynergyData& data = *synergy.m_SynergyData;
    labelTitle->SetText(GameTexts::GetSynergyName(synergy.m_eSynergyID));
    const CharacterDetails::Squad members = team ? *team : CharacterDetails::Squad();
    const int given = CountIn(members, synergy, details);
    // An active synergy is described with its real count, and an inactive one with the count that
    // it would reach with its partner. At 2 times, a boost of 5 percent enters GainOf as 10.
    const int times = given > 0 ? given : CountWithPartner(synergy, details, members, isFull);
    const float percent = BoostFor(details, data.m_fStatBoost, data.m_fStatBoostMax) * static_cast<float>(times);
    labelDesc->SetText(Description(data, GainOf(details, data, percent)));
    for (const Ref<Label>& label : {labelTitle, labelDesc}) label->SetAlpha(alpha);
}

/// Shows the player's best variant of a wrestler. If the player has none, shows the one that is easiest to get.
static void ShowCard(PanelMenuSquadObject& card, eCharacterNames name, bool isThere)
{
    const CharMasterCollection& roster = Warehouse::Current().m_CharMasterCollection;
    const auto owned = PlayerData::Current().GetOwnedCharOfHighestRarityForSynergy(name);
    const CharacterDetails* shown =
        owned ? owned->m_character.get() : roster.GetCharacterOfLowestRarityForSynergy(name, true);
    const CharacterDetails* secret = shown ? nullptr : roster.GetCharacterOfLowestRarityForSynergy(name, false);
    if (const CharacterDetails* who = shown ? shown : secret) {
        card.InitSquad(who->m_eNames, who->m_characterRarity, owned != nullptr);
        card.EnableSquad(shown ? eSquadState::ALL : eSquadState::HIDDEN);
        card.EnableSquadInactive(!isThere);
    } else {
        card.DisableSquad();
    }
}

bool PanelPopupSynergyObject::LoadCharacters(const SynergyConfig& synergy, const CharacterDetails::Squad* team)
{
    // Without a team every partner counts as present, so no card is darkened and the texts keep
    // their full opacity.
    const auto isThere = [&](eCharacterNames name) { return !team || IsThere(synergy, *team, name); };
    const std::vector<eCharacterNames>& names = synergy.m_Requirements.m_eEnablingCharName;
    auto cards = Templates::MakeMany<PanelMenuSquadObject>("03_UI_Assets/Prefabs/Menu/PanelMenuSquadSmallObject",
                                                           gridCharacters->Object(), names.size(), "Character_{0:D2}");
    for (size_t i = 0; i < cards.size(); ++i) ShowCard(*cards[i], names[i], isThere(names[i]));
    gridCharacters->Reposition();
    return std::ranges::any_of(names, isThere);
}

void PanelPopupSynergy::LoadSynergies(const CharacterDetails& details, eGameMode mode,
                                      const CharacterDetails::Squad* team)
{
    // The pointers refer to entries of the wrestler's own list, so sorting them leaves that list
    // unchanged.
    std::vector<const SynergyConfig*> offered;
    for (const SynergyConfig& synergy : details.m_SynergyList)
        if (synergy.Valid(mode)) offered.push_back(&synergy);
    // Sorts in descending order, first by whether the synergy is active and then by its order
    // number: an active one with order 1 comes before an inactive one with order 9. Equal ones
    // keep the order of the wrestler's list.
    std::ranges::stable_sort(offered, std::greater<>(), [](const SynergyConfig* synergy) {
        return std::pair(synergy->m_ActiveCount > 0, SynergyCollection::GetSynergyOrder(synergy->m_eSynergyID));
    });
    auto rows = Templates::MakeMany<PanelPopupSynergyObject>("03_UI_Assets/Prefabs/Popup/PanelPopupSynergyObject",
                                                             tableOffered->Object(), offered.size(), "Synergy_{0:D2}");
    Team* own = team ? PlayerData::Current().m_teamSystem->GetTeam(mode) : nullptr;
    // Compares the members with the unlocked places: 3 members fill a team with 3 places, but not
    // one with 4. Without a team for this mode, the team counts as not full.
    const bool isFull = own && std::ssize(*team) >= own->GetUnlockedSlotCount();
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->EnableSynergy(*offered[i], details, team, isFull);
    tableOffered->Reposition();
    labelSynergyEmpty->Object().SetActive(rows.empty());
}

// --- Both

void PanelPopupSynergy::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, labelTeamTitle, labelTeamRatingBoost, labelTeamNone, labelSynergyTitle, labelSynergyEmpty,
            scrollSynergy, tableSynergy, tableTeam, tableOffered);
}

void PanelPopupSynergy::ShowPopup(const CharacterDetails& details, eGameMode mode, const CharacterDetails::Squad* team)
{
    LivingGuest::GuestBeside(*this).Show(details);
    labelTitle->SetText(details.GetNameDisplay() + ": " + Texts::Get("k_SYNERGIES_LABEL"));
    // While synergies are switched off, this part looks as it does without a team. The list below
    // still gets the team, to mark the partners who are in it.
    LoadTeamSynergies(details, SynergyCollection::AreOff() ? nullptr : team);
    LoadSynergies(details, mode, team);
    // Both loaders have arranged their own tables by now. The table around the whole content
    // follows, and the scroll position is reset last, when all sizes are final.
    tableSynergy->Reposition();
    scrollSynergy->ResetPosition();
}

void PanelPopupSynergy::OpenForFight(const CharacterDetails& fighter, bool isPlayer)
{
    Team* team = isPlayer ? PlayerData::Current().m_teamSystem->GetTeam(GameManager::Mode()) : nullptr;
    // An opponent gets an empty team rather than null, so the popup says that there are no team
    // synergies instead of showing the general explanation.
    const CharacterDetails::Squad members = team ? team->GetCharacterListForTeam() : CharacterDetails::Squad();
    // Passes the address of a local list. This works because ShowPopup reads the team during the
    // call and doesn't store the pointer.
    Popups::Open<PanelPopupSynergy>(fighter, GameManager::Mode(), &members);
}
