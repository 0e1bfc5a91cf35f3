#include "engine/base/Fields.h"

#include <benchmark/benchmark.h>
#include <cstring>

namespace {

struct Card : HeapObject
{
    int id = 0;
    bool isUsed = false;
    float energy = 0.0f;
    int tier = 0;
    Vec3 place{0.0f};
    float coolDownSeconds = 0.0f;
    bool isSpecial = false;
    Ptr<Card> link;
    int rank = 0;
    void Describe(Fields& f) override
    {
        MEMBERS(f, id, isUsed, energy, tier, place, coolDownSeconds, isSpecial, link, rank);
    }
};

/// 2,000 objects of nine members, each reached through the one before.
struct Chain
{
    Heap heap;
    Ptr<Card> first;
    std::vector<std::byte> saved = std::vector<std::byte>(2000 * sizeof(Card));

    Chain()
    {
        for (int i = 0; i < 2000; ++i) {
            Ptr<Card> card = heap.Make<Card>();
            card->link = first;
            first = card;
        }
    }
    template <class Copy> void Walk(Copy copy)
    {
        std::byte* place = saved.data();
        for (HeapObject* object = first.Get(); object;) {
            char* members = reinterpret_cast<char*>(static_cast<Described*>(object));
            const StateLayout& layout = FieldsOf(*object).Layout();
            for (const StateLayout::Stretch& stretch : layout.plain) {
                copy(place, members + stretch.offset, stretch.size);
                place += stretch.size;
            }
            object = reinterpret_cast<AnyPtr*>(members + layout.pointers[0])->Target();
        }
    }
};

}

static void SaveTheMembersOf2000Objects(benchmark::State& state)
{
    Chain chain;
    for (auto _ : state) chain.Walk([](void* saved, void* live, size_t size) { std::memcpy(saved, live, size); });
}
BENCHMARK(SaveTheMembersOf2000Objects)->Unit(benchmark::kMicrosecond);

static void RestoreTheMembersOf2000Objects(benchmark::State& state)
{
    Chain chain;
    chain.Walk([](void* saved, void* live, size_t size) { std::memcpy(saved, live, size); });
    for (auto _ : state) chain.Walk([](void* saved, void* live, size_t size) { std::memcpy(live, saved, size); });
}
BENCHMARK(RestoreTheMembersOf2000Objects)->Unit(benchmark::kMicrosecond);
