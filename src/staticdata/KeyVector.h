// Elements by key and in the order in which they were added: static tables, lists from the server.
// The container does not own them. Search m_map, walk m_vec.
#pragma once

#include <algorithm>
#include <map>
#include <vector>

template <class T>
class KeyVector {
 public:
    std::map<int, T*> m_map;  // where a key was added twice, the last element
    std::vector<T*> m_vec;    // every element

    void Add(int key, T* element) {
        m_map.insert_or_assign(m_map.end(), key, element);
        m_vec.push_back(element);
    }

    // Hands the element back to the caller; null without one.
    T* Remove(int key) {
        const auto entry = m_map.find(key);
        if (entry == m_map.end()) return nullptr;
        T* element = entry->second;
        m_map.erase(entry);
        if (const auto place = std::ranges::find(m_vec, element); place != m_vec.end()) m_vec.erase(place);
        return element;
    }

    // Deletes the elements, for an owner of elements made with new.
    void ReleaseElement() {
        for (T* element : m_vec) delete element;
        m_vec.clear();
        m_map.clear();
    }
};
