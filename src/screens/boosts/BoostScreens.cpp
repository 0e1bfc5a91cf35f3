/*
 * Registers the popups about bonus points, each with a function that opens it. The two popups that
 * need data get made-up bonuses, so they can be opened without an event from the server.
 */
#include "engine/scene/ComponentTypes.h"
#include "screens/boosts/PanelPopupFeatured.h"
#include "screens/boosts/PanelPopupMultiplier.h"
#include "ui/framework/popups/Popups.h"

class PanelPopupFeaturedObject;
class PanelPopupMultiplierObject;

// Characters and rarities are paired by index: Titan and Falcon bring 50 points each with five
// stars, Baker 20 with three.
static FeaturedCharacters MadeUpFeatured()
{
    FeaturedCharacters featured;
    featured.featureBonusLst = {
        {.BonusPoint = 50,
         .eCharacterLst = {eCharacterNames::Titan, eCharacterNames::Falcon},
         .eRarityLst = {eRarity::STAR_5, eRarity::STAR_5}},
        {.BonusPoint = 20, .eCharacterLst = {eCharacterNames::Baker}, .eRarityLst = {eRarity::STAR_3}}};
    return featured;
}

static FeaturedManager MadeUpManagers()
{
    FeaturedManager featured;
    featured.m_ManagerBonus = {{static_cast<eTeamManagerName>(0), 40}};
    featured.m_ManagerRankBonus = {{eTeamManagerRank::GOLD, 25}};
    return featured;
}

void BoostScreens()
{
    ComponentTypes::RegisterListed<PanelPopupMultiplierObject, PanelPopupFeaturedObject>();
    Popups::List<PanelPopupMultiplier>([] { Popups::Open<PanelPopupMultiplier>(); });
    // With an empty offer id, OfferOf returns null and the store button stays hidden.
    Popups::List<PanelPopupFeaturedSuperstar>(
        [] { Popups::Open<PanelPopupFeaturedSuperstar>(MadeUpFeatured(), std::string()); });
    Popups::List<PanelPopupFeaturedManager>([] { Popups::Open<PanelPopupFeaturedManager>(MadeUpManagers()); });
}
