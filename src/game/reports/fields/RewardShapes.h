// Common forms of reports about rewards, money and teams, for all modes. Each form adds its fields to those that the
// report's row has filled.
#pragma once

#include "services/analytics/ReportCatalogue.h"

namespace RewardShapes {

/// Sends up to three analytics events: for items that aren't materials, for level materials, and for rank materials.
/// Their names begin with the name in the report's row; the row's only field comes before each list.
extern const Reports::Shape inThree;
/// Sends one analytics event for each amount of gold or cash among the rewards, or one without money if there is none.
extern const Reports::Shape forEachMoney;
/// Like `forEachMoney`, but for the end of an event of the game: includes the player's team if that event needs one.
extern const Reports::Shape ofEventEnd;
// Sends one analytics event for each currency among the rewards, or one without a currency if there is none. With
// `OrBlank`, the name of the latter event ends with a blank.
extern const Reports::Shape forEachCurrency, forEachCurrencyOrBlank;
extern const Reports::Shape forGoldAndCash, forGoldAndCashOrBlank;
/// Sends one analytics event for the gold and one for the cash of a fight, or one without money if there is none.
extern const Reports::Shape ofFight;
// Like `ofFight`; partners and the kind of victory are only included for won fights.
extern const Reports::Shape ofTourFight, ofEventFight;
/// Reports a node, with its first reward if that is gold or cash.
extern const Reports::Shape ofNode;
extern const Reports::Shape ofStoryNode;
/// Inserts the player's team after the first field, with one field for each place in the team.
extern const Reports::Shape withTeam;

/// Adds the list after the analytics event's fields, and `name` to its name. Does nothing for an empty list.
void SendList(QVAEvent event, const char* name, const std::vector<std::string>& list);
void InsertTeam(QVAEvent& event);
/// The player's show, if the current event follows it; otherwise empty.
std::string TeamOfEvent();

}
