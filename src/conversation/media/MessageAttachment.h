#pragma once

#include "AttachmentActions.h"
#include "AttachmentFile.h"
#include "ChatMediaItem.h"
#include "ChatTransfer.h"

/// An attachment of a message, for the view that shows it and what the person does there.
class MessageAttachment : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, room)
    /// A `ChatMediaItem`.
    OBSERVED(QVariant, media)
    /// That it is being downloaded; null when it isn't.
    DERIVED(ChatTransfer*, transfer)
    /// To be dragged.
    DERIVED(WindowFile*, file)
    DERIVED(AttachmentActions*, actions)
    /// The path of a sound file that is being played in its row; empty for none.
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
    /// Its address may be another one than that of `media`, which a view can hold for long.
    std::optional<MessagePart> newest() const;
    void follow();

    /// The media key of what is shown.
    QString key;
    std::shared_ptr<AttachmentFile> dragged;
    std::vector<QPropertyNotifier> changes;
};
