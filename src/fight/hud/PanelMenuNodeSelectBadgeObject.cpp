/*
 * Picks a badge for a match type, fight type, opponent override, time limit or co-op fight, and
 * shows it with three coloured sprites. The public variants work out a type and a text and pass
 * them to EnableBadge(type, text), or hide the object themselves if there is nothing to tell. That
 * method stores both, sets the icon, lets SetInactive colour the sprites, and then activates the
 * object. The stored type lets SetInactive recolour the badge later, and the stored text is what a
 * tap shows.
 */
#include "fight/hud/PanelMenuNodeSelectBadgeObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/texts/GameNames.h"
#include "game/GameManager.h"
#include "roster/kinds/eOpponentOverride.h"
#include "ui/framework/PanelTooltip.h"

#include <map>

void PanelMenuNodeSelectBadgeObject::Describe(Fields& f)
{
    MEMBERS(f, spriteBkg, spriteBorder, spriteIcon, &PanelMenuNodeSelectBadgeObject::OnButton_Select);
    SKIPPED(f, m_type, m_text);
}

namespace {

constexpr Color Rgb(int r, int g, int b)
{
    // Maps channels from 0-255 to 0-1 with full opacity: Rgb(255, 212, 0) becomes about (1.0,
    // 0.83, 0.0, 1.0).
    return {static_cast<float>(r) / 255.0f, static_cast<float>(g) / 255.0f, static_cast<float>(b) / 255.0f, 1.0f};
}
constexpr Color white = Rgb(255, 255, 255), black = Rgb(0, 0, 0), red = Rgb(201, 40, 54), yellow = Rgb(255, 212, 0);

struct Look
{
    const char* icon;
    // Border and sign come last so that an entry can leave them out: {"MatchGiant", red} gets a
    // white border and a white sign.
    Color background, border = white, sign = white;
};
const Look& LookOf(eNodeBadgeType type)
{
    using enum eNodeBadgeType;
    // Built at the first call and never changed, so the returned references stay valid. A type
    // that is to be shown needs an entry here as well as in the enum.
    static const std::map<eNodeBadgeType, Look> looks{
        {MATCH_COOP, {"MatchCoop", yellow, white, black}},
        {MATCH_GIANT, {"MatchGiant", red}},
        {MATCH_GIANT_HEALTH, {"BonusHealth", red}},
        {MATCH_GIANT_DAMAGE, {"BonusDamage", red}},
        {MATCH_HANDICAP_1v2, {"MatchHandicap", yellow, white, black}},
        {MATCH_HANDICAP_1v3, {"MatchHandicap", yellow, white, black}},
        {MATCH_HANDICAP_2v3, {"MatchHandicap", yellow, white, black}},
        {MATCH_LADDER, {"MatchLadder", red}},
        {MATCH_EVENT_C, {"MatchLadder", red}},
        {MATCH_TAG, {"MatchTag", Rgb(75, 96, 154)}},
        {MATCH_ELIMINATION, {"MatchElimination", white, Rgb(0, 94, 255), black}},
        {MATCH_SUBMISSION, {"MatchSubmission", red}},
        {MATCH_EVENT_B_CAGE, {"MatchCage", white, Rgb(250, 142, 27), black}},
        {MATCH_EVENT_B, {"MatchCage", white, Rgb(250, 142, 27), black}},
        {MATCH_TAG_MIX, {"MatchTagMix", Rgb(64, 64, 64)}},
        {MOD_NODQ, {"MatchDQ", Rgb(226, 112, 18)}},
        {MOD_EVENT_A, {"MatchGiant", white, Rgb(217, 53, 56), black}},
        {TIME_BASED, {"IconClock", Rgb(13, 31, 81)}},
        {MATCH_CAGE, {"MatchCage", white, Rgb(250, 142, 27), black}},
    };
    // Throws std::out_of_range for a type without an entry, such as NONE, so callers must rule out
    // NONE first.
    return looks.at(type);
}

Color Darker(Color color, bool inactive)
{
    // Alpha is kept, so the badge gets darker but not translucent: a red of 0.8 becomes 0.4.
    return inactive ? Color{color.r * 0.5f, color.g * 0.5f, color.b * 0.5f, color.a} : color;
}

}

eNodeBadgeType PanelMenuNodeSelectBadgeObject::TypeOf(eMatchType match, int arena)
{
    static const std::map<eMatchType, eNodeBadgeType> badges{
        {eMatchType::NoDQ, eNodeBadgeType::MOD_NODQ},
        {eMatchType::EVENT_A, eNodeBadgeType::MOD_EVENT_A},
        {eMatchType::CAGE, eNodeBadgeType::MATCH_CAGE},
        {eMatchType::LADDER, eNodeBadgeType::MATCH_LADDER},
        {eMatchType::ELIMINATION, eNodeBadgeType::MATCH_ELIMINATION},
        {eMatchType::SUBMISSION, eNodeBadgeType::MATCH_SUBMISSION},
        {eMatchType::EVENT_B, eNodeBadgeType::MATCH_EVENT_B},
        {eMatchType::EVENT_C, eNodeBadgeType::MATCH_EVENT_C}};
    // Comes before the lookup because the table knows only the match, and would give MATCH_EVENT_B
    // for the cage arena too.
    if (match == eMatchType::EVENT_B && arena == EpisodeData::cageArena) return eNodeBadgeType::MATCH_EVENT_B_CAGE;
    const auto found = badges.find(match);
    return found == badges.end() ? eNodeBadgeType::NONE : found->second;
}

eNodeBadgeType PanelMenuNodeSelectBadgeObject::TypeOf(eFightType fight)
{
    using enum eFightType;
    // Title fights share the badge of their ordinary form. The three handicap types look the same
    // but remain distinct values for callers of TypeOf.
    static const std::map<eFightType, eNodeBadgeType> badges{{FIGHT_TAG, eNodeBadgeType::MATCH_TAG},
                                                             {FIGHT_TAG_TITLE, eNodeBadgeType::MATCH_TAG},
                                                             {FIGHT_3v3_TAG, eNodeBadgeType::MATCH_TAG},
                                                             {FIGHT_3v3_TAG_TITLE, eNodeBadgeType::MATCH_TAG},
                                                             {FIGHT_HANDICAP, eNodeBadgeType::MATCH_HANDICAP_1v2},
                                                             {FIGHT_1v3_HANDICAP, eNodeBadgeType::MATCH_HANDICAP_1v3},
                                                             {FIGHT_2v3_HANDICAP, eNodeBadgeType::MATCH_HANDICAP_2v3},
                                                             {FIGHT_2v2_MIX_TAG, eNodeBadgeType::MATCH_TAG_MIX}};
    const auto found = badges.find(fight);
    return found == badges.end() ? eNodeBadgeType::NONE : found->second;
}

void PanelMenuNodeSelectBadgeObject::EnableBadge(eMatchType match, int arena)
{
    // The arena counts twice: it can change the type, and it selects the variant of the
    // description. For an ordinary match the text is built too, but the type NONE then hides the
    // badge.
    EnableBadge(TypeOf(match, arena), GameTexts::GetMatchTypeName(match) + "\n" +
                                          GameTexts::GetMatchTypeInfo(match, arena == EpisodeData::cageArena));
}

void PanelMenuNodeSelectBadgeObject::EnableBadge(eFightType fight)
{
    EnableBadge(TypeOf(fight), GameTexts::GetMatchFightName(fight) + "\n" + GameTexts::GetMatchFightInfo(fight));
}

void PanelMenuNodeSelectBadgeObject::EnableBadge(eOpponentOverride raised)
{
    using enum eOpponentOverride;
    switch (raised) {
    case HEALTH:
        return EnableBadge(eNodeBadgeType::MATCH_GIANT_HEALTH, Texts::Get("k_MATCH_GIANT_HEALTH_INFO"));
    case DAMAGE:
        return EnableBadge(eNodeBadgeType::MATCH_GIANT_DAMAGE, Texts::Get("k_MATCH_GIANT_DAMAGE_INFO"));
    case HEALTH_DAMAGE:
        return EnableBadge(eNodeBadgeType::MATCH_GIANT, Texts::Get("k_MATCH_GIANT_INFO"));
    default:
        // Only hides the object. The stored type and text stay as they were until the next call
        // that sets them.
        DisableBadge();
    }
}

void PanelMenuNodeSelectBadgeObject::EnableCoopBadge()
{
    EnableBadge(eNodeBadgeType::MATCH_COOP, Texts::Get("k_MATCH_COOP"));
}

/// Shows the badge for a time limit. Matches that the first signature decides always have it, and other matches of the
/// story never.
void PanelMenuNodeSelectBadgeObject::EnableTimer(eMatchType match, int seconds)
{
    // The story doesn't announce its limits, and 0 or fewer seconds means that there is no limit
    // to tell.
    const bool isTold = seconds > 0 && GameManager::Mode() != eGameMode::STORY_MODE;
    if (!isTold && !IsForSignatures(match)) return DisableBadge();
    std::string text = Texts::Get("k_MATCH_TIME_BASED");
    // 65 seconds give " - 1:05", since the seconds are padded to two digits. Without a limit, a
    // match decided by signatures shows the bare text.
    if (seconds > 0) text += Text::Format(" - {0}:{1:D2}", seconds / 60, seconds % 60);
    EnableBadge(eNodeBadgeType::TIME_BASED, std::move(text));
}

void PanelMenuNodeSelectBadgeObject::EnableBadge(eNodeBadgeType type, std::string text)
{
    // Stored before anything else because SetInactive reads m_type. NONE is stored too, so that a
    // later SetInactive leaves the hidden badge alone.
    m_type = type;
    m_text = std::move(text);
    if (type == eNodeBadgeType::NONE) return DisableBadge();
    spriteIcon->SetSpriteName(LookOf(type).icon);
    // Sets the colours of the new type at full brightness. This also undoes an earlier darkening,
    // so a caller that wants a dark badge must call SetInactive(true) after EnableBadge.
    SetInactive(false);
    Object().SetActive(true);
}

void PanelMenuNodeSelectBadgeObject::SetInactive(bool inactive)
{
    // NONE has no look, and LookOf would throw.
    if (m_type == eNodeBadgeType::NONE) return;
    const Look& look = LookOf(m_type);
    // Starts from the colours in the table and not from those of the sprites, so repeated calls
    // don't darken the badge further.
    spriteBkg->SetColor(Darker(look.background, inactive));
    spriteBorder->SetColor(Darker(look.border, inactive));
    spriteIcon->SetColor(Darker(look.sign, inactive));
}

void PanelMenuNodeSelectBadgeObject::OnButton_Select()
{
    PanelTooltip::AttemptShowTooltip(Object(), m_text, {.offset = 32.0f, .hue = 0.0f, .seconds = 4.0f});
}
