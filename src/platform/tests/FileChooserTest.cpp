#include "FileChooser.h"

#include "Awaiting.h"
#include "Clock.h"
#include "DesktopFailure.h"
#include "TestPortal.h"

#include <QDBusArgument>
#include <QScopeGuard>
#include <QWindow>

namespace {

using Kind = FileChoice::Kind;

} // namespace

TEST(FileChooser, PassesAllOptionsToThePortal) {
    TestPortal portal;
    // Some desktops also offer remote files, which are ignored.
    const auto picture = QUrl::fromLocalFile("/home/kim/a b#1.png");
    portal.choose({picture, QUrl("sftp://example.com/a")});
    EXPECT_EQ(await(chooseFiles({.kind = Kind::files,
                                 .title = "Photos",
                                 .button = "Attach",
                                 .folder = "/home/kim",
                                 .filters = {FileChoice::photos()}})),
              QList({picture}));
    EXPECT_EQ(portal.method, "OpenFile");
    EXPECT_EQ(portal.title, "Photos");
    EXPECT_EQ(portal.options["accept_label"], "Attach");
    EXPECT_EQ(portal.options["multiple"], true);
    EXPECT_EQ(portal.options["current_folder"], QByteArray("/home/kim\0", 10));
    EXPECT_EQ(portal.options["filters"].value<QDBusArgument>().currentSignature(), "a(sa(us))");

    await(chooseFiles({.kind = Kind::folder}));
    EXPECT_EQ(portal.options["directory"], true);
    EXPECT_FALSE(portal.options.contains("multiple"));

    await(chooseFiles({.kind = Kind::save, .proposedName = "report.pdf"}));
    EXPECT_EQ(portal.method, "SaveFile");
    EXPECT_EQ(portal.options["current_name"], "report.pdf");
}

TEST(FileChooser, DistinguishesCancellingFromErrors) {
    EXPECT_THROW(await(chooseFiles({})), DesktopFailure);
    {
        TestPortal portal;
        EXPECT_EQ(await(chooseFiles({})), QList<QUrl>());

        portal.neverAnswer();
        TaskScope scope;
        const auto asking = scope.start([]() -> Task<> { co_await chooseFiles({}); });
        EVENTUALLY(!portal.options.isEmpty() && portal.method == "OpenFile");
        asking.cancel();
        EVENTUALLY(portal.wasClosed);
    }
    // The portal ends while the person chooses.
    auto portal = std::make_unique<TestPortal>();
    portal->neverAnswer();
    bool failed = false;
    TaskScope scope;
    scope.start([&]() -> Task<> {
        try {
            co_await chooseFiles({});
        } catch (const DesktopFailure&) {
            failed = true;
        }
    });
    EVENTUALLY(portal->method == "OpenFile");
    portal.reset();
    EVENTUALLY(failed);
}

TEST(FileChooser, OpensOnlyOneDialogForEachWindow) {
    TestPortal portal;
    portal.neverAnswer();
    QWindow window;
    window.show();
    window.requestActivate();
    EVENTUALLY(window.isActive());
    ManualClock clock;
    bool ended = false;
    TaskScope scope;
    scope.start([&]() -> Task<> { ended = (co_await chooseFiles({})).isEmpty(); });
    EVENTUALLY(portal.method == "OpenFile");

    const auto file = QUrl::fromLocalFile("/home/kim/a.txt");
    portal.choose({file});
    EXPECT_EQ(await(chooseFiles({})), QList<QUrl>()) << "It was a double click.";
    EXPECT_FALSE(portal.wasClosed || ended);
    clock.advance(1s);
    EXPECT_EQ(await(chooseFiles({})), QList({file}));
    EXPECT_TRUE(portal.wasClosed);
    EVENTUALLY(ended);
}

TEST(FileChooser, OpensAgainWhenAWindowOfTheProgramCoversIt) {
    qputenv("WAYLAND_DISPLAY", "wayland-test");
    const auto done = qScopeGuard([] { qunsetenv("WAYLAND_DISPLAY"); });
    ManualClock clock;
    TestPortal portal;
    portal.neverAnswer();
    QList<QUrl> chosen;
    TaskScope scope;
    scope.start([&]() -> Task<> { chosen = co_await chooseFiles({}); });
    EVENTUALLY(portal.method == "OpenFile");

    const auto file = QUrl::fromLocalFile("/home/kim/a.txt");
    portal.choose({file});
    QWindow window;
    window.show();
    window.requestActivate();
    EVENTUALLY(window.isActive());
    EXPECT_FALSE(portal.wasClosed);
    EVENTUALLY((clock.advance(1s), chosen == QList({file})));
    EXPECT_TRUE(portal.wasClosed);
}
