#pragma once

#include "Conversation.h"
#include "HistoryPage.h"
#include "Observed.h"

/// The message that another one answers, as far as it can be had.
class QuoteLabelModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, room)
    /// Of the answered message; empty for none.
    OBSERVED(QString, messageId)
    /// Who wrote it; empty while it isn't known.
    DERIVED(QString, name)
    /// One plain line of it.
    DERIVED(QString, text)

public:
    QuoteLabelModel();

private:
    std::optional<SharedMessage> original() const;
    void fetch();

    std::vector<QPropertyNotifier> changes;
    /// The chat drops its quotes now and then; each time they have to be fetched again.
    ObservedValue<int> revision;
    ObservedValue<bool> isMissing;
    RunningTask fetching;
    TaskScope scope;
};
