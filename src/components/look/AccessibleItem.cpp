#include "AccessibleItem.h"

#include <QtQuick/private/qaccessiblequickitem_p.h>
#include <QtQuick/private/qquickitem_p.h>

namespace {

class AccessibleItem final : public QAccessibleQuickItem {
public:
    using QAccessibleQuickItem::QAccessibleQuickItem;

    /// Qt ignores the `Accessible.role` of controls.
    QAccessible::Role role() const override {
        const auto role = QAccessibleQuickItem::role();
        const bool isSingleChoice =
            role == QAccessible::CheckBox && object()->property("autoExclusive").toBool();
        return isSingleChoice ? QAccessible::RadioButton : role;
    }

    int childCount() const override {
        return isList() ? int(shownRows().size()) : QAccessibleQuickItem::childCount();
    }
    QAccessibleInterface* child(int index) const override {
        return isList() ? QAccessible::queryAccessibleInterface(shownRows().value(index))
                        : QAccessibleQuickItem::child(index);
    }
    int indexOfChild(const QAccessibleInterface* child) const override {
        return isList() ? int(shownRows().indexOf(static_cast<QQuickItem*>(child->object())))
                        : QAccessibleQuickItem::indexOfChild(child);
    }

private:
    // The role may be set after this object has been created.
    bool isList() const { return role() == QAccessible::List; }
    QList<QQuickItem*> shownRows() const {
        auto rows = childItems();
        rows.removeIf([](QQuickItem* row) { return !QQuickItemPrivate::get(row)->explicitVisible; });
        return rows;
    }
};

/// Qt calls this for each class of an object, starting with the most derived one.
QAccessibleInterface* readerOfItem(const QString& type, QObject* object) {
    if (type != u"QQuickItem")
        return nullptr;
    auto* const item = static_cast<QQuickItem*>(object);
    return QQuickItemPrivate::get(item)->isAccessible ? new AccessibleItem(item) : nullptr;
}

} // namespace

void correctItemsForScreenReaders() {
    QAccessible::installFactory(readerOfItem);
}
