// Shows rewards that the player has got for several things at once. Each row says what its rewards are for.
#pragma once

#include "screens/frame/PanelPopupItemReward.h"

#include <climits>

class PanelPopupRewardReasonsObject;

class PanelPopupRewardReasons : public PanelPopupItemReward
{
public:
    struct Reason
    {
        std::string kind;              // where the rewards come from, such as the tasks of the day
        std::vector<std::string> what; // what the player has done for them; may be empty
        std::vector<ItemInfo> items;
    };

    Ref<Grid> gridReasons;

    void Describe(Fields& f) override;
    /// Opens the popup for these rewards. If all have the same reason, they get the usual page with that title.
    static void Open(const std::vector<Reason>& reasons);
    void ShowPopup(const std::vector<Reason>& reasons);

protected:
    size_t MostItems() const override { return INT_MAX; }
    Tiles MakeTiles(size_t count) override;
    void FitPage() override;

private:
    std::vector<Reason> m_reasons;
    std::vector<Ref<PanelPopupRewardReasonsObject>> m_rows;
};

class PanelPopupRewardReasonsObject : public Component
{
public:
    Ref<Label> labelKind, labelWhat;
    Ref<Grid> gridItems;

    void Describe(Fields& f) override;
    /// Shows the reason in a row of this height. Returns the tiles for its items.
    std::vector<Ref<PanelMenuItemObject>> Show(const PanelPopupRewardReasons::Reason& reason, float height);
    /// Places the items' names: below the tiles, beside them in low rows, or nowhere if there is no room.
    void FitNames();

private:
    enum class Names
    {
        Below, // the tiles
        Beside,
        None
    };
    void PlaceTexts(float height, bool areTwo);

    Names m_names = Names::Below;
};
