// A tier of the talent tree. The player can have one talent of each tier.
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
    Ref<SceneObject> Lock; // shown until the player has a talent of the previous tier
    Ref<Sprite> Arrow;     // leads from the previous tier to this one; golden if the player has a talent of this tier

    void Describe(Fields& f) override;
    /// Shows a placeholder for a tier that a later version will bring.
    void ShowComingSoon();
    void Show(eTalentCategoryType category, const TalentTier& tier, Color color);
};
