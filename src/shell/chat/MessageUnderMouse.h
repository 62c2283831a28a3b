#pragma once

#include "Observed.h"

#include <QPointer>
#include <QQuickItem>

/// Finds what lies at a point of a list of messages. Items inside a message tell what they are by properties:
/// `attachment` is a place among those of the message, `isSender` belongs to the picture of who wrote it.
class MessageUnderMouse : public QObject {
    Q_OBJECT
    QML_ELEMENT
    /// The message's delegate; null where none is, or where one has only just slid there.
    Q_PROPERTY(QQuickItem* bubble READ read_bubble)
    /// -1 for none.
    DERIVED(int, attachment)
    DERIVED(bool, sender)

public:
    QQuickItem* read_bubble() const { return bubble; }
    Q_INVOKABLE void look(QQuickItem* list, const QPointF& at);

private:
    QPointer<QQuickItem> bubble;
};
