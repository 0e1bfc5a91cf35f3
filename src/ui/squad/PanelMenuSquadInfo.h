// The player's wrestlers, the best first, with those whom he can still win behind them. The chosen one stands on the
// stage.
#pragma once

#include "player/PlayerData.h"
#include "ui/framework/PanelBase.h"

#include <vector>

class Grid;
class Label;
class PanelMenuHomeCharacterObject;
class PanelMenuSquadObject;
class ScrollView;

// At rest: training, promotions, outfits, teams and managers.
class PanelMenuSquadInfo : public PanelBase
{
public:
    Ref<PanelMenuHomeCharacterObject> widgetCharacter;
    Ref<Label> labelCount;
    Ref<ScrollView> scrollSquad;
    Ref<Grid> gridSquad;

    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void PrepareDisablePanel(bool instant) override;

private:
    struct Entry
    {
        SquadInfo who;
        bool isOwned = false;
    };
    static std::vector<Entry> Everybody(const PlayerData& player);
    void Fill(const PlayerData& player);
    void Select(size_t index);

    std::vector<Entry> m_entries;
    std::vector<Ref<PanelMenuSquadObject>> m_cards; // one for each
    size_t m_selected = 0;
};
