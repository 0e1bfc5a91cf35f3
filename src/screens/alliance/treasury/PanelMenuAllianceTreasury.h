// The contents of the alliance's treasury, and the members who have given to it. Members can give here.
#pragma once

#include "screens/alliance/PanelMenuAllianceBase.h"

class Grid;
class Label;
class ScrollView;

class PanelMenuAllianceTreasury : public PanelMenuAllianceBase
{
public:
    Ref<Label> clanWalletCash, clanWalletHustle, clanWalletMatchChips;
    Ref<ScrollView> donorScrollView;
    Ref<Grid> donorGrid;
    Ref<SceneObject> objNoDonors;
    Ref<SceneObject> objHustle, objMatchChips; // shown only if the treasury contains this currency

    void Describe(Fields& f) override;
    void OnButton_Donate(const std::string& currency);

protected:
    void PrepareEnablePanel(bool instant) override;

private:
    void RefreshTreasuryPanel();
    void LoadDonorMembers();
};
