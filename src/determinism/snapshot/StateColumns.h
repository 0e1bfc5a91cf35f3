// Values of any kind, written one after the other, and read back in the same order.
#pragma once

#include "engine/base/Fields.h"

#include <cstddef>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

class StateColumns
{
public:
    /// Removes the values. Their memory is kept for the next ones.
    void Clear();
    /// Writes a value, and passes every heap object to which it refers to `walk`.
    void Write(const void* value, const StateLayout& layout, HeapWalk& walk);

    void StartReading() { m_readBytes = m_readAssets = 0; }
    void Read(void* value, const StateLayout& layout);

    std::span<const std::byte> Bytes() const { return {m_bytes.data(), m_size}; }
    const std::vector<std::shared_ptr<void>>& Assets() const { return m_assets; }

private:
    std::byte* Append(size_t size);
    void WriteBytes(const void* from, size_t size) { std::memcpy(Append(size), from, size); }
    void WriteText(const std::string& text);
    void WriteItems(const void* items, size_t count, const FieldType& type, HeapWalk& walk);
    void WriteMap(const void* map, const FieldType& type, HeapWalk& walk);
    void WriteOther(const void* value, const FieldType& type, HeapWalk& walk);

    const std::byte* Next(size_t size);
    size_t ReadCount();
    std::string_view ReadText();
    void ReadItems(void* items, size_t count, const FieldType& type);
    void ReadMap(void* map, const FieldType& type);
    void ReadOther(void* value, const FieldType& type);

    std::vector<std::byte> m_bytes; // this list never becomes shorter, so that its memory is reused
    std::vector<std::shared_ptr<void>> m_assets;
    size_t m_size = 0;
    size_t m_readBytes = 0;
    size_t m_readAssets = 0;
};
