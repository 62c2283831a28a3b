#include "Awaiting.h"

#include <QMouseEvent>
#include <QQmlComponent>
#include <QQmlEngine>
#include <QQuickWindow>
#include <QTest>
#include <gtest/gtest.h>

TEST(WindowDrags, StartOnlyWhileTheButtonIsPressed) {
    QQmlEngine engine;
    engine.addImportPath("qrc:/qt/qml");
    QQmlComponent component(&engine);
    component.setData(R"(
        import QtQuick
        import Vyn
        Window {
            property string begun
            function startSystemMove() { begun += "move." }
            function startSystemResize(edges) { begun += edges === Qt.RightEdge ? "resize." : "wrong edge." }
            width: 300; height: 200; visible: true
            DragArea { anchors.fill: parent }
            ResizeBorder { anchors.fill: parent }
        })",
                      {});
    const std::unique_ptr<QObject> made(component.create());
    auto* const window = qobject_cast<QQuickWindow*>(made.get());
    ASSERT_TRUE(window) << component.errorString().toStdString();
    ASSERT_TRUE(QTest::qWaitForWindowExposed(window));
    const auto begun = [&] { return window->property("begun").toString(); };
    const auto send = [&](QEvent::Type type, const QPoint& place, Qt::MouseButtons buttons) {
        const auto button = type == QEvent::MouseMove ? Qt::NoButton : Qt::LeftButton;
        QMouseEvent event(type, place, window->mapToGlobal(place), button, buttons, Qt::NoModifier);
        QCoreApplication::sendEvent(window, &event);
    };

    for (const auto& [from, name] : {std::pair(QPoint(298, 100), "resize."), {QPoint(150, 100), "move."}}) {
        const auto to = from - QPoint(40, 0);
        window->setProperty("begun", "");
        // A busy program gets all events at once, when the button has already been released.
        send(QEvent::MouseButtonPress, from, Qt::LeftButton);
        send(QEvent::MouseMove, to, Qt::LeftButton);
        send(QEvent::MouseButtonRelease, to, Qt::NoButton);
        QTest::qWait(0);
        EXPECT_EQ(begun(), "");

        send(QEvent::MouseButtonPress, from, Qt::LeftButton);
        send(QEvent::MouseMove, to, Qt::LeftButton);
        EVENTUALLY(begun() == name);
        send(QEvent::MouseMove, from, Qt::LeftButton);
        QTest::qWait(0);
        EXPECT_EQ(begun(), name);
        send(QEvent::MouseButtonRelease, from, Qt::NoButton);
    }
}

TEST(WindowDrags, MaximiseAWindowByADoubleClickUnlessDisabled) {
    QQmlEngine engine;
    engine.addImportPath("qrc:/qt/qml");
    QQmlComponent component(&engine);
    component.setData(R"(
        import QtQuick
        import Vyn
        Window {
            property string widened
            function showMaximized() { widened += "maximised." }
            width: 300; height: 200; visible: true
            DragArea { width: 150; height: 200 }
            DragArea { x: 150; width: 150; height: 200; maximises: false }
        })",
                      {});
    const std::unique_ptr<QObject> made(component.create());
    auto* const window = qobject_cast<QQuickWindow*>(made.get());
    ASSERT_TRUE(window) << component.errorString().toStdString();
    ASSERT_TRUE(QTest::qWaitForWindowExposed(window));
    QTest::mouseDClick(window, Qt::LeftButton, {}, {200, 100});
    EXPECT_EQ(window->property("widened"), "");
    QTest::mouseDClick(window, Qt::LeftButton, {}, {100, 100});
    EXPECT_EQ(window->property("widened"), "maximised.");
}
