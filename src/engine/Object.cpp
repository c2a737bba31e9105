#include "engine/Object.h"

#include <vector>

namespace {

// Never destroyed: objects made before `main` may still be released after it.
std::vector<Object*>& pool() {
    static auto* pool = new std::vector<Object*>;
    return *pool;
}

}  // namespace

void Object::release() {
    if (--count_ == 0) delete this;
}

void Object::autorelease() { pool().push_back(this); }

void Object::drainPool() {
    static std::vector<Object*> ending;
    while (!pool().empty()) {  // a destructor may add more
        ending.swap(pool());
        for (Object* object : ending) object->release();
        ending.clear();
    }
}
