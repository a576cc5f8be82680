/*
 * Checks when a counted object dies: its Ref owners keep it alive until the last one lets go, and
 * a Weak reads as null from then on.
 */
#include "engine/core/Ref.h"

#include <gtest/gtest.h>

namespace {

struct Leaf : Object {
    explicit Leaf(int& alive) : m_alive(alive) { ++m_alive; }
    ~Leaf() override {
        // An owner taken while leaving must not bring the object back, nor destroy it twice.
        Ref<Leaf> again(this);
        --m_alive;
    }
    // A reference to the test's counter, which therefore has to outlive the object.
    int& m_alive;
};

struct Listener {
    virtual ~Listener() = default;
};
// With two bases, the Listener part may lie at another address than the Page, so Weak<Listener>
// must convert the pointer.
struct Page : Object, Listener {};

TEST(Ref, objectLivesAsLongAsItsLastOwner) {
    int alive = 0;
    Ref<Leaf> first = make<Leaf>(alive);
    Ref<Object> second = first;
    first = nullptr;
    EXPECT_EQ(alive, 1);
    second = nullptr;
    EXPECT_EQ(alive, 0);
}

TEST(Weak, readsAsNullOnceTheObjectIsGone) {
    Ref<Page> page = make<Page>();
    Weak<Listener> listener = page;
    Weak<Page> copy = page;
    const Weak<Page> nobody;
    EXPECT_EQ(listener.get(), page.get());
    page = nullptr;
    EXPECT_EQ(listener.get(), nullptr);
    EXPECT_EQ(copy.get(), nullptr);
    // wasSet() tells a lost object from one that was never given.
    EXPECT_TRUE(copy.wasSet());
    EXPECT_FALSE(nobody.wasSet());
}

}  // namespace
