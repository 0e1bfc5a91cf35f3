/*
 * Fills the card of one alliance war: its phase and countdown, both alliances, the progress or
 * points, the rating and the buttons. EnableWarObject() stores the war and calls the loaders in a
 * fixed order, because later ones overwrite labels set by earlier ones. The war manager knows the
 * details of the current war only, so the loaders compare that war with the card's own and
 * otherwise fall back on the standing. The buttons pass the stored war on or ask the manager to
 * enlist the alliance.
 */
#include "screens/war/PanelMenuAllianceWarEventObject.h"

#include "backend/clans/ClanTitle.h"
#include "backend/clans/QV_Clan.h"
#include "engine/base/Fields.h"
#include "engine/base/Rounding.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "game/GameManager.h"
#include "modes/events/EventData.h"
#include "screens/alliance/AllianceNames.h"
#include "screens/alliance/AlliancePictures.h"
#include "screens/alliance/PanelMenuAllianceBase.h"
#include "screens/events/EventBanner.h"
#include "screens/war/PanelMenuAllianceWars.h"
#include "screens/war/PanelPopupAllianceWarRewards.h"
#include "social/events/AllianceEventProgressionData.h"
#include "social/war/AllianceWarManager.h"
#include "ui/framework/PanelNotificationText.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/CountdownLabel.h"

#include <algorithm>

using enum eAllianceWarStates;

LISTED_COMPONENT(PanelMenuAllianceWarEventObject);

void PanelMenuAllianceWarEventObject::Describe(Fields& f)
{
    MEMBERS(f, textureBkg, labelName, objPhases, labelStatus, labelTimer, objAlliances, texturePlayerClan,
            textureOppClan, labelPlayerClanName, labelOppClanName, objOppUnknown, labelDesc, labelScores, labelRating,
            labelPrize, objProgress, barProgress, labelProgress, buttonEnlist, buttonDelist, buttonEnter, buttonRewards,
            labelEnter);
    MEMBERS(f, &PanelMenuAllianceWarEventObject::OnButton_Enter,
            &PanelMenuAllianceWarEventObject::OnButton_EnlistDelist,
            &PanelMenuAllianceWarEventObject::OnButton_Rewards);
    SKIPPED(f, m_data);
}

void PanelMenuAllianceWarEventObject::DisableWarObject()
{
    // Without a war, the buttons for entering and for the rewards do nothing.
    m_data = nullptr;
    Object().SetActive(false);
}

/// Says who can enlist the alliance, and what is required.
static std::string TermsOf()
{
    const auto clan = PanelMenuAllianceBase::MyClan();
    // The general terms go to players who can enlist the alliance, and also to those without an
    // alliance or a known owner. Other members are told the owner's name.
    if (AllianceEventProgressionData::CanActivate() || !clan || !clan->owner) return Texts::Get("k_WAR_TERMS");
    return Texts::Format("k_WAR_TERMS_MEMBER", AllianceNames::NameOf(*clan->owner));
}

void PanelMenuAllianceWarEventObject::EnableWarObject(const std::shared_ptr<EventData>& war)
{
    const AllianceWarManager& manager = *AllianceWarManager::Instance();
    const eAllianceWarStates phase = manager.WarStatus(*war);
    // Must be set before the loaders run, since they read it.
    m_data = war;
    labelName->SetText(war->league->name);
    EventBanner::Show(*textureBkg, *war);
    // mirrored for languages that run from right to left, so that each side of the picture stays behind its alliance
    textureBkg->SetFlip(Texts::IsRightToLeft() ? Flip::Horizontally : Flip::None);
    LoadPhase(phase);
    LoadAlliances(manager);
    LoadProgress(manager, phase);
    // Comes after LoadPhase(), whose status text it may replace with a more precise one.
    LoadScores(manager, phase);
    // The war's own description is for alliances that take part; before the war or without
    // enlisting, the terms are shown instead.
    labelDesc->SetText(phase > NONE && manager.IsEnlisted() ? war->league->description : TermsOf());
    // The description gives way to the progress and the points, so this has to follow the loaders
    // that show or hide them.
    labelDesc->Object().SetActive(!objProgress->IsSetActive() && !labelScores->Object().IsSetActive());
    SetButtons(manager, phase);
    Object().SetActive(true);
}

/// Highlights the war's present phase, and marks the earlier ones.
void PanelMenuAllianceWarEventObject::LoadPhase(eAllianceWarStates phase)
{
    constexpr Color now{1.0f, 1.0f, 1.0f, 1.0f}, past{0.42f, 0.89f, 0.54f, 1.0f}, next{0.78f, 0.84f, 0.98f, 1.0f};
    constexpr int results = 4; // index of the results, which are the last of the listed phases
    // The place counts down from label to label: 0 is the present phase, above 0 is past, below 0
    // is still to come. For place 2, five labels get 2, 1, 0, -1 and -2. A war without a rival is
    // shown as a battle, and phases after the results stay on the last label.
    int place = phase == BYE_CONDITION ? static_cast<int>(BATTLE) : std::min(static_cast<int>(phase), results);
    for (Label* label : objPhases->GetAllInChildren<Label>()) {
        label->SetColor(place == 0 ? now : place > 0 ? past : next);
        --place;
    }
    const AllianceWarManager& manager = *AllianceWarManager::Instance();
    // Once enlisting has ended, an alliance that isn't enlisted can no longer take part.
    const bool isOut = phase > ENLISTING && !manager.IsEnlisted();
    const std::string status = phase == NONE                                ? "UPCOMING"
                               : isOut                                      ? "OUT"
                               : phase == ENLISTING && manager.IsEnlisted() ? "ENLISTED"
                                                                            : std::string(EnumText(phase));
    labelStatus->SetText(Texts::Get("k_WAR_STATUS_" + status));
    // the next war, if this one is over for the alliance: the card then shows when it begins
    const auto later = isOut || phase > BATTLE ? AllianceWarManager::NextWar() : nullptr;
    // If no later war is known, the countdown stays with this one.
    const EventData& awaited = later ? *later : *m_data;
    eAllianceWarStates running = manager.WarStatus(awaited);
    // after enlisting, the alliance waits for its rival, so the time until then is shown
    if (running == ENLISTING && manager.IsEnlisted()) running = MATCHMAKING;
    // All states after the battle share one caption.
    labelTimer->captionKey = "k_WAR_TIME_" + std::string(EnumText(running > BATTLE ? END : running));
    // The label takes a moment in time rather than a duration, so the remaining seconds are added
    // to the present time.
    labelTimer->Show(GameManager::TimeInSeconds() + manager.TimeRemaining(awaited),
                     [] { PanelMenuAllianceWars::OnWarsRefreshEvent(); });
}

static void ShowCrest(Picture& where, const QV_Clan* clan)
{
    where.Object().SetActive(clan != nullptr);
    // Without a clan, the picture keeps its old texture, which can't be seen since the object is
    // hidden.
    if (clan) where.SetTexture(AlliancePictures::CrestOf(*clan));
}

void PanelMenuAllianceWarEventObject::LoadAlliances(const AllianceWarManager& manager)
{
    const auto clan = PanelMenuAllianceBase::MyClan();
    // The manager's rival belongs to its current war; on the card of another war it would be the
    // wrong one.
    const bool isRunning = manager.CurrentEventData() == m_data && manager.Rival();
    const QV_StandingInfo* standing = manager.StandingOn(*m_data);
    // The rival comes from the running war if possible, otherwise from the standing. If neither
    // has one, the placeholder for an unknown rival is shown.
    const QV_Clan* rival = isRunning ? manager.Rival()->ClanRef.get() : standing ? standing->rival.get() : nullptr;
    objAlliances->SetActive(clan != nullptr);
    if (!clan) return;
    ShowCrest(*texturePlayerClan, clan.get());
    labelPlayerClanName->SetText(AllianceNames::TagAndName(*clan));
    ShowCrest(*textureOppClan, rival);
    labelOppClanName->SetText(rival ? ClanTitle::Of(rival->tag, rival->name) : "");
    objOppUnknown->SetActive(!rival);
}

// Rounded down, so that 99.7% is shown as 99% and 100% doesn't appear too early.
static std::string PercentOf(float part) { return Texts::Fill("{0}%", RoundDown(part * 100.0f)); }

/// Shows how many defenders are placed or, during the battle, how much of both maps is captured. There is no bar if the
/// alliances' points are known, since these tell who is ahead.
void PanelMenuAllianceWarEventObject::LoadProgress(const AllianceWarManager& manager, eAllianceWarStates phase)
{
    const bool isDefence = phase == DEFENSE;
    objProgress->SetActive(manager.Rival() && (isDefence || phase == BATTLE));
    if (!objProgress->IsSetActive()) return;
    // A map that isn't there yet counts as 0% captured.
    const auto taken = [](const std::shared_ptr<WarMapData>& map) { return map ? map->NodesExplored() : 0.0f; };
    const float part = isDefence ? manager.DefendersExplored() : taken(manager.MapData());
    barProgress->SetValue(part, false);
    // Only the bar is hidden when the points are known; the text with both percentages stays.
    barProgress->Object().SetActive(isDefence || !manager.StandingOn(*m_data));
    labelProgress->SetText(
        isDefence ? Texts::Format("k_WAR_DEFENDED", PercentOf(part))
                  : Texts::Format("k_WAR_CAPTURED", PercentOf(part), PercentOf(taken(manager.DefenceMap()))));
}

/// Returns the points of both sides. They change places in languages that run from right to left, since a text of
/// numbers isn't mirrored like the rest.
static std::string PointsOf(const QV_ResultInfo& war)
{
    // With 120 points against 90, the text is "120 : 90", or "90 : 120" when mirrored.
    const bool isMirrored = Texts::IsRightToLeft();
    return Texts::Fill("{0:n0} : {1:n0}", isMirrored ? war.oppnScore : war.score,
                       isMirrored ? war.score : war.oppnScore);
}

static bool HasTakenAll(const AllianceWarManager& manager)
{
    const std::shared_ptr<WarMapData> map = manager.MapData();
    return map && map->IsWhole();
}

/// Shows the points of this war, or else of the last one.
void PanelMenuAllianceWarEventObject::LoadScores(const AllianceWarManager& manager, eAllianceWarStates phase)
{
    constexpr Color ahead{0.42f, 0.89f, 0.54f, 1.0f}, behind{1.0f, 0.61f, 0.55f, 1.0f}, level{1.0f, 1.0f, 1.0f, 1.0f};
    // A result is used only for the manager's current war. The standing is looked up only if there
    // is no such result, so at most one of the two is set.
    const QV_ResultInfo* result = manager.CurrentEventData() == m_data ? manager.ResultInfo() : nullptr;
    const QV_StandingInfo* standing = result ? nullptr : manager.StandingOn(*m_data);
    // A standing with a decided result is that of a finished war, so it must not be described as
    // being ahead or behind in the present battle.
    const bool isOfLast = standing && standing->result != QV_ResultInfo::Result::None;
    const QV_ResultInfo* shown = result ? result : standing;
    labelScores->Object().SetActive(shown != nullptr);
    labelPrize->Object().SetActive(result != nullptr);
    // Called before the early return, so the rating is also updated when there are no points. It
    // must precede the end of this method, which reuses the same label for the last war.
    LoadRating(manager);
    if (!shown) return;
    const double lead = shown->score - shown->oppnScore;
    labelScores->SetText(PointsOf(*shown));
    labelScores->SetColor(lead > 0.0 ? ahead : lead < 0.0 ? behind : level);
    // The status is refined step by step: first the text for the result, then, during a battle,
    // that everything is captured or else who leads. A tie with nodes left keeps the earlier text.
    if (result) labelStatus->SetText(AllianceWarManager::TextOf(*result));
    if (phase == BATTLE && !isOfLast && HasTakenAll(manager))
        labelStatus->SetText(Texts::Get("k_WAR_ALL_CAPTURED"));
    else if (phase == BATTLE && !isOfLast && lead != 0.0)
        labelStatus->SetText(Texts::Get(lead > 0.0 ? "k_WAR_AHEAD" : "k_WAR_BEHIND"));
    if (!isOfLast) return;
    labelRating->Object().SetActive(true);
    labelRating->SetText(Texts::Format("k_WAR_LAST", AllianceWarManager::TextOf(*standing)));
}

void PanelMenuAllianceWarEventObject::LoadRating(const AllianceWarManager& manager)
{
    // The rating is that of the manager's current war, so other cards get none and hide the label.
    const std::optional<WarPersistentData> rating =
        manager.CurrentEventData() == m_data ? manager.RatingAfterwards() : std::nullopt;
    const double change = rating ? rating->LastCompletedRating - rating->RatingBefore : 0.0;
    // A rating of 0 that hasn't changed says nothing and is hidden, but a fall to 0 is shown.
    const bool isWorthTelling = rating && (change != 0.0 || rating->LastCompletedRating != 0.0);
    labelRating->Object().SetActive(isWorthTelling);
    if (!isWorthTelling) return;
    // Only gains need an added sign, since a negative number brings its own: from 1200 to 1230
    // gives "+30", from 1200 to 1190 gives "-10".
    labelRating->SetText(Texts::Format("k_WAR_RATING", rating->LastCompletedRating,
                                       Texts::Fill(change > 0.0 ? "+{0:n0}" : "{0:n0}", change)));
}

void PanelMenuAllianceWarEventObject::SetButtons(const AllianceWarManager& manager, eAllianceWarStates phase)
{
    // Both buttons need the same right and phase; whether the alliance is enlisted then decides
    // which one is visible.
    const bool mayEnlist =
        phase == ENLISTING && PanelMenuAllianceBase::MyClan() && AllianceEventProgressionData::CanActivate();
    buttonEnlist->SetActive(mayEnlist && !manager.IsEnlisted());
    buttonDelist->SetActive(mayEnlist && manager.IsEnlisted());
    // Without a rival there is no map to defend or attack, so the button is hidden even during
    // these phases.
    buttonEnter->SetActive(manager.Rival() && (phase == DEFENSE || phase == BATTLE));
    labelEnter->SetText(Texts::Get(phase == DEFENSE       ? "k_WAR_DEFEND"
                                   : HasTakenAll(manager) ? "k_WAR_LOOK"
                                                          : "k_WAR_ATTACK"));
}

void PanelMenuAllianceWarEventObject::OnButton_Enter()
{
    if (m_data) PanelMenuAllianceWars::OnSelectWarEvent(m_data);
}

void PanelMenuAllianceWarEventObject::OnButton_EnlistDelist()
{
    AllianceWarManager& manager = *AllianceWarManager::Instance();
    const bool enlists = !manager.IsEnlisted();
    // The choice is copied into the callback, so the message matches what was requested even if
    // the manager's state has changed by the time of the answer. If the request fails, no message
    // is shown here.
    manager.AttemptEnlist(enlists, [enlists](bool isDone) {
        if (isDone)
            PanelNotificationText::AttemptShowText(Texts::Get(enlists ? "k_WAR_IS_ENLISTED" : "k_WAR_IS_DELISTED"));
    });
}

void PanelMenuAllianceWarEventObject::OnButton_Rewards()
{
    if (m_data) Popups::Open<PanelPopupAllianceWarRewards>(m_data, AllianceWarManager::Tier());
}
