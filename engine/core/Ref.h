#pragma once

#include <cstddef>
#include <type_traits>
#include <utility>

// Base of everything that lives in the node tree or is shared by it. Carries its own count of
// owners; created by make<T>(), owned by Ref<T>, watched by Weak<T>. Main thread only.
class Object {
public:
    Object() = default;
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object() {
        if (!m_watch) return;
        m_watch->object = nullptr;
        if (--m_watch->watchers == 0) delete m_watch;
    }

private:
    template <class T>
    friend class Ref;
    friend class WeakLink;

    // Outlives its object for as long as anyone watches it.
    struct Watch {
        Object* object;
        int watchers;
    };

    void retain() { ++m_owners; }
    void release() {
        if (--m_owners > 0) return;
        if (m_watch) m_watch->object = nullptr;
        m_owners = 1 << 30;  // A Ref taken inside the destructor must not destroy again.
        delete this;
    }

    int m_owners = 1;
    Watch* m_watch = nullptr;
};

// Owns an Object: the object lives as long as one Ref to it does.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : m_object(object) { retain(); }
    Ref(const Ref& other) : m_object(other.m_object) { retain(); }
    Ref(Ref&& other) noexcept : m_object(std::exchange(other.m_object, nullptr)) {}
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Ref(const Ref<U>& other) : m_object(other.get()) {
        retain();
    }
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Ref(Ref<U>&& other) noexcept : m_object(other.detach()) {}
    ~Ref() { drop(m_object); }

    Ref& operator=(Ref other) noexcept {
        std::swap(m_object, other.m_object);
        return *this;
    }

    // Takes over the count that the object was born with.
    static Ref adopt(T* newborn) {
        Ref ref;
        ref.m_object = newborn;
        return ref;
    }
    T* detach() { return std::exchange(m_object, nullptr); }

    T* get() const { return m_object; }
    T* operator->() const { return m_object; }
    T& operator*() const { return *m_object; }
    operator T*() const { return m_object; }
    // Nobody else owns the object: what a cache may drop.
    bool isOnlyOwner() const { return m_object && static_cast<Object*>(m_object)->m_owners == 1; }

private:
    void retain() {
        if (m_object) static_cast<Object*>(m_object)->retain();
    }
    static void drop(T* object) {
        if (object) static_cast<Object*>(object)->release();
    }

    T* m_object = nullptr;
};

template <class T, class... Args>
Ref<T> make(Args&&... args) {
    return Ref<T>::adopt(new T(std::forward<Args>(args)...));
}

// The part of Weak that does not depend on the type watched.
class WeakLink {
public:
    WeakLink() = default;
    explicit WeakLink(Object* object) {
        if (!object) return;
        if (!object->m_watch) object->m_watch = new Object::Watch{object, 1};
        m_watch = object->m_watch;
        ++m_watch->watchers;
    }
    WeakLink(const WeakLink& other) : m_watch(other.m_watch) {
        if (m_watch) ++m_watch->watchers;
    }
    WeakLink(WeakLink&& other) noexcept : m_watch(std::exchange(other.m_watch, nullptr)) {}
    ~WeakLink() {
        if (m_watch && --m_watch->watchers == 0) delete m_watch;
    }
    WeakLink& operator=(WeakLink other) noexcept {
        std::swap(m_watch, other.m_watch);
        return *this;
    }

    Object* object() const { return m_watch ? m_watch->object : nullptr; }
    // True also after the object has gone: "someone was named" and "they are still here" differ.
    bool wasSet() const { return m_watch != nullptr; }

private:
    Object::Watch* m_watch = nullptr;
};

// Points up or sideways without owning. Reads as null once the object is gone. Interfaces that are
// no Objects themselves (delegates) work too, as long as what implements them is one.
template <class T>
class Weak {
public:
    Weak() = default;
    Weak(std::nullptr_t) {}
    Weak(T* target) : m_link(objectOf(target)), m_target(target) {}
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Weak(const Ref<U>& target) : Weak(static_cast<T*>(target.get())) {}

    T* get() const { return m_link.object() ? m_target : nullptr; }
    T* operator->() const { return get(); }
    T& operator*() const { return *get(); }
    operator T*() const { return get(); }
    bool wasSet() const { return m_link.wasSet(); }

private:
    static Object* objectOf(T* target) {
        if constexpr (std::is_convertible_v<T*, Object*>)
            return target;
        else
            return dynamic_cast<Object*>(target);
    }

    WeakLink m_link;
    T* m_target = nullptr;
};
