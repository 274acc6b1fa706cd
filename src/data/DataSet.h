// The configuration data as one complete set. A load fills a new set and publishes it in one step; until then everybody
// goes on reading the old one.
#pragma once

#include <algorithm>
#include <cstdint>
#include <deque>
#include <memory>
#include <unordered_map>
#include <utility>
#include <vector>

class DataSet {
public:
    /// The part of that type, made at the first call.
    template <class Part>
    Part& Of() {
        std::shared_ptr<void>& part = At(SlotOf<Part>());
        if (!part) part = std::make_shared<Part>();
        return *static_cast<Part*>(part.get());
    }
    template <class Part>
    const Part& Of() const {
        if (const void* const part = Find(SlotOf<Part>())) return *static_cast<const Part*>(part);
        static const Part empty;
        return empty;
    }

    /// What all lookups read from now on.
    static const DataSet& Current();
    static void Publish(std::shared_ptr<const DataSet> set);

    /// Runs a step that fills the set. Lookups within it read that set: a table finds the texts that came before it.
    static void Fill(const std::shared_ptr<DataSet>& set, void (*step)(DataSet&));

    /// Within a step whose table can't be used: what the set before has stays.
    template <class Part>
    void TakeFromBefore() {
        const std::size_t slot = SlotOf<Part>();
        if (before && before->Find(slot)) At(slot) = before->parts[slot];
    }

    /// A record of its own for somebody who keeps it: a later load doesn't take it away, and all others can go.
    template <class Record>
    static std::shared_ptr<const Record> Keep(const Record* record) {
        return record ? std::make_shared<const Record>(*record) : nullptr;
    }

private:
    std::shared_ptr<void>& At(std::size_t slot);
    const void* Find(std::size_t slot) const;

    static std::size_t NextSlot();
    template <class Part>
    static std::size_t SlotOf() {
        static const std::size_t slot = NextSlot();
        return slot;
    }

    std::vector<std::shared_ptr<void>> parts;
    const DataSet* before = nullptr;  // only while a step fills this one
};

/// Base of the registries: each is a part of the data set.
template <class Part>
struct Registry {
    static const Part& Instance() { return DataSet::Current().Of<Part>(); }
};

/// Where the row of a key lies. One for all kinds of rows, since these headers are in nearly every file.
class RowIndex {
public:
    static constexpr std::size_t none = std::size_t(-1);

    bool Add(std::int64_t key, std::size_t place);  // false when the key is taken
    std::size_t Find(std::int64_t key) const;

private:
    std::unordered_map<std::int64_t, std::size_t> places;
};

/// Records by key, in the order in which they came. They stay where they are while others are added.
template <class Record, class Key = int>
class Rows {
public:
    Rows() = default;
    Rows(const Rows&) = delete;

    /// The new record; nothing when the key is taken: the first one stays.
    Record* Add(Key key, Record record) {
        return index.Add(std::int64_t(key), records.size()) ? &records.emplace_back(std::move(record)) : nullptr;
    }

    const Record* Find(Key key) const {
        const std::size_t place = index.Find(std::int64_t(key));
        return place == RowIndex::none ? nullptr : &records[place];
    }
    Record* Find(Key key) { return const_cast<Record*>(std::as_const(*this).Find(key)); }

    std::size_t size() const { return records.size(); }
    bool empty() const { return records.empty(); }
    auto begin() const { return records.begin(); }
    auto end() const { return records.end(); }

private:
    std::deque<Record> records;
    RowIndex index;
};

/// A row that is picked more often the higher its weight.
struct RandomObject {
    int Weight = 0;
};

/// As an int; what is too large for one stays at its limit. For sums and products of what tables hold.
constexpr int Clamped(std::int64_t value) { return int(std::clamp<std::int64_t>(value, INT32_MIN, INT32_MAX)); }

/// What `map` holds under that key, or nothing.
template <class Map>
auto FindIn(Map& map, const typename Map::key_type& key) -> decltype(&map.begin()->second) {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}

/// The same as a copy, or the other value.
template <class Map>
typename Map::mapped_type ValueIn(const Map& map, const typename Map::key_type& key,
                                  typename Map::mapped_type otherwise = {}) {
    const auto found = map.find(key);
    return found == map.end() ? otherwise : found->second;
}

/// Pointers to the rows that pass the test, in their order.
template <class List, class Test>
auto FindAll(const List& rows, const Test& fits) {
    std::vector<decltype(&*rows.begin())> found;
    for (const auto& row : rows) {
        if (fits(row)) found.push_back(&row);
    }
    return found;
}
