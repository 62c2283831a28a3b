#pragma once

#include "HistoryPage.h"
#include "Observed.h"

#include <QSet>
#include <QtQml/qqmlregistration.h>

class TranscriptState;

/// The selected messages in a view of a chat.
class MessageSelection : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Created by the view of the chat.")
    /// The person is selecting messages, even if none is selected yet.
    DERIVED(bool, active)

public:
    using Chosen = std::optional<QSet<QString>>;

    explicit MessageSelection(TranscriptState& timeline);

    /// The ids of the selected messages; absent unless `active`.
    QProperty<Chosen> chosen;
    /// The selected messages in chat order, without those that are gone or can't be selected any more.
    std::vector<SharedMessage> messages() const;

    /// Starts a selection that contains only this message.
    Q_INVOKABLE void begin(const QString& message);
    Q_INVOKABLE void toggle(const QString& message);
    Q_INVOKABLE void end();
    /// Ends the selection, unless other messages are selected by now.
    Q_INVOKABLE void endOf(const QStringList& messages);

private:
    TranscriptState& timeline;
};
