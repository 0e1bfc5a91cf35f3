/*
 * Collects the matching labels on activation, then hashes their texts and sizes in each late frame
 * and fits them again only when the hash differs.
 */
#include "engine/ui/widgets/SameFontSize.h"

#include "engine/base/Fields.h"
#include "engine/ui/widgets/Label.h"

#include <algorithm>

void SameFontSize::Describe(Fields& f)
{
    MEMBERS(f, label);
    SKIPPED(f, m_labels, m_known);
}

void SameFontSize::OnActivated()
{
    m_labels.clear();
    for (Label* one : Object().GetAllInChildren<Label>(true))
        if (one->Name() == label) m_labels.emplace_back(one);
    // Makes the next late frame differ from the known hash, so that new labels are fitted.
    m_known = 0;
}

size_t SameFontSize::Fingerprint() const
{
    size_t print = 1;
    auto add = [&](size_t value) { print = print * 1000003 ^ value; };
    for (const Ref<Label>& one : m_labels) {
        if (!one || !one->IsActive()) continue;
        add(std::hash<std::string>()(one->Text()));
        add(static_cast<size_t>(one->Width()));
        add(static_cast<size_t>(one->Height()));
    }
    return print;
}

void SameFontSize::OnLateFrame()
{
    size_t now = Fingerprint();
    if (now == m_known) return;
    m_known = now;
    float smallest = 1e9f;
    for (const Ref<Label>& one : m_labels) {
        if (!one || !one->IsActive()) continue;
        // Lifts the limit set by the last pass. Otherwise the label would report its reduced size,
        // and the common size could not grow again.
        one->SetLargestPrinted(0.0f);
        smallest = std::min(smallest, one->PrintedFontSize());
    }
    for (const Ref<Label>& one : m_labels)
        if (one) one->SetLargestPrinted(smallest);
}
