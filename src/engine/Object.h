// Reference-counted base of everything in the scene, with owning (Ref) and weak (Weak) handles.
// Objects that are removed or released by their owner live to the end of the frame, so that a
// callback may destroy its own sender and still run on.
#pragma once

#include <functional>
#include <memory>
#include <utility>

/// Base of whatever a Weak handle can watch; also for plain classes outside the scene.
class Tracked {
 public:
    Tracked() = default;
    Tracked(const Tracked&) {}
    Tracked& operator=(const Tracked&) { return *this; }

 protected:
    ~Tracked() = default;

 private:
    template <class T>
    friend class Weak;
    std::shared_ptr<char> life() const {
        if (!life_) life_ = std::make_shared<char>();
        return life_;
    }
    mutable std::shared_ptr<char> life_;
};

/// Null as soon as its object is gone.
template <class T>
class Weak {
 public:
    Weak() = default;
    Weak(T* object) : object_(object) {
        if (object) life_ = static_cast<const Tracked*>(object)->life();
    }
    T* get() const { return life_.expired() ? nullptr : object_; }
    T* operator->() const { return get(); }
    explicit operator bool() const { return get(); }

 private:
    T* object_ = nullptr;
    std::weak_ptr<char> life_;
};

class Object : public Tracked {
 public:
    Object() = default;
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object() = default;

    void retain() { ++count_; }
    void release();      // the last one destroys
    void autorelease();  // released at the end of the frame
    int refCount() const { return count_; }

    /// Ends the frame's pool; called once a frame step, never inside a callback.
    static void drainPool();

 private:
    int count_ = 1;
};

/// Keeps an object alive.
template <class T>
class Ref {
 public:
    Ref() = default;
    Ref(T* object) : object_(object) {
        if (object_) object_->retain();
    }
    Ref(const Ref& o) : Ref(o.object_) {}
    Ref(Ref&& o) noexcept : object_(std::exchange(o.object_, nullptr)) {}
    ~Ref() {
        if (object_) object_->release();
    }
    Ref& operator=(Ref o) noexcept {
        std::swap(object_, o.object_);
        return *this;
    }
    T* get() const { return object_; }
    T* operator->() const { return object_; }
    T& operator*() const { return *object_; }
    operator T*() const { return object_; }

 private:
    T* object_ = nullptr;
};

/// The one way to make a scene object. Without an owner, it goes with the frame.
template <class T, class... Args>
T* make(Args&&... args) {
    T* object = new T(std::forward<Args>(args)...);
    object->autorelease();
    return object;
}

/// A callback that does nothing once `owner` is gone.
template <class T, class F>
auto weakly(T* owner, F&& f) {
    return [owner = Weak<T>(owner), f = std::forward<F>(f)](auto&&... args) mutable {
        if (owner) f(std::forward<decltype(args)>(args)...);
    };
}
