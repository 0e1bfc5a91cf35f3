#include "core/wiring/MemberPlace.h"

#include "engine/data/JsonRecords.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/widgets/Widget.h"

Described* MemberPlace::Object() const
{
    if (!value) return nullptr;
    if (!type) return static_cast<Described*>(value);
    if (type->kind == FieldKind::Ref) return static_cast<AnyRef*>(value)->Target();
    if (type->kind == FieldKind::Ptr) return static_cast<AnyPtr*>(value)->Target();
    return nullptr;
}

MemberPlace MemberPlace::Member(std::string_view name) const
{
    if (Described* object = Object()) {
        const Field* field = FieldsOf(*object).Find(name);
        auto* tracked = dynamic_cast<Tracked*>(object);
        if (!field || field->isSkipped) return {};
        return {field->type, field->In(object), tracked ? tracked : owner.Get()};
    }
    if (!value || type->kind != FieldKind::Record) return {};
    const Field* field = type->record().Find(name);
    return field && !field->isSkipped ? MemberPlace{field->type, field->In(value), owner} : MemberPlace{};
}

MemberPlace MemberPlace::FindByPath(std::string_view path, char separator) const
{
    size_t end = path.find(separator);
    MemberPlace member = Member(path.substr(0, end));
    return end == std::string_view::npos ? member : member.FindByPath(path.substr(end + 1), separator);
}

Json MemberPlace::ToJson() const { return type ? ::ToJson(*type, value) : ::ToJson(*Object()); }

Result<void> MemberPlace::FillFrom(const Json& data) const
{
    if (data.IsNull()) return Failure{"there is nothing to read"};
    return type ? ReplaceFromJson(data, *type, value) : ReplaceFromJson(data, *Object());
}

void MemberPlace::MarkChanged() const
{
    if (auto* widget = dynamic_cast<Widget*>(owner.Get())) widget->MarkChanged();
}

MemberPlace MemberPlace::Of(Described* object) { return {nullptr, object, dynamic_cast<Tracked*>(object)}; }

Component* FindComponent(Tracked* object, std::string_view className)
{
    auto* sceneObject = dynamic_cast<SceneObject*>(object);
    if (!sceneObject) return dynamic_cast<Component*>(object);
    for (const auto& component : sceneObject->Components())
        if (ComponentTypes::NameOf(*component) == className) return component.get();
    return nullptr;
}
