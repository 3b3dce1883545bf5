#pragma once
#include <cstdint>
#include <memory>
#include <type_traits>
#include <utility>

namespace engine {

// What every Ref to one target shares: it outlives the target and says whether that still counts as alive.
struct Life {
    uint32_t references = 1;  // the target itself holds one
    bool alive = true;
};

// Base of everything that a Ref can point to: objects, components.
class Referable {
public:
    Referable() = default;
    Referable(const Referable&) = delete;
    Referable& operator=(const Referable&) = delete;
    virtual ~Referable() {
        EndLife();
        if (--m_life->references == 0) delete m_life;
    }
    bool IsAlive() const { return m_life->alive; }

protected:
    // From now on every Ref reads empty; the memory may live on for a while.
    void EndLife() { m_life->alive = false; }

private:
    template <class T>
    friend class Ref;
    Life* m_life = new Life;
};

// The way to keep an object or component across frames: reads as empty once the target is destroyed.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : m_target(target), m_life(target ? static_cast<const Referable*>(target)->m_life : nullptr) {
        Hold();
    }
    Ref(const Ref& other) : m_target(other.m_target), m_life(other.m_life) { Hold(); }
    Ref(Ref&& other) noexcept
        : m_target(std::exchange(other.m_target, nullptr)), m_life(std::exchange(other.m_life, nullptr)) {}
    template <class U>
    requires std::is_convertible_v<U*, T*>
    Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get())) {}
    Ref& operator=(Ref other) noexcept {
        std::swap(m_target, other.m_target);
        std::swap(m_life, other.m_life);
        return *this;
    }
    ~Ref() {
        if (m_life && --m_life->references == 0) delete m_life;
    }

    T* Get() const { return m_life && m_life->alive ? m_target : nullptr; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }
    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }
    friend bool operator==(const Ref& a, std::nullptr_t) { return a.Get() == nullptr; }

private:
    void Hold() {
        if (m_life) ++m_life->references;
    }
    T* m_target = nullptr;
    Life* m_life = nullptr;
};

// Base of textures, materials and meshes: freed with their last owner, or emptied for all owners by Release().
class Asset {
public:
    Asset() = default;
    Asset(const Asset&) = delete;
    Asset& operator=(const Asset&) = delete;
    virtual ~Asset() = default;
    bool IsReleased() const { return m_released; }
    void Release() {
        if (!std::exchange(m_released, true)) OnRelease();
    }

protected:
    virtual void OnRelease() {}

private:
    bool m_released = false;
};

// An owner of an asset; reads as empty once the asset is released.
template <class T>
class Shared {
public:
    Shared() = default;
    Shared(std::nullptr_t) {}
    Shared(std::shared_ptr<T> asset) : m_asset(std::move(asset)) {}
    template <class U>
    requires std::is_convertible_v<U*, T*>
    Shared(const Shared<U>& other) : m_asset(other.Owner()) {}

    T* Get() const { return m_asset && !m_asset->IsReleased() ? m_asset.get() : nullptr; }
    const std::shared_ptr<T>& Owner() const { return m_asset; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }
    friend bool operator==(const Shared& a, const Shared& b) { return a.Get() == b.Get(); }

private:
    std::shared_ptr<T> m_asset;
};

template <class T, class... Args>
Shared<T> MakeShared(Args&&... args) {
    return Shared<T>(std::make_shared<T>(std::forward<Args>(args)...));
}

}  // namespace engine
