// A badge beside a fighter's numbers: something that changes them in the next fight. A tap tells what.
#pragma once

#include "engine/base/NamedEnum.h"
#include "engine/scene/SceneObject.h"
#include "roster/stats/EnhancementData.h"

#include <string>
#include <vector>

class BoostBase;
class EpisodeNode;
class Sprite;

NAMED_ENUM(eBonusBadgeType, NONE = -1, HEALTH, DAMAGE, XP, CLASS, SUPER, ENHANCE)

class PanelMenuSquadSelectVersusBonusObject : public Component
{
public:
    eBonusBadgeType bonusType = eBonusBadgeType::HEALTH; // set by the layout
    Ref<Sprite> spriteBkg, spriteIcon;

    void Describe(Fields& f) override;
    void OnCreated() override;
    /// Null hides it.
    void EnableBadge(const BoostBase* boost);
    /// For an opponent whose health or damage the node has raised.
    void EnableBadge();
    /// For what the node does to that side.
    void EnableBadge(bool isPlayer, const EpisodeNode& node);
    void OnButton_Select();

private:
    std::string _title;                    // what the tap tells
    std::vector<EnhancementData> _changes; // of the node; where they add up, a list has them
};
