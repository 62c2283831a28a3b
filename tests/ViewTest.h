#pragma once

#include <QQmlEngine>
#include <QQuickItem>
#include <QQuickWindow>
#include <QRegularExpression>
#include <gtest/gtest.h>
#include <memory>

/// Shows a view in a real window off the screen and drives it by mouse and keys. Every warning, of QML above
/// all, fails the test.
class ViewTest : public testing::Test {
protected:
    ViewTest();
    ~ViewTest() override;

    /// Shows an item written in QML, with Qt Quick and the program's module imported.
    QQuickItem* show(const QString& qml, const QVariantMap& properties = {});
    /// Shows the item of a file.
    QQuickItem* showFile(const QUrl& file, const QVariantMap& properties = {});

    /// The item with that object name, or a failure.
    QQuickItem* find(const QString& objectName) const;
    /// What is shown with that name or text; null when nothing is.
    QQuickItem* named(const QString& name) const;
    QQuickItem* named(const QRegularExpression& name) const;
    QQuickItem* focused() const { return window.activeFocusItem(); }
    /// The name of what has the keyboard.
    QString focusName() const;

    void click(QQuickItem* item, Qt::MouseButton button = Qt::LeftButton);
    /// One click of a mouse, whoever's hand uses the views: for what mice alone do, and where clicks count.
    void clickOnce(QQuickItem* item, Qt::MouseButton button = Qt::LeftButton);
    void hover(QQuickItem* item);
    void press(int key, Qt::KeyboardModifiers modifiers = Qt::NoModifier);
    void type(const QString& text);
    /// What the window shows now.
    QImage picture();
    /// Keeps such a picture, to look at, in the folder that GALLERY names; without one it does nothing. What
    /// has just come has time to settle first.
    void save(const QString& name);
    /// The same of any window, and at once.
    static void save(const QString& name, QQuickWindow& shown);

    QQmlEngine engine;
    QQuickWindow window;

private:
    QQuickItem* show(class QQmlComponent& component, const QVariantMap& properties);
    /// Waits until a click meets the item; false when there is none.
    bool awaitPlace(QQuickItem* item);

    std::unique_ptr<QQuickItem> m_item;
    /// As in the program's own windows, too.
    std::unique_ptr<QQuickItem> notice;
};
