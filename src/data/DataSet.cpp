/*
 * Keeps the present data set behind one shared pointer and stores the parts of each set by slot
 * number.
 */
#include "data/DataSet.h"

namespace {

std::shared_ptr<const DataSet>& Present() {
    // Starts with an empty set, so lookups before the first Publish find empty parts.
    static std::shared_ptr<const DataSet> set = std::make_shared<DataSet>();
    return set;
}

}  // namespace

const DataSet& DataSet::Current() { return *Present(); }
void DataSet::Publish(std::shared_ptr<const DataSet> set) { Present() = std::move(set); }

void DataSet::Fill(const std::shared_ptr<DataSet>& set, void (*step)(DataSet&)) {
    // The destructor puts the previous set back even when the step throws, and the shared pointer
    // keeps that set alive meanwhile. After Fill the new set still has to be published.
    const struct Exchange {
        explicit Exchange(DataSet& set) : set(set) { set.before = before.get(); }
        ~Exchange() {
            set.before = nullptr;
            Publish(before);
        }
        DataSet& set;
        const std::shared_ptr<const DataSet> before = Present();
    } exchange(*set);
    Publish(set);
    step(*set);
}

std::size_t DataSet::NextSlot() {
    static std::size_t slots = 0;
    // Numbers are shared by all sets, so a set may have fewer places than there are slots.
    return slots++;
}

std::shared_ptr<void>& DataSet::At(std::size_t slot) {
    if (slot >= parts.size()) parts.resize(slot + 1);
    return parts[slot];
}
const void* DataSet::Find(std::size_t slot) const { return slot < parts.size() ? parts[slot].get() : nullptr; }

bool RowIndex::Add(std::int64_t key, std::size_t place) { return places.try_emplace(key, place).second; }
std::size_t RowIndex::Find(std::int64_t key) const {
    const auto found = places.find(key);
    return found == places.end() ? none : found->second;
}
