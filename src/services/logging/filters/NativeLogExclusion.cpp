/*
 * Loads the exclusion rules, compiles them and hands the engine's log a filter that drops and
 * counts matching lines. The filter and s_installed share one list, so a line that is being tested
 * during Uninstall still has its rules. The filter doesn't take s_lock, which only guards
 * s_installed and the change of the filter. The counts live in the list and are no longer
 * available after Uninstall.
 */
#include "services/logging/filters/NativeLogExclusion.h"

#include "engine/base/Fields.h"
#include "engine/base/program/EngineOptions.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Resources.h"
#include "engine/data/Text.h"
#include "engine/data/TextAsset.h"
#include "services/logging/filters/LogExclusionRule.h"

#include <atomic>
#include <memory>
#include <mutex>
#include <vector>

static constexpr const char* ResourcePath = "qv-log-exclude";

namespace {

struct LogExclusionRuleSet
{
    std::vector<LogExclusionRule> rules;
    void Describe(Fields& f) { f("rules", rules); }
};

// Held by pointer, since the atomic count can't be moved when the vector grows. The pointer also
// lets the filter raise the count although the list itself is const.
struct Exclusion
{
    LogExclusionRule::Matches matches;
    std::string reason;
    std::atomic<int64_t> count = 0;
};
// the exclusion rules, in the file's order; the first one that matches a line counts
using Exclusions = std::vector<std::unique_ptr<Exclusion>>;

std::mutex s_lock;
// the current exclusion rules; other threads may be filtering a line with them
std::shared_ptr<const Exclusions> s_installed;

// Outside development builds this does nothing, so a broken file or rule is skipped silently
// there.
void Report(const std::string& problem)
{
    if constexpr (Engine::isDevelopmentBuild) Log::Warning("[QVLogs] " + problem);
}

std::vector<LogExclusionRule> LoadRules()
{
    std::shared_ptr<TextAsset> asset = Resources::Load<TextAsset>(ResourcePath);
    // A file that is absent or blank is no error and gives no rules, without a report.
    if (!asset || Text::Trim(asset->Text()).empty()) return {};
    Result<LogExclusionRuleSet> set = ParseRecord<LogExclusionRuleSet>(asset->Text());
    if (!set) Report("Failed to parse qv-log-exclude.json; nothing is excluded. " + set.Error());
    return std::move(set).ValueOr({}).rules;
}

Exclusions Compile(const std::vector<LogExclusionRule>& rules)
{
    Exclusions compiled;
    for (const LogExclusionRule& rule : rules) {
        if (!rule.exclude) continue;
        // An invalid rule is left out on its own; the others still take effect.
        Result<LogExclusionRule::Matches> matches = rule.Compile();
        if (matches)
            compiled.push_back(
                std::make_unique<Exclusion>(*matches, rule.reason.empty() ? "(unnamed exclusion rule)" : rule.reason));
        else
            Report("Ignoring invalid exclusion rule: " + matches.Error());
    }
    return compiled;
}

/// Counts the line if a rule excludes it. Returns whether one does.
bool CountExcluded(const Exclusions& exclusions, LogKind kind, std::string_view message, std::string_view stack)
{
    for (const auto& exclusion : exclusions) {
        if (!exclusion->matches(kind, message, stack)) continue;
        ++exclusion->count;
        return true;
    }
    return false;
}

}

void NativeLogExclusion::Install()
{
    // Loading and compiling happen before the lock is taken, so problems are reported without
    // holding it.
    auto exclusions = std::make_shared<const Exclusions>(Compile(LoadRules()));
    std::lock_guard guard(s_lock);
    // A second call keeps the rules and counts of the first; new rules need Uninstall before. If
    // there are no rules, no filter is set and a later call tries again.
    if (s_installed || exclusions->empty()) return;
    s_installed = exclusions;
    Log::SetFilter([exclusions](LogKind kind, std::string_view message, std::string_view stack) {
        return !CountExcluded(*exclusions, kind, message, stack);
    });
}

void NativeLogExclusion::Uninstall()
{
    std::lock_guard guard(s_lock);
    // Clears the log's filter only if Install has set one, so a repeated call changes nothing.
    if (std::exchange(s_installed, nullptr)) Log::SetFilter({});
}

std::map<std::string, int64_t> NativeLogExclusion::GetSuppressedCounts()
{
    std::lock_guard guard(s_lock);
    std::map<std::string, int64_t> counts;
    if (!s_installed) return counts;
    // Rules with the same reason are added up: counts of 3 and 4 give 7. Rules that haven't
    // matched yet don't appear.
    for (const auto& exclusion : *s_installed)
        if (exclusion->count > 0) counts[exclusion->reason] += exclusion->count;
    return counts;
}
