// Common forms of reports about rewards, money and teams, for all modes. Each form adds its fields to those that the
// report's row has filled.
#pragma once

#include "services/analytics/ReportCatalogue.h"

namespace RewardShapes {

/// Sends up to three analytics events: one with the level materials, one with the rank materials, and one with all
/// other items. Their names begin with the name in the report's row. The row has a single field, which comes first in
/// each event, before the items.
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
// Like `ofFight`. If the player has lost, the fields about partners and about the kind of victory are left out.
extern const Reports::Shape ofTourFight, ofEventFight;
/// Reports a node, with its first reward if that is gold or cash.
extern const Reports::Shape ofNode;
extern const Reports::Shape ofStoryNode;
/// Inserts the player's team after the first field, with one field for each place in the team.
extern const Reports::Shape withTeam;

/// Sends the event with the list after its own fields, and with `name` at the end of its own name. Does nothing for an
/// empty list.
void SendList(QVAEvent event, const char* name, const std::vector<std::string>& list);
void InsertTeam(QVAEvent& event);
/// The show that the player has chosen, if the current event asks for a team of one show; otherwise empty.
std::string TeamOfEvent();

}
