/*
 * Swaps the joiner's balancing numbers for the host's during one match and puts its own back
 * afterwards. The host writes its live numbers as JSON and packs them; the joiner unpacks and
 * checks that text, sets its own numbers aside and installs the host's. InstallProviders hooks
 * these steps into the lockstep session. The flag isInUse is set on both devices, but only the
 * joiner has numbers to restore, so EndMatch serves both.
 */
#include "localmp/match/LocalMpMatchTuning.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/base/Fnv1a.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/bytes/Compression.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "localmp/lockstep/LocalMpLockstepTalents.h"
#include "localmp/match/LocalMpSharedTables.h"
#include "localmp/session/LocalMpLockstepCapability.h"
#include "localmp/session/LocalMpLog.h"

#include <optional>

namespace {

// Unpack rejects a payload with any other number, so two builds whose formats differ can't
// exchange numbers.
constexpr int payloadFormat = 1;

/// All numbers that fights look up in the game's balancing and its switches.
struct Tuning
{
    int format = payloadFormat;
    GAMEPLAY_VARIABLES GameplayVariables;
    ABILITY_VARIABLES AbilityVariables;
    CARD_DAMAGE_DATA CardDamageVariables;
    CLASS_BONUS_CONFIG ClassBonusConfig;
    TEAM_CONSTANTS TeamConstants;
    UPGRADE_DATA CharUpgradeData;
    CHAR_DATA CharData;
    TEAM_MANAGER_DATA TeamManagerData;
    CHARACTER_SETUP_DATA CharacterSetupData;
    MOVE_DATA MoveData;
    bool enhancementAdditive = false;
    bool lowHealthStunEnergyGain = false;

    // Writing and reading both go by this list. A number that isn't in it would not reach the
    // joiner, and the text comparison in Unpack would not notice if both builds leave it out.
    void Describe(Fields& f)
    {
        MEMBERS(f, format, GameplayVariables, AbilityVariables, CardDamageVariables, ClassBonusConfig, TeamConstants,
                CharUpgradeData, CharData, TeamManagerData, CharacterSetupData, MoveData, enhancementAdditive,
                lowHealthStunEnergyGain);
    }
    std::string Text() const { return ToJson(*this).Write(); }
};

// Takes a snapshot of the numbers in use. Without a GameManager, enhancementAdditive counts as
// false.
Tuning Live()
{
    const GameVariables& now = GameVariables::Instance();
    const GameManager* game = GameManager::m_instance;
    // The values are matched to the fields by position, so their order must be that of the fields
    // in Tuning.
    return {payloadFormat,
            now.GameplayVariables,
            now.AbilityVariables,
            now.CardDamageVariables,
            now.ClassBonusConfig,
            now.TeamConstants,
            now.CharUpgradeData,
            now.CharData,
            now.TeamManagerData,
            now.CharacterSetupData,
            now.MoveData,
            game && game->m_IsEnhancementAdditive,
            RemoteSwitches::Get().LowHealthStunEnergyGain};
}

// The counterpart of Live: a number that is read there but not written here would keep the
// joiner's value during the match.
void Install(const Tuning& tuning)
{
    GameVariables& now = GameVariables::Instance();
    now.GameplayVariables = tuning.GameplayVariables;
    now.AbilityVariables = tuning.AbilityVariables;
    now.CardDamageVariables = tuning.CardDamageVariables;
    now.ClassBonusConfig = tuning.ClassBonusConfig;
    now.TeamConstants = tuning.TeamConstants;
    now.CharUpgradeData = tuning.CharUpgradeData;
    now.CharData = tuning.CharData;
    now.TeamManagerData = tuning.TeamManagerData;
    now.CharacterSetupData = tuning.CharacterSetupData;
    now.MoveData = tuning.MoveData;
    if (GameManager::m_instance) GameManager::m_instance->m_IsEnhancementAdditive = tuning.enhancementAdditive;
    RemoteSwitches::Get().LowHealthStunEnergyGain = tuning.lowHealthStunEnergyGain;
}

/// The joiner's own numbers, kept while those of the host are in use.
std::optional<Tuning>& Original()
{
    // Allocated once and not deleted, so no destructor runs when the program exits. While it is
    // empty, this device uses its own numbers.
    static auto& original = *new std::optional<Tuning>;
    return original;
}

Result<Tuning> Unpack(std::string_view data)
{
    // The limit applies to the unpacked text, 256 KiB, and not to the packed data.
    const Result<std::string> text =
        Compression::Inflate(data, Compression::Wrapper::Gzip, LocalMpMatchTuning::MaxPayloadBytes);
    if (!text) return Failure{"could not read the host's match data (" + text.Error() + ")"};
    Result<Tuning> tuning = ParseRecord<Tuning>(*text);
    if (!tuning) return Failure{"could not read the host's match data (" + tuning.Error() + ")"};
    // The format is itself part of the record, so it can be checked only after parsing. Checking
    // it before the comparison below gives a clearer reason.
    if (tuning->format != payloadFormat)
        return Failure{"payload format " + std::to_string(tuning->format) + ", this build reads " +
                       std::to_string(payloadFormat)};
    // The numbers that were read must give the host's text again. If not, the text has fields that this build doesn't
    // know, or values that aren't valid numbers.
    if (tuning->Text() != *text) return Failure{"the host's match data differs after reading it"};
    return tuning;
}

}

void LocalMpMatchTuning::InstallProviders()
{
    LocalMpLockstepCapability::Providers& game = LocalMpLockstepCapability::Game;
    game.Tables = LocalMpSharedTables::Fingerprint;
    game.MatchTuning = CaptureForMatch;
    game.ApplyMatchTuning = ApplyFromHost;
    game.AbandonMatchTuning = [](const std::string&) { EndMatch(); };
}

std::string LocalMpMatchTuning::CaptureForMatch()
{
    // Set before the snapshot is taken, so that whoever asks IsInUse already leaves the numbers
    // alone.
    isInUse = true;
    return Compression::Deflate(Live().Text(), Compression::Wrapper::Gzip);
}

Result<void> LocalMpMatchTuning::ApplyFromHost(std::string_view data)
{
    // Must come before Live() below. If this device's own value is 10 and an earlier host's 12 is
    // still installed, the 12 would otherwise be kept as its own and restored later.
    EndMatch();
    const Result<Tuning> host = Unpack(data);
    if (!host) {
        LocalMpLog::Error("[LocalMP][tuning] host data NOT applied: " + host.Error());
        return Failure{host.Error()};
    }
    // Only data that passed all checks gets this far. The own numbers must be saved before Install
    // overwrites them.
    Original() = Live();
    Install(*host);
    isInUse = true;
    return {};
}

// Can be called without a match: with nothing saved and the flag unset, no numbers change and
// OnEnd doesn't fire.
void LocalMpMatchTuning::EndMatch()
{
    LocalMpSharedTables::EndMatch();
    LocalMpLockstepTalents::Clear();
    if (const std::optional<Tuning> original = std::exchange(Original(), std::nullopt)) Install(*original);
    // Comes last, so that listeners find the device's own numbers restored and IsInUse false. The
    // exchange makes OnEnd fire once per match.
    if (std::exchange(isInUse, false)) OnEnd();
}

bool LocalMpMatchTuning::Installed() { return Original().has_value(); }
uint64_t LocalMpMatchTuning::LiveHash() { return Fnv1a::Hash64(Live().Text()); }
