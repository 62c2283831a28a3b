#include "AccessibleTextField.h"

#include <QtQuick/private/qaccessiblequickitem_p.h>
#include <QtQuick/private/qquickitem_p.h>

namespace {

class AccessibleTextField final : public QAccessibleQuickItem {
public:
    using QAccessibleQuickItem::QAccessibleQuickItem;

    QString attributes(int, int* start, int* end) const override {
        *start = 0;
        // The text of other items is also their name, and would be read twice.
        *end = role() == QAccessible::EditableText ? characterCount() : 0;
        return {};
    }
};

QAccessibleInterface* readerOfField(const QString&, QObject* object) {
    if (!object || !(object->inherits("QQuickTextInput") || object->inherits("QQuickTextEdit")))
        return nullptr;
    auto* const field = static_cast<QQuickItem*>(object);
    // `AccessiblePasswordField` handles password fields.
    const bool hidden = field->property("echoMode").toInt() != 0;
    return hidden || !QQuickItemPrivate::get(field)->isAccessible ? nullptr : new AccessibleTextField(field);
}

} // namespace

void exposeFieldTextToScreenReaders() {
    QAccessible::installFactory(readerOfField);
}
