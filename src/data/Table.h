// Records by id, in the order in which they were added. Held by value: whoever remembers one keeps its id.
#pragma once

#include <algorithm>
#include <map>
#include <optional>
#include <utility>
#include <vector>

#include "foundation/Constants.h"

/// InvalidID and NetInvalidID say that there is no train, captain or station.
inline constexpr bool isId(int id) { return id != InvalidID && id != NetInvalidID; }

template <class T>
class Table {
    template <class Records>
    class Walk {
     public:
        Walk(Records& records, std::vector<int>::const_iterator at) : records_(&records), at_(at) {}
        auto& operator*() const { return records_->find(*at_)->second; }
        Walk& operator++() { return ++at_, *this; }
        bool operator==(const Walk& other) const { return at_ == other.at_; }

     private:
        Records* records_;
        std::vector<int>::const_iterator at_;
    };

 public:
    T* find(int id) {
        const auto found = records_.find(id);
        return found == records_.end() ? nullptr : &found->second;
    }
    const T* find(int id) const { return const_cast<Table*>(this)->find(id); }

    /// A known id keeps its place in the order.
    T& put(int id, T record) {
        const auto [entry, isNew] = records_.insert_or_assign(id, std::move(record));
        if (isNew) order_.push_back(id);
        return entry->second;
    }
    std::optional<T> take(int id) {
        auto node = records_.extract(id);
        if (!node) return {};
        std::erase(order_, id);
        return std::move(node.mapped());
    }
    void clear() {
        records_.clear();
        order_.clear();
    }

    int size() const { return static_cast<int>(order_.size()); }
    bool empty() const { return order_.empty(); }
    const std::vector<int>& ids() const { return order_; }

    auto begin() { return Walk(records_, order_.begin()); }
    auto end() { return Walk(records_, order_.end()); }
    auto begin() const { return Walk(records_, order_.begin()); }
    auto end() const { return Walk(records_, order_.end()); }

 private:
    std::map<int, T> records_;
    std::vector<int> order_;
};
