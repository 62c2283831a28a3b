#include "VoiceMessageModel.h"

#include "Clock.h"
#include "FailedDownloads.h"
#include "LostReply.h"
#include "MediaCache.h"
#include "MediaDetails.h"

namespace {

Task<QString> fetch(std::shared_ptr<Conversation> chat, MessagePart part) {
    co_return co_await chat->get<MediaCache>().localFile(part);
}

} // namespace

VoiceMessageModel::VoiceMessageModel() {
    conversation.onChange(this, &VoiceMessageModel::follow);
    media.onChange(this, &VoiceMessageModel::followMedia);
    seen.onChange(this, &VoiceMessageModel::follow);
}

VoiceMessageModel::~VoiceMessageModel() = default;

void VoiceMessageModel::follow() {
    closeTranscript();
    const auto& part = media.value().part;
    const bool isSet = conversation.value() && !media.value().isMissing();
    length = isSet ? durationLabel(part).value_or(QString()) : QString();
    loading.reset();
    file = QString();
    disconnect(reconnecting);
    missing = false;
    if (!isSet)
        return;
    auto& failures = conversation->get<FailedDownloads>();
    reconnecting = connect(&failures, &FailedDownloads::reconnected, this, [this] {
        if (missing)
            follow();
    });
    missing = failures.has(part);
    if (seen && !missing)
        loading = scope.start(load(conversation->shared_from_this()));
}

void VoiceMessageModel::followMedia() {
    const auto next = media.value().key();
    // If only the URL has changed, continue the playback. A file that was missing may be available at the new
    // URL.
    if (std::exchange(key, next) != next || missing)
        follow();
}

void VoiceMessageModel::retry() {
    conversation->get<FailedDownloads>().remove(media.value().part);
    follow();
}

Task<> VoiceMessageModel::load(std::shared_ptr<Conversation> chat) {
    const auto part = [this] { return media.value().part; };
    auto& failures = chat->get<FailedDownloads>();
    // The URL may change during a download.
    for (auto pause = 5s; !failures.has(part()); pause = std::min(2 * pause, 40s)) {
        const auto asked = part();
        try {
            file = co_await fetch(chat, asked);
            missing = false;
            co_return;
        } catch (const std::exception& failure) {
            if (!isOutage(failure)) {
                failures.add(asked);
                continue;
            }
        }
        missing = true;
        co_await sleepFor(pause);
    }
    missing = true;
}

bool VoiceMessageModel::transcribes() {
    return bool(SpeechRecogniser::current());
}

void VoiceMessageModel::openTranscript() {
    const auto part = media.value().part;
    const auto chat = conversation->shared_from_this();
    const int known = chat->get<MediaCache>().revision(DownloadKind::audio);
    opened = makeSharedDeletedLater<VoiceTranscript>(
        VoiceTranscript::Message{.file = [chat, part] { return fetch(chat, part); },
                                 .isAvailable =
                                     [chat, known] {
                                         return chat->session.token() && chat->get<MediaCache>().revision(
                                                                             DownloadKind::audio) == known;
                                     }},
        SpeechRecogniser::current());
    connect(opened.get(), &VoiceTranscript::closed, this, &VoiceMessageModel::closeTranscript);
    transcript = opened.get();
}

void VoiceMessageModel::closeTranscript() {
    transcript = nullptr;
    opened.reset();
}

#include "moc_VoiceMessageModel.cpp"
