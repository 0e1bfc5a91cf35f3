// The game's program: opens a window or runs without one, and starts the first scene or what the options ask for.
#include "Arguments.h"

#include "core/graphics/QualityCheck.h"
#include "determinism/proof/DeterminismLogComparer.h"
#include "determinism/run/RunFailures.h"
#include "engine/Engine.h"
#include "engine/base/Random.h"
#include "engine/base/program/StandardStreams.h"
#include "engine/base/program/TimeScope.h"
#include "engine/data/Files.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Resources.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/data/Text.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"
#include "engine/ui/layout/Template.h"
#include "fight/flow/TutorialManager.h"
#include "game/Game.h"
#include "game/SeasonRun.h"
#include "game/arena/Pairing.h"
#include "modes/events/EventConfigSO.h"
#include "screens/adverts/MadeUpAds.h"
#include "services/assetpacks/AssetPackBackupManager.h"
#include "services/platform/OpenedLinks.h"
#include "services/platform/QVNativeShortcutIconUtil.h"
#include "services/remotedata/PluginsManager.h"
#include "services/vendors/MadeUpVendor.h"

#include <cstdio>
#include <cstdlib>
#include <optional>

void RegisterCatalogueGallery();
void RegisterGallery();
void RegisterMovesGallery();
void WatchLink(const LinkedMatch::Plan& plan);
void RegisterLayoutScene(const std::string& name, const std::string& path);
void RegisterPopupGallery();
void RegisterServicesGallery();
void RegisterSpecialsGallery();
void RegisterWidgetGallery();

/// Compares the logs of two recorded fights. Returns the program's exit code: 0 if the fights are the same, 1 if they
/// differ, 2 if a log can't be read.
static int CompareRuns(const std::array<std::string, 2>& logs)
{
    RunLogData runs[2];
    for (int i : {0, 1}) {
        Result<RunLogData> run = DeterminismLogComparer::ParseFile(logs[i]);
        if (!run) return std::fprintf(stderr, "%s\n", run.Error().c_str()), 2;
        runs[i] = std::move(*run);
    }
    const CompareResult result = DeterminismLogComparer::Compare(runs[0], runs[1]);
    // The recorded fight may have used fixed steps of another length, which its log contains.
    const std::optional<double> step = Text::ToDouble(runs[0].Header["fixedDt"]);
    std::puts(result.Summary(static_cast<float>(step.value_or(Time::FixedDelta()))).c_str());
    return result.Verdict == CompareVerdict::Identical ? 0 : 1;
}

static int WriteEventRewards(const std::string& file)
{
    EventConfigSO rewards;
    const Result<std::string> text = Files::Read(file);
    const Result<Json> json = text ? Json::ParseObject(*text) : Failure{text.Error()};
    const Result<void> read = json ? FromJson(*json, rewards) : Failure{json.Error()};
    if (!read) return std::fprintf(stderr, "%s: %s\n", file.c_str(), read.Error().c_str()), 2;
    std::puts(rewards.Pack().c_str());
    return 0;
}

static int PlayMatch(const Arguments& arguments)
{
    try {
        const MatchReport report = arguments.isRewound ? ComputerMatch::PlayWithRewinds(arguments.match)
                                                       : ComputerMatch::Play(arguments.match);
        std::puts(report.Line().c_str());
        return report.isGood ? 0 : 1;
    } catch (const InvalidOperation& failure) {
        return std::fprintf(stderr, "%s\n", failure.what()), 1;
    }
}

static int LiveSeason(const Arguments& arguments)
{
    const SeasonRun::Report report = SeasonRun::Live(arguments.seasonDays, arguments.match.seed);
    std::puts(report.Line().c_str());
    return report.IsGood() ? 0 : 1;
}

static int PlayLinked(const LinkedMatch::Plan& plan)
{
    const LinkedMatch::Report report = LinkedMatch::Play(plan, [](const std::string& status) {
        std::puts(status.c_str());
        std::fflush(stdout);
    });
    std::puts(report.Line().c_str());
    return report.isGood ? 0 : 1;
}

/// Checks the options whose values only the started game knows. Returns what is wrong; empty if nothing is.
static std::string FindMistake(const Arguments& arguments)
{
    if (const std::string name = Pairing::FindUnknown(Pairing::wanted); !name.empty())
        return Text::Format("There is no wrestler called {0}. There are: {1}", name,
                            Text::Join(Pairing::AllNames(), ", "));
    if (!arguments.layout.empty() && !Templates::Exists(arguments.layout))
        return Text::Format("--layout can't be {0}; see --help", arguments.layout);
    if (!Scenes::Exists(arguments.scene)) return Text::Format("--scene can't be {0}; see --help", arguments.scene);
    return {};
}

/// Starts the game and does what the arguments ask for, such as a single match or a scene. Returns the program's exit
/// code.
static int Do(Arguments& arguments)
{
    if (!arguments.content.empty()) Resources::AddRoot(arguments.content);
    if (!arguments.link.empty() && OpenedLinks::PassToRunningGame(arguments.engine.dataFolder, arguments.link))
        return 0;
    if (!Engine::Start(arguments.engine)) return 1;
    QVNativeShortcutIconUtil::SetShortcutIconLaunchValue(arguments.shortcut);
    PluginsManager::launchLink = arguments.link;
    if (arguments.engine.frameCount > 0) Random::Start(static_cast<uint64_t>(arguments.match.seed));
    Pairing::wanted = arguments.match.wrestlers;
    TutorialManager::teaches = arguments.IsForPlayer();
    if (arguments.hasAdverts) MadeUpAds::UseMadeUpAds();
    if (!arguments.vendors.empty()) MadeUpVendor::UseEverywhere(arguments.vendors);
    Game::Start();
    if (arguments.graphics >= 0) QualityCheck::Apply(arguments.graphics, -1.0f);
    if constexpr (Engine::isDevelopmentBuild) RegisterCatalogueGallery();
    RegisterGallery();
    RegisterMovesGallery();
    RegisterPopupGallery();
    RegisterServicesGallery();
    RegisterSpecialsGallery();
    RegisterWidgetGallery();
    if (!arguments.layout.empty()) RegisterLayoutScene(arguments.scene = "Layout", arguments.layout);
    if (const std::string mistake = FindMistake(arguments); !mistake.empty())
        return std::fprintf(stderr, "%s\n", mistake.c_str()), Engine::End(), 2;
    if (arguments.linkedMatch && !arguments.engine.isHeadless) WatchLink(*arguments.linkedMatch);
    if (!arguments.trace.empty()) TimeScopes::SetRecording(true);
    const bool isHeadless = arguments.engine.isHeadless;
    int code = arguments.isMatch                          ? PlayMatch(arguments)
               : arguments.seasonDays > 0                 ? LiveSeason(arguments)
               : arguments.linkedMatch && isHeadless      ? PlayLinked(*arguments.linkedMatch)
               : Scenes::Load(arguments.scene)->hasFailed ? 1
                                                          : Engine::Run();
    // a match without a window never reaches the menu, which tells that the packs of content have loaded well
    if (isHeadless && code == 0) AssetPackBackupManager::SetOnTrial(false);
    if (!arguments.trace.empty() && !Files::Write(arguments.trace, TimeScopes::Trace())) code = 1;
    Engine::End();
    return code;
}

int main(int count, char** texts)
{
    StandardStreams::FillGaps();
    Result<Arguments> arguments = Arguments::Read(count, texts);
    if (!arguments) return std::fprintf(stderr, "%s; see --help\n", arguments.Error().c_str()), 2;
    // in a trial, the computer plays by itself: the trial gets its own data folder, so that the player's progress stays
    // as it is
    std::optional<TemporaryFolder> folder;
    if (arguments->IsTrial() && arguments->engine.dataFolder.empty())
        arguments->engine.dataFolder = folder.emplace().Path();
    const int code = arguments->wantsHelp               ? (std::fputs(Arguments::Help().c_str(), stdout), 0)
                     : !arguments->logs[0].empty()      ? CompareRuns(arguments->logs)
                     : !arguments->eventRewards.empty() ? WriteEventRewards(arguments->eventRewards)
                                                        : Do(*arguments);
    return StandardStreams::HaveArrived() || code != 0 ? code : 1;
}
