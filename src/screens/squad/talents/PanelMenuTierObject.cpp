/*
 * Shows one tier of the talent tree as a line of nodes with a caption, a lock and an arrow. Show
 * gets the tier's state by comparing its index with TalentPlace::NextTier, while ShowComingSoon
 * asks for a line without nodes. Both set the lock and the arrow's visibility, so neither depends
 * on what the other left.
 */
#include "screens/squad/talents/PanelMenuTierObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "roster/talents/TalentCollection.h"
#include "screens/squad/talents/PanelTalentNodeObject.h"
#include "ui/shared/Rows.h"

LISTED_COMPONENT(PanelMenuTierObject);

void PanelMenuTierObject::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, gridNodes, labelTier, Lock, Arrow);
}

void PanelMenuTierObject::Show(eTalentCategoryType category, const TalentTier& tier, Color color)
{
    constexpr float room = 500.0f;
    constexpr Color taken{0.96f, 0.84f, 0.48f, 1.0f}, open{0.66f, 0.74f, 0.93f, 1.0f};
    const int next = TalentPlace::NextTier(category);
    const auto nodes = Rows::MakeRows<PanelTalentNodeObject>(
        *gridNodes, "03_UI_Assets/Prefabs/Menu/PanelTalentNodeObject", tier.TalentNodes.size());
    for (size_t i = 0; i < nodes.size(); ++i)
        nodes[i]->Show(
            {.TalentType = tier.TalentNodes[i].TalentType, .TalentTier = tier.TierIndex, .category = category}, color,
            TalentPlace::IsNewTier(category, tier.TierIndex));
    Rows::ShrinkLine(*gridNodes, nodes.size(), room);
    gridNodes->Reposition();
    labelTier->SetText(Texts::Format("k_TALENT_TREE_TIER", tier.TierIndex + 1));
    // With next = 2, tier 1 has a golden arrow and no lock, tier 2 has a blue arrow and no lock,
    // and tier 3 has a blue arrow and a lock. Tier 0 has no tier before it, so its arrow is
    // hidden.
    Lock->SetActive(tier.TierIndex > next);
    Arrow->Object().SetActive(tier.TierIndex > 0);
    Arrow->SetColor(tier.TierIndex < next ? taken : open);
}

void PanelMenuTierObject::ShowComingSoon()
{
    Rows::MakeRows<PanelTalentNodeObject>(*gridNodes, "03_UI_Assets/Prefabs/Menu/PanelTalentNodeObject", 0);
    labelTier->SetText(Texts::Get("k_LOCKED_SOON"));
    Lock->SetActive(false);
    Arrow->Object().SetActive(true);
}
