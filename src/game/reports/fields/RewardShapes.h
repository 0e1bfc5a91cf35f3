// How rewards, money and teams go out, for all modes. Each takes the beginning of an event from its row.
#pragma once

#include "services/analytics/ReportCatalogue.h"

namespace RewardShapes {

/// Up to three events: what is no material, materials for levels, and those for ranks. The row's event is the beginning
/// of their names, and its only field stands before each list.
extern const Reports::Shape inThree;
/// One for each gold or cash among the rewards, or one without any.
extern const Reports::Shape forEachMoney;
/// The same for an event, with the player's own team where it asks for one.
extern const Reports::Shape ofEventEnd;
// One for each currency that is paid, or one without any; the name of that one may end with a blank.
extern const Reports::Shape forEachCurrency, forEachCurrencyOrBlank;
extern const Reports::Shape forGoldAndCash, forGoldAndCashOrBlank;
/// One for the gold and one for the cash that a fight brings, or one without any.
extern const Reports::Shape ofFight;
// The same, with partners and how it was won for a won fight only.
extern const Reports::Shape ofTourFight, ofEventFight;
/// With the node's first thing, where that is gold or cash.
extern const Reports::Shape ofNode;
extern const Reports::Shape ofStoryNode;
/// Behind its first field come those of the player's team, one for each place.
extern const Reports::Shape withTeam;

/// Behind the event's fields, and its name goes on so. Nothing for an empty one.
void SendList(QVAEvent event, const char* name, const std::vector<std::string>& list);
void InsertTeam(QVAEvent& event);
/// Empty where the event that is played asks for none.
std::string TeamOfEvent();

}
