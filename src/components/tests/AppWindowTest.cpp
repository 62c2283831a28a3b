#include "Awaiting.h"
#include "KeyValueStore.h"
#include "ViewTest.h"

#include <QQmlComponent>
#include <QTest>

using AppWindowTest = ViewTest;

TEST_F(AppWindowTest, OnlyFloatingWindowsHaveTransparentCorners) {
    QQmlComponent component(&engine);
    component.setData("import Vyn\nAppWindow { minimumContentSize: Qt.size(9000, 300) }", QUrl());
    const std::unique_ptr<QObject> object(component.create());
    auto* shown = qobject_cast<QQuickWindow*>(object.get());
    ASSERT_NE(shown, nullptr) << component.errorString().toStdString();
    EXPECT_EQ(shown->minimumWidth(), shown->screen()->availableSize().width());

    shown->setProperty("minimumContentSize", QSizeF(400, 300));
    shown->resize(400, 300);
    shown->show();
    EVENTUALLY(shown->grabWindow().pixelColor(200, 150) == Qt::white);
    // `grabWindow` has no transparency, so transparent areas are black.
    EXPECT_EQ(shown->grabWindow().pixelColor(1, 1), Qt::black);
    shown->showMaximized();
    EVENTUALLY(shown->grabWindow().pixelColor(1, 1) == Qt::white);
}

TEST_F(AppWindowTest, AWindowAsHighAsTheScreenCanBeResized) {
    QQmlComponent component(&engine);
    component.setData("import Vyn\nAppWindow { minimumContentSize: Qt.size(300, 200) }", QUrl());
    const std::unique_ptr<QObject> object(component.create());
    auto* shown = qobject_cast<QQuickWindow*>(object.get());
    shown->resize(400, shown->screen()->availableSize().height());
    shown->show();
    ASSERT_TRUE(QTest::qWaitForWindowExposed(shown));
    const auto shapeAtItsEdge = [&] {
        QTest::mouseMove(shown, QPoint(shown->width() / 2, 100));
        QTest::mouseMove(shown, QPoint(shown->width() - 2, 100));
        return shown->cursor().shape();
    };
    EVENTUALLY(shapeAtItsEdge() == Qt::SizeHorCursor);
    shown->showMaximized();
    EVENTUALLY(shapeAtItsEdge() == Qt::ArrowCursor);
}

TEST_F(AppWindowTest, AWindowIsResizedAroundItsCentre) {
    QQmlComponent component(&engine);
    component.setData("import Vyn\nAppWindow { minimumContentSize: Qt.size(300, 200) }", QUrl());
    const std::unique_ptr<QObject> object(component.create());
    auto* shown = qobject_cast<QQuickWindow*>(object.get());
    EXPECT_EQ(shown->size(), QSize(300, 200));
    shown->show();
    shown->setPosition(200, 200);
    shown->setProperty("size", QSizeF(400, 300));
    EXPECT_EQ(shown->geometry(), QRect(150, 150, 400, 300));
    shown->setProperty("size", QSizeF(9000, 300));
    EXPECT_EQ(shown->geometry().left(), 0);
}

TEST_F(AppWindowTest, RestoresTheSizeAndPositionOfAWindow) {
    QQmlComponent component(&engine);
    component.setData(
        "import Vyn\nAppWindow { minimumContentSize: Qt.size(300, 200); size: Qt.size(400, 300); "
        "settingsKey: 'test'; only: true }",
        QUrl());
    {
        const std::unique_ptr<QObject> object(component.create());
        auto* shown = qobject_cast<QQuickWindow*>(object.get());
        EXPECT_EQ(shown->size(), QSize(400, 300));
        shown->show();
        shown->setGeometry(120, 90, 500, 350);
        EVENTUALLY(KeyValueStore::standard().data("window.test"));
    }
    const std::unique_ptr<QObject> object(component.create());
    auto* shown = qobject_cast<QQuickWindow*>(object.get());
    EXPECT_EQ(shown->geometry(), QRect(120, 90, 500, 350));

    // The size that the program has requested may fill a small screen.
    shown->setProperty("minimumContentSize", QSizeF(300, 9000));
    shown->setProperty("minimumContentSize", QSizeF(300, 200));
    shown->setProperty("size", QSizeF(410, 300));
    EXPECT_EQ(shown->size(), QSize(500, 350));
}
