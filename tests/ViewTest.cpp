#include "ViewTest.h"

#include "Awaiting.h"
#include "FailureNotices.h"
#include "InputFixes.h"
#include "KeyboardNavigation.h"
#include "Look.h"
#include "PaintedText.h"

#include <QAccessible>
#include <QDir>
#include <QQmlComponent>
#include <QtQuickTest/quicktest.h>
#include <QtTest>

namespace {

void failOnWarning(QtMsgType type, const QMessageLogContext&, const QString& message) {
    // The offscreen platform doesn't support stacked windows.
    if (type != QtWarningMsg || message == "This plugin does not support raise()")
        fprintf(stderr, "%s\n", qUtf8Printable(message));
    else
        ADD_FAILURE() << message.toStdString();
}

QPoint centre(QQuickItem* item) {
    return item->mapToScene({item->width() / 2, item->height() / 2}).toPoint();
}

/// The accessible name of an item, or else its visible text.
QString nameOf(QQuickItem* item) {
    const auto* interface = QAccessible::queryAccessibleInterface(item);
    const auto name = interface ? interface->text(QAccessible::Name) : QString();
    if (const auto* const painted = qobject_cast<PaintedText*>(item); painted && name.isEmpty())
        return painted->words();
    // `Initials` only show the first letters of their `text`, and only until the picture is loaded.
    return name.isEmpty() && !item->inherits("Initials") ? item->property("text").toString() : name;
}

QQuickItem* findNamed(QQuickItem* item, const QRegularExpression& name) {
    if (!item->isVisible() || name.match(nameOf(item)).hasMatch())
        return item->isVisible() ? item : nullptr;
    for (auto* child : item->childItems())
        if (auto* found = findNamed(child, name))
            return found;
    return nullptr;
}

/// Whether a page of a `DetailPush` slides, or a popup opens or closes. Items below it can't be clicked then.
bool isMoving(const QQuickItem* item) {
    if (!item->isVisible())
        return false;
    const auto* const popup = item->parent();
    if (popup && popup->inherits("QQuickPopup") && !popup->property("opened").toBool())
        return true;
    if (QByteArrayView(item->metaObject()->className()).startsWith("DetailPush_")) {
        const auto progress = item->property("progress").toReal();
        if (progress > 0 && progress < 1)
            return true;
    }
    return std::ranges::any_of(item->childItems(), isMoving);
}

/// How the views are used: "keyboard" presses buttons by keyboard, "double-click" double-clicks them, and
/// "no-animations" turns animations off.
const QByteArray mode = qgetenv("VIEW_TEST_MODE");
const QString gallery = qEnvironmentVariable("GALLERY");

} // namespace

ViewTest::ViewTest() {
    static const bool ready = [] {
        applyTypeface();
        installInputFixes({.ignoresMisplacedClicks = false});
        return true;
    }();
    Q_UNUSED(ready)
    qInstallMessageHandler(failOnWarning);
    while (FailureNotices::shared().current != 0)
        FailureNotices::shared().dismiss();
    engine.addImportPath(QStringLiteral("qrc:/qt/qml"));
    if (mode == "no-animations") {
        QQmlComponent theme(&engine);
        theme.setData(
            "import QtQml\nimport Vyn\nQtObject { Component.onCompleted: Theme.reducedMotion = true }", {});
        delete theme.create();
    }
    // The program's own windows have a `KeyboardNavigation`, too.
    auto* const place = new KeyboardNavigation(&window);
    place->setProperty("window", QVariant::fromValue(&window));
}

ViewTest::~ViewTest() {
    notice.reset();
    m_item.reset();
    qInstallMessageHandler(nullptr);
}

QQuickItem* ViewTest::show(const QString& qml, const QVariantMap& properties) {
    QQmlComponent component(&engine);
    component.setData("import QtQuick\nimport Vyn\n" + qml.toUtf8(),
                      QUrl(QStringLiteral("qrc:/test/View.qml")));
    return show(component, properties);
}

QQuickItem* ViewTest::showFile(const QUrl& file, const QVariantMap& properties) {
    QQmlComponent component(&engine, file);
    return show(component, properties);
}

QQuickItem* ViewTest::show(QQmlComponent& component, const QVariantMap& properties) {
    if (component.isReady())
        m_item.reset(qobject_cast<QQuickItem*>(component.createWithInitialProperties(properties)));
    if (!m_item) {
        ADD_FAILURE() << "The item couldn't be created. " << component.errorString().toStdString();
        return nullptr;
    }
    QAccessible::setActive(true); // as if a screen reader had started
    m_item->setParentItem(window.contentItem());
    if (!notice) {
        QQmlComponent notices(&engine, QUrl(QStringLiteral("qrc:/qt/qml/Vyn/FailureNotice.qml")));
        notice.reset(qobject_cast<QQuickItem*>(notices.create()));
    }
    // Shows the notice above the item, as in the program's windows.
    notice->setParentItem(nullptr);
    notice->setParentItem(window.contentItem());
    window.resize(int(std::max(m_item->width(), 1.0)), int(std::max(m_item->height(), 1.0)));
    window.show();
    window.requestActivate();
    if (!QTest::qWaitForWindowActive(&window))
        ADD_FAILURE() << "The window does not become active";
    return m_item.get();
}

QQuickItem* ViewTest::find(const QString& objectName) const {
    auto* item = m_item ? m_item->findChild<QQuickItem*>(objectName) : nullptr;
    if (!item)
        ADD_FAILURE() << "There is no item named " << objectName.toStdString();
    return item;
}

QQuickItem* ViewTest::named(const QString& name) const {
    return named(QRegularExpression(QRegularExpression::anchoredPattern(QRegularExpression::escape(name))));
}

QQuickItem* ViewTest::named(const QRegularExpression& name) const {
    return findNamed(window.contentItem(), name);
}

QString ViewTest::focusName() const {
    if (!focused())
        return {};
    const auto name = nameOf(focused());
    // The name of a list belongs to its content item.
    auto* const content = focused()->property("contentItem").value<QQuickItem*>();
    return name.isEmpty() && content ? nameOf(content) : name;
}

bool ViewTest::awaitPlace(QQuickItem* item) {
    if (!item) {
        ADD_FAILURE() << "The item to be clicked doesn't exist.";
        return false;
    }
    const QPointer<QQuickItem> target = item;
    EVENTUALLY(!isMoving(window.contentItem()));
    // New items only get their final position when the window is polished.
    QQuickTest::qWaitForPolish(&window);
    if (!target)
        ADD_FAILURE() << "The item to be clicked was deleted with its page.";
    return !target.isNull();
}

void ViewTest::click(QQuickItem* item, Qt::MouseButton button) {
    if (!awaitPlace(item))
        return;
    const bool isButton = button == Qt::LeftButton && item->inherits("QQuickAbstractButton");
    if (mode == "keyboard" && isButton && item->isEnabled() && item->activeFocusOnTab()) {
        item->forceActiveFocus(Qt::TabFocusReason);
        press(Qt::Key_Return);
    } else if (mode == "double-click" && isButton && !item->property("checkable").toBool())
        QTest::mouseDClick(&window, button, {}, centre(item));
    else
        QTest::mouseClick(&window, button, {}, centre(item));
}

void ViewTest::clickOnce(QQuickItem* item, Qt::MouseButton button) {
    if (awaitPlace(item))
        QTest::mouseClick(&window, button, {}, centre(item));
}

void ViewTest::hover(QQuickItem* item) {
    QTest::mouseMove(&window, {0, 0}); // Qt ignores a move to the current position
    QTest::mouseMove(&window, centre(item));
}

void ViewTest::press(int key, Qt::KeyboardModifiers modifiers) {
    EVENTUALLY(!isMoving(window.contentItem()));
    QQuickTest::qWaitForPolish(&window);
    QTest::keyClick(&window, Qt::Key(key), modifiers);
    // A hidden item must not react to keys.
    if (mode == "keyboard" && !QTest::qWaitFor([this] { return !focused() || focused()->isVisible(); }, 1000))
        ADD_FAILURE() << "A hidden item has the focus: " << nameOf(focused()).toStdString();
}

void ViewTest::type(const QString& text) {
    for (const QChar letter : text)
        QTest::sendKeyEvent(QTest::Click, &window, Qt::Key_unknown, QString(letter), Qt::NoModifier);
}

QImage ViewTest::picture() {
    return window.grabWindow();
}

void ViewTest::save(const QString& name) {
    if (!gallery.isEmpty())
        QTest::qWait(700);
    save(name, window);
}

void ViewTest::save(const QString& name, QQuickWindow& shown) {
    if (gallery.isEmpty())
        return;
    QDir().mkpath(gallery);
    EXPECT_TRUE(shown.grabWindow().save(QDir(gallery).filePath(name + ".png")));
}
