// What each member of a battle group has done: the points, the items used, and the wrestlers of the team.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

#include <memory>
#include <vector>

class BattleGroupData;
class CharacterDetails;
class Grid;
class Label;
class ScrollView;
struct UserStats;

class PanelPopupBattlegroupUserStats : public PopUpBase
{
public:
    Ref<Label> title;
    Ref<ScrollView> panelPlayers;
    Ref<Grid> gridPlayers;

    void Describe(Fields& f) override;
    /// `items`: how many items each member may use; -1: no limit.
    void ShowPopup(const BattleGroupData& group, int items);
};

/// A member of a battle group, and what they have done in it.
class PanelMenuBattlegroupStatObject : public Component
{
public:
    Ref<Label> labelUserName, labelContribution, labelItemsAvailable;
    Ref<Grid> gridCharacters;

    void Describe(Fields& f) override;
    void EnableTeam(const std::string& name, const UserStats& stats, int items);

private:
    std::vector<std::shared_ptr<CharacterDetails>> m_characters; // keeps the wrestlers on the cards alive
};
