#include "Awaiting.h"
#include "ViewTest.h"

class PageRefreshTest : public ViewTest {};

TEST_F(PageRefreshTest, LoadsOnceWhenAPageOpensAndWhenItsWindowIsActivated) {
    auto* const shown = show(R"(
        Item {
            id: shown
            property int loads: 0
            property alias opened: page.active
            width: 200; height: 100
            Loader {
                id: page
                active: false
                sourceComponent: PageRefresh { onDue: ++shown.loads }
            }
        })");
    const auto loads = [&] { return shown->property("loads").toInt(); };
    QWindow other;
    const auto leave = [&] {
        other.show();
        other.requestActivate();
        EVENTUALLY(other.isActive() && !window.isActive());
    };
    const auto comeBack = [&] {
        window.requestActivate();
        EVENTUALLY(window.isActive());
    };
    leave();
    shown->setProperty("opened", true);
    comeBack(); // a new window becomes active after its content has been created
    EXPECT_EQ(loads(), 1);
    leave();
    EXPECT_EQ(loads(), 1);
    comeBack();
    EXPECT_EQ(loads(), 2);

    leave();
    shown->setProperty("opened", false);
    shown->setProperty("opened", true);
    EVENTUALLY(loads() == 3); // the window stays in the background
}
