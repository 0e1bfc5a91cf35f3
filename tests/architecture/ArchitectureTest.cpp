/*
 * Reads the project's sources and packaged content as text and checks rules that a compiler
 * doesn't know: who may include whom, where classes and methods are defined, whether texts and
 * sounds exist, who pays rewards and which statics outlive a player. A check collects violations
 * as readable lines and expects none, or exactly the exceptions listed in the test. Small planted
 * sources show that a check does find what it looks for. The content is found by relative paths,
 * so the tests must run in the folder that contains it.
 */
#include "architecture/ClassNames.h"
#include "architecture/Floors.h"

#include <filesystem>
#include <fstream>
#include <gmock/gmock.h>
#include <re2/re2.h>
#include <sstream>

using testing::ElementsAre;
using testing::IsEmpty;

TEST(Architecture, FoldersIncludeOnlyWhatTheirTableAllows)
{
    // Guards against an empty or incomplete list of sources, for example after a start in the
    // wrong folder. Without sources there would be no wrong includes, and the test would pass.
    ASSERT_GT(ProjectSources().size(), 500u);
    EXPECT_THAT(Floors::OfProject().WrongIncludes(ProjectSources()), IsEmpty());
}

TEST(Architecture, AFightKnowsNobodyWhoLeadsOrShowsIt)
{
    // These files are judged by the project's real table. Two of the eight are allowed and must
    // not be named: hands may include combat, and hud may include input. A change to the table can
    // therefore require a change here.
    const SourceTree planted{{"src/fight/combat/A.cpp", "#include \"fight/hud/PanelGamePlayer.h\"\n"},
                             {"src/fight/controller/B.cpp", "#include \"fight/ai/TindraRandomAI.h\"\n"},
                             {"src/fight/events/C.h", "#include \"fight/engine/KRN.h\"\n"},
                             {"src/fight/hands/D.cpp", "#include \"fight/combat/HealthManager.h\"\n"},
                             {"src/fight/hud/quicktime/E.cpp", "#include \"fight/input/PanelGameInput.h\"\n"},
                             {"src/fight/input/F.cpp", "#include \"fight/ai/TindraRandomAI.h\"\n"},
                             {"src/fight/cards/G.cpp", "#include \"fight/engine/KRN.h\"\n"},
                             {"src/fight/episodes/H.cpp", "#include \"fight/cards/Card.h\"\n"}};
    EXPECT_THAT(Floors::OfProject().WrongIncludes(planted),
                ElementsAre("src/fight/cards/G.cpp may not include fight/engine/KRN.h",
                            "src/fight/combat/A.cpp may not include fight/hud/PanelGamePlayer.h",
                            "src/fight/controller/B.cpp may not include fight/ai/TindraRandomAI.h",
                            "src/fight/episodes/H.cpp may not include fight/cards/Card.h",
                            "src/fight/events/C.h may not include fight/engine/KRN.h",
                            "src/fight/input/F.cpp may not include fight/ai/TindraRandomAI.h"));
}

TEST(Architecture, AnIncludeThatRunsUpwardsIsNamed)
{
    // Entries in the last column are relative to src and cover subfolders, but a file's name must
    // match exactly. Permissions pass on: game may include shop, shop may include core and core
    // may include engine, so game may include engine too. Folders that share a row, like player
    // and shop, still may not include each other.
    Floors floors("| Folder | Purpose | Main types | May include |\n"
                  "|---|---|---|---|\n"
                  "| `src/engine/base` | | | nothing |\n"
                  "| `src/engine/net` | | | base |\n"
                  "| `src/game/GameManager.h` | | | engine |\n"
                  "| `src/core` | | | engine, game/GameManager.h |\n"
                  "| `src/core/data` | | | |\n"
                  "| `src/player`, `shop` | | | core |\n"
                  "| `src/game` | | | player, shop |\n");
    // Table.cpp lies in core/data, whose own row is empty, so the row of core applies to it.
    // GameManagers.h is refused although GameManager.h is allowed. The attic has no row and may
    // include nothing from other folders, while Ref.cpp may include its own folder despite
    // "nothing".
    SourceTree sources{{"src/engine/base/Ref.cpp", "#include \"engine/base/Ref.h\"\n#include \"engine/net/Web.h\"\n"},
                       {"src/core/data/Table.cpp", "#include <map>\n"
                                                   "#include \"engine/net/Web.h\"\n"
                                                   "#include \"core/Text.h\"\n"
                                                   "#include \"game/GameManager.h\"\n"
                                                   "#include \"game/GameManagers.h\"\n"},
                       {"src/shop/Offer.cpp", "#include \"core/data/Table.h\"\n#include \"player/Wallet.h\"\n"},
                       {"src/game/Game.cpp", "#include \"engine/base/Ref.h\"\n#include \"shop/Offer.h\"\n"},
                       {"src/attic/Box.cpp", "#include \"engine/base/Ref.h\"\n"}};
    EXPECT_THAT(floors.WrongIncludes(sources),
                ElementsAre("src/attic/Box.cpp may not include engine/base/Ref.h",
                            "src/core/data/Table.cpp may not include game/GameManagers.h",
                            "src/engine/base/Ref.cpp may not include engine/net/Web.h",
                            "src/shop/Offer.cpp may not include player/Wallet.h"));
}

TEST(Architecture, NoClassIsDefinedTwiceInOneNamespace) { EXPECT_THAT(NamesDefinedTwice(ProjectSources()), IsEmpty()); }

TEST(Architecture, AClassThatIsDefinedTwiceIsNamed)
{
    // Forward declarations don't count, nor does the Timer in the unnamed namespace of Sale.cpp.
    // Till.cpp closes Shop before its template, so that Timer is global and collides with the one
    // in core. Probe may occur twice because tests/core and tests/shop are different programs, but
    // code in src can be linked into either, so Shop::Timer collides.
    SourceTree sources{
        {"src/core/Timer.h", "#pragma once\n\nclass Timer;\nclass Timer : public Component\n{\n};\n"},
        {"src/shop/Timer.h", "namespace Shop {\n\nstruct Timer\n{\n};\n\n}\n"},
        {"src/shop/Sale.cpp", "namespace {\n\nvoid Run()\n{\n}\n\nstruct Timer\n{\n};\n\n}\n"},
        {"src/shop/Till.cpp", "namespace Shop {\n}\n\ntemplate <class T> class Timer final\n{\n};\n"},
        {"tests/core/ATest.cpp", "struct Probe {};\nenum class Timer : int;\n"},
        {"tests/shop/BTest.cpp", "struct Probe {};\nnamespace Shop {\n\nenum class Timer : int\n{\n};\n}\n"}};
    EXPECT_THAT(NamesDefinedTwice(sources), ElementsAre("Timer: src/core/Timer.h, src/shop/Till.cpp",
                                                        "Shop::Timer: src/shop/Timer.h, tests/shop/BTest.cpp"));
}

TEST(Architecture, MethodsLieInTheFolderOfTheirClass)
{
    EXPECT_THAT(MethodsDefinedElsewhere(ProjectSources()), IsEmpty());
    // Team.cpp lies in a subfolder of src/roster, which still counts as the folder of Team. The
    // indented call of Team::Rest is no definition. A method of the nested Seat is reported with
    // the outermost class, as Team::Leave. Own.cpp is left out because src/shop has a Team of its
    // own.
    const SourceTree planted{
        {"src/roster/Team.h", "class Team\n{\n    void Rest();\n};\nclass Shop;\n"},
        {"src/roster/teams/Team.cpp", "void Team::Rest()\n{\n}\n"},
        {"src/fight/Tired.cpp",
         "int Now();\n\nint Team::Health(int of) const\n{\n    Team::Rest();\n}\nvoid Team::Seat::Leave()\n{\n}\n"},
        {"src/shop/Own.cpp", "struct Hall\n{\n    struct Team;\n};\nvoid Team::Play() {}\n"}};
    EXPECT_THAT(MethodsDefinedElsewhere(planted),
                ElementsAre("src/fight/Tired.cpp defines Team::Health of src/roster/Team.h",
                            "src/fight/Tired.cpp defines Team::Leave of src/roster/Team.h"));
}

/// The keys in calls like Texts::Get("k_LEVEL").
static std::vector<std::string> TextsAskedForIn(const std::string& source)
{
    // The first alternative consumes a comment up to the end of its line, so calls inside it
    // aren't found. Such a match leaves the key empty, which the loop skips. A key must be
    // followed by a comma or a bracket, so keys that are put together from parts aren't collected.
    static const RE2 use(R"re(//.*|Texts::(?:Get|Format)\("(k_\w+)"[,)])re");
    std::vector<std::string> keys;
    re2::StringPiece rest(source);
    for (std::string key; RE2::FindAndConsume(&rest, use, &key);)
        if (!key.empty()) keys.push_back(key);
    return keys;
}

/// Each text that the code asks for must be packaged, or the player would read its key.
TEST(Architecture, TextsThatCodeAsksForArePackaged)
{
    ASSERT_THAT(TextsAskedForIn(R"(Texts::Get("k_ONE"); // not Texts::Get("k_TWO"))"), ElementsAre("k_ONE"));
    std::stringstream texts;
    // All files are joined into one text, so a key counts as packaged as soon as one of them has
    // it.
    for (const auto& file : std::filesystem::directory_iterator("content/texts"))
        texts << std::ifstream(file.path()).rdbuf();
    const std::string packaged = texts.str();
    std::vector<std::string> missing;
    // The search includes the quotes and the colon. So k_ONE isn't found in k_ONE_MORE, nor where
    // it is only a value.
    for (const auto& [path, source] : ProjectSources())
        for (const std::string& key : path.starts_with("src/") ? TextsAskedForIn(source) : std::vector<std::string>())
            if (packaged.find('"' + key + "\":") == std::string::npos) missing.push_back(path + " asks for " + key);
    EXPECT_THAT(missing, IsEmpty());
}

/// All texts that the pattern captures in the JSON files below the folder.
static std::set<std::string> FindInFiles(const std::string& folder, const RE2& pattern)
{
    // A set drops repeated captures and keeps the rest in order, which the search for beginnings
    // in isKnown relies on.
    std::set<std::string> found;
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
        if (file.path().extension() != ".json") continue;
        std::stringstream text;
        text << std::ifstream(file.path()).rdbuf();
        const std::string all = text.str();
        // This is only a view that moves forward with each match. The text must therefore be kept
        // in a variable that outlives the loop.
        re2::StringPiece rest(all);
        for (std::string one; RE2::FindAndConsume(&rest, pattern, &one);) found.insert(one);
    }
    return found;
}

/// The keys in calls like PlayAudio(eAudioSource::UI, "Button"). If the source contains only a key's beginning, as in
/// "Pin_" + number, the result ends in "*".
static std::vector<std::string> SoundsAskedForIn(const std::string& source)
{
    // The arguments reach up to the next semicolon, so calls over several lines and with nested
    // brackets are found whole.
    static const RE2 call(R"re(\bPlay(?:Audio|AudioQueued|VO)\(([^;]*);)re"),
        // finds the texts in a call, with a "+" or "==" before them: a text that is only added or compared is no key
        key(R"re(((?:[+=]=? )?"[^"]+"(?: \+)?))re");
    std::vector<std::string> keys;
    re2::StringPiece rest(source);
    for (std::string arguments; RE2::FindAndConsume(&rest, call, &arguments);) {
        re2::StringPiece inside(arguments);
        // In who == "He" ? "One" : "Two", the first match begins with == and is skipped, while the
        // other two are keys. For "Four_" + number, the match ends in a plus: the text between the
        // quotes gets a star and becomes Four_*.
        for (std::string one; RE2::FindAndConsume(&inside, key, &one);)
            if (one.starts_with('"'))
                keys.push_back(one.substr(1, one.rfind('"') - 1) + (one.ends_with('+') ? "*" : ""));
    }
    return keys;
}

/// Each sound that the code asks for must be packaged, or the player would hear nothing.
TEST(Architecture, SoundsThatAreAskedForArePackaged)
{
    ASSERT_THAT(
        SoundsAskedForIn(R"(PlayVO(who == "He" ? "One" : "Two"); Log("Three"); PlayAudio(UI, "Four_" + number);)"),
        ElementsAre("One", "Two", "Four_*"));
    const std::set<std::string> known = FindInFiles("content/14_AudioAssets", RE2(R"re("groupID": "([^"]+)")re"));
    // For a key with a star, one match is enough. In sorted order, lower_bound finds the first key
    // that isn't less than the beginning, and if any key has this beginning, it is that one. So
    // Four_* is known if Four_1 is packaged.
    const auto isKnown = [&](const std::string& key) {
        if (!key.ends_with('*')) return known.contains(key);
        const auto first = known.lower_bound(key.substr(0, key.size() - 1));
        return first != known.end() && first->starts_with(key.substr(0, key.size() - 1));
    };
    std::vector<std::string> missing;
    for (const auto& [path, source] : ProjectSources())
        for (const std::string& key : path.starts_with("src/") ? SoundsAskedForIn(source) : std::vector<std::string>())
            if (!isKnown(key)) missing.push_back(path + " asks for " + key);
    // Keys in content needn't be packaged literally: a group with G_ before the key serves as
    // well.
    for (const std::string& key : FindInFiles("content", RE2(R"re("(?:soundKey|m_audioKey)": "([^"]+)")re")))
        if (!isKnown(key) && !isKnown("G_" + key)) missing.push_back("a move asks for " + key);
    // A sound group alone isn't enough, since each clip that it names must also exist as a file.
    for (const std::string& clip : FindInFiles("content/14_AudioAssets", RE2(R"re("(sounds/[^"]+)")re")))
        if (!std::filesystem::exists("content/" + clip + ".ogg")) missing.push_back("there is no " + clip);
    EXPECT_THAT(missing, IsEmpty());
}

/// The ledger makes sure that a reward is paid only once. Rewards of each match or purchase don't need it.
TEST(Architecture, PrizesThatComeOnceArePaidByTheLedger)
{
    const auto giversIn = [](const SourceTree& sources) {
        std::vector<std::string> givers;
        for (const auto& [path, text] : sources) {
            // Only in these folders do the Process calls count as paying a prize. Elsewhere, as in
            // the shop, they hand out what a purchase has earned.
            const bool paysPrizes = LiesIn(path, "src/modes") || LiesIn(path, "src/social") ||
                                    LiesIn(path, "src/player/inbox") || LiesIn(path, "src/player/calendars");
            // Whatever lies outside src, such as tests, is exempt from the rule about the inbox as
            // well.
            const bool isOfLedger = LiesIn(path, "src/player/rewards") || !LiesIn(path, "src");
            const bool sends = !isOfLedger && RE2::PartialMatch(text, R"(\bAddRewardToInbox\()");
            const bool gives = paysPrizes && RE2::PartialMatch(text, R"(\bProcess(RewardList|RewardItem|Item)\()");
            if (sends || gives) givers.push_back(path);
        }
        return givers;
    };
    EXPECT_THAT(giversIn(ProjectSources()), ElementsAre("src/modes/story/MapPayments.cpp")) << "it pays each win";
    // B.cpp makes the same call as C.cpp, but only C.cpp lies in a folder that pays prizes. A.cpp
    // is named because nobody in src except the ledger may send rewards to the inbox directly.
    EXPECT_THAT(giversIn({{"src/screens/A.cpp", "RewardAnalyser::AddRewardToInbox(rewards, write, id);"},
                          {"src/shop/B.cpp", "RewardAnalyser::ProcessRewardList(goods, 1.0f, id);"},
                          {"src/social/C.cpp", "RewardAnalyser::ProcessRewardList(share, 1.0f, id);"}}),
                ElementsAre("src/screens/A.cpp", "src/social/C.cpp"));
}

/// Statics live on when another person signs in, since the game begins anew inside of its process. So what a player has
/// typed or was shown must end with OfPlayer, or with the object or the save that the exceptions name.
TEST(Architecture, TextsAndListsThatOutliveTheirScreenEndWithThePlayer)
{
    // Matches two forms: a reference to an object made with new, whose name is the first capture,
    // and a plain static, whose name is the second. Constants don't match, since "const" would
    // stand where the type is expected. Functions are kept out by their brackets.
    static const RE2 lasting(
        R"((?m)^\s*(?:static inline|inline static|static) (?:auto& (\w+) = \*new )?)"
        R"((?:std::(?:string|vector|map|set|optional|list|deque)\b[^();]*?|\w*Map)(?: (\w+))?(?: = [^()]*)?;)");
    const auto lastingIn = [](const SourceTree& sources) {
        std::vector<std::string> found;
        for (const auto& [path, text] : sources) {
            const bool isOfPlayers =
                std::ranges::any_of(std::array{"player", "shop", "online", "modes", "social", "screens"},
                                    [&](const char* folder) { return LiesIn(path, std::string("src/") + folder); });
            re2::StringPiece rest(text);
            // A match fills only one of the two captures and leaves the other empty, so joining
            // them gives the name.
            for (std::string first, last; isOfPlayers && RE2::FindAndConsume(&rest, lasting, &first, &last);)
                found.push_back(first + last);
        }
        return found;
    };
    // A new static in these folders fails here until it is wrapped in OfPlayer or listed with the
    // reason why it may stay. An entry whose static has been removed fails too.
    EXPECT_THAT(lastingIn(ProjectSources()),
                testing::UnorderedElementsAre("localUserName", // part of the save
                                              "m_waiting",     // KeptRequests, also part of the save
                                              "installedWays", // says how modes are made
                                              "bundles"));     // examples for tests of screens
    // The first two lines are the two forms that must be found. The constant, the function and the
    // OfPlayer must not be.
    EXPECT_THAT(lastingIn({{"src/screens/A.cpp", "static auto& typed = *new std::string;\n"
                                                 "    static inline std::vector<int> m_seen;\n"
                                                 "    static const std::string name;\n"
                                                 "static std::string NameOf(int number);\n"
                                                 "static const OfPlayer<std::string> own;\n"}}),
                ElementsAre("typed", "m_seen"));
}
