#include "VynAccess.h"

#include "Failure.h"
#include "PartRegistry.h"
#include "SharedPromise.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

struct Refusal final : Failure {
    QString description() const override { return "Not today."; }
};

/// Each load and each change waits until the test answers it.
class Numbers : public VynAccess {
public:
    std::vector<SharedPromise<int>> reads;
    SharedPromise<int> changed;
    std::vector<int> shown;

    void set() {
        change([this] { return response(changed); });
    }

private:
    Task<Show> load() override { return response(reads.emplace_back()); }
    Task<Show> response(SharedPromise<int> answer) {
        co_return [this, number = co_await answer] { shown.push_back(number); };
    }
};

class VynAccessTest : public testing::Test {
protected:
    using Page = std::unique_ptr<QObject>;
    Page open() {
        auto page = std::make_unique<QObject>();
        numbers->open(page.get());
        runReadyTasks();
        return page;
    }
    void prepare() {
        scope.start([numbers = numbers]() -> Task<> { co_await numbers->prepare(); });
        runReadyTasks();
    }
    void answer(size_t read, int number) {
        numbers->reads.at(read).resolve(number);
        runReadyTasks();
    }

    ManualClock clock;
    std::shared_ptr<Numbers> numbers = makeSharedDeletedLater<Numbers>();
    TaskScope scope;
};

} // namespace

TEST_F(VynAccessTest, UsesPreparedDataOnlyIfItIsRecent) {
    prepare();
    auto page = open();
    EXPECT_EQ(numbers->reads.size(), 1) << "the page waits for the load that is already running";
    answer(0, 1);
    EXPECT_TRUE(numbers->loaded && !numbers->busy);
    page = open();
    EXPECT_EQ(numbers->reads.size(), 2) << "opening the page again reloads the data";
    prepare();
    EXPECT_EQ(numbers->reads.size(), 2);

    for (const auto& [age, reads] : {std::pair{9s, 1}, {10s, 2}}) {
        numbers = makeSharedDeletedLater<Numbers>();
        prepare();
        answer(0, 1);
        clock.advance(age);
        page = open();
        EXPECT_EQ(numbers->reads.size(), reads) << age.count();
        EXPECT_TRUE(numbers->loaded);
    }
}

TEST_F(VynAccessTest, ShowsOnlyTheLatestLoadOfAnOpenPage) {
    auto first = open();
    auto second = open();
    answer(0, 1);
    EXPECT_TRUE(numbers->busy && !numbers->loaded);
    // Closing the page of the first load doesn't cancel the second load.
    first.reset();
    answer(1, 2);
    EXPECT_THAT(numbers->shown, ElementsAre(2));

    first = open();
    first.reset();
    runReadyTasks();
    answer(2, 3);
    EXPECT_THAT(numbers->shown, ElementsAre(2));
    EXPECT_FALSE(numbers->busy);
}

TEST_F(VynAccessTest, ChangesOneThingAtATime) {
    auto page = open();
    numbers->set();
    EXPECT_FALSE(numbers->loaded);
    answer(0, 1);
    numbers->set();
    EXPECT_TRUE(numbers->busy);
    runReadyTasks();
    // There is no reload during a change, because it might return the state before the change.
    numbers->retry();
    numbers->set();
    runReadyTasks();
    EXPECT_EQ(numbers->reads.size(), 1);
    // The change completes, although the page and its model have been deleted.
    const std::weak_ptr<Numbers> known = numbers;
    page.reset();
    const auto changed = numbers->changed;
    numbers.reset();
    ASSERT_FALSE(known.expired());
    changed.resolve(5);
    runReadyTasks();
    EXPECT_TRUE(known.expired());
}

TEST_F(VynAccessTest, ShowsNothingAfterAFailedChange) {
    const auto page = open();
    answer(0, 1);
    numbers->set();
    numbers->changed.fail(std::make_exception_ptr(Refusal()));
    runReadyTasks();
    EXPECT_FALSE(numbers->loaded || numbers->busy);
    EXPECT_EQ(numbers->error, "Not today.");
    numbers->retry();
    runReadyTasks();
    EXPECT_EQ(numbers->error, "");
    answer(1, 2);
    EXPECT_THAT(numbers->shown, ElementsAre(1, 2));
}

TEST_F(VynAccessTest, ReloadsAfterEventsWithoutDisablingThePage) {
    const auto page = open();
    answer(0, 1);
    const auto notify = [&] {
        numbers->expectChange();
        numbers->catchUp();
        runReadyTasks();
    };
    notify();
    ASSERT_EQ(numbers->reads.size(), 2);
    EXPECT_FALSE(numbers->busy);

    // The response is older than the change, so the data is loaded again after it.
    numbers->set();
    answer(1, 2);
    EXPECT_EQ(numbers->reads.size(), 2);
    numbers->changed.resolve(3);
    runReadyTasks();
    ASSERT_EQ(numbers->reads.size(), 3);
    answer(2, 4);
    EXPECT_THAT(numbers->shown, ElementsAre(1, 3, 4));

    notify();
    numbers->reads.at(3).fail(std::make_exception_ptr(Refusal()));
    runReadyTasks();
    EXPECT_TRUE(numbers->loaded);
    EXPECT_EQ(numbers->error, "");
}
