#pragma once

#include <concepts>
#include <cstddef>
#include <memory>
#include <utility>

template <class T>
class Ref;

// Anything with an identity: views, screens, whoever hears callbacks. Lives on the main thread.
// Always made by make(). It counts its owners itself, so `this` may be handed out in a constructor.
class Object {
public:
    Object() = default;
    Object(const Object &) = delete;
    virtual ~Object();

private:
    template <class>
    friend class Ref;
    template <class>
    friend class Weak;

    // Outlives the object for those who know it weakly.
    struct Trace {
        const Object *object;
    };

    void retain() const { ++owners_; }
    void release() const
    {
        if (--owners_ == 0)
            destroy();
    }
    void destroy() const;
    std::shared_ptr<Trace> trace() const;

    mutable int owners_ = 1; // make() hands this first count to its Ref.
    mutable std::shared_ptr<Trace> trace_;
};

// Owns an object together with the other Refs to it.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T *object)
        : object_(object)
    {
        if (object_)
            static_cast<const Object *>(object_)->retain();
    }
    Ref(const Ref &other)
        : Ref(other.object_)
    {
    }
    Ref(Ref &&other) noexcept
        : object_(std::exchange(other.object_, nullptr))
    {
    }
    template <std::derived_from<T> U>
    Ref(const Ref<U> &other)
        : Ref(other.get())
    {
    }
    ~Ref()
    {
        if (object_)
            static_cast<const Object *>(object_)->release();
    }

    // The old object goes last, so its destructor already finds the new one here.
    Ref &operator=(Ref other) noexcept
    {
        std::swap(object_, other.object_);
        return *this;
    }

    template <class... Args>
    static Ref create(Args &&...args)
    {
        Ref first;
        first.object_ = new T(std::forward<Args>(args)...);
        return first;
    }

    T *get() const { return object_; }
    T *operator->() const { return object_; }
    T &operator*() const { return *object_; }
    explicit operator bool() const { return object_; }
    bool operator==(const Ref &other) const = default;
    bool operator==(const T *other) const { return object_ == other; }

private:
    T *object_ = nullptr;
};

template <class T, class... Args>
    requires std::constructible_from<T, Args...>
Ref<T> make(Args &&...args)
{
    return Ref<T>::create(std::forward<Args>(args)...);
}

// Null if it is of another kind.
template <class T, class U>
Ref<T> as(const Ref<U> &object)
{
    return dynamic_cast<T *>(object.get());
}

// Knows an object without keeping it. Null from the moment its last owner lets go, before any destructor runs.
template <class T>
class Weak {
public:
    Weak() = default;
    Weak(std::nullptr_t) {}
    template <std::derived_from<Object> U>
        requires std::derived_from<U, T>
    Weak(U *object)
        : target_(object)
        , trace_(object ? static_cast<const Object *>(object)->trace() : nullptr)
    {
    }
    template <std::derived_from<T> U>
    Weak(const Ref<U> &object)
        : Weak(object.get())
    {
    }

    T *get() const { return owner() ? target_ : nullptr; }
    explicit operator bool() const { return owner(); }

    // For delegates only. Keeps the object until the call returns; a missing one answers with T's default bodies.
    struct Call {
        Ref<const Object> keep;
        T *target;

        T *operator->() const
        {
            static T defaults;
            return target ? target : &defaults;
        }
    };
    Call operator->() const
        requires(!std::derived_from<T, Object>)
    {
        return { owner(), get() };
    }

private:
    const Object *owner() const { return trace_ ? trace_->object : nullptr; }

    T *target_ = nullptr;
    std::shared_ptr<Object::Trace> trace_;
};

// The one instance of a class, made when first asked for. It is never destroyed, so no order of destruction matters.
template <std::derived_from<Object> T>
T &singleInstance()
{
    static const auto *const instance = new Ref<T>(make<T>());
    return **instance;
}
