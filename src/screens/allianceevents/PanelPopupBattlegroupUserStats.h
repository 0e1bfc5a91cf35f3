// What each member of a battle group has done in it: his points, the items that he has used up, and whom he brings.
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
    /// So many items are for each member; -1: as many as he likes.
    void ShowPopup(const BattleGroupData& group, int items);
};

/// One of them.
class PanelMenuBattlegroupStatObject : public Component
{
public:
    Ref<Label> labelUserName, labelContribution, labelItemsAvailable;
    Ref<Grid> gridCharacters;

    void Describe(Fields& f) override;
    void EnableTeam(const std::string& name, const UserStats& stats, int items);

private:
    std::vector<std::shared_ptr<CharacterDetails>> m_characters; // whom its cards show
};
