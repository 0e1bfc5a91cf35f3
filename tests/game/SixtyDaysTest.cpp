// Simulates sixty days of a player, some 40 minutes each, with the game's own tables, prices and rewards. Only fights
// are computed, by their chances. tools/sixty_days runs it; use it after changing tables. It fails if a player falls
// behind, wins too much or too little, or finds nothing to win.
#include "core/balancing/GameVariables.h"
#include "engine/base/Random.h"
#include "engine/data/DateTime.h"
#include "engine/data/Resources.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/EpisodeNode.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/MatchChoice.h"
#include "fight/flow/QuestMatch.h"
#include "fight/kinds/eQTEType.h"
#include "game/GameManager.h"
#include "game/StartedGame.h"
#include "items/ItemInfo.h"
#include "items/RewardItem.h"
#include "items/kinds/eBoostID.h"
#include "items/kinds/eHealKitType.h"
#include "items/kinds/eRankUpMaterialTypes.h"
#include "items/tables/ItemTables.h"
#include "modes/events/CampaignEventProgressionData.h"
#include "modes/events/EventManager.h"
#include "modes/events/PlayerTeamSystem.h"
#include "modes/events/PvEProgressionData.h"
#include "modes/quests/AchivementManager.h"
#include "modes/quests/CollectionManager.h"
#include "modes/quests/DailyQuestManager.h"
#include "modes/quests/QuestCallbackManager.h"
#include "modes/quests/QuestSystemManager.h"
#include "modes/quests/TaskRules.h"
#include "modes/story/StoryModeManager.h"
#include "modes/versus/PvPRivalProgressionData.h"
#include "modes/versus/TagEvent.h"
#include "modes/versus/VersusMode.h"
#include "modes/versus/VersusProgression.h"
#include "modes/versus/VexholdProgressionData.h"
#include "player/BalancingRules.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/Training.h"
#include "player/calendars/QV_DailyReward.h"
#include "player/inbox/PlayerInbox.h"
#include "player/inventory/PlayerInventory.h"
#include "player/progress/EventSpecificData.h"
#include "player/progress/PlayerProgressionData.h"
#include "player/rewards/LootOpening.h"
#include "player/rewards/RewardAnalyser.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "roster/managers/TeamManager.h"
#include "roster/talents/TalentTreeManager.h"
#include "roster/teams/TeamSystem.h"
#include "shop/StoreDataManager.h"
#include "shop/Till.h"
#include "shop/offers/OfferManager.h"
#include "support/Asked.h"
#include "support/Chances.h"
#include "support/Dice.h"

#include <cmath>
#include <fmt/format.h>
#include <map>
#include <random>
#include <tuple>

using enum eItemCategory;

/// How often a player does each of these things in an average match, for tasks that count them. `asked`: how often the
/// player does the one for which the current task asks.
struct Deeds
{
    double strikes = 7.5, blocks = 0.5, specials = 1.3, turns = 0.1, taunts = 0.1, parries = 0.1, dodges = 0.1,
           pinBreaks = 0.6, asked = 3;
    double pinned = 0.8, tappedOut = 0.15; // shares of all wins that end by pin and by submission
    double seconds = 55 + 75;
};

class SixtyDays : public GameTest
{
protected:
    const std::string habit = Asked("HABIT", "careful");
    const bool isCareful = habit != "spender", onlyStories = habit == "stories", isCollector = habit == "collector";
    std::mt19937_64 dice{Seed()};
    const Deeds deeds;
    double now = 1'798'480'800.0; // 28 December 2026, 18:00 UTC: a season begins

    struct Mode
    {
        int fights = 0, wins = 0;
        double chances = 0.0;
    };
    /// Some evenings in a row, with the results of their fights by mode. The first three evenings have only some twenty
    /// fights in events, so their average chance of winning may be higher.
    struct Period
    {
        const char* name;
        int lastEvening;
        double mostWon; // highest allowed average of the chances of winning in events
        std::map<std::string, Mode> modes = {};
    };
    std::array<Period, 3> periods{{{"evenings 1-3", 3, 0.9}, {"evenings 4-14", 14, 0.85}, {"from 15 on", 1000, 0.85}}};
    // for each quest, by name: the most tasks that the player has completed
    std::map<std::string, QuestSystemManager::TaskCount> quests;
    // the player's best chance of winning in each mode today
    std::map<std::string, double> offered;
    const TaskBase* taskInHand = nullptr; // the current task of the chosen collection
    int taskSince = 0;
    int day = 0, evening = 0, cageToday = 0, fightsToday = 0, winsToday = 0;

    SixtyDays()
    {
        if (const char* tables = std::getenv("TABLES")) Resources::AddRoot(tables);
    }

    template <class List> auto& AnyOf(List& list)
    {
        return list[static_cast<size_t>(Draw() * 0.999 * static_cast<double>(list.size()))];
    }
    double Draw() { return std::uniform_real_distribution(0.0, 1.0)(dice); }
    static PlayerData& Player() { return PlayerData::Current(); }
    static ItemInventory& Items() { return Player().m_inventory->m_ItemsInventory; }
    static LootCases& Cases() { return Items().m_LootCases; }
    static GameManager& Game() { return *GameManager::m_instance; }

    // --- The day

    /// Starts or restarts the game for the next day, since the player plays once a day, in the evening.
    void Wake()
    {
        if (day == 1) {
            StartGame();
            RewardAnalyser::ProcessRewardItem(RewardItem(CURRENCY, static_cast<int>(eCurrency::Gold), 0, 25), 1.0f,
                                              "GIFT");
            RewardAnalyser::ProcessRewardItem(RewardItem(BOOSTS, static_cast<int>(eBoostID::XP_BOOST_1), 0, 1), 1.0f,
                                              "GIFT");
        } else {
            RestartGame();
        }
    }

    void Pass(double seconds)
    {
        now += seconds;
        EventManager::Current().Update(static_cast<int64_t>(now));
        Player().m_inventory->UpdateByClock();
        Player().m_PlayerModeEnergy.UpdateEnergyLevel();
        UiPlayer::RunFrames(3);
    }

    // --- Rewards

    void Collect()
    {
        using enum eQuestVisitSectionType;
        for (const auto section : {TEAM_PAGE, STORE, MAIL, PLAYER_PROFILE}) QuestCallbackManager::VisitSection(section);
        for (const auto calendar : QV_DailyReward::all) QV_DailyReward::Current().ClaimReward(calendar);
        DailyQuestManager& daily = DailyQuestManager::Current();
        for (const eQuestType type : {eQuestType::DAILY_QUEST, eQuestType::BEGINNER_QUEST})
            for (size_t task = 0; task < 12; ++task) daily.Claim(type, task);
        if (const auto* season = QuestSystemManager::Current().GetValidSeasonQuest())
            for (size_t task = 0; task < season->quest->m_QuestTasks.size(); ++task)
                QuestSystemManager::Current().Claim(*season, task);
        PlayerInbox::Current().Claim(PlayerInbox::Current().GetMessages());
        for (const auto& event : EventManager::Current().GetEvents(eGameMode::QUEST, QV_LeagueStatus::Started)) {
            const auto count = QuestSystemManager::Current().CountTasks(*event);
            // quests with rewards for points have no end, so they can't be completed
            const bool isEndless = !event->progressRewards.empty();
            if (auto& most = quests[event->league->name]; !isEndless && count.done >= most.done) most = count;
        }
        ChooseCollection();
        const auto shows = PlayerTeamSystem::Current().GetMyActiveShowTypeList();
        if (!shows.empty()) PlayerTeamSystem::Current().SelectTeamShowType(AnyOf(shows));
        if (!onlyStories && Player().PlayerLevel() >= 5) Defend();
    }

    /// Whether the player can go on with the collection. False if its current task asks for a character that the player
    /// lacks.
    static bool CanGoOn(const TaskCollection& collection)
    {
        const TaskBase* task = collection.ActiveTask();
        if (!task || collection.IsDone() || !collection.IsUnlocked()) return false;
        for (const TaskCharacter& who : collection.GetTaskCharacters())
            if (!Player().IsCharacterOwned(who.Name, who.Rarity) &&
                task->m_TaskDefn.m_EnumParams[4] == static_cast<int>(who.Name))
                return false;
        return true;
    }
    /// Stays with one collection until a task has taken three days, and comes back to it later.
    void ChooseCollection()
    {
        constexpr int patience = 3;
        CollectionManager& collections = CollectionManager::Current();
        const TaskCollection* active = collections.ActiveCollection();
        const TaskBase* task = NextTask();
        if (std::exchange(taskInHand, task) != task) taskSince = day;
        if (active && CanGoOn(*active) && day - taskSince < patience) return;
        std::vector<TaskCollection*> all = collections.Collections();
        if (const auto last = std::ranges::find(all, active); last != all.end())
            std::rotate(all.begin(), std::next(last), all.end());
        const auto next = std::ranges::find_if(all, [](const TaskCollection* it) { return CanGoOn(*it); });
        if (next == all.end()) return;
        collections.ActivateCollection(**next);
        taskInHand = NextTask();
        taskSince = day;
    }

    void Defend()
    {
        const auto rivals = PvPRivalProgressionData::Current();
        Team& team = Player().m_teamSystem->m_pvpRivalDefenseTeam;
        if (!rivals) return;
        rivals->ClaimIncome();
        if (team.GetNonEmptySlotCount() > 0 && day % 7 != 1) return;
        std::vector<CharMasterDictKey> keys; // defenders for the rivals' mode, who earn something
        for (const auto& owned : Player().GetTopCharactersByGender(true, 30))
            if (keys.size() < static_cast<size_t>(team.GetUnlockedSlotCount()) && owned->m_RarityType <= eRarity::HERO)
                keys.push_back({owned->m_CharacterName, owned->m_RarityType});
        if (keys.empty()) return;
        team.SetCharactersForSlots(eGameMode::PVP_DEFENSE, keys, "", Warehouse::Current().m_CharMasterCollection);
        team.m_bTeamEditOptionEnabled = true;
        rivals->OnDefenseChanged();
    }

    // --- Spending

    bool Buys(const StoreDataItem* product, int count = 1)
    {
        if (!product || !Till::CanBuy(*product, count)) return false;
        const Currency cost = product->CostOf(count);
        if (cost.Type != eCurrency::Reward &&
            static_cast<double>(Player().m_wallet.Balance(cost.Type)) < static_cast<double>(cost.Amount))
            return false;
        auto answer = std::make_shared<std::optional<bool>>();
        Till::Buy(*product, count, [answer](bool isBought) { *answer = isBought; });
        for (int i = 0; i < 120 && !*answer; ++i) UiPlayer::RunFrames();
        return answer->value_or(false);
    }
    bool Buys(const std::string& key)
    {
        return Buys(StoreDataManager::Current().GetStoreDataItem("com.quovanegames.kravix." + key));
    }

    void OpenCases()
    {
        for (const Gacha& gacha : ItemTables::Current().m_GachaCollection) {
            const GachaType type = gacha.m_eGachaCollectionType;
            for (int i = 0; i < 50 && Cases().GetGachaQuantity(type) > 0; ++i) {
                bool isOpened = false;
                if (gacha.IsChosenFrom()) {
                    std::vector<Loot> offer = LootOpening::ItemsToChooseFrom(type);
                    const auto best = std::ranges::max_element(offer, {}, [](const Loot& loot) {
                        const bool isNew =
                            loot.item.m_ItemCategory != CHARACTERS ||
                            !Player().IsCharacterOwned(static_cast<eCharacterNames>(loot.item.m_subType1),
                                                       static_cast<eRarity>(loot.item.m_subType2));
                        return 10 * loot.item.m_subType2 + isNew;
                    });
                    isOpened = best != offer.end() && LootOpening::ClaimChosen(*best);
                } else {
                    isOpened = LootOpening::ClaimGacha(type).has_value();
                }
                if (!isOpened) break;
            }
        }
        Player().m_inventory->MaxClaimStashItems();
    }

    /// Buys whatever the player can pay for, in the order in which it is offered.
    void SpendAtOnce()
    {
        for (int i = 0; i < 20 && Player().m_wallet.Gold() >= 5; ++i) {
            std::vector<const StoreDataItem*> all;
            const StoreDataManager& store = StoreDataManager::Current();
            for (size_t section = 0; section < store.Sections().size(); ++section)
                for (const StoreDataItem* product : store.GetValidItems(section, eStoreDisplay::ALL))
                    if (const Currency cost = product->GetItemCost();
                        cost.Type == eCurrency::Gold &&
                        static_cast<double>(cost.Amount) <= static_cast<double>(Player().m_wallet.Gold()))
                        all.push_back(product);
            if (all.empty()) return;
            Buys(AnyOf(all));
        }
    }

    /// The characters that collections ask for and the player lacks.
    static std::vector<TaskCharacter> Missing()
    {
        std::vector<TaskCharacter> missing;
        for (const TaskCollection* collection : CollectionManager::Current().Collections())
            if (collection->IsUnlocked() && !collection->IsDone())
                for (const TaskCharacter& who : collection->GetTaskCharacters())
                    if (!Player().IsCharacterOwned(who.Name, who.Rarity)) missing.push_back(who);
        return missing;
    }

    void SpendGold()
    {
        if (!isCareful) return SpendAtOnce();
        // From day 21 on, the player spends no gold until it suffices for the character with seven stars, who is also
        // needed for the mode Road to Glory.
        if (!onlyStories && !isCollector && day > 20 &&
            !Player().IsCharacterOwned(eCharacterNames::Polar, eRarity::STAR_7)) {
            Buys("characters.polar.star_7");
            return;
        }
        if (isCollector && day > 20)
            for (const TaskCharacter& who : Missing())
                if (!Buys(Text::ToLower("characters." + EnumText(who.Name) + "." + EnumText(who.Rarity)))) return;
        OfferManager& offers = OfferManager::Instance();
        offers.GetIngameOffers({.placement = eIngameOfferPlacement::HOME_SCREEN});
        for (const int offer : offers.GetAllActiveIngameOffer())
            if (const auto products = offers.GetStoreDataItem(offer); !products.empty()) Buys(&products.front());
        for (const char* freeStep : {"road.1", "road.3", "road.5"}) Buys(freeStep);
        for (int i = 0; i < 100 && Buys("gacha.main_event"); ++i) OpenCases();
    }

    /// The next task of the chosen collection. Null where none is chosen.
    static const TaskBase* NextTask()
    {
        const TaskCollection* active = CollectionManager::Current().ActiveCollection();
        return active ? active->ActiveTask() : nullptr;
    }
    static bool IsAskedFor(const CharacterDetails& who, eQuestTaskTypes type, const TaskBase* task = NextTask())
    {
        return task && task->m_TaskDefn.m_eTaskType == type && TaskRules::Of(type).FitsCharacter(task->m_TaskDefn, who);
    }

    /// The characters in the order in which the player trains them. First come those who count for the chosen
    /// collection. The others are sorted by their stars, a man and a woman in turn, since there are fights for both. A
    /// player who collects trains the best man and the best woman first, and then begins with the cheapest.
    std::vector<std::shared_ptr<COwnedCharacter>> Favourites() const
    {
        std::vector<std::shared_ptr<COwnedCharacter>> all = Player().GetTopCharacters(99);
        std::ranges::stable_sort(all, std::greater(),
                                 [](const auto& owned) { return owned->m_character->m_MaxCharRating; });
        std::map<const COwnedCharacter*, std::tuple<bool, int, float>> places;
        int men = 0, women = 0;
        for (const auto& owned : all) {
            const CharacterDetails& who = *owned->m_character;
            const bool counts =
                IsAskedFor(who, eQuestTaskTypes::CHAR_LVL_UP) && !Training(*owned->m_character).IsMaxedOut();
            const int place = who.m_IsMale ? men++ : women++;
            places[owned.get()] = {!counts, isCollector && place > 0 ? static_cast<int>(who.m_characterRarity) : place,
                                   who.m_CharRating};
        }
        std::ranges::stable_sort(all, {}, [&](const auto& owned) { return places[owned.get()]; });
        return all;
    }

    bool Step(const Training& training)
    {
        const int64_t cash = Player().m_wallet.Cash();
        bool isPaid = false;
        const auto answer = [&](bool paid) { isPaid = paid; };
        if (training.CanPromote()) {
            if (training.PromotionPrice() > cash) return false;
            training.Promote(answer);
        } else if (!training.All().empty()) {
            const Training::Units units = training.SuggestedUnits();
            if (Training::PriceOf(units) > cash) return false;
            training.Train(units, answer);
        } else if (const auto missing = training.MissingItem()) {
            const StoreDataItem* product = StoreDataManager::Current().GetStoreDataItem(*missing);
            const bool keepsGold = isCollector && product && product->GetItemCost().Type == eCurrency::Gold;
            const auto kind = static_cast<eRankUpMaterialTypes>(missing->Subtype2);
            isPaid = keepsGold ? Buys(Text::ToLower("belts." + EnumText(kind))) : Buys(product);
        }
        return isPaid;
    }

    void SpendCash()
    {
        for (const auto& owned : Favourites()) {
            for (int i = 0; i < 40 && Step(Training(*owned->m_character)); ++i) {
            }
            for (const eItemCategory category :
                 {OVERDRIVE_MATERIAL, SKILL_MATERIAL_SMASH, SKILL_MATERIAL_STEAL, FREE_AGENT})
                for (const ItemInfo& item : Items().GetItems(category))
                    if (item.Item != FREE_AGENT || owned->m_character->m_IsAuthority) owned->Use(item);
            // the player trains one character to the limit before spending cash on the next one
            if (!Training(*owned->m_character).IsMaxedOut()) break;
        }
        if (Player().m_wallet.Cash() > 6000)
            for (const auto& [key, owned] : Player().m_ownedTeamManagers.m_ownedTeamManagers)
                for (int i = 0; i < 10 && Step(Training(*owned->m_TeamManager)); ++i) {
                }
        if (Player().m_wallet.Cash() > 25'000)
            for (const auto& owned : Favourites()) {
                const eRarity stars = owned->m_RarityType;
                if (stars < eRarity::STAR_3) continue;
                const std::string key =
                    fmt::format("overdrive_material.{}.transperent", stars == eRarity::STAR_3   ? "star_3"
                                                                     : stars == eRarity::STAR_5 ? "star_5"
                                                                                                : "star_7");
                const ItemInfo stone = ItemInfo::Of(OVERDRIVE_MATERIAL, static_cast<int>(stars),
                                                    static_cast<int>(eCharacterColors::TRANSPERENT), 1);
                if (owned->m_character->GetAppliedODMats() <
                        GameVariables::Instance().CharData.MAX_OVERDRIVE_ITEM_COUNT &&
                    Buys(key)) {
                    owned->Use(stone);
                    break;
                }
            }
    }
    static void TakeTalents()
    {
        TalentTreeManager& tree = TalentTreeManager::Current();
        for (const auto& [type, tier] : {std::pair(1, 0), {5, 1}, {10, 0}, {16, 1}, {21, 0}, {24, 1}})
            while (tree.m_PlayerTalentData.AvailableTalentPoints > 0 &&
                   tree.UpgradeTalent(static_cast<eTalentType>(type), tier, 1)) {
            }
    }
    void Spend()
    {
        TakeTalents();
        OpenCases();
        SpendGold();
        OpenCases();
        SpendCash();
    }

    // --- A fight

    static bool IsAsked(int action)
    {
        const TaskBase* task = NextTask();
        return task && task->m_TaskDefn.m_eTaskType == eQuestTaskTypes::PERFORM_ACTION &&
               task->m_TaskDefn.m_EnumParams[0] == action;
    }

    /// Reports this simulated match to the tasks, as a real match would.
    void Tell(const Happening& match, bool wins)
    {
        const auto tell = [&](eQuestTaskTypes type, double mean, int kind = 0, bool flag = false) {
            const double amount = std::floor(mean * (0.5 + Draw()) + Draw());
            Happening it = match;
            it.type = type, it.kind = kind, it.flag = flag, it.amount = 1;
            for (int i = 0; i < static_cast<int>(amount); ++i) Happening::OnDone(it);
        };
        using enum eTaskAction;
        for (const auto& [action, mean] : {std::pair(STRIKES_SUCCESS, deeds.strikes),
                                           {BLOCK_SUCCESS, deeds.blocks},
                                           {TAUNT_SUCCESS, deeds.taunts},
                                           {PARRY_SUCCESS, deeds.parries},
                                           {DODGE_SUCCESS, deeds.dodges},
                                           {PIN_BREAK_SUCCESS, deeds.pinBreaks}})
            tell(eQuestTaskTypes::PERFORM_ACTION,
                 IsAsked(static_cast<int>(action)) ? std::max(mean, deeds.asked) : mean, static_cast<int>(action));
        tell(eQuestTaskTypes::PERFORM_SPECIALS, deeds.specials, static_cast<int>(1 + 2.99 * Draw()));
        tell(eQuestTaskTypes::PERFORM_SPECIALS, deeds.turns, 1, true);
        Happening end = match;
        end.amount = 1;
        const double finish = Draw();
        end.finish = finish < deeds.pinned                     ? eQTEType::PIN_DOWN
                     : finish < deeds.pinned + deeds.tappedOut ? eQTEType::SUBMISSION_TAPOUT
                                                               : eQTEType::NONE;
        end.type = eQuestTaskTypes::FIGHT_WIN_FIGHT_TYPE;
        if (wins) Happening::OnDone(end);
        end.type = eQuestTaskTypes::PLAY_ONE_MATCH;
        Happening::OnDone(end);
    }

    static const CharacterDetails* Best(const ModeData& rules)
    {
        for (const auto& owned : Player().GetTopCharacters(99))
            if (rules.GetEligible(*owned->m_character)) return owned->m_character.get();
        return nullptr;
    }

    /// The player's fighter for this fight: the best one; or, if the chance of winning is fair, one who counts for the
    /// collection or for a challenge in the event.
    static const CharacterDetails* FighterIn(const NodeFight& fight, const MapProgression& way, const ModeData& rules,
                                             const EventData* event)
    {
        constexpr double fair = 0.6;
        const auto* challenge =
            event ? QuestSystemManager::Current().GetChallenge(event->eventTag, way.GetPlace().target) : nullptr;
        const TaskBase* asked = challenge ? &challenge->quest->m_QuestTasks.front() : NextTask();
        const CharacterDetails* best = nullptr;
        for (const auto& owned : Player().GetTopCharacters(99)) {
            const CharacterDetails& who = *owned->m_character;
            if (!Chances::LetsIn(fight, rules, who)) continue;
            if (!best) best = &who;
            if (IsAskedFor(who, eQuestTaskTypes::FIGHT_WIN_FIGHT_TYPE, asked) &&
                (&who == best || Chances::In(fight, way, rules, true, &who) >= fair))
                return &who;
        }
        return best;
    }

    bool Fight(const std::string& mode, double chance, Happening match)
    {
        const bool wins = Draw() < chance;
        Mode& counted =
            std::ranges::find_if(periods, [this](const Period& it) { return evening <= it.lastEvening; })->modes[mode];
        ++counted.fights, counted.wins += wins, counted.chances += chance;
        ++fightsToday, winsToday += wins;
        Tell(match, wins);
        Heal(wins);
        return wins;
    }

    /// Heals a beaten fighter with an item (a kit) before the next fight, and also every third winner.
    void Heal(bool wins)
    {
        if (wins && Draw() > 0.33) return;
        using enum eHealKitType;
        for (const auto kit : wins ? std::vector{TEAM_HEAL_KIT, HEAL_KIT} : std::vector{TEAM_REVIVE_KIT, REVIVE_KIT})
            if (Items().Consume({HEAL_REVIVE_KIT, static_cast<int>(kit)})) return;
        if (Buys(wins ? "heal_revive_kit.heal_kit" : "heal_revive_kit.revive_kit"))
            Items().Consume({HEAL_REVIVE_KIT, static_cast<int>(wins ? HEAL_KIT : REVIVE_KIT)});
    }

    int NextNode(const MapProgression& way)
    {
        const int here = way.m_currentNodeIndex;
        if (!way.Episode()->m_IsBranchNode || way.GetNodePlayable(here)) return here;
        const auto& map = *way.CurrentMap();
        const auto& children = way.Episode()->GetDifficulty(way.m_currentDifficultyIndex)->GetNode(here)->m_childrenID;
        int next = children.empty() ? here : children.front();
        for (const int child : children)
            if (way.GetNodePlayable(child) && std::ranges::count(map.m_CapturedNodes, child) == 0) next = child;
        return next;
    }

    /// Goes on over the map until one match has been played. Nodes that have no fight are just passed. Returns false if
    /// there was no match.
    bool FightOn(MapProgression& way, const std::string& mode, const ModeData& rules = {},
                 const EventData* event = nullptr)
    {
        for (int steps = 0; steps < 12; ++steps) {
            Player().m_PlayerModeEnergy.UpdateEnergyLevel();
            if (!way.EnterNode(NextNode(way))) return false; // the player has no energy left
            const std::shared_ptr<EpisodeNode> node = way.PrepareNode(way.m_currentNodeIndex);
            Game().m_currentFightIndex = 0;
            if (!node->HasFight()) {
                if (!way.PassNode()) return false;
                continue;
            }
            NodeFight& fight = node->m_nodeFightList.front();
            Game().m_currentFight = fight.m_fight;
            const CharacterDetails* who = FighterIn(fight, way, rules, event);
            const double chance = Chances::In(fight, way, rules, true, who);
            Happening match{.who = who, .mode = way.Mode(), .event = event};
            match.fightType = fight.m_fightType, match.matchType = fight.m_matchType;
            if (event) match.difficulty = way.GetPlace().target;
            if (Fight(mode, chance, match)) {
                if (!node->m_exitEligibility.HasExitEligibility())
                    way.HandleWin();
                else if (Draw() < 0.5)
                    way.PassNode();
            } else {
                for (size_t i = 0; i < fight.Opponents().size(); ++i)
                    way.SetOpponentHealthAfterFight(static_cast<int>(i),
                                                    static_cast<float>(0.3 + 0.4 * Draw()) *
                                                        fight.Opponents()[i].m_characterDetails->m_Health);
                way.HandleLoss();
            }
            return true;
        }
        return false;
    }

    // --- Fights by mode. Each returns whether the player has fought; "offered" keeps the chance of winning there.

    static bool IsAllowed(eGameMode mode, int difficulty)
    {
        return PlayerData::Level() >=
               BalancingRules::GetDifficultyLevelRequirement(mode, static_cast<eDifficulty>(difficulty));
    }
    double& Offered(const std::string& mode, double chance)
    {
        double& best = offered.try_emplace(mode, 0.0).first->second;
        best = std::max(best, chance);
        return best;
    }

    bool InStory()
    {
        constexpr double enough = 0.7;
        StoryModeProgressionData& story =
            *StoryModeManager::Current().GetStoryModeData(StoryModeProgressionData::mainStory);
        if (story.CurrentRivalChoiceValid() && !story.CurrentRivalCharacterValid())
            story.AssignRivalForNewSeason(static_cast<int>(3 * Draw() * 0.999));
        // Gives up this difficulty if the next fight is too hard.
        if (story.m_currentNodeIndex > 0 && story.m_currentDifficultyIndex > 0) {
            const auto node = story.PrepareNode(story.m_currentNodeIndex);
            if (node->HasFight() && Chances::In(node->m_nodeFightList.front(), story, {}, true) < 0.25)
                story.ResetProgression();
        }
        if (story.m_currentNodeIndex == 0) {
            ModeProgression::Place place = story.GetPlace();
            place.difficulty = story.Episode()->GetValidDifficultyCount() - 1;
            while (place.difficulty > 0 && (!IsAllowed(story.Mode(), place.difficulty) ||
                                            Chances::AtTheEnd(*story.Episode(), place.difficulty, story) < enough))
                --place.difficulty;
            story.MoveTo(place);
        }
        Offered("story", Chances::AtTheEnd(*story.Episode(), 0, story));
        const int episodes = story.m_totalEpisodesPlayed;
        const bool hasFought = FightOn(story, "story");
        if (story.m_totalEpisodesPlayed != episodes) story.ResetProgressionPrev();
        return hasFought;
    }

    bool InTour()
    {
        const auto tour = StoryModeManager::Current().GetStoryModeData(0);
        if (!tour) return false;
        constexpr double enough = 0.5;
        if (!tour->CurrentMap() || tour->CurrentMap()->m_status != eStatus::ACTIVE) {
            std::optional<ModeProgression::Place> best;
            for (int season = 0; season < static_cast<int>(tour->m_seasonProgressionData.size()); ++season)
                for (const EpisodeProgressionData& episode :
                     tour->m_seasonProgressionData[static_cast<size_t>(season)].m_episodes)
                    for (const DifficultyProgressionData& map : episode.m_difficultyProgressionData) {
                        if (episode.m_status == eStatus::LOCKED || map.m_Completion100RwdGiven() ||
                            !IsAllowed(tour->Mode(), map.m_id))
                            continue;
                        const ModeProgression::Place place{
                            .season = season, .episode = episode.m_id, .node = 0, .difficulty = map.m_id};
                        const double chance =
                            Chances::AtTheEnd(*tour->GetEpisode(season, episode.m_id), map.m_id, *tour);
                        Offered("tour", chance);
                        if (chance >= enough && !best) best = place;
                    }
            if (!best || !tour->MoveTo(*best)) return false;
        }
        const int played = tour->m_totalEpisodesPlayed;
        const bool hasFought = FightOn(*tour, "tour");
        if (tour->m_totalEpisodesPlayed != played) tour->ResetProgressionPrev();
        return hasFought;
    }

    /// Whether one of the player's best characters suits the challenge.
    static bool CanMeet(const QuestSystemManager::EventQuest* challenge)
    {
        constexpr int best = 4;
        std::vector<CharacterDetails*> fighters;
        for (const auto& owned : Player().GetTopCharacters(best)) fighters.push_back(owned->m_character.get());
        return challenge && QuestSystemManager::CheckForQuestCriteria(*challenge, fighters);
    }

    bool InEvent(eGameMode mode)
    {
        constexpr double enough = 0.5;
        const std::string name = mode == eGameMode::CAMPAIGN_EVENT  ? "campaign"
                                 : mode == eGameMode::ROAD_TO_GLORY ? "road to glory"
                                                                    : "event";
        if (PlayerData::Level() < GameVariables::Instance().PvEEventUnlockLevel) return false;
        struct Choice
        {
            std::shared_ptr<EventData> event;
            std::shared_ptr<PvEProgressionData> way;
            int chapter = 0, difficulty = 0;
            double chance = 0, order = 0;
        };
        std::optional<Choice> best;
        for (const auto& event : EventManager::Current().GetEvents(mode, QV_LeagueStatus::Started)) {
            if (!event->modeData.CanEnter() || !event->IsOpenToPlayer()) continue;
            event->ChooseGroup(); // chooses the event's opponents for this player
            const auto way = PvEProgressionData::Of(event);
            if (!way) continue;
            const auto campaign = CampaignEventProgressionData::Of(event);
            if (!campaign) { // Notes the hardest difficulty of each event, whether or not it is open to the player yet.
                double& worst = offered.try_emplace(name + ", hardest", 1.0).first->second;
                worst =
                    std::min(worst, Chances::AtTheEnd(*way->Episode(), way->Episode()->GetValidDifficultyCount() - 1,
                                                      *way, event->modeData));
            }
            for (int chapter = 0; chapter < (campaign ? static_cast<int>(way->m_episodes.size()) : 1); ++chapter) {
                const bool isOnTheWay = way->CurrentMap() && way->CurrentMap()->m_status == eStatus::ACTIVE;
                if (campaign && !isOnTheWay && campaign->IsChapterOpen(chapter)) campaign->SelectChapter(chapter);
                if (campaign && way->m_currentEpisodeIndex != chapter) continue;
                for (int i = 0; i < way->Episode()->GetValidDifficultyCount(); ++i) {
                    if (isOnTheWay ? i != way->m_currentDifficultyIndex : !way->IsOpen(i) || !IsAllowed(way->Mode(), i))
                        continue;
                    const double chance = Chances::AtTheEnd(*way->Episode(), i, *way, event->modeData);
                    Offered(name, chance);
                    // The lowest order comes first: difficulties for which the game sets a challenge that the player
                    // can meet, then those that the player has completed least often, since the first time brings more
                    // rewards.
                    const bool isAsked =
                        way->GetCompletions(i) < 2 &&
                        CanMeet(QuestSystemManager::Current().GetChallenge(event->eventTag, way->TargetOf(i)));
                    const double order = way->GetCompletions(i) * 10 + i + (campaign ? chapter : 0) +
                                         (isOnTheWay ? -5 : 0) + (isAsked ? -100 : 0);
                    const int most = std::max(way->ReplayMax(i), 1);
                    if (!isOnTheWay && way->GetCompletions(i) >= most && !(isAsked && event->IsEndlessEvent)) continue;
                    if ((chance >= enough || isOnTheWay) && (!best || order < best->order))
                        best = Choice{event, way, chapter, i, chance, order};
                }
            }
        }
        if (!best || !EventManager::Current().SelectEvent(best->event)) return false;
        best->way = PvEProgressionData::Of(best->event);
        if (const auto campaign = CampaignEventProgressionData::Of(best->event);
            campaign && best->way->m_currentEpisodeIndex != best->chapter)
            campaign->SelectChapter(best->chapter);
        const Currency cost = best->way->GetEntryCost(best->difficulty);
        if (cost.Valid() &&
            static_cast<double>(Player().m_wallet.Balance(cost.Type)) < static_cast<double>(cost.Amount))
            return false;
        bool isThere = false;
        best->way->EnterDifficulty(best->difficulty, [&](bool can) { isThere = can; });
        if (!isThere) return false;
        return FightOn(*best->way, name, best->event->modeData, best->event.get());
    }

    bool InVersus()
    {
        if (PlayerData::Level() < GameVariables::Instance().VersusUnlockLevel) return false;
        std::vector<std::shared_ptr<EventData>> open{nullptr}; // null stands for matches of one against one
        for (const auto& event : EventManager::Current().GetEvents(eGameMode::PVP_EVENT, QV_LeagueStatus::Started))
            if (event->IsOpenToPlayer() && VersusMode::HasTeamFor(TagEvent(*event).Slots, event->modeData))
                open.push_back(event);
        const auto event = AnyOf(open);
        VersusMode& played = VersusMode::Current();
        played.ModeEvent = event;
        played.Mode = event ? event->objective : eVersusMode::SINGLE;
        played.ModeSlots = event ? TagEvent(*event).Slots : 1;
        if (event && !EventManager::Current().SelectEvent(event)) return false;
        double skill = 15, part = 1.0;
        auto& records = PlayerProgressionData::Current().m_PvPProgressionData;
        int streak = records.m_PvPStatsData.ResultsIn(played.Mode).Winstreak;
        if (event) {
            streak = played.EventRecord().m_Winsteak;
            const TagEvent rules(*event);
            skill = rules.GetAIData(streak, false).difficulty;
            const PVP_TAG_MULTIPLIERS row = rules.GetMutiplierforTag(streak, false);
            part = 1.0 + static_cast<double>(std::lerp(row.MinRange, row.MaxRange, static_cast<float>(Draw())));
        } else {
            skill = 10 + 5 * std::min(streak, 10);
        }
        Player().m_wallet.AttemptDebit(eCurrency::Cash, 10, "FindMatch");
        const double chance = Chances::By(skill, 1.0, std::pow(part, 0.9));
        const std::string mode =
            event ? "versus " + event->league->id.substr(0, event->league->id.find_first_of(":_0123456789"))
                  : "versus single";
        Offered("versus", chance);
        const bool wins = Fight(
            mode, chance,
            {.who = Best(event ? event->modeData : ModeData()), .mode = eGameMode::PVP_EVENT, .event = event.get()});
        if (wins) {
            const ItemTables& tables = ItemTables::Current();
            RewardAnalyser::ProcessRewardList((event ? tables.m_PvPTagRewards : tables.m_PvP1v1Rewards)
                                                  ->m_RewardList.GetAlwaysGiven(PlayerData::Level()),
                                              1.0f, "REWARD_PVP");
            float rating = 0;
            for (const auto& owned : Player().GetTopCharacters(played.ModeSlots))
                rating += owned->m_character->m_CharRating;
            const int respect = event ? TagEvent(*event).RespectFor(rating, streak, false)
                                      : VersusProgression::RespectFor(rating, rating);
            records.m_PvPStatsData.AddWin(played.Mode, respect);
            if (event) {
                records.m_EventSpecificDataHandler.Of(*event->league, event->mode).AddWin(respect);
                EventManager::Current().SubmitScore(*event, respect);
            }
            VersusMode::AddToSeason(respect);
        } else {
            records.m_PvPStatsData.AddLoss(played.Mode);
            if (event) records.m_EventSpecificDataHandler.Of(*event->league, event->mode).AddLoss();
        }
        VersusMode::ClearModeSelection();
        return true;
    }

    bool InCage()
    {
        if (PlayerData::Level() < GameVariables::Instance().VHUnlockLevel) return false;
        using enum eVexholdPlayerChoice;
        if (const auto cage = VexholdProgressionData::Of(VexholdProgressionData::FindForPlayer())) {
            for (int node = 0; node < VexholdProgressionData::nodes; ++node) {
                if (cage->GetChoice(node) == NotSelected || cage->GetChoice(node) == CanSelect)
                    cage->Choose(node, Draw() < 0.5 ? Character1 : Character2);
                const bool isAgain = cage->GetNodeStatus(node) == eStatus::ACTIVE;
                if (!cage->GetNodePlayable(node) || cage->IsFightButtonDisabled() ||
                    (isAgain && (!cage->IsRetryAvailable(node) || Items().Count({VH_TOKEN}) == 0)) ||
                    !cage->EnterFight(node))
                    continue;
                auto bout = std::make_shared<EpisodeNode>();
                bout->m_nodeFightList.front().m_reward =
                    Reward(ItemTables::Current().m_PvP1v1Rewards->m_RewardList.GetAlwaysGiven(PlayerData::Level()));
                Game().m_episodeNode = bout;
                Game().m_fightTime = 75.0f;
                constexpr double difficulties[] = {30, 45, 60};
                const int round = static_cast<int>(VexholdProgressionData::GetNodePhase(node)) -
                                  static_cast<int>(eVexholdPhases::QuarterFinals);
                const double chance = Chances::By(difficulties[round], 1.0, 1.0);
                Fight("cage", chance,
                      {.who = cage->GetSuperStarForNode(node, cage->GetChoice(node)).get(), .mode = eGameMode::VEXHOLD})
                    ? cage->HandleWin()
                    : cage->HandleLoss();
                return true;
            }
        }
        return false;
    }

    /// The character that the collection asks for; null if it is the player's best one, or if none is asked for.
    static const CharacterDetails* Apprentice()
    {
        const CharacterDetails* best = Best({});
        for (const auto& owned : Player().GetTopCharacters(99))
            if (const CharacterDetails& who = *owned->m_character;
                IsAskedFor(who, eQuestTaskTypes::FIGHT_WIN_FIGHT_TYPE))
                return &who == best ? nullptr : &who;
        return nullptr;
    }

    /// Plays a quick match, in which the opponents are as strong as the player's fighter. `apprentice` is the wrestler
    /// who fights, to gain practice; null: the player's best one.
    bool InQuickMatch(const CharacterDetails* apprentice = nullptr)
    {
        MatchChoice choice;
        choice.SetDifficulty(eDifficulty::MEDIUM);
        const QuestMatch::Squad players = choice.Players(), opponents = choice.Opponents(players);
        const double chance = Chances::By(std::min(8 * PlayerData::Level(), 60), Chances::StrengthOf(*players.front()),
                                          Chances::StrengthOf(*opponents.front()));
        if (Fight("quick match", chance, {.who = apprentice ? apprentice : Best({}), .mode = eGameMode::QUEST}))
            RewardAnalyser::ProcessRewardList(QuestMatch::Prizes(*opponents.front(), choice.Difficulty()), 1.0f,
                                              "FIGHT");
        return true;
    }

    void PlayOne(int number)
    {
        if (onlyStories) {
            if (!(number % 3 == 2 ? InTour() || InStory() : InStory() || InTour())) InQuickMatch();
            return;
        }
        if (day % 4 == 0 && cageToday < 8 && InCage()) return void(++cageToday);
        if (const CharacterDetails* apprentice = isCollector && number % 5 == 0 ? Apprentice() : nullptr)
            return void(InQuickMatch(apprentice));
        const int turn = number % 8;
        const bool has = turn == 0   ? InStory()
                         : turn == 1 ? InEvent(eGameMode::PVE_EVENT)
                         : turn == 2 ? InEvent(eGameMode::CAMPAIGN_EVENT)
                         : turn == 3 ? InVersus()
                         : turn == 4 ? InStory()
                         : turn == 5 ? InTour()
                         : turn == 6 ? InEvent(eGameMode::ROAD_TO_GLORY) || InEvent(eGameMode::PVE_EVENT)
                                     : InVersus();
        if (has || InEvent(eGameMode::PVE_EVENT) || InStory()) return;
        InQuickMatch();
    }

    // --- Reports

    void NoteDay()
    {
        const auto chance = [this](const char* mode) {
            return offered.contains(mode) ? fmt::format("{:.0f} %", 100.0 * offered[mode]) : "-";
        };
        const auto& story = *StoryModeManager::Current().GetStoryModeData(StoryModeProgressionData::mainStory);
        std::cout << fmt::format("{:3} {:5} {:9.0f} {:6} {:7} {:6} {:4} {:9} {:6} {:>6} {:>6} {:>6} {:>6}\n", day,
                                 PlayerData::Level(), Player().GetTotalTopCharacterRating(5), Player().m_wallet.Gold(),
                                 Player().m_wallet.Cash(), fightsToday, winsToday, Player().m_ownedCharacters.size(),
                                 story.m_currentSeasonIndex + 1, chance("story"), chance("event"),
                                 chance("event, hardest"), chance("tour"))
                  << std::flush;
    }

    void LookAtTheDay()
    {
        const auto isFair = [](const auto& mode) { return mode.second >= 0.5; };
        EXPECT_TRUE(std::ranges::any_of(offered, isFair)) << "there is nothing that the player can win on day " << day;
    }
    void LookBack()
    {
        EXPECT_GE(PlayerData::Level(), 40);
        for (const Period& period : periods) {
            Mode events;
            for (const char* name : {"event", "campaign"})
                if (const auto mode = period.modes.find(name); mode != period.modes.end())
                    events.fights += mode->second.fights, events.chances += mode->second.chances;
            if (events.fights == 0) continue;
            EXPECT_GE(events.chances / events.fights, 0.6) << period.name;
            EXPECT_LE(events.chances / events.fights, period.mostWon) << period.name;
        }
    }

    void TellWhatIsLeft()
    {
        for (const Period& period : periods)
            for (const auto& [name, mode] : period.modes)
                std::cout << fmt::format("{:<13} {:<20} {:4} fights, {:3.0f} % won, {:3.0f} % expected\n", period.name,
                                         name, mode.fights, 100.0 * mode.wins / mode.fights,
                                         100.0 * mode.chances / mode.fights);
        for (const auto& [name, tasks] : quests)
            if (tasks.done < tasks.all)
                std::cout << fmt::format("quest {}: at most {}/{}\n", name, tasks.done, tasks.all);
        for (const TaskCollection* collection : CollectionManager::Current().Collections())
            if (const TaskBase* next = collection->ActiveTask())
                std::cout << fmt::format("collection {} is at: {} {}\n", collection->Name(), next->TaskDescription(),
                                         next->TaskProgress());
        for (const AchivementBase& achievement : AchivementManager::Current().m_achListWithProgress)
            if (!achievement.IsComplete())
                std::cout << fmt::format("achievement {} is at {}/{}\n", achievement.GetAchHeadingText(),
                                         achievement.Count, achievement.Threshold());
        for (const eItemCategory category : {CHAR_LEVELUP_MATERIAL, CHAR_RANKUP_MATERIAL, OVERDRIVE_MATERIAL})
            for (const ItemInfo& item : Items().GetItems(category))
                std::cout << fmt::format("unused {}: {}\n", item.ToString(), item.Quantity);
    }
};

/// Simulates two months. See tools/sixty_days.
TEST_F(SixtyDays, DISABLED_AreLived)
{
    const int days = Asked("DAYS", 60);
    constexpr double minutes = 40.0;
    DateTime::SetClock([this] { return DateTime::FromUnixSeconds(now); });
    Random::Start(Seed());
    std::cout << "day level best five   gold    cash fights  won wrestlers season  story  event  hard.   tour\n";
    const double begun = now;
    for (day = 1; day <= days; day += habit == "third" ? 3 : 1) {
        ++evening;
        now = begun + 86'400.0 * (day - 1) + 600.0 * Draw();
        offered.clear();
        cageToday = fightsToday = winsToday = 0;
        Wake();
        Pass(20);
        for (const eBoostID boost : {eBoostID::XP_BOOST_1, eBoostID::CASH_MULTIPLIER_1})
            Player().m_inventory->UseBoost({BOOSTS, static_cast<int>(boost)});
        Collect();
        Spend();
        for (int number = 0; number * deeds.seconds < minutes * 60.0; ++number) {
            PlayOne(number + day);
            Pass(deeds.seconds);
            Collect();
            Spend();
        }
        NoteDay();
        LookAtTheDay();
    }
    TellWhatIsLeft();
    if (days >= 60) LookBack();
    DateTime::SetClock({});
}
