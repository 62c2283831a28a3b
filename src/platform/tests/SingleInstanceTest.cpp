#include "SingleInstance.h"
#include "Awaiting.h"

#include <QThread>
#include <atomic>

namespace {

/// Simulates a start of the program, with a thread and its own connection to the bus instead of a process.
class Start : public QThread {
public:
    explicit Start(QStringList addresses = {}, bool hidden = false, QString action = {})
        : addresses(std::move(addresses))
        , hidden(hidden)
        , action(std::move(action)) {
        start();
    }
    ~Start() override {
        quit();
        wait();
    }

    enum class Fate { open, runs, handedOver };
    std::atomic<Fate> fate = Fate::open;
    std::atomic<int> activations = 0;
    QStringList opened;

private:
    void run() override {
        const auto name = QString::number(quintptr(this));
        {
            SingleInstance instance(QDBusConnection::connectToBus(QDBusConnection::SessionBus, name));
            instance.activate = [this] { ++activations; };
            instance.open = [this](const QStringList& addresses) {
                opened += addresses;
                ++activations;
            };
            instance.act = [this](const QString& action, const QStringList& addresses) {
                opened += action;
                opened += addresses;
            };
            instance.serve();
            const bool runs = instance.begin(addresses, hidden, action);
            fate = runs ? Fate::runs : Fate::handedOver;
            if (runs)
                exec();
        }
        QDBusConnection::disconnectFromBus(name);
    }

    const QStringList addresses;
    const bool hidden;
    const QString action;
};

} // namespace

TEST(SingleInstance, OneOfManyStartsRunsAndServesTheOthers) {
    std::vector<std::unique_ptr<Start>> starts;
    for (int i = 0; i < 10; ++i)
        starts.push_back(std::make_unique<Start>());
    EVENTUALLY(
        std::ranges::none_of(starts, [](const auto& start) { return start->fate == Start::Fate::open; }));
    const auto isRunning = [](const auto& start) { return start->fate == Start::Fate::runs; };
    EXPECT_EQ(std::ranges::count_if(starts, isRunning), 1);
    EXPECT_EQ((*std::ranges::find_if(starts, isRunning))->activations, 9);
}

TEST(SingleInstance, OpensTheAddressesOfLaterStartsUntilItEnds) {
    auto first = std::make_unique<Start>();
    EVENTUALLY(first->fate == Start::Fate::runs);
    // These addresses would change if they were parsed and formatted again.
    const QStringList addresses = {"vynos://join/a b", "file:///tmp/ä%20%231.txt",
                                   "vynos://Callback?state=%41%2f"};
    {
        const Start second(addresses);
        EVENTUALLY(second.fate == Start::Fate::handedOver);
    }
    EXPECT_EQ(first->opened, addresses);
    {
        const Start atLogin({}, true);
        EVENTUALLY(atLogin.fate == Start::Fate::handedOver);
    }
    EXPECT_EQ(first->activations, 1);
    {
        const Start asking({"file:///tmp/1.txt"}, false, "ask");
        EVENTUALLY(asking.fate == Start::Fate::handedOver);
    }
    EXPECT_EQ(first->opened.mid(3), (QStringList{"ask", "file:///tmp/1.txt"}));
    first.reset();
    const Start third;
    EVENTUALLY(third.fate == Start::Fate::runs);
}

TEST(SingleInstance, HandlesRequestsThatArriveDuringItsStart) {
    SingleInstance instance;
    ASSERT_TRUE(instance.begin({}));
    const Start second({"vynos://join/a"});
    EVENTUALLY(second.fate == Start::Fate::handedOver);
    QStringList opened;
    instance.open = [&opened](const QStringList& addresses) { opened = addresses; };
    instance.serve();
    EXPECT_EQ(opened, QStringList("vynos://join/a"));
}

TEST(SingleInstance, RunsWithoutABus) {
    SingleInstance instance(QDBusConnection("none"));
    EXPECT_TRUE(instance.begin({}));
}
