#pragma once

#include <QQmlEngine>
#include <QQuickItem>
#include <QQuickWindow>
#include <QRegularExpression>
#include <gtest/gtest.h>
#include <memory>

/// Shows a view in an offscreen window, and sends mouse and keyboard events to it. The test fails if there is
/// a warning, for example from QML.
class ViewTest : public testing::Test {
protected:
    ViewTest();
    ~ViewTest() override;

    /// Shows an item written in QML, with Qt Quick and the program's module imported.
    QQuickItem* show(const QString& qml, const QVariantMap& properties = {});
    QQuickItem* showFile(const QUrl& file, const QVariantMap& properties = {});

    /// Returns the item with this object name. The test fails if there is none.
    QQuickItem* find(const QString& objectName) const;
    /// Returns the visible item with this accessible name or text, or null.
    QQuickItem* named(const QString& name) const;
    QQuickItem* named(const QRegularExpression& name) const;
    QQuickItem* focused() const { return window.activeFocusItem(); }
    /// The accessible name of the item that has the focus.
    QString focusName() const;

    void click(QQuickItem* item, Qt::MouseButton button = Qt::LeftButton);
    /// Always clicks once with the mouse, whatever HAND is set to. For actions that need a mouse, and if the
    /// number of clicks matters.
    void clickOnce(QQuickItem* item, Qt::MouseButton button = Qt::LeftButton);
    void hover(QQuickItem* item);
    void press(int key, Qt::KeyboardModifiers modifiers = Qt::NoModifier);
    void type(const QString& text);
    /// The current content of the window.
    QImage picture();
    /// Saves a picture of the window to the folder in the environment variable GALLERY, if that is set. First
    /// waits a moment, so that animations can finish.
    void save(const QString& name);
    /// Saves a picture of any window immediately.
    static void save(const QString& name, QQuickWindow& shown);

    QQmlEngine engine;
    QQuickWindow window;

private:
    QQuickItem* show(class QQmlComponent& component, const QVariantMap& properties);
    /// Waits until the item can be clicked. Returns false if it doesn't exist.
    bool awaitPlace(QQuickItem* item);

    std::unique_ptr<QQuickItem> m_item;
    /// Shows failures, like in the program's own windows.
    std::unique_ptr<QQuickItem> notice;
};
