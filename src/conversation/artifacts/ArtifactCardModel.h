#pragma once

#include "Conversation.h"

#include <QQuickItem>

/// Opens the artifact of a card.
class ArtifactCardModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, conversation)
    /// The artifact's id.
    OBSERVED(QString, artifact)
    OBSERVED(QString, title)

public:
    /// Opens the window on the same screen as `beside`.
    Q_INVOKABLE void open(const QQuickItem* beside) const;
};
