#pragma once

#include "Conversation.h"
#include "ViewModel.h"

/// See `OpeningSuggestions`.
class OpeningSuggestionsModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, conversation)
    DERIVED(QStringList, texts)

public:
    Q_INVOKABLE bool send(const QString& text);

protected:
    void begin() override;
};
