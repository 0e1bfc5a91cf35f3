// A player who does everything in turn while the game is killed at any moment: the next start must find the complete
// state of one moment shortly before. tools/proof asks for more rounds.
#include "core/audio/AudioMutes.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/MatchChoice.h"
#include "game/KilledAgainAndAgain.h"
#include "game/Ledger.h"
#include "game/online/AccountRun.h"
#include "items/tables/ItemTables.h"
#include "modes/events/EventManager.h"
#include "modes/events/PvEProgressionData.h"
#include "modes/quests/CollectionManager.h"
#include "modes/quests/DailyQuestManager.h"
#include "modes/quests/QuestSystemManager.h"
#include "modes/story/StoryModeProgressionData.h"
#include "modes/versus/MadeUpOpponents.h"
#include "modes/versus/PvPRivalProgressionData.h"
#include "player/COwnedCharacter.h"
#include "player/Training.h"
#include "player/calendars/QV_DailyReward.h"
#include "player/inbox/PlayerInbox.h"
#include "player/inventory/PlayerInventory.h"
#include "player/rewards/LootOpening.h"
#include "player/rewards/RewardAnalyser.h"
#include "roster/managers/TeamManager.h"
#include "roster/talents/TalentTreeManager.h"
#include "shop/StoreDataManager.h"
#include "shop/Till.h"
#include "support/Dice.h"
#include "support/servers/Liar.h"

#include <random>
#include <re2/re2.h>

namespace {

PlayerData& Player() { return PlayerData::Current(); }
ItemInventory& Items() { return Player().m_inventory->m_ItemsInventory; }

std::mt19937& Dice()
{
    static std::mt19937 dice = NewDice();
    return dice;
}
int Draw(size_t count) { return static_cast<int>(Dice()() % std::max<size_t>(count, 1)); }
template <class List> auto& AnyOf(List& list) { return *std::next(std::begin(list), Draw(std::size(list))); }

/// Gives the player money, a reward in the inbox and a loot case, as if they had been won, so that there is always
/// something to spend.
void Earn()
{
    Player().m_wallet.AttemptCredit(eCurrency::Cash, 500, "");
    Player().m_wallet.AttemptCredit(eCurrency::Gold, 20, "");
    RewardAnalyser::AddRewardToInbox(
        {RewardItem(eItemCategory::CURRENCY, static_cast<int>(eCurrency::Gold), -1, 1)},
        [] { return Inbox::Words{"Won", ""}; }, "N" + std::to_string(Dice()()));
    Items().m_LootCases.AddGacha(Draw(2) ? GachaType::MAIN_EVENT : GachaType::STORY_SHARDS, 1);
}

void Train(auto& who)
{
    const Training training(who);
    if (const std::optional<ItemInfo> missing = training.MissingItem())
        Items().Add(missing->Id(), std::max(missing->Quantity, 2));
    else if (training.CanPromote())
        training.Promote([](bool) {});
    else if (training.IsPossible())
        training.Train(training.SuggestedUnits(), [](bool) {});
}
void TrainSomebody()
{
    if (Draw(3) && !Player().m_ownedCharacters.empty())
        Train(*Player()
                   .GetTopCharacters(3)
                   .at(static_cast<size_t>(Draw(Player().GetTopCharacters(3).size())))
                   ->m_character);
    else if (const auto baron = Player().m_ownedTeamManagers.GetOwnedTeamManager(eTeamManagerName::Baron))
        Train(*baron->m_TeamManager);
    else
        Player().m_ownedTeamManagers.AddedTeamMangersToOwnedList(eTeamManagerName::Baron, 1);
}

void Learn()
{
    TalentTreeManager& talents = TalentTreeManager::Current();
    if (!talents.UpgradeTalent(Draw(2) ? eTalentType::INCREASE_BASE_HEALTH : eTalentType::INCREASE_ATTACK_DAMAGE, 0, 1))
        talents.AddTalentPoints(1);
}

void Buy()
{
    const std::vector<StoreSection>& sections = StoreDataManager::Current().Sections();
    const auto products =
        StoreDataManager::Current().GetValidItems(static_cast<size_t>(Draw(sections.size())), eStoreDisplay::ALL);
    if (products.empty()) return;
    const StoreDataItem& product = *AnyOf(products);
    const eCurrency currency = product.CostOf(1).Type;
    if ((currency == eCurrency::Gold || currency == eCurrency::Cash) && Till::CanBuy(product, 1))
        Till::Buy(product, 1, [](bool) {});
}

void OpenCase()
{
    if (Draw(5) == 0) return void(LootOpening::OpenAll(eGachaTabType::ALL));
    if (const auto loot = LootOpening::ClaimGacha(Draw(2) ? GachaType::MAIN_EVENT : GachaType::STORY_SHARDS))
        if (Draw(2)) LootOpening::RerollGacha(*loot);
}

void Claim()
{
    for (const eQuestType type : {eQuestType::DAILY_QUEST, eQuestType::BEGINNER_QUEST})
        for (size_t task = 0; task < 8; ++task) DailyQuestManager::Current().Claim(type, task);
    if (const auto* season = QuestSystemManager::Current().GetValidSeasonQuest())
        for (size_t task = 0; task < season->quest->m_QuestTasks.size(); ++task)
            QuestSystemManager::Current().Claim(*season, task);
    PlayerInbox::Current().Claim(PlayerInbox::Current().GetMessages());
    QV_DailyReward::Current().ClaimReward(AnyOf(QV_DailyReward::all));
    for (const auto& triumph : CollectionManager::Current().Triumphs)
        if (!CollectionManager::Current().ActiveCollection())
            CollectionManager::Current().ActivateCollection(*AnyOf(triumph->Collections));
}

/// Skips the match, but pays everything that a victory brings.
void Win(MapProgression& mode)
{
    Player().m_PlayerModeEnergy.GetModeSpecificEnergy(mode.Mode()).AttemptRefillEnergy();
    if (!mode.EnterNode(mode.m_currentNodeIndex)) return;
    if (mode.PrepareNode(mode.m_currentNodeIndex)->HasFight())
        GameManager::Manager<PlayerSaveData>()->Save((Draw(4) ? mode.HandleWin() : mode.HandleLoss()).isUrgent, false,
                                                     false);
    else
        mode.PassNode();
}
void WinInTheStory()
{
    StoryModeProgressionData& story = *StoryModeProgressionData::Current();
    if (story.CurrentRivalChoiceValid()) story.AssignRivalForNewSeason(0);
    Win(story);
    story.ResetProgressionPrev();
}
void WinInAnEvent()
{
    const auto events = EventManager::Current().GetEvents(eGameMode::PVE_EVENT, QV_LeagueStatus::Started);
    if (events.empty() || !EventManager::Current().SelectEvent(AnyOf(events))) return;
    const auto way = PvEProgressionData::Of(EventManager::Current().CurrentEvent());
    if (!way || way->IsCompleted()) return;
    if (way->m_currentDifficultyIndex < 0 || way->CurrentMap()->m_status == eStatus::COMPLETED)
        way->EnterDifficulty(0, [](bool) {});
    else
        Win(*way);
}
void WinAgainstARival()
{
    const std::shared_ptr<PvPRivalProgressionData> rivals = PvPRivalProgressionData::Current();
    if (!rivals->IsPvPRivalSessionOn()) {
        const auto somebody = std::make_shared<QV_User>();
        somebody->userName = "Somebody";
        rivals->SetRival(MadeUpOpponents().MakeDefense(somebody));
        rivals->BeginSession();
    }
    Win(*rivals);
}

/// Goes from the menu into the ring, to the results, and home.
void Fight()
{
    MatchChoice choice;
    choice.SetSize(1 + Draw(3));
    choice.Begin();
    bool hasBegun = false;
    const Connection hears = LevelManager::OnFightStart.Connect([&] { hasBegun = true; });
    ASSERT_TRUE(UiPlayer::RunUntil([&] { return hasBegun; }, 60.0f));
    UiPlayer::RunSeconds(2.0f);
    KRN::FireGameEnds(KRN::GetPlayer1(), KRN::GetPlayer2());
    UiPlayer::RunSeconds(2.0f);
    GameManager::m_instance->AttemptChangeState(eGameState::MENU, true);
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::HOME));
}

void ChangeSettings()
{
    AudioMutes::SetMuted(AudioMutes::Kind::Music, Draw(2));
    if (ServiceSettings::backendInstead.empty()) AsyncGameManager::UpdateUserName(Draw(2) ? "Oak" : "Elm");
}

constexpr std::pair<const char*, void (*)()> deeds[] = {{"earn", Earn},
                                                        {"train", TrainSomebody},
                                                        {"learn", Learn},
                                                        {"buy", Buy},
                                                        {"open", OpenCase},
                                                        {"claim", Claim},
                                                        {"story", WinInTheStory},
                                                        {"event", WinInAnEvent},
                                                        {"rival", WinAgainstARival},
                                                        {"settings", ChangeSettings}};

}

namespace {

void LiveForEver(Ledger& ledger)
{
    XpLevels& levels = Player().m_XpLevels;
    while (levels.GetCurrentXpLevel() < 8)
        levels.AddXp(static_cast<int>(levels.GetNextXpLevel())); // opens all modes, by raising the player's level
    while (!testing::Test::HasFatalFailure()) {
        const auto& [name, act] = AnyOf(deeds);
        ledger.deed = name;
        act();
        if (Draw(30) == 0) Fight();
        UiPlayer::RunFrames(1 + Draw(3));
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
}

void KillAnywhere(const std::string& test, const std::string& server = {})
{
    constexpr int usualRounds = 3, longestMilliseconds = 5000;
    double most = 0.0;
    int begunAnew = 0;
    for (const std::string& line : KillAgainAndAgain(test, usualRounds, longestMilliseconds, server)) {
        double lost = 0.0;
        if (RE2::PartialMatch(line, R"(([\d.]+) s lost)", &lost)) most = std::max(most, lost);
        begunAnew += line.starts_with("again");
    }
    std::printf("at most %.2f s lost; %d times it began anew with an account\n", most, begunAnew);
}

}

/// Uses a server's tables if the argument names a server.
TEST_F(GameTest, DISABLED_LivesEveryDay)
{
    Ledger ledger;
    StartGame(GameProcess::Argument());
    LiveForEver(ledger);
}

TEST(Everyday, LosesAndDoublesNothingWhenItIsKilled) { KillAnywhere("GameTest.DISABLED_LivesEveryDay"); }

// --- With an account

class EverydayRun : public AccountRun
{
protected:
    void Begin() override
    {
        WebRequest::SetLongestSilence(1.0f);
        AccountRun::Begin();
    }
    /// Closes the notice that the game can't finish its start, so that the game tries again.
    static void TryAgain()
    {
        if (GameManager::IsInitializationComplete() || !PopupManager::GetInstance()) return;
        if (PanelPopupOk* notice = Shown<PanelPopupOk>(); notice && notice->Object().IsActive())
            notice->OnButton_Center();
    }

    Ledger ledger;
    Connection frames = Loop::BeforeDraw().Connect(TryAgain);
};

TEST_F(EverydayRun, DISABLED_GoesOnForEver)
{
    if (AsyncGameManager::IsGuest()) {
        ASSERT_TRUE(SignUp("Oak"));
        ASSERT_NO_FATAL_FAILURE(PassTitle());
    }
    LiveForEver(ledger);
}

/// For tools/proof: after some starts, the player has signed up. From then on, the disk and the server have saves of
/// different moments.
TEST(Everyday, DISABLED_IsWholeWithAnAccountToo)
{
    const BackendServer server;
    KillAnywhere("EverydayRun.DISABLED_GoesOnForEver", server.Url(""));
    EXPECT_EQ(server.PlayerCount(), 1u);
    EXPECT_NE(server.Player("Oak")["attribs"]["customData"].Text(), "") << "nothing has reached the server";
}

/// For tools/proof: once the player has an account, the server's answers are damaged. The player's state must stay
/// complete.
TEST(Everyday, DISABLED_IsWholeWhateverTheServerSays)
{
    BackendServer server;
    Liar liar;
    const StandInBetween between(server, [&](const StandInRequest& request, const auto& answer) {
        StandInReply reply = answer(request);
        // this answer stays undamaged, or the game would only wait for a network
        const bool isConnected = request.path == "/date.txt";
        return isConnected || server.PlayerCount() == 0 ? reply : liar.Spoil(std::move(reply));
    });
    KillAnywhere("EverydayRun.DISABLED_GoesOnForEver", server.Url(""));
    EXPECT_EQ(server.PlayerCount(), 1u);
}
