#pragma once

#include "Observed.h"

#include <QPointer>
#include <QQuickItem>

/// Finds the message at a position in a list. Items inside the message can have these properties:
/// `attachment` with the index of an attachment, and `isSender` for the sender's picture.
class MessageUnderMouse : public QObject {
    Q_OBJECT
    QML_ELEMENT
    /// The delegate of the message. Null if there is none, or if it has only just moved there.
    Q_PROPERTY(QQuickItem* bubble READ read_bubble)
    /// The index of the attachment, or -1.
    DERIVED(int, attachment)
    DERIVED(bool, sender)

public:
    QQuickItem* read_bubble() const { return bubble; }
    Q_INVOKABLE void findMessage(QQuickItem* list, const QPointF& at);

private:
    QPointer<QQuickItem> bubble;
};
