/*
 * Wraps another random source and writes a text line for each draw before passing the draw on, so
 * the run gets the same numbers as without it. A line joins the step from the callback, the inner
 * source's draw count and the calling functions. Record comes before the inner call, so the count
 * is the one that stood before this draw.
 */
#include "determinism/proof/RngSiteRecorder.h"

#include "determinism/run/DeterminismMode.h"
#include "engine/base/Fields.h"
#include "engine/base/TypeName.h"
#include "engine/base/program/CallStack.h"

namespace {

/// Returns the functions that asked for the random number, without those of this folder: "Card.Draw < Deck.Deal".
std::string Caller()
{
    constexpr int shown = 4;
    std::string text;
    int count = 0;
    for (const std::string& function : CallingFunctions()) {
        // The last test drops entries that have no name before the parameter list; they would
        // leave a gap in the chain.
        if (function.starts_with("RngSiteRecorder::") || function.starts_with("Det::") || function.find('(') == 0)
            continue;
        // Cuts off the parameters: "Deck.Deal(int)" becomes "Deck.Deal".
        const std::string name = function.substr(0, function.find('('));
        text += (count ? " < " : "") + name;
        if (++count == shown) break;
    }
    return text.empty() ? "?" : text;
}

}

RngSiteRecorder::RngSiteRecorder(std::shared_ptr<IRandomSource> inner, std::function<int()> relativeFrame,
                                 const std::string& path)
    : _inner(std::move(inner)), _relFrame(std::move(relativeFrame)), _writer(path, std::ios::binary | std::ios::trunc)
{
    // typeid names the class really in use only when given the object, not the pointer; `inner`
    // must therefore not be null.
    const IRandomSource& source = *_inner;
    _writer << "# rng sites: <roundRelFrame> <drawIndex> <caller>  (inner=" << TypeName(typeid(source)) << ")\n";
}

int RngSiteRecorder::Range(int minInclusive, int maxExclusive)
{
    Record();
    return _inner->Range(minInclusive, maxExclusive);
}

float RngSiteRecorder::Range(float minInclusive, float maxInclusive)
{
    Record();
    return _inner->Range(minInclusive, maxInclusive);
}

float RngSiteRecorder::Value()
{
    Record();
    return _inner->Value();
}

void RngSiteRecorder::Reset(uint64_t seed)
{
    _inner->Reset(seed);
    _writer << "# reset seed=" << seed << '\n';
}

void RngSiteRecorder::Record()
{
    if (!_writer) return; // nothing is recorded if the disk is full, and the fight goes on
    _writer << _relFrame() << ' ' << DrawCount() << ' ' << Caller()
            << (DeterminismMode::IsResimulating() ? " [resim]\n" : "\n");
}

void RngSiteRecorder::Describe(Fields& f) { SKIPPED(f, _inner, _relFrame, _writer); }
