/*
 * Compares callbacks and calls one whose owner has gone.
 */
#include "runtime/object/Callback.h"

#include <gtest/gtest.h>

namespace aulivo {
namespace {

class Counter : public Object {
public:
    void add(int number) { sum += number; }
    void subtract(int number) { sum -= number; }
    int sum = 0;
};

TEST(Callback, equalsAnotherOfTheSameMethodAndObject)
{
    const auto one = make<Counter>();
    const auto other = make<Counter>();
    using Add = Callback<void(int)>;

    EXPECT_EQ(Add(one.get(), &Counter::add), Add(one.get(), &Counter::add));
    EXPECT_FALSE(Add(one.get(), &Counter::add) == Add(other.get(), &Counter::add));
    EXPECT_FALSE(Add(one.get(), &Counter::add) == Add(one.get(), &Counter::subtract));

    // A function without an object is equal to its own copy, but not to another one with the same
    // text.
    const Add function = [](int) {};
    const Add copy = function;
    EXPECT_EQ(function, copy);
    EXPECT_FALSE(function == Add([](int) {}));
}

TEST(Callback, endsWithItsOwner)
{
    int calls = 0;
    auto owner = make<Counter>();
    const Callback<int()> callback(owner.get(), [&calls] { return ++calls; });

    EXPECT_EQ(callback(), 1);
    // The callback doesn't keep its owner alive, so this ends it. A further call doesn't run the
    // function: it returns 0, the empty value of int, and calls stays at 1.
    owner.reset();
    EXPECT_FALSE(callback);
    EXPECT_EQ(callback(), 0);
    EXPECT_EQ(calls, 1);
}

}  // namespace
}  // namespace aulivo
