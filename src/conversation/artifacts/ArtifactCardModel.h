#pragma once

#include "Conversation.h"

class QQuickItem;

/// What a card in a chat knows of the artifact that it opens.
class ArtifactCardModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, room)
    /// The artifact's id.
    OBSERVED(QString, artifact)
    OBSERVED(QString, title)

public:
    /// The window appears on the screen of that item.
    Q_INVOKABLE void open(const QQuickItem* beside) const;
};
