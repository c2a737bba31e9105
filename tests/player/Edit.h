// A test may set the hub's stores by hand, where the game only reads them.
#pragma once

template <class T>
T& edit(const T& store) {
    return const_cast<T&>(store);
}
