#include "tests/net/Heap.h"

#include <cstdlib>
#include <new>

size_t heapTaken = 0;

void* operator new(size_t size) {
    heapTaken += size;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void* operator new(size_t size, const std::nothrow_t&) noexcept {
    heapTaken += size;
    return std::malloc(size);
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }
