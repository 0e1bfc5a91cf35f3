// A round badge beside a special kind of fight: its rules, or the number of fighters. A tap shows more.
#pragma once

#include "engine/base/NamedEnum.h"
#include "engine/scene/SceneObject.h"

#include <string>

class Sprite;
enum class eFightType : int;
enum class eMatchType : int;
enum class eOpponentOverride : int;

NAMED_ENUM(eNodeBadgeType, NONE = -1, MATCH_COOP, MATCH_GIANT, MATCH_GIANT_HEALTH, MATCH_GIANT_DAMAGE,
           MATCH_HANDICAP_1v2, MATCH_HANDICAP_1v3, MATCH_HANDICAP_2v3, MATCH_LADDER, MATCH_EVENT_C, MATCH_TAG,
           MATCH_ELIMINATION, MATCH_SUBMISSION, MATCH_EVENT_B_CAGE, MATCH_EVENT_B, MATCH_TAG_MIX, MOD_NODQ, MOD_EVENT_A,
           ENHANCE, ENHANCE_PLAYER, ENHANCE_AI, USER_ENHANCEMENT_CHOICES, ABILITY, ABILITY_ENHANCEMENT, TIME_BASED,
           MATCH_CAGE)

class PanelMenuNodeSelectBadgeObject : public Component
{
public:
    Ref<Sprite> spriteBkg, spriteBorder, spriteIcon;

    /// Returns the badge of a match; NONE for ordinary matches.
    static eNodeBadgeType TypeOf(eMatchType match, int arena);
    static eNodeBadgeType TypeOf(eFightType fight);

    void Describe(Fields& f) override;
    /// Hides the badge if the type is NONE. A tap on the badge shows the text.
    void EnableBadge(eNodeBadgeType type, std::string text);
    void EnableBadge(eMatchType match, int arena);
    void EnableBadge(eFightType fight);
    /// A badge for an opponent whose health or damage is higher than usual.
    void EnableBadge(eOpponentOverride raised);
    /// A badge for opponents that all members of an alliance fight together.
    void EnableCoopBadge();
    /// A badge for matches with a time limit.
    void EnableTimer(eMatchType match, int seconds);
    void DisableBadge() { Object().SetActive(false); }
    /// Darkens the badge together with the node that it belongs to.
    void SetInactive(bool inactive);
    void OnButton_Select();

private:
    eNodeBadgeType m_type = eNodeBadgeType::NONE;
    std::string m_text;
};
