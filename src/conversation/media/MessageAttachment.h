#pragma once

#include "AttachmentActions.h"
#include "AttachmentFile.h"
#include "ChatMediaItem.h"
#include "ChatTransfer.h"

/// The model of views that show an attachment of a message and offer actions for it.
class MessageAttachment : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, conversation)
    OBSERVED(ChatMediaItem, media)
    /// The running download of the attachment, or null.
    DERIVED(ChatTransfer*, transfer)
    /// The file for drag and drop.
    DERIVED(WindowFile*, file)
    DERIVED(AttachmentActions*, actions)
    /// The path of the sound file that is open in the row's player, or empty.
    DERIVED(QString, sound)

public:
    MessageAttachment();
    ~MessageAttachment() override;

    Q_INVOKABLE void preview();
    Q_INVOKABLE void copy();
    Q_INVOKABLE void save();
    Q_INVOKABLE void play();
    Q_INVOKABLE void stop();

private:
    std::optional<MessagePart> part() const;
    /// Returns the attachment with its current address. That of `media` may be outdated.
    std::optional<MessagePart> newest() const;
    void follow();

    /// The media key of the attachment.
    QString key;
    std::shared_ptr<AttachmentFile> dragged;
};
