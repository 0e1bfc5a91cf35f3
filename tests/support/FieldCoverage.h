// Finds members that a class initialises but neither lists nor skips in Describe: they would be lost from a saved
// state.
#pragma once

#include "engine/base/Fields.h"

#include <cstring>
#include <memory>
#include <new>
#include <string>
#include <vector>

/// Whether a word of an object holds a class's table of virtual functions: no member, but the mark of an interface.
bool IsVirtualTable(const unsigned char* word);

/// Offsets of the forgotten bytes, counted from the object. Empty when Describe is complete. The part that belongs to
/// Common, a base that looks after itself, is left out. The object is built by construct(memory).
template <class Common, class Construct> std::vector<size_t> ForgottenBytes(size_t objectSize, Construct construct)
{
    // Built over two patterns: what reads the same both times was initialised, the rest is padding.
    auto build = [&](unsigned char pattern, std::vector<bool>* isListed) {
        constexpr size_t alignment = 16;
        auto memory = std::make_unique<std::byte[]>(objectSize + alignment);
        auto start = reinterpret_cast<uintptr_t>(memory.get());
        auto* place = reinterpret_cast<unsigned char*>((start + alignment - 1) / alignment * alignment);
        std::memset(place, pattern, objectSize);
        auto* object = construct(place);
        std::vector<unsigned char> bytes(place, place + objectSize);
        if (isListed) {
            auto mark = [&](const void* from, size_t size) {
                size_t begin = static_cast<size_t>(static_cast<const unsigned char*>(from) - place);
                for (size_t i = begin; i < begin + size; ++i) (*isListed)[i] = true;
            };
            for (size_t i = 0; i + sizeof(void*) <= objectSize; i += sizeof(void*))
                if (IsVirtualTable(place + i)) mark(place + i, sizeof(void*));
            mark(static_cast<Common*>(object), sizeof(Common));
            for (const Field& field : FieldsOf(*object).All())
                mark(field.In(static_cast<Described*>(object)), field.type->size);
        }
        std::destroy_at(object);
        return bytes;
    };
    std::vector<bool> isListed(objectSize);
    std::vector<unsigned char> first = build(0xAA, &isListed);
    std::vector<unsigned char> second = build(0x55, nullptr);
    std::vector<size_t> forgotten;
    for (size_t i = 0; i < objectSize; ++i)
        if (first[i] == second[i] && !isListed[i]) forgotten.push_back(i);
    return forgotten;
}
template <class T, class Common = HeapObject> std::vector<size_t> ForgottenBytes()
{
    return ForgottenBytes<Common>(sizeof(T), [](void* memory) { return new (memory) T; });
}

/// Over all registered component classes and all that the program makes on heaps, each as "PanelPopupOk forgets
/// something behind labelTitle".
std::vector<std::string> ForgottenMembers();
