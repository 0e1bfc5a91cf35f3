#include "support/FieldCoverage.h"

#include "engine/scene/ComponentTypes.h"

std::vector<std::string> ForgottenMembers()
{
    std::vector<std::string> forgotten;
    for (const auto& [name, kind] : ComponentTypes::All()) {
        std::vector<size_t> bytes = ForgottenBytes<Component>(kind.size, kind.construct);
        if (bytes.empty()) continue;
        std::string before = "its beginning";
        size_t nearest = 0;
        std::unique_ptr<Component> sample = kind.make();
        for (const Field& field : FieldsOf(*sample).All()) {
            auto offset = static_cast<size_t>(field.offset);
            if (offset >= bytes.front() || offset < nearest) continue;
            nearest = offset;
            before = field.name;
        }
        forgotten.push_back(name + " forgets something behind " + before);
    }
    return forgotten;
}
