/*
 * Lets the player set up a match and then begins it. All settings live in m_choice: the buttons
 * and the wrestlers' cards change it, and Refresh() then redraws the whole page from it, so
 * nothing on the page needs to be kept in step by hand. ShowPopup() has to create the choice
 * before cards or toggles are used. OnButton_Center() closes the popup and starts the match from a
 * copy of the choice.
 */
#include "screens/home/PanelPopupMatch.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/render/Screen.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "fight/texts/GameNames.h"
#include "roster/CharacterDetails.h"
#include "screens/settings/PanelMenuSettingMultipleToggleObject.h"
#include "ui/framework/PanelNotificationText.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/cards/Duelist.h"

#include <algorithm>

LISTED_COMPONENT(PanelPopupMatch);

/// The rules that the player can choose, in the order of their buttons.
static constexpr eMatchType rules[] = {eMatchType::STANDARD, eMatchType::NoDQ, eMatchType::CAGE, eMatchType::SUBMISSION,
                                       eMatchType::LADDER};

void PanelPopupMatch::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, toggleSize, toggleDifficulty, toggleRules, gridPlayers, gridOpponents, objChoices, labelVersus,
            labelNote, buttonCenter);
    SKIPPED(f, m_choice, m_players, m_opponents);
    MEMBERS(f, &PanelPopupMatch::OnButtonSize, &PanelPopupMatch::OnButtonDifficulty, &PanelPopupMatch::OnButtonRules);
}

void PanelPopupMatch::InitializePanel()
{
    PopUpBase::InitializePanel();
    // Fits the window once at the start, since the signal below only reports later changes.
    FitWindow();
    untilDestroyed.Add(Screen::SizeChanged(), this, &PanelPopupMatch::FitWindow);
}

/// In wide windows, the button that begins the match stands beside the choices, and is larger. It then lies where the
/// home screen's button was that has led here.
void PanelPopupMatch::FitWindow()
{
    struct Places
    {
        float choices;
        Vec2 note, button;
        int noteWidth, buttonWidth, buttonHeight;
    };
    constexpr float wideEnough = 1880.0f;
    static const Places narrow{0.0f, {-296.0f, -80.0f}, {332.0f, -80.0f}, 640, 588, 130};
    static const Places wide{-290.0f, {-290.0f, -76.0f}, {650.0f, 4.0f}, 1228, 520, 220};
    // A width of exactly 1880 already counts as wide.
    const Places& places = UiRoot::Width() >= wideEnough ? wide : narrow;
    objChoices->SetLocalX(places.choices);
    labelNote->Object().SetLocalPosition(Vec3(places.note, 0.0f));
    labelNote->SetWidth(places.noteWidth);
    buttonCenter->Object().SetLocalPosition(Vec3(places.button, 0.0f));
    buttonCenter->SetSize(places.buttonWidth, places.buttonHeight);
    // There is no choice yet when InitializePanel() calls this before ShowPopup(). Refresh() fits
    // both sides once the choice exists.
    if (m_choice)
        for (const Ref<Grid>& side : {gridPlayers, gridOpponents})
            Duelist::FitSide(*side, static_cast<size_t>(m_choice->Size()));
}

void PanelPopupMatch::Open(const std::vector<eCharacterNames>& rivals)
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI, "Confirm");
    Popups::Open<PanelPopupMatch>(rivals);
}

void PanelPopupMatch::ShowPopup(const std::vector<eCharacterNames>& rivals)
{
    // Must come first: the cards' callbacks and Refresh() read the choice without checking that it
    // is there.
    m_choice.emplace();
    // Rivals count only as a pair. With any other number of names the choice keeps its own
    // line-up.
    if (rivals.size() == 2) m_choice->SetRivals(rivals[0], rivals[1]);
    m_players = MakeCards("Component/Duelist", *gridPlayers, &MatchChoice::ReplacePlayer);
    m_opponents = MakeCards("Component/DuelistRight", *gridOpponents, &MatchChoice::ReplaceOpponent);
    Refresh();
}

// Makes cards for the largest team at once, so that a change of size only switches cards on or
// off. The pointer to a method decides which side a tap changes, which lets both sides share this
// code.
PanelPopupMatch::Cards PanelPopupMatch::MakeCards(const char* layout, Grid& grid, bool (MatchChoice::*replace)(size_t))
{
    Cards cards = Templates::MakeMany<Duelist>(layout, grid.Object(), MatchChoice::largestTeam, "Squad_{0}");
    for (size_t seat = 0; seat < cards.size(); ++seat)
        cards[seat]->OnSelect = [this, seat, replace] {
            AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Toggle");
            // False means that nobody else can take this seat. The player is told so, and as
            // nothing has changed, the page isn't redrawn.
            if (!(*m_choice.*replace)(seat))
                return PanelNotificationText::AttemptShowText(Texts::Get("k_MATCH_NO_OTHER"));
            Refresh();
        };
    return cards;
}

/// Returns a text that says whose class has the advantage, and whether a higher rating makes up for it. Empty if
/// nobody's has, or in fights of teams, where classes don't count.
static std::string ClassNote(const QuestMatch::Squad& players, const QuestMatch::Squad& opponents)
{
    if (players.size() != 1 || opponents.size() != 1) return "";
    const CharacterDetails &own = *players.front(), &other = *opponents.front();
    const int bonus = CharacterDetails::checkClassBonus(own.m_characterColors, other.m_characterColors);
    if (bonus == 0) return "";
    // A positive bonus favours the player's wrestler, a negative one the opponent.
    const auto& [better, worse] = bonus > 0 ? std::tie(own, other) : std::tie(other, own);
    // With the better class at rating 80 and the other wrestler at 90, the fight counts as even.
    // With equal ratings the class still decides.
    const bool isEven = worse.m_CharRating > better.m_CharRating;
    return Texts::Format(isEven ? "k_MATCH_CLASS_EVEN" : "k_MATCH_CLASS", better.GetNameDisplay(),
                         worse.GetNameDisplay());
}

/// Returns what the difficulty changes. The opponents' ratings don't always tell, since no wrestler is rated below 100.
static std::string DifficultyNote(eDifficulty difficulty)
{
    return Texts::Get(difficulty == eDifficulty::EASY   ? "k_MATCH_EASY_INFO"
                      : difficulty == eDifficulty::HARD ? "k_MATCH_HARD_INFO"
                                                        : "k_MATCH_MEDIUM_INFO");
}

void PanelPopupMatch::Refresh()
{
    // Sizes begin at 1 and indices at 0, so a team of three marks index 2.
    toggleSize->SetActiveIndex(m_choice->Size() - 1);
    // The buttons must stand in the order of the enum's values, since the value itself is the
    // index. OnButtonDifficulty() casts it back.
    toggleDifficulty->SetActiveIndex(static_cast<int>(m_choice->Difficulty()));
    // The distance from the start of the array is the button's index, so NoDQ gives 1. Each rule
    // that the choice can hold has to be in the array.
    toggleRules->SetActiveIndex(static_cast<int>(std::ranges::find(rules, m_choice->Rules()) - rules));
    const auto show = [](const Cards& cards, Grid& grid, const QuestMatch::Squad& squad) {
        // Seats beyond the squad's size are switched off: in a match of one against one, only the
        // card of seat 0 stays on.
        for (size_t seat = 0; seat < cards.size(); ++seat)
            if (seat < squad.size()) {
                cards[seat]->EnableSquad(eSquadState::ALL, *squad[seat]);
            } else {
                cards[seat]->DisableSquad();
            }
        Duelist::FitSide(grid, squad.size());
    };
    const QuestMatch::Squad players = m_choice->Players();
    show(m_players, *gridPlayers, players);
    // The opponents are worked out from the players' squad, so the players must be fetched first.
    const QuestMatch::Squad opponents = m_choice->Opponents(players);
    show(m_opponents, *gridOpponents, opponents);
    constexpr float between = 110.0f, aboveHeads = 340.0f; // there is no room between two teams of three
    labelVersus->Object().SetLocalY(m_choice->Size() < MatchChoice::largestTeam ? between : aboveHeads);
    const std::string ownRules = GameTexts::GetMatchTypeInfo(m_choice->Rules(), false);
    const std::string hint = Texts::Get(m_choice->HasGuest() ? "k_MATCH_GUEST" : "k_MATCH_CHANGE");
    const std::string classes = ClassNote(players, opponents);
    // The note has two or three lines: the difficulty, then the rules or, if these have no text, a
    // hint about the wrestlers, and last the classes if they matter.
    labelNote->SetText(DifficultyNote(m_choice->Difficulty()) + "\n" + (ownRules.empty() ? hint : ownRules) +
                       (classes.empty() ? "" : "\n" + classes));
}

void PanelPopupMatch::OnButtonSize(int size)
{
    // The value is passed on as the size itself, not looked up by index as in OnButtonRules().
    m_choice->SetSize(size);
    Refresh();
}

void PanelPopupMatch::OnButtonDifficulty(int difficulty)
{
    m_choice->SetDifficulty(static_cast<eDifficulty>(difficulty));
    Refresh();
}

void PanelPopupMatch::OnButtonRules(int index)
{
    // The index isn't checked, so the buttons must send 0 to 4.
    m_choice->SetRules(rules[index]);
    Refresh();
}

void PanelPopupMatch::OnButton_Center()
{
    const MatchChoice choice = *m_choice; // a copy, since closing the popup destroys the choice
    // From here on only the local copy may be used, no member of the popup.
    ClosePopup(true);
    choice.Begin();
}
