#include "ChatVoice.h"

#include "ChatDraft.h"
#include "MediaFailure.h"
#include "MediaFiles.h"
#include "NetworkError.h"
#include "ProgramShutdown.h"
#include "VoiceDraft.h"

#include <QCoreApplication>
#include <algorithm>

ChatVoice::ChatVoice(Conversation& conversation)
    : ChatPart(conversation) {
    canUseRecording.setBinding(
        [this] { return this->conversation.draft.saved().originalRecording().has_value(); });
    recording.setBinding([this] {
        const auto only = this->conversation.draft.saved().voicePreview();
        return only ? only->id : QUuid();
    });
    recording.onChange(this, &ChatVoice::cancelConversion);
    for (const auto& file : conversation.draft.saved().files)
        if (file.isRecording() && file.recordedSeconds == 0)
            scope.start(recover(file));
    connect(qApp, &QCoreApplication::aboutToQuit, this, [this] {
        if (currentRecorder)
            ProgramShutdown::shared().addLastRequest(finish(currentRecorder));
    });
}

ChatVoice::~ChatVoice() = default;

void ChatVoice::end() {
    if (currentRecorder)
        finishing = SharedTask(finishInBackground(currentRecorder));
    ChatPart::end();
}

/// Keeps the chat alive until the file is complete.
Task<std::monostate> ChatVoice::finishInBackground(std::shared_ptr<VoiceRecorder> last) {
    co_await finish(last);
    co_return {};
}

/// Recovers a recording that was interrupted because the program was killed.
Task<> ChatVoice::recover(Attachment recording) {
    std::optional<double> seconds;
    try {
        seconds = (co_await readSound(recording.url.toLocalFile())).duration;
    } catch (const DecoderFailure&) {
        // The recording can be played and sent anyway. Its length is read again the next time.
        co_return;
    } catch (const MediaFailure&) {
        recording.discardOwnedFile();
    }
    // The recording may have been sent in the meantime.
    if (std::ranges::count(conversation.draft.saved().files, recording.id, &Attachment::id) > 0)
        conversation.draft.endRecording(recording, seconds);
}

void ChatVoice::record(const QObject* composer) {
    open(VoiceRecorder::Message, composer);
}

void ChatVoice::dictate(const QObject* composer) {
    if (currentRecorder)
        return;
    dictation = {.requestID = conversation.draft.saved().requestID, .original = conversation.draft.editor()};
    open(VoiceRecorder::Dictation, composer);
}

void ChatVoice::open(VoiceRecorder::Purpose purpose, const QObject* composer) {
    if (currentRecorder)
        return;
    try {
        file = Attachment::recording();
    } catch (const std::exception& failure) {
        conversation.draft.error = describe(failure);
        return;
    }
    currentRecorder = makeSharedDeletedLater<VoiceRecorder>(purpose, file.url.toLocalFile(), recogniser);
    connect(currentRecorder.get(), &VoiceRecorder::recorded, this, &ChatVoice::saveRecording);
    connect(currentRecorder.get(), &VoiceRecorder::transcribed, this, &ChatVoice::insert);
    connect(currentRecorder.get(), &VoiceRecorder::discarded, this, &ChatVoice::drop);
    if (purpose == VoiceRecorder::Message)
        conversation.draft.beginRecording(file);
    place = composer;
    recorder = currentRecorder.get();
    currentRecorder->record();
}

void ChatVoice::close() {
    recorder = nullptr;
    place = nullptr;
    currentRecorder.reset();
}

void ChatVoice::drop() {
    close();
    conversation.draft.endRecording(file, std::nullopt);
}

void ChatVoice::saveRecording(double seconds) {
    close();
    // Keep the recording even if the user can't write in this chat any more, because that may change again.
    conversation.draft.endRecording(file, seconds);
    conversation.draft.error = QString();
}

void ChatVoice::insert(const QString& text) {
    close();
    if (!conversation.session.token())
        return;
    if (const auto changed =
            dictation.inserting(text, conversation.draft.editor(), conversation.draft.saved().requestID))
        conversation.draft.setEditor(*changed);
    else
        conversation.draft.error = tr("The draft changed. Dictation was canceled.");
}

bool ChatVoice::replacesComposer(const QObject& composer) const {
    return recorder && (!place || place == &composer);
}

void ChatVoice::addComposer(const QObject& composer) {
    if (std::ranges::find(composers, &composer) == composers.end())
        composers.push_back(&composer);
}

void ChatVoice::removeComposer(const QObject& composer) {
    std::erase(composers, &composer);
    if (composers.empty())
        cancelConversion();
    if (currentRecorder && (place ? place == &composer : composers.empty()))
        scope.start(finish(currentRecorder));
}

Task<> ChatVoice::finish(std::shared_ptr<VoiceRecorder> last) {
    co_await last->finish();
    // If the recording hasn't been handed over by now, it isn't needed any more.
    if (currentRecorder == last)
        drop();
}

void ChatVoice::convert() {
    const auto recording = conversation.draft.saved().voicePreview();
    if (!recording || converting)
        return;
    converting = true;
    conversion = scope.start(convertVoice(*recording));
}

void ChatVoice::cancelConversion() {
    conversion.reset();
    converting = false;
}

Task<> ChatVoice::convertVoice(Attachment recording) {
    auto& draft = conversation.draft;
    const auto request = draft.saved().requestID;
    const auto isCurrent = [&] {
        const auto shown = draft.saved().voicePreview();
        return conversation.session.token() && draft.saved().requestID == request && shown &&
               shown->id == recording.id && !draft.imports.running;
    };
    const auto show = [&](const Draft& text) {
        draft.setSaved(text);
        draft.setEditor(ChatMentionDraft::restoring(text.text, text.tokens));
        draft.error = QString();
    };
    if (const auto kept = withKeptTranscript(draft.saved()); kept && isCurrent()) {
        show(*kept);
    } else if (isCurrent()) {
        try {
            const auto text = co_await transcribe(recogniser, recording.url.toLocalFile(), QLocale());
            if (isCurrent())
                show(withTranscript(draft.saved(), recording, text));
        } catch (const std::exception& failure) {
            if (isCurrent())
                draft.error = describeSpeechError(failure);
        }
    }
    converting = false;
}

void ChatVoice::useRecording() {
    auto& draft = conversation.draft;
    const auto voice = withRecording(draft.saved());
    if (!voice || !conversation.session.token() || draft.imports.running)
        return;
    draft.setSaved(*voice);
    draft.setEditor({});
    draft.error = QString();
}

#include "moc_ChatVoice.cpp"
