/*
 * Joins an event's fields into one text and hands it to QVPluginsManager with the money texts.
 */
#include "services/analytics/QVAEvent.h"

#include "services/remotedata/QVPluginsManager.h"

#include <algorithm>

std::string QVAEvent::SubEventName() const
{
    std::string all;
    for (size_t place = 0; place < fields.size(); ++place) {
        all += fields[place];
        // Skips one following field for each semicolon inside this one: "a;b", "x", "c" become
        // "a;b;c".
        place += static_cast<size_t>(std::ranges::count(fields[place], ';'));
        if (place + 1 < fields.size()) all += ';';
    }
    return all;
}

void QVAEvent::Send() const
{
    QVPluginsManager::SendAnalyticsEvent(name, SubEventName(), currencyName, currencyValue, accountBalance);
}
