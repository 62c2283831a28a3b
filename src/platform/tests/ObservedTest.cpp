#include "Observed.h"

#include <gtest/gtest.h>
#include <memory>
#include <vector>

namespace {

/// Adds up the first `count` of its values.
struct Sum {
    explicit Sum(size_t size)
        : values(size) {
        total.setBinding([this] {
            int sum = 0;
            for (size_t index = 0; index < count; ++index)
                sum += values[index];
            return sum;
        });
    }

    std::vector<ObservedValue<int>> values;
    ObservedValue<size_t> count{5};
    ObservedValue<int> total;
};

} // namespace

// Qt 6.4 reads freed memory if a binding reads more values than it has room for, and was triggered by one of
// the additional ones.
TEST(ObservedTest, BindingsCanReadMoreValuesThanBefore) {
    for (const size_t size : {6, 9, 70, 1000, 10000}) {
        Sum sum(size);
        ObservedValue<int> next;
        next.setBinding([&] { return sum.total + sum.values[size - 1]; });
        int told = 0;
        const auto notifier = next.addNotifier([&] { ++told; });
        for (const size_t count : {size_t(5), size / 2, size, size_t(1), size}) {
            sum.count = count;
            const auto before = sum.total.value();
            sum.values[count - 1] = sum.values[count - 1] + 1;
            EXPECT_EQ(sum.total, before + 1);
        }
        EXPECT_EQ(next, sum.total + sum.values[size - 1]);
        told = 0;
        sum.values[0] = sum.values[0].value();
        EXPECT_EQ(told, 0);
    }
}

TEST(ObservedTest, NotifiesOnceIfAChangeArrivesThroughManyValues) {
    ObservedValue<int> source(1);
    std::vector<ObservedValue<int>> ways(100);
    for (auto& way : ways)
        way.setBinding([&] { return source + 1; });
    ObservedValue<int> sum;
    sum.setBinding([&] {
        int sum = 0;
        for (int index = 0; index < std::min(source.value(), 100); ++index)
            sum += ways[size_t(index)];
        return sum;
    });
    int told = 0;
    const auto notifier = sum.addNotifier([&] { ++told; });
    for (const int value : {6, 30, 100, 2, 100}) {
        source = value;
        EXPECT_EQ(sum, value * (value + 1));
        told = 0;
        Qt::beginPropertyUpdateGroup();
        source = 5;
        source = value - 1;
        Qt::endPropertyUpdateGroup();
        EXPECT_EQ(sum, (value - 1) * value);
        EXPECT_EQ(told, 1);
    }
}

// A binding misses changes that are made while Qt notifies its observers, but it must not miss later ones.
TEST(ObservedTest, ObserversMayChangeTheSource) {
    ObservedValue<int> source(0);
    ObservedValue<int> twice;
    ObservedValue<int> last;
    twice.setBinding([&] { return 2 * source; });
    last.setBinding([&] { return twice + 1; });
    const auto notifier = twice.addNotifier([&] {
        if (source % 2 == 1)
            source = source + 1;
    });
    for (const int value : {4, 8, 20, 30}) {
        source = value - 3;
        source = value;
        EXPECT_EQ(last, 2 * value + 1);
    }
}

TEST(ObservedTest, ValuesAndBindingsCanBeDeletedInAnyOrder) {
    auto source = std::make_unique<ObservedValue<int>>(1);
    auto follower = std::make_unique<ObservedValue<int>>();
    ObservedValue<int> last;
    follower->setBinding([&] { return source ? source->value() : 0; });
    last.setBinding([&] { return follower ? follower->value() : 0; });
    *source = 2;
    *source = 3;
    EXPECT_EQ(last, 3);
    follower.reset();
    *source = 4;
    source.reset();
    EXPECT_EQ(last, 3);
}

TEST(ObservedTest, CallsTheObserverUntilItOrTheValueIsDeleted) {
    struct Observer : QObject {
        void count() { ++changes; }
        int changes = 0;
    };
    auto source = std::make_unique<ObservedValue<int>>(1);
    ObservedValue<int> twice;
    twice.setBinding([&] { return source ? 2 * source->value() : 0; });
    auto first = std::make_unique<Observer>();
    Observer second;
    for (auto* const observer : {first.get(), &second}) {
        source->onChange(observer, &Observer::count);
        twice.onChange(observer, [observer] { observer->count(); });
    }
    *source = 1;
    EXPECT_EQ(first->changes, 0);
    *source = 2;
    EXPECT_EQ(first->changes, 2);
    // An observer may be deleted while it is being called.
    source->onChange(first.get(), [&] { first.reset(); });
    *source = 3;
    EXPECT_EQ(first, nullptr);
    *source = 4;
    EXPECT_EQ(second.changes, 6);
    source.reset();
    twice = 5;
    EXPECT_EQ(second.changes, 7);
}

TEST(ObservedTest, DoesNotCallAnObserverThatWasDeletedByItsOwnSignal) {
    ObservedValue<int> value(1);
    int changes = 0;
    auto* const observer = new QObject;
    value.onChange(observer, [&] { ++changes; });
    QObject::connect(observer, &QObject::objectNameChanged, [&] {
        delete observer;
        value = 2;
    });
    observer->setObjectName("renamed");
    EXPECT_EQ(changes, 0);
}

TEST(ObservedTest, DetectsBindingLoops) {
    ObservedValue<int> source(0);
    ObservedValue<int> first;
    ObservedValue<int> second;
    first.setBinding([&] { return source > 1 ? second + 1 : 0; });
    second.setBinding([&] { return first + 1; });
    source = 1;
    EXPECT_FALSE(first.binding().error().hasError());
    source = 2;
    EXPECT_TRUE(first.binding().error().hasError() || second.binding().error().hasError());
}
