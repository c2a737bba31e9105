// How much a piece of code takes from the heap.
#pragma once

#include <cstddef>

extern size_t heapTaken;  // bytes, given back or not
