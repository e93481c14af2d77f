// Entries in the order they were made, for passes in which any of them may come or go: one made during a
// pass waits for the next, one removed is not visited any more and dies after the pass. A pass by itself
// allocates nothing.
#pragma once

#include <algorithm>
#include <cstddef>
#include <memory>
#include <utility>
#include <vector>

struct PassEntry {
    std::size_t slot = 0;
    bool removed = false;
};

template <class Entry>   // derives from PassEntry
class PassList {
public:
    Entry* add(std::unique_ptr<Entry> entry) {
        if (passes_ == 0 && holes_ > 16 && holes_ > entries_.size() / 2) closeHoles();
        entry->slot = entries_.size();
        entries_.push_back(std::move(entry));
        return entries_.back().get();
    }

    void remove(Entry* entry) {
        entry->removed = true;
        std::unique_ptr<Entry> gone = std::move(entries_[entry->slot]);
        ++holes_;
        if (passes_ > 0) removed_.push_back(std::move(gone));
    }

    template <class F>
    void pass(F&& visit) {
        if (passes_ == 0 && holes_ > 0) closeHoles();
        ++passes_;
        const std::size_t count = entries_.size();
        for (std::size_t i = 0; i < count; ++i)
            if (Entry* entry = entries_[i].get()) visit(*entry);
        if (--passes_ > 0) return;
        while (!removed_.empty()) {
            std::vector<std::unique_ptr<Entry>> gone;
            gone.swap(removed_);
        }
    }

    std::size_t size() const { return entries_.size() - holes_; }
    bool isPassing() const { return passes_ > 0; }

private:
    void closeHoles() {
        std::erase(entries_, nullptr);
        for (std::size_t i = 0; i < entries_.size(); ++i) entries_[i]->slot = i;
        holes_ = 0;
    }

    std::vector<std::unique_ptr<Entry>> entries_, removed_;
    std::size_t holes_ = 0;
    int passes_ = 0;
};
