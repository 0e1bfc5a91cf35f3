// Tells developers over the picture how a match between two devices is computed; a click on it shows how the link and
// the guesses do. In the lobby, a click chooses whether both devices compute the next one or the host's alone,
// and another text there clears the tables that fights keep on the disk.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "localmp/diagnosis/LocalMpFightRates.h"

class Label;

class LocalMpRollbackBadge : public Component
{
public:
    /// Once; it survives scene loads, and is seen in such matches only.
    static void Install();
    /// Players aren't to meet it.
    static inline bool isWanted = false;

    /// Empty where there is nothing to tell.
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
    std::string m_matchText; // stays for the results
    float m_nextRefresh = 0.0f;
    LocalMpFightRates m_rates;

    Connection m_cleared;
    double m_clearArmedUntil = 0.0, m_noteUntil = 0.0;
    std::string m_note;
};
