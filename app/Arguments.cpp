/*
 * Turns the program's command line into an Arguments value, or into a Failure whose message names
 * the problem. Read walks through the texts once, checks each name against the help text, and then
 * treats it as a switch, as one of the special cases --host, --join and --compare, or hands it to
 * ReadOption with the text that follows. Several options don't end up in Arguments but are written
 * at once to static members of Pairing, WireLog and ServiceSettings, so they stay set even if a
 * later option fails. Rules that involve two options are applied after the loop, so the order of
 * options on the command line doesn't matter to them.
 */
#include "Arguments.h"

#include "core/graphics/QualityCheck.h"
#include "engine/data/Text.h"
#include "engine/net/WebAddress.h"
#include "fight/episodes/MLSwitchObject.h"
#include "game/arena/Pairing.h"
#include "game/arena/PressedKeys.h"
#include "services/logging/WireLog.h"
#include "services/platform/OpenedLinks.h"
#include "services/platform/QVNativeShortcutIconUtil.h"
#include "services/utilities/ServiceSettings.h"

#include <algorithm>
#include <charconv>
#include <filesystem>
#include <fstream>
#include <limits>
#include <map>
#include <string_view>

// The text is also the list of valid options: IsOption searches it. A new option is refused until
// it stands here at the beginning of a line, after two spaces and with a space behind it. The part
// for developers is joined on by the kind of build, so --trace and --wire are accepted just where
// their lines are included.
static const std::string help = std::string(R"(Usage: play [options]
  --size WxH         size of the window or picture, default 1280x720; on a large display, the window is larger
  --scene NAME       the scene to begin with: Fight, Moves, Specials, Arena, Gallery, Widgets, Controls, Pieces, Cards,
                     Filter, Popups, Services or Backend
  --layout PATH      shows a layout of content/ui, such as Gallery/Controls, in place of a scene
  --graphics N       quality of the picture: 0, 3 or 5; without it, the best that the device can show
  --data FOLDER      where saves and settings go. Without it, matches and seasons that the computer plays by itself keep
                     none, and leave yours alone
  --content FOLDER   files that take the place of the game's own, by the same paths as in content/
  --shortcut ID      opens the game at one of its modes: STORY, VERSUS, RIVALS, EVENTS, VEXHOLD (cage) or ALLIANCE
  --link ADDRESS     opens the game at the place that the address names, such as zplkravix://STORE or
                     zplkravix://EVENTS/OpenRing; a game that runs already goes there
  --server URL       keeps accounts at that server: http://127.0.0.1:8080 after ./serve, https://NAME elsewhere
  --vendors FOLDER   made-up services of other companies, as builds for phones have them: told.txt there lists what
                     they were told, Payload.txt and OfferCohort.txt what they try out
  --adverts          shows made-up adverts wherever the game has a place for them
  --headless         no window, no sound; everything else runs the same
  --host             waits for another copy of the game, in the same network or on this device
  --join [ADDRESS]   joins it; without an address, the copy on this device. 192.168.1.20:7778 or [fd00::20]:7778 where
                     the port isn't 7777.
                     With --headless both fight by themselves, as fast as they can, and one line tells how it went
  --season N         plays N days of events with random results (see --seed); one line tells what they paid
  --match            the computer fights itself, as fast as it can, and one line tells how it went. The advantages of
                     classes don't count
  --seed N           the match's random numbers: the same seed always plays the same match
  --wrestlers A:B    who fights, in matches and in the scenes Fight and Specials; A+C:B+D for teams
  --team N           wrestlers on each side, default 1
  --rules NAME       rules of the match: STANDARD, NoDQ, CAGE, ELIMINATION, SUBMISSION, LADDER, EVENT_A, EVENT_B or
                     EVENT_C
  --title            a belt is at stake
  --arena N          where the scene Fight takes place, 1 to 13; otherwise it depends on the wrestlers
  --difficulty A:B   how good the two sides are, in percent; default 50:50
  --keys jjo         the first side is played by a person who presses these keys again and again, and no others
  --agent NAME       a learned agent plays the second side: BalancedML, AggresiveML or DefensiveML
  --agent-side 1     the agent plays the first side
  --learn FILE       the agent tries things out and writes the outcome to FILE, for tools/agents
  --rewind           the match is recorded, and played again with every step taken back
  --screenshot FILE  draws off screen, writes the last frame as a png file and ends
  --every N          a picture after every N frames: "match.png" becomes "match-00030.png" and so on
  --from N           the first frame that --every may show, default 1; earlier ones aren't drawn, which saves minutes
  --compare LOG LOG  tells at which step the logs of two runs of one fight differ, and ends
  --event-rewards FILE  turns an author's table of event rewards into the form that leagues take, and prints it
  --frame N          ends after frame N (60 for a screenshot); frames are then exactly 1/60 s apart
  --help             this text
)") + (Engine::isDevelopmentBuild ? R"(For developers:
  --trace FILE       writes how long each part of a frame took, for viewers of trace events
  --wire FILE        writes all requests and answers between the game and its server
  --scene Catalogue  lists the items that the server lacks, and creates them there
)"
                                  : "Developers have some more in build/kravix, which ./test makes.\n");

const std::string& Arguments::Help() { return help; }

namespace {

// The whole text must be a decimal number: from_chars skips no spaces and takes no plus sign, and
// an empty text is an error. Both limits are allowed values. A number outside the limits has
// already been stored when false is returned, so callers mustn't use it then.
bool ReadNumber(std::string_view text, int& number, int lowest, int highest)
{
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // Comparing the end rejects leftovers: for "12x", from_chars reads 12 without an error but
    // stops before the x.
    return error == std::errc() && end == text.data() + text.size() && number >= lowest && number <= highest;
}

// "70:30" gives 70 and 30. Both halves must be there, as an empty half isn't a number.
bool ReadDifficulties(std::string_view text, std::array<int, 2>& difficulties)
{
    const size_t colon = text.find(':');
    return colon != std::string_view::npos && ReadNumber(text.substr(0, colon), difficulties[0], 0, 100) &&
           ReadNumber(text.substr(colon + 1), difficulties[1], 0, 100);
}

// "A+C:B+D" becomes the teams A, C and B, D. The colon is all that is demanded here; the names
// aren't compared with the existing wrestlers.
bool ReadWrestlers(std::string_view text, Pairing::Teams& teams)
{
    const size_t colon = text.find(':');
    if (colon == std::string_view::npos) return false;
    teams = {Text::SplitWithoutEmpty(text.substr(0, colon), "+"), Text::SplitWithoutEmpty(text.substr(colon + 1), "+")};
    return true;
}

bool ReadRules(std::string_view text)
{
    const std::optional<eMatchType> rules = EnumFrom<eMatchType>(text);
    // These enumerators have names that EnumFrom could find, but they can't be chosen as the rules
    // of a match.
    constexpr eMatchType notRules[] = {eMatchType::NONE, eMatchType::RANDOM, eMatchType::MAX};
    // The test for an empty optional has to come first, because the search reads its value.
    if (!rules || std::ranges::count(notRules, *rules)) return false;
    Pairing::rules = *rules;
    return true;
}

// For "1280x720" the x is at 4, so the width is read from "1280" and the height from "720". Each
// may be 16 to 8192. The assignment takes the result of the whole condition, so isSizeChosen is
// true just if both numbers were valid.
bool ReadSize(std::string_view text, EngineOptions& options)
{
    size_t cross = text.find('x');
    return options.isSizeChosen = cross != std::string_view::npos &&
                                  ReadNumber(text.substr(0, cross), options.width, 16, 8192) &&
                                  ReadNumber(text.substr(cross + 1), options.height, 16, 8192);
}

/// Reads an address, which a colon and a port may follow. An IPv6 address, which contains colons itself, must be in
/// brackets if a port follows. Without an address, the host is on this device.
bool ReadHost(std::string_view text, LinkedMatch::Plan& plan)
{
    const bool hasBrackets = text.starts_with('['), isIpv6 = std::ranges::count(text, ':') > 1;
    // The address ends at the closing bracket, at the end of the text for a bare IPv6 address, or
    // else at the first colon. If there is no colon, find returns npos, which min replaces with
    // the length. A missing bracket leaves npos for the next line to reject.
    const size_t end = hasBrackets ? text.find(']') : isIpv6 ? text.size() : std::min(text.find(':'), text.size());
    if (end == text.npos) return false;
    // The bool counts as 0 or 1 and so skips the brackets. In "[fd00::20]:7778" the closing
    // bracket is at 9: the address is the 8 characters from 1 on, and the rest from 10 on is
    // ":7778".
    const std::string_view address = text.substr(hasBrackets, end - hasBrackets), rest = text.substr(end + hasBrackets);
    // Without a port in the text, the plan keeps the one that it had.
    int port = plan.hostPort;
    if (!rest.empty() && (rest.front() != ':' || !ReadNumber(rest.substr(1), port, 1, 65535))) return false;
    // This replaces the whole plan, so fields that aren't listed return to their defaults. The
    // cast loses nothing, as the port is at most 65535.
    plan = {.isHost = false, .hostAddress = std::string(address), .hostPort = static_cast<uint16_t>(port)};
    return true;
}

/// Reads an option that has a value. False if the option is unknown or the value is invalid.
bool ReadOption(Arguments& arguments, std::string_view name, std::string_view value)
{
    // Where a number is to be stored, and the lowest and highest value allowed for it.
    struct Number
    {
        int* number;
        int lowest, highest;
    };
    constexpr int most = std::numeric_limits<int>::max();
    EngineOptions& engine = arguments.engine;
    MatchPlan& match = arguments.match;
    // The maps point into this very Arguments object, so they are built anew in each call and
    // can't be static. Options in this one take any text as it is; nothing here checks whether a
    // path or scene exists.
    const std::map<std::string_view, std::string*> texts = {{"--screenshot", &engine.screenshotPath},
                                                            {"--data", &engine.dataFolder},
                                                            {"--event-rewards", &arguments.eventRewards},
                                                            {"--trace", &arguments.trace},
                                                            {"--wire", &WireLog::path},
                                                            {"--vendors", &arguments.vendors},
                                                            {"--scene", &arguments.scene},
                                                            {"--layout", &arguments.layout}};
    // Since --frame starts at 1, a frameCount of 0 can stand for "not given", on which Read relies
    // when it chooses the length of a screenshot's run.
    const std::map<std::string_view, Number> numbers = {{"--seed", {&match.seed, 0, most}},
                                                        {"--team", {&Pairing::teamSize, 1, 3}},
                                                        {"--agent-side", {&match.agentSide, 1, 2}},
                                                        {"--arena", {&Pairing::arena, 1, 13}},
                                                        {"--season", {&arguments.seasonDays, 1, 3650}},
                                                        {"--every", {&engine.pictureEvery, 1, most}},
                                                        {"--from", {&engine.firstPicture, 1, most}},
                                                        {"--frame", {&engine.frameCount, 1, most}}};
    if (auto text = texts.find(name); text != texts.end()) return *text->second = value, true;
    if (auto found = numbers.find(name); found != numbers.end())
        return ReadNumber(value, *found->second.number, found->second.lowest, found->second.highest);
    // The range alone isn't enough, as the levels needn't include each number between low and
    // high.
    if (name == "--graphics")
        return ReadNumber(value, arguments.graphics, QualityCheck::low, QualityCheck::high) &&
               std::ranges::count(QualityCheck::levels, arguments.graphics) > 0;
    if (name == "--shortcut")
        return std::ranges::count(QVNativeShortcutIconUtil::modes, arguments.shortcut = value) > 0;
    if (name == "--link") return (arguments.link = value).starts_with(OpenedLinks::scheme);
    if (name == "--server") return WebAddress::KeepsSecrets(ServiceSettings::backendInstead = value);
    if (name == "--content") return std::filesystem::is_directory(arguments.content = value);
    // Opening the file right away shows whether it can be written. Append mode creates a missing
    // file but keeps what an existing one contains.
    if (name == "--learn") return std::ofstream(match.experience = value, std::ios::app).is_open();
    // The agent is kept as text; the conversion to the enumeration serves just to check the name.
    if (name == "--agent") return EnumFrom<eAI_Type>(match.agent = value).has_value();
    if (name == "--difficulty") return ReadDifficulties(value, match.difficulties);
    if (name == "--wrestlers") return ReadWrestlers(value, match.wrestlers);
    if (name == "--rules") return ReadRules(value);
    if (name == "--keys") return PressedKeys::AreKnown(match.keys = value);
    // A name that matched nothing above also ends here with false, so Read reports it in the same
    // words as an invalid value.
    return name == "--size" && ReadSize(value, engine);
}

// The line break, the two spaces and the space behind the name make sure that a whole name at the
// beginning of a line is found: "--agent" doesn't match by way of "--agent-side", and "--sea"
// isn't taken for "--season".
bool IsOption(std::string_view name) { return Text::Contains(help, Text::Format("\n  {0} ", name)); }

}

// Expects the parameters of main, where the first text is the program itself; hence the loop
// starts at 1. If an option with a value is repeated, the later value replaces the earlier one.
Result<Arguments> Arguments::Read(int count, char** texts)
{
    Arguments arguments;
    // Options without a value. Their presence sets the bool, and nothing on the command line can
    // set it back.
    const std::map<std::string_view, bool*> switches = {
        {"--headless", &arguments.engine.isHeadless}, {"--match", &arguments.isMatch},
        {"--rewind", &arguments.isRewound},           {"--title", &Pairing::isForTitle},
        {"--adverts", &arguments.hasAdverts},         {"--help", &arguments.wantsHelp}};
    for (int i = 1; i < count; ++i) {
        std::string_view name = texts[i];
        // This comes before all else, so an option that the help text of this build lacks is
        // refused even if ReadOption knows it.
        if (!IsOption(name)) return Failure{Text::Format("{0} is no option", name)};
        if (auto found = switches.find(name); found != switches.end()) {
            *found->second = true;
        } else if (name == "--host") {
            // As emplace discards an earlier plan, the last of several --host and --join counts.
            arguments.linkedMatch.emplace();
        } else if (name == "--join") {
            // The address may be left out, so the next text is taken only if it doesn't begin with
            // a dash. In "--join --headless" the second text stays for the next turn of the loop,
            // and the empty host means this device.
            const char* host = i + 1 < count && texts[i + 1][0] != '-' ? texts[++i] : "";
            if (!ReadHost(host, arguments.linkedMatch.emplace()))
                return Failure{Text::Format("{0} can't be {1}", name, host)};
        } else if (name == "--compare") {
            if (i + 2 >= count) return Failure{"--compare takes two logs"};
            for (std::string& log : arguments.logs) log = texts[++i];
        } else if (i + 1 == count) {
            // All options that are left need a value, and this test keeps the next branch from
            // reading beyond the last text.
            return Failure{Text::Format("{0} lacks its value", name)};
        } else if (!ReadOption(arguments, name, texts[++i])) {
            // ReadOption's call has already moved i on, so texts[i] is the value here, while name
            // still holds the option.
            return Failure{Text::Format("{0} can't be {1}", name, texts[i])};
        }
    }
    // Checked after the loop, because --learn may stand before --agent.
    if (!arguments.match.experience.empty() && arguments.match.agent.empty()) return Failure{"--learn needs --agent"};
    // The seed is copied this late because --seed may follow --host or --join.
    if (arguments.linkedMatch) arguments.linkedMatch->seed = arguments.match.seed;
    // the computer plays by itself, so no window is needed
    if (arguments.isMatch || arguments.seasonDays > 0) arguments.engine.isHeadless = true;
    int& frames = arguments.engine.frameCount;
    const bool hasPicture = !arguments.engine.screenshotPath.empty();
    // A linked match counts as a trial only together with --headless, so with a window --host and
    // --join can still be combined with --screenshot.
    if (hasPicture && arguments.IsTrial())
        return Failure{"There are no pictures of what the computer plays by itself, except with --scene Fight"};
    // Without an end the run would have no last frame to write. At 1/60 s each, 60 frames are one
    // second; a number given with --frame is kept.
    if (hasPicture && frames == 0) frames = 60;
    return arguments;
}
