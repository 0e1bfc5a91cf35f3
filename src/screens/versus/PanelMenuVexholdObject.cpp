/*
 * Shows one bout and passes the player's taps to its owner through two callbacks. Load is the
 * entry point: it fills both cards, then the marks of the tries, then picks button, result text
 * and line colour from the phase, the bout's status and the player's choice. No copy of the
 * tournament's data is kept, so a change shows only after another Load. OfferAbilities reads a
 * rate that Load has written, and CreateLines sets only the shape of the lines, whose colour comes
 * from Load.
 */
#include "screens/versus/PanelMenuVexholdObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "game/RemoteSwitches.h"
#include "modes/story/eStatus.h"
#include "roster/CharacterDetails.h"
#include "screens/squad/PanelPopUpAbility.h"
#include "ui/framework/PanelTooltip.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include <cmath>

LISTED_COMPONENT(PanelMenuVexholdObject);

using enum eVexholdPlayerChoice;

static constexpr Color winRateWinColor{0.42f, 0.89f, 0.54f, 1.0f}, winRateLostColor{1.0f, 0.42f, 0.42f, 1.0f};

// A line is lineOpen until its bout's phase has passed, then lineWon if the player's choice won,
// otherwise lineTaken.
static constexpr Color lineOpen{0.4f, 0.4f, 0.44f, 1.0f}, lineTaken{0.74f, 0.74f, 0.8f, 1.0f},
    lineWon{0.96f, 0.72f, 0.18f, 1.0f};

void PanelMenuVexholdObject::Describe(Fields& f)
{
    MEMBERS(f, Character_1, Character_2, labelName1, labelName2, labelWinRate1, labelWinRate2, objBacked1, objBacked2,
            objAsk, objFightAttemptsParent, objFightAttempts, objFightButton, objRetryButton, resultLabel, spriteBack,
            objPlaces, objComing, labelRound, lineOut, lineAlong, lineIn, &PanelMenuVexholdObject::OnButton_Fight);
    SKIPPED(f, OnChoose, OnFight);
}

void PanelMenuVexholdObject::OnCreated()
{
    // OnChoose is looked up at the tap, so the owner may assign it after creation. It must be set
    // before the first tap, because calling an empty std::function throws.
    Character_1->OnSelect = [this] { OnChoose(Character1); };
    Character_2->OnSelect = [this] { OnChoose(Character2); };
}

void PanelMenuVexholdObject::OfferAbilities(eVexholdPlayerChoice who,
                                            const VexholdProgressionData::Superstar& superstar)
{
    const PanelMenuSquadObject& card = who == Character1 ? *Character_1 : *Character_2;
    // Taken from the label, so that the bubble and the bout show the same rate. If LoadCard left
    // the rate empty, the bubble gets no text, just its button.
    const std::string rate = (who == Character1 ? *labelWinRate1 : *labelWinRate2).Text();
    // Holds superstar by value, because the button is pressed after this method has returned. It
    // is dereferenced then, so the wrestler must be known.
    const auto show = [superstar] { Popups::Open<PanelPopUpAbility>(*superstar, false); };
    PanelTooltip::AttemptShowTooltip(
        card.Object(), rate.empty() ? "" : Texts::Format("k_VH_WIN_RATE", rate),
        {.offset = 90.0f, .width = 300, .seconds = 5.0f, .button = show, .caption = "k_SQUAD_ABILITIES"});
}

void PanelMenuVexholdObject::OnButton_Fight() { OnFight(); }

// The path leaves at the side that faces the next bout, turns halfway, and ends at the next bout's
// near side, assuming that both bouts are equally wide. With a width of 200 and next at (400,
// 100), edge is 100 and middle 200, so lineOut is centred at (150, 0), lineAlong at (200, 50) and
// lineIn at (250, 100).
void PanelMenuVexholdObject::CreateLines(Vec2 next)
{
    constexpr int thick = 10;
    const float side = next.x < 0.0f ? -1.0f : 1.0f, edge = side * 0.5f * static_cast<float>(Get<Widget>()->Width());
    const float middle = 0.5f * next.x;
    // The extra thickness lets the parts overlap at the corners. In the example, the level parts
    // are 105 long and the upright one 110.
    const int across = ToInt(std::abs(middle - edge)) + thick / 2;
    const auto draw = [](Sprite& line, Vec2 at, int width, int height) {
        line.SetSize(width, height);
        line.Object().SetLocalPosition({at.x, at.y, 0.0f});
        line.Object().SetActive(true);
    };
    draw(*lineOut, {0.5f * (edge + middle), 0.0f}, across, thick);
    draw(*lineAlong, {middle, 0.5f * next.y}, thick, ToInt(std::abs(next.y)) + thick);
    draw(*lineIn, {0.5f * (middle + next.x - edge), next.y}, across, thick);
}

/// Shows one of the bout's two wrestlers. The card is dim if the wrestler has lost, or if the player backs the opponent
/// in a bout that still runs. It is hidden if the wrestler isn't known yet.
void PanelMenuVexholdObject::LoadCard(const VexholdProgressionData& cage, int node, eVexholdPlayerChoice who)
{
    const bool isFirst = who == Character1;
    PanelMenuSquadObject& card = isFirst ? *Character_1 : *Character_2;
    Label& rate = isFirst ? *labelWinRate1 : *labelWinRate2;
    const VexholdProgressionData::Superstar superstar = cage.GetSuperStarForNode(node, who);
    const eVexholdPlayerChoice choice = cage.GetChoice(node);
    const NodeWinner winner = cage.GetNodeWinner(node);
    card.Object().SetActive(superstar != nullptr);
    (isFirst ? *objBacked1 : *objBacked2).SetActive(superstar && choice == who);
    // rounded before the other share is computed, so that both add up to 100
    const double ofFirst = std::round(winner.Char1WinRate);
    // as long as the player chooses, nobody has fought, and the names need the room
    rate.SetText(winner.Winner == NotSelected || winner.IsDummy || cage.WaitsForChoice(node)
                     ? ""
                     : Texts::Fill("{0:0}%", isFirst ? ofFirst : 100.0 - ofFirst));
    Label& name = isFirst ? *labelName1 : *labelName2;
    name.SetText(superstar ? superstar->GetNameDisplay() : "");
    constexpr float belowCard = -72.0f, belowRate = -114.0f;
    name.Object().SetLocalY(rate.Text().empty() ? belowCard : belowRate);
    // Tests the rounded share: 50.4 is shown as 50% on both sides, so neither is coloured as
    // ahead. Once the phase has passed, the winner is coloured even then.
    const bool isEven = ofFirst == 50.0 && cage.CurrentPhase() <= VexholdProgressionData::GetNodePhase(node);
    rate.SetColor(isEven ? Color{} : winner.Winner == who ? winRateWinColor : winRateLostColor);
    // Stands after the labels are set, so that an unknown wrestler also clears a name left by an
    // earlier load.
    if (!superstar) return;
    card.InitSquad(*superstar, false);
    card.EnableSquadInfo(*superstar);
    const bool isOver = cage.CurrentPhase() > VexholdProgressionData::GetNodePhase(node);
    // Without this check, both cards would be dim before the player chooses, since the choice then
    // equals neither wrestler.
    const bool isChosen = choice == Character1 || choice == Character2;
    card.EnableSquadInactive(isOver ? winner.Winner != who : isChosen && choice != who);
}

/// At this node, the player chooses one of two wrestlers and tries to win with them. Shows these tries: won, lost and
/// left.
void PanelMenuVexholdObject::LoadAttempts(const VexholdProgressionData& cage, int node)
{
    constexpr Color current{0.96f, 0.72f, 0.18f, 1.0f}, unAvailable{0.3f, 0.36f, 0.55f, 1.0f},
        available{1.0f, 1.0f, 1.0f, 1.0f};
    // Indexed by the numeric value of eFightAttemptState, so the order must match that enum, and a
    // new state needs a colour here.
    constexpr Color colors[] = {winRateWinColor, winRateLostColor, current, unAvailable, available};
    const eVexholdPlayerChoice choice = cage.GetChoice(node);
    const bool hasBegun = cage.CurrentPhase() >= VexholdProgressionData::GetNodePhase(node);
    objFightAttemptsParent->SetActive(hasBegun && (choice == Character1 || choice == Character2));
    // Falls back to the first card if nobody is chosen; the marks are hidden then.
    const PanelMenuSquadObject& backed = choice == Character2 ? *Character_2 : *Character_1;
    Vec3 place = objFightAttemptsParent->LocalPosition();
    place.x = backed.Object().LocalPosition().x;
    objFightAttemptsParent->SetLocalPosition(place);
    for (size_t i = 0; i < objFightAttempts.size(); ++i)
        objFightAttempts[i]->SetColor(colors[static_cast<size_t>(cage.GetAttempt(node, static_cast<int>(i)))]);
}

void PanelMenuVexholdObject::StampAttempt(const VexholdProgressionData& cage, int node) const
{
    constexpr float large = 3.0f, seconds = 0.6f;
    // Runs backwards to find the latest finished try. Comparing before the decrement keeps the
    // unsigned index from wrapping below 0.
    for (size_t i = objFightAttempts.size(); i-- > 0;) {
        const eFightAttemptState state = cage.GetAttempt(node, static_cast<int>(i));
        if (state != eFightAttemptState::Won && state != eFightAttemptState::Lost) continue;
        SceneObject& mark = objFightAttempts[i]->Object();
        mark.SetLocalScale(Vec3(large));
        TweenScale::Begin(mark, seconds, Vec3(1.0f), {.ease = Ease::BackOut});
        return;
    }
}

void PanelMenuVexholdObject::Load(const VexholdProgressionData& cage, int node)
{
    LoadCard(cage, node, Character1);
    LoadCard(cage, node, Character2);
    LoadAttempts(cage, node);
    const bool isOpen = cage.GetNodePlayable(node) && !cage.IsFightButtonDisabled();
    // ACTIVE is read as a fight that was lost but can still be won. It swaps the fight button for
    // the retry button, so the two are never switched on together.
    const bool wasLost = cage.GetNodeStatus(node) == eStatus::ACTIVE;
    const bool isOver = cage.CurrentPhase() > VexholdProgressionData::GetNodePhase(node);
    const eVexholdPlayerChoice choice = cage.GetChoice(node);
    objFightButton->SetActive(isOpen && !wasLost);
    objRetryButton->SetActive(isOpen && wasLost);
    // grey, but it can be pressed: a popup then tells why there is no other try
    objRetryButton->Get<Button>()->plate->SetGrey(!cage.IsRetryAvailable(node));
    // Empty rather than null, because isShown reads the first character.
    const char* result = "";
    if (isOver && choice != NotSelected)
        result = choice == cage.GetNodeWinner(node).Winner ? "k_VH_WON_TEXT" : "k_VH_LOST_TEXT";
    else if (!isOver && cage.GetNodeStatus(node) == eStatus::COMPLETED)
        result = "k_VH_FOUGHT";
    else if (!isOver && wasLost)
        result = "k_VH_BEATEN";
    const bool isRight = isOver && choice == cage.GetNodeWinner(node).Winner;
    for (const auto& line : {lineOut, lineAlong, lineIn})
        line->SetColor(isRight ? lineWon : isOver ? lineTaken : lineOpen);
    const bool isKnown = cage.GetSuperStarForNode(node, Character1) || cage.GetSuperStarForNode(node, Character2);
    spriteBack->Object().SetActive(isKnown);
    objPlaces->SetActive(isKnown);
    objComing->SetActive(!isKnown);
    // Must follow both SetActive calls above. A button displaces the result, and a result
    // displaces the names: while a retry is offered, neither k_VH_BEATEN nor the names appear.
    const bool hasButton = objFightButton->IsActive() || objRetryButton->IsActive();
    const bool isShown = *result && RemoteSwitches::Get().IsVHWonLostTextEnabled && !hasButton;
    resultLabel->SetText(isShown ? Texts::Get(result) : "");
    for (const auto& name : {labelName1, labelName2}) name->Object().SetActive(!hasButton && !isShown);
}
