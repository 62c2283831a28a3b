#pragma once

#include "Conversation.h"

/// See `OpeningSuggestions`.
class OpeningSuggestionsModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, room)
    DERIVED(QStringList, texts)

public:
    OpeningSuggestionsModel();

    Q_INVOKABLE bool send(const QString& text);
};
