#include "FieldPress.h"

#include <QMouseEvent>
#include <QtQuickTemplates2/private/qquicktextarea_p_p.h>
#include <QtQuickTemplates2/private/qquicktextfield_p_p.h>

namespace {

void end(QQuickPressHandler& wait) {
    wait.timer.stop();
    delete std::exchange(wait.delayedMousePressEvent, nullptr);
}

} // namespace

// Qt doesn't export the type information of its private classes, which this sanitizer needs.
[[clang::no_sanitize("vptr")]]
void FieldPress::deliverImmediately(QQuickItem* field) const {
    if (field->inherits("QQuickTextArea"))
        end(static_cast<QQuickTextAreaPrivate*>(QObjectPrivate::get(field))->pressHandler);
    else if (field->inherits("QQuickTextField"))
        end(static_cast<QQuickTextFieldPrivate*>(QObjectPrivate::get(field))->pressHandler);
}

#include "moc_FieldPress.cpp"
