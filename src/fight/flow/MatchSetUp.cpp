/*
 * Publishes a match to the game's shared state, prepares both sides' fighters and then asks for
 * the fight scene. Begin runs the steps in a fixed order: the current fight is set first, since
 * the opponents are read from it, and the change of state comes last, when the teams are complete.
 * Looks, abilities and synergies are written into the fighter objects themselves, through shared
 * or plain pointers. AfterThisMatch delays such a start until the running fight's scene is
 * unloaded.
 */
#include "fight/flow/MatchSetUp.h"

#include "core/helpers/StringIdentifier.h"
#include "engine/data/Resources.h"
#include "engine/scene/Scenes.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/ModeProgression.h"
#include "fight/presentation/ArenaManager.h"
#include "fight/teams/ManagerPower.h"
#include "fight/teams/TagManager.h"
#include "game/GameManager.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/managers/TeamManager.h"
#include "roster/teams/TeamSystem.h"
#include "ui/framework/PanelLoading.h"

#include <algorithm>

MatchSetUp::Fighters MatchSetUp::ForFight(const std::vector<CharacterDetails*>& chosen)
{
    Fighters fighters;
    for (const CharacterDetails* character : chosen)
        if (character) fighters.push_back(CharacterAbilities::ForFight(*character));
    return fighters;
}

/// Used if both fighters are the same wrestler: gives one of them another look, so that the player can tell them apart.
/// For "Oak", it is named "OakDouble". No shop sells it, and some wrestlers have none.
static void DressAsDouble(CharacterDetails& who)
{
    const std::string look = who.m_prefabName + "Double";
    // Reading the file only tests whether the look exists. Without it, name and icon stay as they
    // are, and both fighters look alike.
    if (Resources::ReadFile("06_CharacterAssets/" + StringIdentifier::GetMaleFemaleString(who) + "/" + look + ".xml"))
        who.m_prefabName = who.m_icon = look;
}

void MatchSetUp::ChangeOpponentsLooks(const CharacterDetails& own, CharacterDetails& opponent)
{
    if (own.m_eNames != opponent.m_eNames || own.m_eAppliedOutFit != opponent.m_eAppliedOutFit) return;
    const CharOutfit* other = ItemTables::Current().m_CharOutfits.Find(&CharOutfit::m_eCharName, own.m_eNames);
    // If both wear the outfit found, the opponent goes without one; if both wear something else or
    // nothing, the opponent puts it on. Either way the two differ afterwards.
    const bool isWorn = other && other->m_eOutFitID == own.m_eAppliedOutFit;
    if (other)
        opponent.m_eAppliedOutFit = isWorn ? eCharOutFitIDs::None : other->m_eOutFitID;
    else
        DressAsDouble(opponent);
}

static std::shared_ptr<Texture> FaceOfFirst(const MatchSetUp::Fighters& fighters)
{
    return fighters.empty() ? nullptr : ArenaManager::FaceOf(*fighters.front());
}

void MatchSetUp::Begin() const
{
    GameManager& game = *GameManager::m_instance;
    game.m_gameMode = mode;
    game.m_currentEpisode = episode;
    game.m_episodeNode = node;
    game.m_currentFightIndex = fightIndex;
    // Throws if fightIndex lies outside the node's list.
    game.m_currentFight = node->m_nodeFightList.at(static_cast<size_t>(fightIndex)).m_fight;
    ModeProgression::current = progression;
    KRN::localPlayer = localPlayer;
    KRN::fight.isBetweenDevices = isBetweenDevices;
    PlayerData::Current().m_XpLevels.CacheXpLevelUp();

    const Fighters opponents = game.m_currentFight->GetAllOpponents();
    if (progression) progression->ShowWounds(opponents);
    if (const TeamManager* manager = isBetweenDevices ? nullptr : ManagerInFight())
        for (const auto& player : players) manager->GiveAbilities(*player);
    // Only the side across from this device's person is restyled. With localPlayer 2, that is
    // `players`. The pair holds references, so the changes reach the fighters that InitTeams gets
    // below.
    const auto& [own, others] = localPlayer == 1 ? std::tie(players, opponents) : std::tie(opponents, players);
    for (const auto& other : others)
        for (const auto& fighter : own) ChangeOpponentsLooks(*fighter, *other);
    ApplySynergies(opponents);
    TagManager::Current().InitTeams(players, opponents);
    PanelLoading::Fighters = {FaceOfFirst(players), FaceOfFirst(opponents)};
    game.AttemptChangeState(eGameState::GAME, false);
}

void MatchSetUp::AfterThisMatch(std::function<void()> begin)
{
    static Connection leaving;
    PanelLoading::Fighters = {};
    leaving = Scenes::Unloaded().Connect([begin = std::move(begin)](Scene& scene) {
        // Other scenes may unload first; the connection stays until the fight's own scene goes.
        if (scene.Name() != "_Game") return;
        // Taken out of the static variable before begin() runs, so that begin() can call
        // AfterThisMatch again and store a new connection there. The old one lasts until this
        // handler returns.
        const Connection heard = std::move(leaving);
        begin();
    });
    // Requested only after connecting, so that the unloading can't be missed.
    GameManager::m_instance->AttemptChangeState(eGameState::GAME, true);
}

// --- Their numbers

static CharacterDetails::Squad Pointers(const MatchSetUp::Fighters& fighters)
{
    // These pointers own nothing and are valid only as long as `fighters` keeps its characters.
    CharacterDetails::Squad squad;
    for (const auto& fighter : fighters) squad.push_back(fighter.get());
    return squad;
}

/// Adds the rest of the mode's team. These members don't fight, but their synergies help the fighters.
static void AddSupporters(CharacterDetails::Squad& squad, eGameMode mode)
{
    Team* team = PlayerData::Current().m_teamSystem->GetTeam(mode);
    const CharacterDetails::Squad fighters = squad;
    // Compares keys instead of pointers, because the fighters are copies of the team's members. If
    // A fights for a team of A, B and C, only B and C are added.
    for (CharacterDetails* member : team ? team->GetCharacterListForTeam() : CharacterDetails::Squad())
        if (std::ranges::find(fighters, member->GetCharacterKey(), &CharacterDetails::GetCharacterKey) ==
            fighters.end())
            squad.push_back(member);
}

/// Applies the synergies of both teams and, if one wrestler fights against one, the advantages of their classes.
/// Between two devices, classes don't count.
void MatchSetUp::ApplySynergies(const Fighters& opponents) const
{
    const CharacterDetails::Squad ours = Pointers(players), theirs = Pointers(opponents);
    // Kept apart from `ours`, whose size decides about the class bonus below: one fighter with two
    // supporters still counts as one against one.
    CharacterDetails::Squad supported = ours;
    if (!isBetweenDevices && GameManager::CurrentFight()->m_fightType != eFightType::FIGHT_SURPRISE)
        AddSupporters(supported, mode);
    CharacterDetails::ComputeTotalStatsFromSynergies(supported);
    CharacterDetails::ComputeTotalStatsFromSynergies(theirs);
    if (isBetweenDevices || ours.size() != 1 || theirs.size() != 1) return;
    CharacterDetails::CalculatePlayerClassBonusStat_1v1(ours, theirs.front(), node->Enhancements());
    CharacterDetails::CalculateOpponentClassBonusStat_1v1(theirs.front(), ours.front(), node->Enhancements());
}
