// One tier of the tree of talents: of those in it, the player can have one.
#pragma once

#include "engine/base/Color.h"
#include "engine/scene/SceneObject.h"
#include "roster/kinds/eTalentCategoryType.h"

class Grid;
class Label;
struct TalentTier;

class PanelMenuTierObject : public Component
{
public:
    Ref<Grid> gridNodes;
    Ref<Label> labelTier;
    Ref<SceneObject> Lock;  // the one before it comes first
    Ref<SceneObject> Arrow; // from the tier before

    void Describe(Fields& f) override;
    /// In place of a tier that the game doesn't have yet.
    void ShowComingSoon();
    void Show(eTalentCategoryType category, const TalentTier& tier, Color color);
};
