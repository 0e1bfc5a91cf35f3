// Writes a fight's state as lines "path=value", and hashes them. The same state gives the same lines in every run and
// on every machine; if two states differ, the first different line names the member.
#pragma once

#include "determinism/snapshot/IRootCapture.h"
#include "engine/base/Fields.h"
#include "engine/base/Fnv1a.h"

#include <string>
#include <unordered_map>
#include <vector>

class DeterminismStateWalker final : public IRootCapture
{
public:
    int MaxDepth = 7;         // members of members are written down up to this depth below a root object
    size_t MaxElements = 512; // number of entries of each list or map that are written down
    bool KeepLines = false;   // true: the lines are kept; false: only their hash

    void Reset();
    void Emit(std::string_view path, std::string_view value);
    void CaptureRoot(std::string_view path, Described* object) override;
    void CaptureStatic(std::string_view path, const FieldTable& statics, std::string_view name) override;
    void CaptureStatics(std::string_view path, const FieldTable& statics) override;
    void CaptureFields(std::string_view path, Described* target,
                       std::initializer_list<std::string_view> names) override;

    uint64_t Hash() const { return m_hash; }
    int LineCount() const { return m_lineCount; }
    const std::vector<std::string>& Lines() const { return m_lines; }

    /// Returns the number in its exact decimal form, and its bits: "1.5/3fc00000".
    static std::string Scalar(float value);
    /// Returns the numbers, separated by commas.
    static std::string Scalars(const float* values, size_t count);

private:
    class Deeper;
    void Emit(std::string_view value);
    void Visit(const FieldType& type, void* value, int depth);
    void VisitObject(Described* object, int depth);
    void VisitMember(const Field& field, void* owner, int depth);
    void VisitMembers(const FieldTable& table, void* owner, int depth);
    void VisitNamed(const FieldTable& table, void* owner, std::string_view name);
    void VisitItems(const FieldType& type, void* list, int depth);
    void VisitEntries(const FieldType& type, void* map, int depth);

    std::string TextOf(const FieldType& type, const void* value);
    std::string TextOf(const Action& action);
    std::string TextOf(const AnyRef& ref);
    std::string TextOf(const AnyPtr& ptr);
    struct Met
    {
        int id; // the object's number; objects are numbered in the order in which the walk meets them
        bool isWalked = false;
    };
    Met& NumberOf(const void* object)
    {
        return m_met.try_emplace(object, static_cast<int>(m_met.size()) + 1).first->second;
    }
    std::string IdOf(const void* object) { return "#" + std::to_string(NumberOf(object).id); }

    std::string m_path; // path of the value that is being visited
    uint64_t m_hash = Fnv1a::Offset64;
    int m_lineCount = 0;
    std::vector<std::string> m_lines;
    std::unordered_map<const void*, Met> m_met;
};
