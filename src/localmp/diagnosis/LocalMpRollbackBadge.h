// Shows developers how a match between two devices is computed; a click on the badge shows statistics of the link and
// the predictions. In the lobby, a click chooses whether both devices compute the next match or only the host, and
// another text there clears the tables that fights keep on the disk.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "localmp/diagnosis/LocalMpFightRates.h"

class Label;

class LocalMpRollbackBadge : public Component
{
public:
    /// Creates the badge. It survives scene loads, and is only visible in matches between two devices.
    static void Install();
    /// Whether the badge is shown. False in players' builds, since only developers should see it.
    static inline bool isWanted = false;

    /// The badge's text; empty if there is nothing to show.
    std::string Text();
    std::string Statistics() const;

    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    void Refresh();
    std::string Caches() const;
    void ClearCaches();

    Ref<Label> m_label, m_statistics;
    Connection m_clicked;
    bool m_statsOn = false;
    std::string m_matchText; // the badge's text about the running match; the results screen still shows it
    float m_nextRefresh = 0.0f;
    LocalMpFightRates m_rates;

    Connection m_cleared;
    double m_clearArmedUntil = 0.0, m_noteUntil = 0.0;
    std::string m_note;
};
