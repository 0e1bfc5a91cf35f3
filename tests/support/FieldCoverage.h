// Finds members that a class initialises but neither lists nor skips in Describe: they would be lost from a saved
// state.
#pragma once

#include "engine/base/Fields.h"

#include <cstring>
#include <memory>
#include <new>
#include <vector>

/// Offsets of the forgotten bytes, counted from the object. Empty when Describe is complete. The part that belongs to
/// Common, a base that looks after itself, is left out.
template <class T, class Common = HeapObject> std::vector<size_t> ForgottenBytes()
{
    // Built over two patterns: what reads the same both times was initialised, the rest is padding.
    auto build = [](unsigned char pattern, std::vector<bool>* isListed) {
        auto memory = std::make_unique<std::byte[]>(sizeof(T) + alignof(T));
        auto start = reinterpret_cast<uintptr_t>(memory.get());
        auto* place = reinterpret_cast<unsigned char*>((start + alignof(T) - 1) / alignof(T) * alignof(T));
        std::memset(place, pattern, sizeof(T));
        T* object = new (place) T;
        std::vector<unsigned char> bytes(place, place + sizeof(T));
        if (isListed) {
            auto mark = [&](const void* from, size_t size) {
                size_t begin = static_cast<size_t>(static_cast<const unsigned char*>(from) - place);
                for (size_t i = begin; i < begin + size; ++i) (*isListed)[i] = true;
            };
            mark(static_cast<Common*>(object), sizeof(Common));
            for (const Field& field : FieldsOf(*object).All())
                mark(field.In(static_cast<Described*>(object)), field.type->size);
        }
        object->~T();
        return bytes;
    };
    std::vector<bool> isListed(sizeof(T));
    std::vector<unsigned char> first = build(0xAA, &isListed);
    std::vector<unsigned char> second = build(0x55, nullptr);
    std::vector<size_t> forgotten;
    for (size_t i = 0; i < sizeof(T); ++i)
        if (first[i] == second[i] && !isListed[i]) forgotten.push_back(i);
    return forgotten;
}
