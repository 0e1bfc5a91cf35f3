// How each C++ type becomes a FieldType. Included by Fields.h only.

template <class T> struct IsVector : std::false_type
{};
template <> struct IsVector<Vec2> : std::true_type
{};
template <> struct IsVector<Vec3> : std::true_type
{};
template <> struct IsVector<Vec4> : std::true_type
{};
template <> struct IsVector<Quat> : std::true_type
{};

template <class T> constexpr FieldType PlainType(FieldKind kind)
{
    FieldType type;
    type.kind = kind;
    type.size = sizeof(T);
    type.isPlain = std::is_trivially_destructible_v<T> && kind != FieldKind::Record && kind != FieldKind::List;
    type.typeName = typeid(T).name();
    type.copy = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
    type.duplicate = [](const void* value) -> void* { return new T(*static_cast<const T*>(value)); };
    type.free = [](void* duplicate) { delete static_cast<T*>(duplicate); };
    return type;
}

/// Specialise it to teach Fields a container of your own.
template <class T> struct FieldTypeFor
{
    static FieldType Make()
    {
        if constexpr (std::is_same_v<T, bool>) {
            return PlainType<T>(FieldKind::Bool);
        } else if constexpr (std::is_enum_v<T>) {
            FieldType type = PlainType<T>(FieldKind::Int);
            type.isSigned = std::is_signed_v<std::underlying_type_t<T>>;
            type.typeName = typeid(T).name();
            if constexpr (requires(T value) { NamesOf(value); })
                type.names = []() -> const EnumTable& { return NamesOf(T{}); };
            return type;
        } else if constexpr (std::is_integral_v<T>) {
            FieldType type = PlainType<T>(FieldKind::Int);
            type.isSigned = std::is_signed_v<T>;
            return type;
        } else if constexpr (std::is_floating_point_v<T>) {
            return PlainType<T>(FieldKind::Float);
        } else if constexpr (std::is_same_v<T, std::string>) {
            return PlainType<T>(FieldKind::Text);
        } else if constexpr (IsVector<T>::value) {
            return PlainType<T>(FieldKind::Vector);
        } else if constexpr (std::is_same_v<T, Color>) {
            return PlainType<T>(FieldKind::Color);
        } else {
            static_assert(
                requires(T & value, Fields & f) { value.Describe(f); },
                "This type is no field: give it a Describe, or list the member with Skip.");
            FieldType type = PlainType<T>(FieldKind::Record);
            type.record = []() -> const FieldTable& { return FieldsOf<T>(); };
            type.construct = [](void* memory) { new (memory) T; };
            type.destroy = [](void* record) { static_cast<T*>(record)->~T(); };
            return type;
        }
    }
};

template <class T> struct FieldTypeFor<Ref<T>>
{
    static FieldType Make()
    {
        FieldType type = PlainType<Ref<T>>(FieldKind::Ref);
        type.typeName = typeid(T).name();
        type.accepts = [](const Tracked* target) { return dynamic_cast<const T*>(target) != nullptr; };
        return type;
    }
};

template <class T> struct FieldTypeFor<Ptr<T>>
{
    static FieldType Make() { return PlainType<Ptr<T>>(FieldKind::Ptr); }
};

template <> struct FieldTypeFor<Action>
{
    static FieldType Make() { return PlainType<Action>(FieldKind::Action); }
};

template <class T> struct FieldTypeFor<std::shared_ptr<T>>
{
    static FieldType Make()
    {
        using Shared = std::shared_ptr<T>;
        FieldType type = PlainType<Shared>(FieldKind::Shared);
        type.share = [](const void* field) -> std::shared_ptr<void> {
            return std::const_pointer_cast<std::remove_const_t<T>>(*static_cast<const Shared*>(field));
        };
        type.take = [](void* field, std::shared_ptr<void> asset) {
            *static_cast<Shared*>(field) = std::static_pointer_cast<T>(std::move(asset));
        };
        return type;
    }
};

template <class T> struct FieldTypeFor<std::vector<T>>
{
    static FieldType Make()
    {
        static_assert(!std::is_same_v<T, bool>, "Use a vector of uint8_t: bits have no address.");
        using List = std::vector<T>;
        FieldType type = PlainType<List>(FieldKind::List);
        type.element = FieldTypeOf<T>;
        type.count = [](const void* list) { return static_cast<const List*>(list)->size(); };
        type.resize = [](void* list, size_t count) {
            static_cast<List*>(list)->resize(count);
            return true;
        };
        type.at = [](void* list, size_t index) -> void* { return &(*static_cast<List*>(list))[index]; };
        return type;
    }
};

template <class T, size_t N> struct FieldTypeFor<std::array<T, N>>
{
    static FieldType Make()
    {
        using List = std::array<T, N>;
        FieldType type = PlainType<List>(FieldKind::List);
        type.element = FieldTypeOf<T>;
        type.fixedCount = N;
        type.count = [](const void*) { return N; };
        type.resize = [](void*, size_t count) { return count == N; };
        type.at = [](void* list, size_t index) -> void* { return &(*static_cast<List*>(list))[index]; };
        return type;
    }
};

template <class Map> FieldType MapType()
{
    using Key = typename Map::key_type;
    FieldType type = PlainType<Map>(FieldKind::Map);
    type.key = FieldTypeOf<Key>;
    type.element = FieldTypeOf<typename Map::mapped_type>;
    type.count = [](const void* map) { return static_cast<const Map*>(map)->size(); };
    type.forEach = [](void* map, const std::function<void(const void* key, void* value)>& use) {
        for (auto& [key, value] : *static_cast<Map*>(map)) use(&key, &value);
    };
    type.insert = [](void* map, const void* key) -> void* {
        return &(*static_cast<Map*>(map))[*static_cast<const Key*>(key)];
    };
    type.insertText = [](void* map, std::string_view text) -> void* {
        Key key{};
        return SetFromText(FieldTypeOf<Key>(), &key, text) ? &(*static_cast<Map*>(map))[key] : nullptr;
    };
    type.clear = [](void* map) { static_cast<Map*>(map)->clear(); };
    return type;
}
template <class Key, class T> struct FieldTypeFor<std::map<Key, T>>
{
    static FieldType Make() { return MapType<std::map<Key, T>>(); }
};
template <class Key, class T> struct FieldTypeFor<OrderedMap<Key, T>>
{
    static FieldType Make() { return MapType<OrderedMap<Key, T>>(); }
};

StateLayout TakenApart(const FieldType& type);

template <class T> const FieldType& FieldTypeOf()
{
    static const FieldType type = [] {
        FieldType made = FieldTypeFor<T>::Make();
        made.layout = []() -> const StateLayout& {
            static const StateLayout layout = TakenApart(FieldTypeOf<T>());
            return layout;
        };
        return made;
    }();
    return type;
}

template <class Record> const FieldTable& FieldsOf()
{
    static const FieldTable table = [] {
        Record record{};
        return FieldTable(&record, [](void* one, Fields& f) { static_cast<Record*>(one)->Describe(f); });
    }();
    return table;
}

template <class T> const FieldTable& StaticsOf()
{
    static const FieldTable table(Statics(), [](void*, Fields& f) { T::DescribeStatics(f); });
    return table;
}

template <class C, class R, class... A> Method::Method(std::string_view methodName, R (C::*method)(A...))
    : name(methodName), argumentCount(sizeof...(A)), m_call(CallAs<C, R, A...>), m_isRoutine(std::is_same_v<R, Routine>)
{
    static_assert(sizeof method <= sizeof m_method);
    std::memcpy(m_method.data(), &method, sizeof method);
}

template <class C, class R, class... A>
bool Method::CallAs(const Method& method, Described& object, Arguments arguments, void* routine)
{
    R (C::*called)(A...);
    std::memcpy(&called, method.m_method.data(), sizeof called);
    if (arguments.size() < sizeof...(A)) return false;
    std::tuple<std::decay_t<A>...> values;
    auto read = [next = arguments.begin()](auto&... value) mutable { return (next++->To(value) && ...); };
    if (!std::apply(read, values)) return false;
    const auto call = [&](auto&... value) { return (static_cast<C&>(object).*called)(value...); };
    if constexpr (std::is_same_v<R, Routine>) {
        R started = std::apply(call, values);
        if (routine) *static_cast<R*>(routine) = std::move(started);
    } else {
        std::apply(call, values);
    }
    return true;
}
