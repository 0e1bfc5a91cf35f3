#include "fight/drills/DrillMatch.h"

#include "engine/ui/UiRoot.h"
#include "fight/cards/Card.h"
#include "fight/cards/Deck.h"
#include "fight/cards/PlayerDeck.h"
#include "fight/drills/DifficultyModifierLayer.h"
#include "fight/drills/OpponentBehaviorProfiler.h"
#include "fight/drills/ScenarioController.h"
#include "fight/drills/TrainingAssistLayer.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/MatchSetUp.h"
#include "game/GameManager.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "services/logging/GameLog.h"
#include "ui/framework/UIManager.h"

#include <algorithm>
#include <climits>

namespace {

using Fighter = std::shared_ptr<CharacterDetails>;
using Names = std::initializer_list<eCharacterNames>;

// The characters that take part if the drill asks for nobody.
constexpr eCharacterNames men[] = {eCharacterNames::Titan, eCharacterNames::Oak};
constexpr eCharacterNames women[] = {eCharacterNames::Granite, eCharacterNames::Juniper};

constexpr const char* canvas = "03_UI_Assets/Prefabs/Game/TrainingFightUIRoot";

const CharMasterCollection& Roster() { return Warehouse::Current().m_CharMasterCollection; }

bool IsIn(const MatchSetUp::Fighters& team, const CharacterDetails& character)
{
    return std::ranges::any_of(team, [&](const Fighter& member) { return member->m_eNames == character.m_eNames; });
}

/// Returns the best character that the player owns and that suits; null if there is none.
template <class Suits> Fighter BestOwned(Suits suits)
{
    for (const auto& owned : PlayerData::Current().GetTopCharacters(INT_MAX))
        if (suits(*owned->m_character)) return owned->m_character->ForQuickMatch();
    return nullptr;
}

/// The first usual character of that gender, or the second if the first is `other`.
Fighter DefaultCharacter(bool isMale, eCharacterNames other, eRarity stars)
{
    const auto& usual = isMale ? men : women;
    return DrillMatch::ResolveCharacterOrFallback(usual[usual[0] == other], stars);
}

/// Returns the character that the drill asks for; null if it asks for none.
Fighter FindAskedFighter(eCharacterNames name, eRarity stars)
{
    return name == eCharacterNames::None ? nullptr : DrillMatch::ResolveCharacterOrFallback(name, stars);
}

/// The player's first fighter: the one that the drill asks for, else the player's best of the opponent's gender, else
/// one of the characters who fight in drills that ask for nobody.
Fighter FirstOfPlayer(const ScenarioDef& drill)
{
    if (const Fighter asked = FindAskedFighter(drill.overridePlayerCharacter, drill.playerCharacterRarity))
        return asked;
    const Fighter opponent = FindAskedFighter(drill.overrideOpponentCharacter, drill.opponentCharacterRarity);
    const bool needsHolds = drill.id == TrainingFightSetup::SUBMISSION_QTE_SCENARIO_ID;
    const Fighter own = BestOwned([&](const CharacterDetails& each) {
        const bool fits = !opponent || (each.m_IsMale == opponent->m_IsMale && each.m_eNames != opponent->m_eNames);
        return fits && (!needsHolds || DrillMatch::IsSubmissionCapable(each));
    });
    if (own) return own;
    return DefaultCharacter(!opponent || opponent->m_IsMale, opponent ? opponent->m_eNames : eCharacterNames::None,
                            drill.playerCharacterRarity);
}

Fighter FirstOpponent(const ScenarioDef& drill, const CharacterDetails& player)
{
    const Fighter asked = FindAskedFighter(drill.overrideOpponentCharacter, drill.opponentCharacterRarity);
    return asked ? asked : DefaultCharacter(player.m_IsMale, player.m_eNames, drill.opponentCharacterRarity);
}

/// The partner of the team's first member: the one that the drill asks for, else one of the same gender. If the player
/// owns none, a partner is lent.
Fighter PartnerOf(const MatchSetUp::Fighters& team, const ScenarioDef& drill, bool isPlayer)
{
    const CharacterDetails& first = *team.front();
    const eCharacterNames wanted = isPlayer ? drill.overridePlayerPartner : drill.overrideOpponentPartner;
    const eRarity stars = isPlayer ? drill.playerCharacterRarity : drill.opponentCharacterRarity;
    if (wanted != eCharacterNames::None && wanted != first.m_eNames)
        return DrillMatch::ResolveCharacterOrFallback(wanted, stars);
    const auto suits = [&](const CharacterDetails& each) {
        return !IsIn(team, each) && each.m_IsMale == first.m_IsMale;
    };
    if (const Fighter own = isPlayer ? BestOwned(suits) : nullptr) return own;
    return DefaultCharacter(first.m_IsMale, first.m_eNames, stars);
}

MatchSetUp::Fighters TeamOf(const Fighter& first, const ScenarioDef& drill, bool isPlayer)
{
    MatchSetUp::Fighters team{first};
    if (drill.IsTagMatch()) team.push_back(PartnerOf(team, drill, isPlayer));
    return team;
}

std::shared_ptr<EpisodeNode> MakeNode(const ScenarioDef& drill, Difficulty difficulty,
                                      const MatchSetUp::Fighters& opponents)
{
    auto node = std::make_shared<EpisodeNode>();
    node->m_nodeType = eNodeType::FIGHT_REWARD;
    NodeFight& fight = node->m_nodeFightList.front();
    fight.m_fightType = drill.IsTagMatch() ? eFightType::FIGHT_TAG : eFightType::FIGHT_1v1;
    fight.SetDifficulty(OpponentBehaviorProfiler::GetDifficultyValue(difficulty));
    for (const Fighter& opponent : opponents) fight.m_opponentList.push_back(OpponentData::Of(opponent, 0));
    fight.SetFightType(0, 0);
    return node;
}

std::shared_ptr<EpisodeData> MakeEpisode(const ScenarioDef& drill)
{
    auto episode = EpisodeData::LoadFromFile("PvP_1v1");
    if (!episode) episode = std::make_shared<EpisodeData>();
    episode->m_arenaType = std::max(drill.overrideArena, 0);
    episode->m_showType = eShowType::NONE;
    return episode;
}

/// Begins the chosen drill. Also called for the demonstration match behind the menu, which isn't a drill.
void BeginDrill()
{
    const ScenarioDef* drill = TrainingFightSetup::ActiveScenario();
    if (!drill || LevelManager::_instance->m_isForShow) return;
    DifficultyModifierLayer::Current();
    TrainingAssistLayer::Current();
    ScenarioController& controller = ScenarioController::Current();
    UIManager::GetInstance()->LoadPanel(canvas, UiRoot::Get().Object());
    controller.StartNewScenario(*drill, TrainingFightSetup::ActiveDifficulty(), true);
}

}

void DrillMatch::Initialize()
{
    static Connection& beginnings = *new Connection;
    beginnings = LevelManager::OnFightStart.Connect(&BeginDrill);
}

void DrillMatch::Launch(const ScenarioDef& scenario, Difficulty difficulty)
{
    TrainingFightSetup::Choose(scenario, difficulty);
    const Fighter player = FirstOfPlayer(scenario);
    MatchSetUp{.mode = eGameMode::TRAINING,
               .episode = MakeEpisode(scenario),
               .node = MakeNode(scenario, difficulty, TeamOf(FirstOpponent(scenario, *player), scenario, false)),
               .players = TeamOf(player, scenario, true)}
        .Begin();
}

// --- Available characters

/// If the character doesn't exist with this many stars, takes the lowest number with which it exists; if it doesn't
/// exist at all, another character.
std::shared_ptr<CharacterDetails> DrillMatch::ResolveCharacterOrFallback(eCharacterNames name, eRarity rarity)
{
    Fighter found = Roster().MakeCharacter(name, rarity);
    for (int stars = 0; !found && stars <= static_cast<int>(eRarity::RISING_STAR); ++stars)
        found = Roster().MakeCharacter(name, static_cast<eRarity>(stars));
    if (!found) {
        GameLog::Error("TrainingFightSetup: nobody is called " + EnumText(name));
        return name == women[0] ? nullptr : ResolveCharacterOrFallback(women[0], eRarity::STAR_1);
    }
    found->InitCharacterDetailsForRankAndLevel(0, 0);
    return found->ForQuickMatch();
}

bool DrillMatch::IsSubmissionCapable(const CharacterDetails& character)
{
    Heap heap;
    const Ptr<Deck> deck = PlayerDeck::GetDeckForKey(heap, character);
    return std::ranges::any_of(deck->GetCardsOfType(true), [](const Ptr<Card>& card) { return card->m_isSubmission; });
}
