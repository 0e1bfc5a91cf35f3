/*
 * Stores values in one growing byte buffer, with shared assets in a list beside it, and reads them
 * back into existing objects. Write copies a value's plain stretches first, reports its references
 * to the walk, and then writes texts, lists and maps, which lead back to Write for their items.
 * Read mirrors this without the walk. Nothing in the buffer tells what a value is, so reads must
 * follow the writes with the same layouts, after StartReading has reset both positions.
 */
#include "determinism/snapshot/StateColumns.h"

#include "engine/base/program/Log.h"

#include <algorithm>
#include <cstring>

static const char* At(const void* value, ptrdiff_t offset) { return static_cast<const char*>(value) + offset; }
static char* At(void* value, ptrdiff_t offset) { return static_cast<char*>(value) + offset; }

void StateColumns::Clear()
{
    m_size = 0;
    m_assets.clear();
}

std::byte* StateColumns::Append(size_t size)
{
    // At least doubles the buffer when it is full. With 100 bytes, 96 of them used, a request for
    // 8 needs 104, so the buffer grows to 200 and the result points to byte 96. Growing moves the
    // buffer, so a returned pointer must not be used after the next Append.
    if (m_size + size > m_bytes.size()) m_bytes.resize(std::max(m_size + size, 2 * m_bytes.size()));
    m_size += size;
    return m_bytes.data() + m_size - size;
}

const std::byte* StateColumns::Next(size_t size)
{
    m_readBytes += size;
    return m_bytes.data() + m_readBytes - size;
}

static void VisitPointers(const void* value, const StateLayout& layout, HeapWalk& walk)
{
    // This only reports the objects. The references themselves must lie in the plain bytes, since
    // Read has no other step that restores them.
    for (ptrdiff_t offset : layout.pointers) walk.Meet(reinterpret_cast<const AnyPtr*>(At(value, offset))->Target());
    for (ptrdiff_t offset : layout.actions)
        reinterpret_cast<const Action*>(At(value, offset))->ForEachObject([&](HeapObject* known) { walk.Meet(known); });
}

void StateColumns::Write(const void* value, const StateLayout& layout, HeapWalk& walk)
{
    // All stretches are filled before anything else is written, because `to` would be lost if
    // writing a text or list made the buffer grow.
    std::byte* to = Append(layout.plainSize);
    for (const StateLayout::Stretch& stretch : layout.plain) {
        std::memcpy(to, At(value, stretch.offset), stretch.size);
        to += stretch.size;
    }
    VisitPointers(value, layout, walk);
    for (const StateLayout::Place& place : layout.others) WriteOther(At(value, place.offset), *place.type, walk);
}

void StateColumns::Read(void* value, const StateLayout& layout)
{
    const std::byte* from = Next(layout.plainSize);
    for (const StateLayout::Stretch& stretch : layout.plain) {
        std::memcpy(At(value, stretch.offset), from, stretch.size);
        from += stretch.size;
    }
    for (const StateLayout::Place& place : layout.others) ReadOther(At(value, place.offset), *place.type);
}

// --- Texts, lists, maps and shared assets

void StateColumns::WriteOther(const void* value, const FieldType& type, HeapWalk& walk)
{
    switch (type.kind) {
    case FieldKind::Text:
        return WriteText(*static_cast<const std::string*>(value));
    case FieldKind::List: {
        size_t count = type.count(value);
        WriteBytes(&count, sizeof count);
        if (count > 0) WriteItems(type.at(const_cast<void*>(value), 0), count, type.element(), walk);
        return;
    }
    case FieldKind::Map:
        return WriteMap(value, type, walk);
    case FieldKind::Shared:
        // The shared pointer is stored as an object, not as bytes, so that it is counted as an
        // owner and keeps the asset alive until Clear.
        m_assets.push_back(type.share(value));
        return;
    default:
        ASSERT(false, "a value of this kind can't be saved with a fight");
    }
}

void StateColumns::ReadOther(void* value, const FieldType& type)
{
    switch (type.kind) {
    case FieldKind::Text:
        *static_cast<std::string*>(value) = ReadText();
        return;
    case FieldKind::List: {
        size_t count = ReadCount();
        // Resizing may move the items, so their address is taken afterwards.
        type.resize(value, count);
        if (count > 0) ReadItems(type.at(value, 0), count, type.element());
        return;
    }
    case FieldKind::Map:
        return ReadMap(value, type);
    default:
        type.take(value, m_assets[m_readAssets++]);
    }
}

void StateColumns::WriteText(const std::string& text)
{
    size_t size = text.size();
    // The size comes first, so a text may contain zero characters and needs no end mark.
    WriteBytes(&size, sizeof size);
    WriteBytes(text.data(), size);
}

size_t StateColumns::ReadCount()
{
    size_t count;
    // Copied, not read through a pointer, because a count may start at any byte, for example right
    // after a text of three characters.
    std::memcpy(&count, Next(sizeof count), sizeof count);
    return count;
}

std::string_view StateColumns::ReadText()
{
    size_t size = ReadCount();
    return {reinterpret_cast<const char*>(Next(size)), size};
}

void StateColumns::WriteItems(const void* items, size_t count, const FieldType& type, HeapWalk& walk)
{
    const StateLayout& layout = type.layout();
    if (type.isPlain) WriteBytes(items, count * type.size);
    // Plain items are already written as one block. The loop below then only has to report their
    // references, and is skipped if they can't have any.
    if (type.isPlain && layout.pointers.empty() && layout.actions.empty()) return;
    for (size_t i = 0; i < count; ++i) {
        const void* item = At(items, static_cast<ptrdiff_t>(i * type.size));
        type.isPlain ? VisitPointers(item, layout, walk) : Write(item, layout, walk);
    }
}

void StateColumns::ReadItems(void* items, size_t count, const FieldType& type)
{
    if (type.isPlain) {
        std::memcpy(items, Next(count * type.size), count * type.size);
        return;
    }
    for (size_t i = 0; i < count; ++i) Read(At(items, static_cast<ptrdiff_t>(i * type.size)), type.layout());
}

/// Writes all keys first, then all values, so that a map whose keys haven't changed isn't rebuilt.
void StateColumns::WriteMap(const void* map, const FieldType& type, HeapWalk& walk)
{
    ASSERT(type.key().isPlain || type.key().kind == FieldKind::Text,
           "a saved map has numbers, references or texts as keys");
    size_t count = type.count(map);
    WriteBytes(&count, sizeof count);
    auto writeKey = [&](const void* key, void*) { Write(key, type.key().layout(), walk); };
    auto writeItem = [&](const void*, void* item) { Write(item, type.element().layout(), walk); };
    type.forEach(const_cast<void*>(map), std::ref(writeKey));
    type.forEach(const_cast<void*>(map), std::ref(writeItem));
}

void StateColumns::ReadMap(void* map, const FieldType& type)
{
    // Compares the saved keys with those in the map, and rebuilds the map only if they differ. The
    // position of the first key is kept, because the comparison moves the reading position.
    size_t count = ReadCount(), firstKey = m_readBytes;
    const FieldType& keyType = type.key();
    bool isText = keyType.kind == FieldKind::Text;
    bool isSame = count == type.count(map);
    auto compare = [&](const void* key, void*) {
        // After the first difference no more keys are read, since the position will be set back
        // anyway.
        if (!isSame) return;
        isSame = isText ? ReadText() == *static_cast<const std::string*>(key)
                        : std::memcmp(key, Next(keyType.size), keyType.size) == 0;
    };
    type.forEach(map, std::ref(compare));
    if (!isSame) {
        // If 1, 2, 3 were saved and the map has 1, 2, 4, the third key differs: reading starts
        // again at 1, and all three are inserted into the emptied map. If the keys match, this is
        // skipped. In both cases reading continues at the first value.
        m_readBytes = firstKey;
        type.clear(map);
        for (size_t i = 0; i < count; ++i) {
            if (isText) {
                type.insertText(map, ReadText());
            } else {
                alignas(std::max_align_t) std::byte key[sizeof(Action)]; // large enough for every plain value
                std::memcpy(key, Next(keyType.size), keyType.size);
                type.insert(map, key);
            }
        }
    }
    auto readItem = [&](const void*, void* item) { Read(item, type.element().layout()); };
    // Values carry no keys of their own here, so this relies on the map being visited in the order
    // in which its keys were written.
    type.forEach(map, std::ref(readItem));
}
