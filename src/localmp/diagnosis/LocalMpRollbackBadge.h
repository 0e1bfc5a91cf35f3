// Tells developers over the picture how a match between two devices is computed; a click on it shows how the link and
// the guesses do.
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

    /// Empty where there is nothing to tell.
    std::string Text();
    std::string Statistics() const;

    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    void Refresh();

    Ref<Label> m_label, m_statistics;
    Connection m_clicked;
    bool m_statsOn = false;
    std::string m_matchText; // stays for the results
    float m_nextRefresh = 0.0f;
    LocalMpFightRates m_rates;
};
