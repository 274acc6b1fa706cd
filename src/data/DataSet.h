// The configuration data as one complete set. A load fills a new set and publishes it in one step; until then everybody
// goes on reading the old one.
#pragma once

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
        const std::size_t slot = SlotOf<Part>();
        if (slot >= parts.size()) parts.resize(slot + 1);
        if (!parts[slot]) parts[slot] = std::make_shared<Part>();
        return *static_cast<Part*>(parts[slot].get());
    }
    template <class Part>
    const Part& Of() const {
        static const Part empty;
        const std::size_t slot = SlotOf<Part>();
        return slot < parts.size() && parts[slot] ? *static_cast<const Part*>(parts[slot].get()) : empty;
    }

    /// What all lookups read from now on.
    static const DataSet& Current() { return *current; }
    static void Publish(std::shared_ptr<const DataSet> set) { current = std::move(set); }

    /// A record of the current set for somebody who keeps it: a later load doesn't take it away.
    template <class Record>
    static std::shared_ptr<const Record> Keep(const Record* record) {
        return record ? std::shared_ptr<const Record>(current, record) : nullptr;
    }

private:
    static std::size_t NextSlot() {
        static std::size_t slots = 0;
        return slots++;
    }
    template <class Part>
    static std::size_t SlotOf() {
        static const std::size_t slot = NextSlot();
        return slot;
    }

    static inline std::shared_ptr<const DataSet> current = std::make_shared<DataSet>();

    std::vector<std::shared_ptr<void>> parts;
};

/// Base of the registries: each is a part of the data set.
template <class Part>
struct Registry {
    static const Part& Instance() { return DataSet::Current().Of<Part>(); }
};

/// Records by key, in the order in which they came. They stay where they are while others are added.
template <class Record, class Key = int>
class Rows {
public:
    Rows() = default;
    Rows(const Rows&) = delete;

    /// The new record; nothing when the key is taken: the first one stays.
    Record* Add(const Key& key, Record record) {
        const auto [place, isNew] = byKey.try_emplace(key, nullptr);
        if (!isNew) return nullptr;
        return place->second = &records.emplace_back(std::move(record));
    }

    const Record* Find(const Key& key) const {
        const auto found = byKey.find(key);
        return found == byKey.end() ? nullptr : found->second;
    }
    Record* Find(const Key& key) { return const_cast<Record*>(std::as_const(*this).Find(key)); }

    std::size_t size() const { return records.size(); }
    bool empty() const { return records.empty(); }
    auto begin() const { return records.begin(); }
    auto end() const { return records.end(); }

private:
    std::deque<Record> records;
    std::unordered_map<Key, Record*> byKey;
};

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
