// One tier of the tree of talents: of those in it, the player can have one.
#pragma once

#include "engine/base/Color.h"
#include "engine/scene/SceneObject.h"
#include "roster/kinds/eTalentCategoryType.h"

class Grid;
class Label;
class Sprite;
struct TalentTier;

class PanelMenuTierObject : public Component
{
public:
    Ref<Grid> gridNodes;
    Ref<Label> labelTier;
    Ref<SceneObject> Lock; // the one before it comes first
    Ref<Sprite> Arrow;     // from the tier before; golden where the player has gone on

    void Describe(Fields& f) override;
    /// In place of a tier that the game doesn't have yet.
    void ShowComingSoon();
    void Show(eTalentCategoryType category, const TalentTier& tier, Color color);
};
