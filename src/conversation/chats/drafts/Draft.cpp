#include "Draft.h"

#include <QCoreApplication>
#include <QUuid>

namespace {

QString label(const char* text) {
    return QCoreApplication::translate("Draft", text);
}

} // namespace

QString Draft::newRequestID() {
    return QUuid::createUuid().toString(QUuid::WithoutBraces).toUpper();
}

QString Draft::nextRequestID() const {
    return QUuid::createUuidV5(QUuid(), requestID).toString(QUuid::WithoutBraces).toUpper();
}

bool Draft::empty() const {
    return text.isEmpty() && !parentId && files.empty() && !originalRecording();
}

bool Draft::canSend() const {
    return !text.trimmed().isEmpty() || !files.empty();
}

std::optional<Attachment> Draft::originalRecording() const {
    const auto* recording = voiceAlternative ? std::get_if<Attachment>(&voiceAlternative->form) : nullptr;
    return recording ? std::optional(*recording) : std::nullopt;
}

std::optional<Attachment> Draft::voicePreview() const {
    const bool isRecording = files.size() == 1 && files.front().recordedSeconds && text.trimmed().isEmpty();
    return isRecording ? std::optional(files.front()) : std::nullopt;
}

std::optional<QString> Draft::preview() const {
    if (!text.trimmed().isEmpty())
        return text;
    if (!files.empty()) {
        const auto& file = files.front();
        if (file.recordedSeconds)
            return label("Voice message");
        if (file.isImage())
            return label("Photo");
        return file.isVideo() ? label("Video") : file.url.fileName();
    }
    if (originalRecording())
        return label("Voice message");
    return parentId ? std::optional(label("Reply")) : std::nullopt;
}
