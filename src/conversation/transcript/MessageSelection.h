#pragma once

#include "HistoryPage.h"
#include "Observed.h"

#include <QSet>
#include <QtQml/qqmlregistration.h>

class TranscriptState;

/// The messages that the person has selected on one screen of a chat.
class MessageSelection : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with the screen.")
    /// Messages are being selected, even if none is yet.
    DERIVED(bool, active)

public:
    using Chosen = std::optional<QSet<QString>>;

    explicit MessageSelection(TranscriptState& timeline);

    /// None while no messages are being selected.
    QProperty<Chosen> chosen;
    /// As far as they are shown and can still be selected, in their order.
    std::vector<SharedMessage> messages() const;

    /// With this message alone.
    Q_INVOKABLE void begin(const QString& message);
    Q_INVOKABLE void toggle(const QString& message);
    Q_INVOKABLE void end();
    /// Unless others are selected by now.
    Q_INVOKABLE void endOf(const QStringList& messages);

private:
    TranscriptState& timeline;
};
