// Reports errors in players' games to the developers, with what the game has noted about its state. Notes can be made
// before Initialize, but errors before it are lost. May be used from any thread.
#pragma once

#include "services/crashreports/QVCrashlyticsConfig.h"

#include <exception>
#include <string_view>

namespace QVCrashlytics {

/// Starts the reports. Called once, on the main thread. Without a configuration, the settings for players are used, and
/// the device's id for logs serves as the user's id.
void Initialize();
void Initialize(QVCrashlyticsConfig config);
bool IsInitialized();
bool IsCollectionEnabled(); // At rest: nothing calls this yet
void SetCollectionEnabled(bool isEnabled);

void SetUserId(std::string userId);
/// Sets a value that reports contain under this key. Without a value, the key is removed.
void SetCustomKey(const std::string& key, std::optional<std::string> value);
void AddBreadcrumb(const std::string& message, const std::string& category);
void SetGameState(const std::string& state); // At rest: nothing calls this yet
void Mark(const std::string& text);

void RecordError(std::string message, std::string category = ErrorCategory::Unknown,
                 ErrorSeverity severity = ErrorSeverity::Error);
// At rest: nothing calls the following five functions yet, since the game reports all such events as errors.
void RecordException(const std::exception& exception, bool isFatal = false);
void RecordJsonParseError(std::string_view sourceName, std::string_view problem = {});
void RecordMissingFieldError(std::string_view sourceName, std::string_view fieldName,
                             ErrorSeverity severity = ErrorSeverity::Error);
void RecordInvalidFormatError(std::string_view fieldName, std::string_view value, std::string_view expected,
                              ErrorSeverity severity = ErrorSeverity::Error);
void RecordInvalidArgumentError(std::string_view paramName, std::string_view value, std::string_view constraint,
                                ErrorSeverity severity = ErrorSeverity::Error);
/// Sends a report to test the connection. Its severity is too low for the default filter.
void SendTestReport();

}
