#include "support/FieldCoverage.h"

#include "engine/base/TypeName.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/scene/StepRoutine.h"

#include <algorithm>
#include <dlfcn.h>

bool IsVirtualTable(const unsigned char* word)
{
    void* address = nullptr;
    std::memcpy(&address, word, sizeof(address));
    Dl_info symbol{};
    return dladdr(address, &symbol) && symbol.dli_sname && std::string_view(symbol.dli_sname).starts_with("_ZTV");
}

static std::string NearestMember(Described& sample, size_t forgotten)
{
    std::string before = "its beginning";
    size_t nearest = 0;
    for (const Field& field : FieldsOf(sample).All()) {
        auto offset = static_cast<size_t>(field.offset);
        if (offset >= forgotten || offset < nearest) continue;
        nearest = offset;
        before = field.name;
    }
    return before;
}

template <class Common, class Construct>
static void Look(const std::string& name, size_t size, Construct construct, std::vector<std::string>& forgotten)
{
    std::vector<size_t> bytes = ForgottenBytes<Common>(size, construct);
    if (bytes.empty()) return;
    std::vector<std::max_align_t> memory(size / sizeof(std::max_align_t) + 1);
    auto* sample = construct(memory.data());
    forgotten.push_back(name + " forgets something behind " + NearestMember(*sample, bytes.front()));
    std::destroy_at(sample);
}

std::vector<std::string> ForgottenMembers()
{
    std::vector<std::string> forgotten;
    for (const auto& [name, kind] : ComponentTypes::All()) Look<Component>(name, kind.size, kind.construct, forgotten);
    for (const HeapClass& kind : HeapClass::All()) {
        std::vector<std::max_align_t> memory(kind.size / sizeof(std::max_align_t) + 1);
        HeapObject* sample = kind.construct(memory.data());
        bool isRoutine = dynamic_cast<StepRoutine*>(sample) != nullptr;
        std::destroy_at(sample);
        if (isRoutine)
            Look<StepRoutine>(
                TypeName(*kind.type), kind.size,
                [&](void* at) { return static_cast<StepRoutine*>(kind.construct(at)); }, forgotten);
        else
            Look<HeapObject>(TypeName(*kind.type), kind.size, kind.construct, forgotten);
    }
    return forgotten;
}
