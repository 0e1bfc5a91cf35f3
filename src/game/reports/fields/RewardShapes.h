// Common forms of reports about rewards, money and teams, for all modes. Each takes the beginning of the event from its
// row.
#pragma once

#include "services/analytics/ReportCatalogue.h"

namespace RewardShapes {

/// Sends up to three events: for items that aren't materials, for level materials, and for rank materials. The row's
/// event is the beginning of their names, and its only field comes before each list.
extern const Reports::Shape inThree;
/// Sends one event for each amount of gold or cash among the rewards, or one without any.
extern const Reports::Shape forEachMoney;
/// The same for an event, including the player's team if the event needs one.
extern const Reports::Shape ofEventEnd;
// Sends one event for each paid currency, or one without any, whose name may end with a blank.
extern const Reports::Shape forEachCurrency, forEachCurrencyOrBlank;
extern const Reports::Shape forGoldAndCash, forGoldAndCashOrBlank;
/// Sends one event for the gold and one for the cash of a fight, or one without any.
extern const Reports::Shape ofFight;
// The same; partners and the kind of victory are only included for won fights.
extern const Reports::Shape ofTourFight, ofEventFight;
/// Includes the node's first reward if that is gold or cash.
extern const Reports::Shape ofNode;
extern const Reports::Shape ofStoryNode;
/// The fields of the player's team follow the first field, one for each member's place.
extern const Reports::Shape withTeam;

/// Adds the list after the event's fields, and `name` to the event's name. Does nothing for an empty list.
void SendList(QVAEvent event, const char* name, const std::vector<std::string>& list);
void InsertTeam(QVAEvent& event);
/// Empty if the current event needs no team.
std::string TeamOfEvent();

}
