#pragma once

#include "ChatMediaItem.h"
#include "Conversation.h"
#include "VoiceTranscript.h"

#include <QVariant>

/// A voice message in a chat. Its file is fetched as soon as the message is seen.
class VoiceMessageModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, room)
    /// A `ChatMediaItem`.
    OBSERVED(QVariant, media)
    OBSERVED(bool, seen)
    /// The path of the recording; empty while it isn't there.
    DERIVED(QString, file)
    /// It could not be fetched.
    DERIVED(bool, missing)
    /// How long it is, as far as the message tells.
    DERIVED(QString, length)
    /// What was said, while somebody reads it; null at other times.
    DERIVED(VoiceTranscript*, transcript)

public:
    VoiceMessageModel();
    ~VoiceMessageModel() override;

    Q_INVOKABLE void retry();
    /// Whether speech can become text on this computer.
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
    std::vector<QPropertyNotifier> changes;
    RunningTask loading;
    TaskScope scope;
};
