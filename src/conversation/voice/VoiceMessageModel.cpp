#include "VoiceMessageModel.h"

#include "ChatMediaItem.h"
#include "MediaCache.h"
#include "MediaDetails.h"

namespace {

Task<QString> fetch(std::shared_ptr<Conversation> chat, MessagePart part) {
    co_return co_await chat->get<MediaCache>().localFile(part);
}

} // namespace

VoiceMessageModel::VoiceMessageModel() {
    changes.push_back(room.addNotifier([this] { follow(); }));
    changes.push_back(media.addNotifier([this] { follow(); }));
    changes.push_back(seen.addNotifier([this] { look(); }));
}

VoiceMessageModel::~VoiceMessageModel() = default;

void VoiceMessageModel::follow() {
    closeTranscript();
    const bool isSet = room.value() && media.value().canConvert<ChatMediaItem>();
    length = isSet ? durationLabel(media.value().value<ChatMediaItem>().part).value_or(QString()) : QString();
    retry();
}

void VoiceMessageModel::look() {
    if (!missing || (seen && Clock::now() >= nextTry))
        follow();
}

void VoiceMessageModel::retry() {
    loading.reset();
    file = QString();
    missing = false;
    if (seen && room.value() && media.value().canConvert<ChatMediaItem>())
        loading = scope.start(load());
}

Task<> VoiceMessageModel::load() {
    const auto part = media.value().value<ChatMediaItem>().part;
    try {
        file = co_await fetch(room->shared_from_this(), part);
    } catch (const std::exception&) {
        missing = true;
    }
    nextTry = Clock::now() + MediaCache::patience;
}

bool VoiceMessageModel::transcribes() {
    return bool(SpeechRecogniser::current());
}

void VoiceMessageModel::openTranscript() {
    const auto part = media.value().value<ChatMediaItem>().part;
    const auto chat = room->shared_from_this();
    const int known = chat->get<MediaCache>().revision(DownloadKind::audio);
    opened = makeForViews<VoiceTranscript>(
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
