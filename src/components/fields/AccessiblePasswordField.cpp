#include "AccessiblePasswordField.h"

#include <QAccessibleObject>
#include <QQuickItem>
#include <QQuickWindow>

namespace {

/// Represents a password field, or one that was a password field when a screen reader first asked for it. It
/// only reveals what is visible.
class AccessiblePasswordField final : public QAccessibleObject {
public:
    using QAccessibleObject::QAccessibleObject;

    QAccessibleInterface* parent() const override {
        for (auto* outer = item().parentItem(); outer; outer = outer->parentItem())
            if (auto* const found = QAccessible::queryAccessibleInterface(outer))
                return found;
        return QAccessible::queryAccessibleInterface(item().window());
    }
    QAccessibleInterface* child(int) const override { return nullptr; }
    int childCount() const override { return 0; }
    int indexOfChild(const QAccessibleInterface*) const override { return -1; }

    QString text(QAccessible::Text kind) const override {
        return kind == QAccessible::Name          ? item().property("placeholderText").toString()
               : kind == QAccessible::Value       ? item().property("displayText").toString()
               : kind == QAccessible::Description ? item().property("error").toString()
                                                  : QString();
    }
    QAccessible::Role role() const override { return QAccessible::EditableText; }
    QAccessible::State state() const override {
        QAccessible::State state;
        state.editable = true;
        state.passwordEdit = item().property("echoMode").toInt() != 0;
        state.focusable = true;
        state.focused = item().hasActiveFocus();
        state.disabled = !item().isEnabled();
        state.invisible = !item().isVisible();
        return state;
    }
    QRect rect() const override {
        const auto place = item().mapRectToScene(QRectF({}, item().size())).toRect();
        return item().window() ? place.translated(item().window()->mapToGlobal(QPoint())) : place;
    }

private:
    const QQuickItem& item() const { return *static_cast<const QQuickItem*>(object()); }
};

/// A screen reader may ask for a field that is still being created and doesn't hide its text yet, and Qt
/// caches the result. This removes it from the cache as soon as the field hides its text.
class DelayedHiding : public QObject {
    Q_OBJECT

public Q_SLOTS:
    void forgetReader() {
        if (auto* const reader = QAccessible::queryAccessibleInterface(sender());
            reader && !dynamic_cast<AccessiblePasswordField*>(reader))
            QAccessible::deleteAccessibleInterface(QAccessible::uniqueId(reader));
    }
};

QAccessibleInterface* readerOf(const QString&, QObject* object) {
    if (!object || !object->inherits("QQuickTextInput"))
        return nullptr;
    if (object->property("echoMode").toInt() != 0)
        return new AccessiblePasswordField(object);
    static DelayedHiding late;
    QObject::connect(object, SIGNAL(echoModeChanged(QQuickTextInput::EchoMode)), &late, SLOT(forgetReader()),
                     Qt::UniqueConnection);
    return nullptr;
}

} // namespace

void hidePasswordsFromScreenReaders() {
    QAccessible::installFactory(readerOf);
}

#include "AccessiblePasswordField.moc"
