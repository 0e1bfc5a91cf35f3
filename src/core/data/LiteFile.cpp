/*
 * Requests the file in the constructor and lets the owner poll HasArrived. The answer fills the
 * shared text first and then sets the flag.
 */
#include "core/data/LiteFile.h"

#include "engine/scene/Time.h"
#include "services/remotedata/PluginsManager.h"

constexpr double longestWaitSeconds = 5.0;

bool LiteFile::IsOff(const std::string& variable) { return PluginsManager::GetVariableValue(variable) == "1"; }

LiteFile::LiteFile(const std::string& name) : m_end(Time::RealSinceStart() + longestWaitSeconds)
{
    GameBalancingPlugin::GetFileData_Asynchronous(
        name,
        [text = m_text, hasCome = m_hasCome](const std::string& data) {
            *text = data;
            *hasCome = true;
        },
        false);
}

// After five seconds this is true even without an answer. The text is then still empty, and Read
// returns false.
bool LiteFile::HasArrived() const { return *m_hasCome || Time::RealSinceStart() > m_end; }
