#include "Awaiting.h"
#include "ProgramWindows.h"
#include "ViewTest.h"

#include <QGuiApplication>
#include <QQmlComponent>

namespace {

class ProgramWindowTest : public ViewTest {
protected:
    ProgramWindowTest() {
        QQmlComponent component(&engine);
        component.setData(R"(
            import QtQuick
            import Vyn
            ProgramWindow {
                name: "notes"
                AppWindow {
                    title: "Notes"
                    minimumContentSize: Qt.size(300, 200)
                }
            })",
                          QUrl());
        place.reset(component.create());
        EXPECT_TRUE(place) << component.errorString().toStdString();
    }
    static QList<QWindow*> open() {
        auto windows = QGuiApplication::topLevelWindows();
        windows.removeIf([](const QWindow* window) { return window->title() != "Notes"; });
        return windows;
    }

    std::unique_ptr<QObject> place;
};

} // namespace

TEST_F(ProgramWindowTest, ExistsOnlyWhileItIsOpen) {
    ProgramWindows::shared().open("other");
    EXPECT_TRUE(open().empty());
    for (int time = 0; time < 2; ++time) {
        ProgramWindows::shared().open("notes");
        ProgramWindows::shared().open("notes");
        ASSERT_EQ(open().size(), 1);
        EXPECT_TRUE(open().first()->isVisible());
        open().first()->close();
        EVENTUALLY(open().empty());
    }
}
