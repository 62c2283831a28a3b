#pragma once

#include "ChatMediaItem.h"
#include "ChatTransfer.h"
#include "Conversation.h"

/// Provides the file of a video, and downloads it if necessary.
class ViewedVideo : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, conversation)
    OBSERVED(ChatMediaItem, media)
    /// The path of the file; empty until it is available.
    DERIVED(QString, file)
    DERIVED(ChatTransfer*, transfer)
    DERIVED(bool, failed)

public:
    ViewedVideo();
    ~ViewedVideo() override;

    Q_INVOKABLE void retry();

Q_SIGNALS:
    /// The person has cancelled the download.
    void cancelled();

private:
    void begin();
    Task<> load();

    std::shared_ptr<ChatTransfer> running;
    TaskScope scope;
};
