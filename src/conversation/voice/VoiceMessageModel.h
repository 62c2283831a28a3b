#pragma once

#include "ChatMediaItem.h"
#include "Conversation.h"
#include "VoiceTranscript.h"

/// A voice message in a chat. Its file is downloaded when the message becomes visible.
class VoiceMessageModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, conversation)
    OBSERVED(ChatMediaItem, media)
    OBSERVED(bool, seen)
    /// The path of the recording, or empty until it has been downloaded.
    DERIVED(QString, file)
    /// The file couldn't be downloaded.
    DERIVED(bool, missing)
    /// The length according to the message, or empty.
    DERIVED(QString, length)
    /// The text of the voice message while it is shown, or null.
    DERIVED(VoiceTranscript*, transcript)

public:
    VoiceMessageModel();
    ~VoiceMessageModel() override;

    Q_INVOKABLE void retry();
    /// Returns whether speech can be converted to text on this computer.
    Q_INVOKABLE static bool transcribes();
    Q_INVOKABLE void openTranscript();
    Q_INVOKABLE void closeTranscript();

private:
    void follow();
    void followMedia();
    Task<> load(std::shared_ptr<Conversation> chat);

    /// The media key of the recording.
    QString key;
    std::shared_ptr<VoiceTranscript> opened;
    QMetaObject::Connection reconnecting;
    RunningTask loading;
    TaskScope scope;
};
