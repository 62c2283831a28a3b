#pragma once

#include "ChatTransfer.h"
#include "Conversation.h"

#include <QVariant>

/// A video that is to be played: its file, which is fetched first where it isn't there yet.
class ViewedVideo : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, room)
    /// A `ChatMediaItem`.
    OBSERVED(QVariant, media)
    /// Its path; empty before it has come.
    DERIVED(QString, file)
    DERIVED(ChatTransfer*, transfer)
    DERIVED(bool, failed)

public:
    ViewedVideo();
    ~ViewedVideo() override;

    Q_INVOKABLE void retry();

Q_SIGNALS:
    /// The person does not want to wait for it.
    void cancelled();

private:
    void begin();
    Task<> load();

    std::shared_ptr<ChatTransfer> running;
    std::vector<QPropertyNotifier> changes;
    TaskScope scope;
};
