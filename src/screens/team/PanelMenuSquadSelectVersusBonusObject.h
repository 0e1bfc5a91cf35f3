// A badge beside a fighter's numbers, for something that changes them in the next fight. A tap explains it.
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
    eBonusBadgeType bonusType = eBonusBadgeType::HEALTH; // the kind of badge, which the layout sets
    Ref<Sprite> spriteBkg, spriteIcon;

    void Describe(Fields& f) override;
    void OnCreated() override;
    /// Shows a boost; null hides the badge.
    void EnableBadge(const BoostBase* boost);
    /// Shows that the node has raised an opponent's health or damage.
    void EnableBadge();
    /// Shows that the node's rules make one side stronger or weaker: the player's side if `isPlayer` is true, otherwise
    /// the opponents'.
    void EnableBadge(bool isPlayer, const EpisodeNode& node);
    void OnButton_Select();

private:
    std::string _title;                    // title of the popup that a tap opens
    std::vector<EnhancementData> _changes; // the node's enhancements, listed by a tap
};
