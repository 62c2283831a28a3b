#include "VoiceRecorder.h"

#include "MediaFailure.h"
#include "SystemEvents.h"

#include <QGuiApplication>
#include <QWindow>
#include <cmath>

namespace {

constexpr qsizetype shownLevels = 40;

QString describeFull(const FileFailure& failure) {
    return failure.error == ENOSPC ? VoiceRecorder::tr("Your disk is full.")
                                   : VoiceRecorder::tr("Vyn OS can’t write to its folder.");
}

bool isProgramActive() {
    return QGuiApplication::applicationState() == Qt::ApplicationActive;
}

} // namespace

VoiceRecorder::VoiceRecorder(Purpose purpose, QString file, SpeechRecogniser recogniser)
    : purpose(purpose)
    , file(std::move(file))
    , recogniser(std::move(recogniser)) {
    awake.need.setBinding(
        [this] { return state == Recording ? SleepInhibitor::Need::screen : SleepInhibitor::Need::nothing; });
    connect(&recorder, &AudioRecorder::levelMeasured, this, &VoiceRecorder::addLevel);
    connect(&recorder, &AudioRecorder::interrupted, this, &VoiceRecorder::stop);
    // Nobody should be recorded without noticing it, so stop when the program isn't active any more.
    connect(qGuiApp, &QGuiApplication::applicationStateChanged, this, [this] {
        if (!isProgramActive())
            stop();
    });
    connect(&SystemEvents::shared(), &SystemEvents::userLeft, this, &VoiceRecorder::stop);
    if (purpose == Message)
        connect(qGuiApp, &QGuiApplication::focusWindowChanged, this, &VoiceRecorder::stop);
}

VoiceRecorder::~VoiceRecorder() {
    if (!handedOver)
        recorder.discard();
}

void VoiceRecorder::record() {
    scope.start(start());
}

Task<> VoiceRecorder::start() {
    checkCancelled();
    if (!isProgramActive()) {
        fail(tr("Recording paused. Close and try again when this window is active."));
        co_return;
    }
    try {
        co_await recorder.start(file);
    } catch (const MediaFailure&) {
        fail(tr("Couldn’t start the microphone. Check your audio input."));
        co_return;
    } catch (const FileFailure& failure) {
        fail(describeFull(failure));
        co_return;
    }
    state = Recording;
    if (!isProgramActive())
        stop();
}

void VoiceRecorder::addLevel(double decibels) {
    seconds = recorder.seconds();
    auto newest = levels.value();
    newest.append(std::pow(10.0, decibels / 40));
    if (newest.size() > shownLevels)
        newest.removeFirst();
    levels = newest;
}

void VoiceRecorder::stop() {
    if (state == Recording && !ending)
        ending = SharedTask<std::monostate>(end());
}

Task<std::monostate> VoiceRecorder::end() {
    double length = 0;
    auto reason = tr("No audio recorded. Try again.");
    try {
        length = co_await recorder.stop();
    } catch (const FileFailure& failure) {
        reason = describeFull(failure);
    }
    if (dropped)
        co_return {};
    if (length <= 0) {
        fail(reason);
    } else if (purpose == Dictation) {
        retry();
    } else {
        handedOver = true;
        Q_EMIT recorded(length);
    }
    co_return {};
}

void VoiceRecorder::retry() {
    canRetry = false;
    error = QString();
    state = Transcribing;
    scope.start(transcribe());
}

Task<> VoiceRecorder::transcribe() {
    try {
        Q_EMIT transcribed(co_await ::transcribe(recogniser, file, QLocale()));
    } catch (const std::exception& failure) {
        canRetry = true;
        fail(describeSpeechError(failure));
    }
}

void VoiceRecorder::fail(const QString& text) {
    error = text;
    state = Failed;
}

void VoiceRecorder::drop() {
    dropped = true;
    scope.cancelAll();
    recorder.discard();
}

void VoiceRecorder::discard() {
    drop();
    Q_EMIT discarded();
}

Task<> VoiceRecorder::finish() {
    if (purpose == Dictation) {
        drop();
        co_return;
    }
    stop();
    if (ending)
        co_await ending.value();
}

#include "moc_VoiceRecorder.cpp"
