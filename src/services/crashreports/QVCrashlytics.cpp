/*
 * Gives the rest of the game one static entrance to crash reporting. User id, keys and breadcrumbs
 * go to a single CrashContext, which exists from its first use, so what is noted before Initialize
 * still appears in later reports. Errors go to the engine that Initialize creates; those recorded
 * earlier are dropped. The methods for particular errors word a message, pick a category and call
 * RecordError, which passes through the static Record, where the call stack is added.
 */
#include "services/crashreports/QVCrashlytics.h"

#include "engine/base/TypeName.h"
#include "engine/base/program/CallStack.h"
#include "engine/data/Text.h"
#include "services/crashreports/CrashContext.h"
#include "services/crashreports/CrashlyticsEngine.h"
#include "services/crashreports/CrashlyticsLifecycleHost.h"
#include "services/crashreports/QVCLog.h"
#include "services/platform/Device.h"

#include <atomic>

static std::atomic<CrashlyticsEngine*> s_engine = nullptr; // never deleted, since any thread may use it

static CrashContext& Context()
{
    // Created once, even if several threads come first together, and never deleted, so that
    // threads still running at the program's end can use it.
    static auto* context = new CrashContext;
    return *context;
}

void QVCrashlytics::Initialize()
{
    // The check keeps a repeated call from replacing a user id that was set since; such a call
    // then only logs the warning.
    if (!IsInitialized()) SetUserId(Device::IdForLogs());
    Initialize(QVCrashlyticsConfig::ForProduction());
}

void QVCrashlytics::Initialize(QVCrashlyticsConfig config)
{
    if (IsInitialized()) return QVCLog::Warn("QVCrashlytics.Initialize called more than once — ignored.");
    // Also trims what was noted so far: with 30 breadcrumbs and a capacity of 20, the oldest 10
    // go.
    Context().SetBreadcrumbCapacity(config.breadcrumbCapacity);
    auto* engine = new CrashlyticsEngine(std::move(config), Context());
    // Must be set before Start, which may record an error about the last run; without an engine,
    // Record would drop it.
    s_engine = engine;
    CrashlyticsLifecycleHost::Start(*engine);
    QVCLog::Info(Text::Format("QVCrashlytics initialized. Handlers: {0}", engine->Config().handlers.size()));
}

bool QVCrashlytics::IsInitialized() { return s_engine != nullptr; }
bool QVCrashlytics::IsCollectionEnabled() { return IsInitialized() && s_engine.load()->CollectionEnabled(); }
void QVCrashlytics::SetCollectionEnabled(bool isEnabled)
{
    // Has no effect before Initialize; the configuration decides the initial setting.
    if (IsInitialized()) s_engine.load()->SetCollectionEnabled(isEnabled);
}

void QVCrashlytics::SetUserId(std::string userId) { Context().SetUserId(std::move(userId)); }
void QVCrashlytics::SetCustomKey(const std::string& key, std::optional<std::string> value)
{
    Context().SetKey(key, std::move(value));
}
void QVCrashlytics::AddBreadcrumb(const std::string& message, const std::string& category)
{
    Context().AddBreadcrumb(message, category);
}
void QVCrashlytics::Mark(const std::string& text) { AddBreadcrumb(text, "mark"); }

void QVCrashlytics::SetGameState(const std::string& state)
{
    static std::mutex lock;
    static std::optional<std::string> current;
    // Covers the comparison and the update together, so two threads that set the same state leave
    // one breadcrumb.
    std::lock_guard guard(lock);
    if (current == state) return;
    SetCustomKey("qv_game_state", state);
    // Going from "menu" to "fight" gives "state: menu -> fight"; the first state has no arrow.
    AddBreadcrumb("state: " + (current ? *current + " -> " : "") + state, "state");
    current = state;
}

static void Record(CrashReport report)
{
    CrashlyticsEngine* engine = s_engine;
    if (!engine) return;
    // Taken here, on the thread that records the error, since the handlers run on another one.
    report.stackTrace = CallStack();
    engine->Record(std::move(report));
}

void QVCrashlytics::RecordError(std::string message, std::string category, ErrorSeverity severity)
{
    Record({.severity = severity,
            .category = std::move(category),
            .message = std::move(message),
            .isFatal = severity == ErrorSeverity::Fatal});
}

void QVCrashlytics::RecordException(const std::exception& exception, bool isFatal)
{
    // The category is the exception's actual class: a std::out_of_range passed as std::exception
    // is still named as std::out_of_range.
    Record({.kind = ReportKind::Exception,
            .severity = isFatal ? ErrorSeverity::Fatal : ErrorSeverity::Error,
            .category = TypeName(typeid(exception)),
            .message = exception.what(),
            .isFatal = isFatal});
}

void QVCrashlytics::RecordJsonParseError(std::string_view sourceName, std::string_view problem)
{
    // For "items.json" and "unexpected end", the message is "JSON parse error in 'items.json':
    // unexpected end"; without a problem, it stops after the quoted name.
    std::string end = problem.empty() ? "" : ": " + std::string(problem);
    RecordError(Text::Format("JSON parse error in '{0}'{1}", sourceName, end), ErrorCategory::JsonParse);
}

void QVCrashlytics::RecordMissingFieldError(std::string_view sourceName, std::string_view fieldName,
                                            ErrorSeverity severity)
{
    // The message names the field before its source, the reverse of the parameters' order.
    RecordError(Text::Format("Required field '{0}' missing in '{1}'", fieldName, sourceName),
                ErrorCategory::JsonMissingField, severity);
}

void QVCrashlytics::RecordInvalidFormatError(std::string_view fieldName, std::string_view value,
                                             std::string_view expected, ErrorSeverity severity)
{
    RecordError(Text::Format("Invalid format for '{0}': got '{1}', expected '{2}'", fieldName, value, expected),
                ErrorCategory::JsonInvalidFormat, severity);
}

void QVCrashlytics::RecordInvalidArgumentError(std::string_view paramName, std::string_view value,
                                               std::string_view constraint, ErrorSeverity severity)
{
    RecordError(Text::Format("Invalid argument '{0}': value={1}, constraint='{2}'", paramName, value, constraint),
                ErrorCategory::InvalidArgument, severity);
}

void QVCrashlytics::SendTestReport()
{
    if (!IsInitialized()) return QVCLog::Warn("SendTestReport called before Initialize.");
    // Takes the usual way through the collection switch, the hook and the filters, so the log line
    // below confirms the call, not the arrival at a handler.
    RecordError("QVCrashlytics test report — ignore in production", ErrorCategory::Unknown, ErrorSeverity::Info);
    QVCLog::Info("SendTestReport dispatched.");
}
