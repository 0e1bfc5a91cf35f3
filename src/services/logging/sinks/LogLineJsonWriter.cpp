/*
 * Builds the line by appending fields in a fixed order, with each text going through AppendString
 * and Escape. The values from LogEnrichmentState are read without a lock, so they must be set
 * before the first line is written and not change afterwards.
 */
#include "services/logging/sinks/LogLineJsonWriter.h"

#include "services/logging/LogRecord.h"
#include "services/logging/enrichers/LogEnrichmentState.h"

std::string LogLineJsonWriter::Escape(std::string_view text)
{
    static constexpr char digits[] = "0123456789abcdef";
    // The two texts run in parallel: a tab is at position 1 of the first, and position 1 of the
    // second is "t", which gives "\t".
    static constexpr std::string_view escaped = "\b\t\n\f\r\"\\", letters = "btnfr\"\\";
    std::string result;
    result.reserve(text.size());
    for (char c : text) {
        size_t known = escaped.find(c);
        if (known != std::string_view::npos)
            result += {'\\', letters[known]};
        else if (static_cast<unsigned char>(c) < 0x20)
            result += {'\\', 'u', '0', '0', digits[c >> 4], digits[c & 15]};
        else
            result += c;
    }
    return result;
}

static void AppendString(std::string& line, std::string_view key, std::string_view value)
{
    // A line of one character is just the opening brace, so the first field gets no comma. The key
    // is written unescaped and must not need escaping.
    line += line.size() > 1 ? ",\"" : "\"";
    line.append(key).append("\":\"").append(LogLineJsonWriter::Escape(value)).append("\"");
}

std::string LogLineJsonWriter::WriteLine(const LogRecord& record)
{
    std::string line = "{";
    AppendString(line, "ts", record.utcTimestamp.ToText("yyyy-MM-dd'T'HH:mm:ss.fffffff'Z'"));
    AppendString(line, "level", EnumText(record.level));
    AppendString(line, "category", record.category);
    AppendString(line, "scope", record.scope);
    AppendString(line, "message", record.message);
    AppendString(line, "member", record.memberName);
    AppendString(line, "file", record.filePath);
    line += ",\"line\":" + std::to_string(record.lineNumber);
    AppendString(line, "deviceId", LogEnrichmentState::DeviceId);
    AppendString(line, "sessionId", LogEnrichmentState::SessionId);
    AppendString(line, "platform", LogEnrichmentState::Platform);
    // Without an exception both keys are absent. With one, "exception" is written even if its
    // message is empty, but "exceptionStack" only if there is a stack.
    if (record.HasException()) {
        AppendString(line, "exception", record.exceptionMessage);
        if (!record.exceptionStackTrace.empty()) AppendString(line, "exceptionStack", record.exceptionStackTrace);
    }
    return line + "}";
}
