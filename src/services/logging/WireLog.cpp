/*
 * Writes each request and its reply as readable text, after replacing secrets with a fixed mark.
 * Write sends every value through IsSecret or Shown; Shown parses JSON and lets WithoutSecrets go
 * through it at every depth, then also removes the device's identifier from the resulting text.
 */
#include "services/logging/WireLog.h"

#include "engine/base/program/EngineOptions.h"
#include "engine/data/Json.h"
#include "engine/data/Text.h"
#include "engine/net/WebRequest.h"
#include "services/platform/DeviceInfoManager.h"

#include <cstdio>

namespace {

constexpr const char* blank = "***";

/// Returns whether a field with this name contains a password, a token or another secret, or identifies the device.
bool IsSecret(std::string_view name)
{
    // Looks for parts of names, ignoring case: "AccessToken" matches through "token", and
    // "deviceModel" through "device".
    for (std::string_view secret : {"secret", "password", "token", "device"})
        if (Text::Contains(Text::ToLower(name), secret)) return true;
    return false;
}

Json WithoutSecrets(const Json& value)
{
    if (value.IsList()) {
        Json::Items items;
        for (const Json& item : value.AllItems()) items.push_back(WithoutSecrets(item));
        return items;
    }
    if (!value.IsObject()) return value;
    // true for an entry of stored data whose key names a secret; its value is removed, too
    const bool isEntry = IsSecret(value["key"].Text());
    Json::Members members;
    for (const auto& [name, member] : value.AllMembers())
        members.emplace_back(name, IsSecret(name) || (isEntry && name == "value") ? blank : WithoutSecrets(member));
    return members;
}

std::string Shown(std::string_view text)
{
    const Result<Json> json = Json::Parse(text);
    // Text that isn't JSON, or is just a number, is kept as it came rather than written anew.
    std::string shown = json && !json->IsNumber() ? WithoutSecrets(*json).Write() : std::string(text);
    const std::string device = DeviceInfoManager::GetDeviceUniqueIdentifier();
    // Catches the identifier where no field's name gives it away, such as in the middle of a
    // message.
    return device.empty() ? shown : Text::Replace(shown, device, blank);
}

}

void WireLog::Write(const std::string& tag, const std::string& asked, const std::vector<WebField>& fields,
                    const WebResponse& response, double seconds)
{
    // Here `path` is the log file's path from the header; the request's own path is `asked`.
    if (path.empty() || !Engine::isDevelopmentBuild) return;
    std::string text =
        Text::Format("{0} {1} [{2}] {3:0.000} s\n", DateTime::Now().ToText("HH:mm:ss.fff"), Shown(asked), tag, seconds);
    for (const WebField& field : fields)
        text += Text::Format("  {0}={1}\n", field.name, IsSecret(field.name) ? blank : Shown(field.value));
    text += "  -> " + (response.IsSuccess() ? "" : response.message + ' ') + Shown(response.body) + '\n';
    // Opened for appending and closed at each call, so that earlier requests stay in the file and
    // are there even if the game crashes later. If it can't be opened, the text is dropped
    // silently.
    if (std::FILE* file = std::fopen(path.c_str(), "a")) {
        std::fwrite(text.data(), 1, text.size(), file);
        std::fclose(file);
    }
}
