#include "VoicePlayerModel.h"

VoicePlayerModel::VoicePlayerModel(QObject* parent)
    : QObject(parent) {
    file.onChange(this, &VoicePlayerModel::reload);
    player.playing.onChange(this, [this] { playing = player.playing.value(); });
    player.position.onChange(this, [this] { elapsed = player.position.value(); });
    player.failed.onChange(this, [this] { failed = player.failed.value(); });
    connect(&player, &MediaPlayer::ended, this, [this] { player.seek(0); });
}

void VoicePlayerModel::reload() {
    loading.reset();
    player.playing = false;
    player.file = QString();
    ready = false;
    failed = false;
    elapsed = 0;
    if (!file.value().isEmpty())
        loading = scope.start(load());
}

Task<> VoicePlayerModel::load() {
    // `file` may have changed before this task started.
    checkCancelled();
    try {
        const auto sound = co_await readSound(file);
        levels = QList<double>(sound.levels.begin(), sound.levels.end());
        duration = sound.duration;
        ready = true;
    } catch (const std::exception&) {
        failed = true;
    }
}

void VoicePlayerModel::toggle() {
    if (!ready)
        return;
    // Only open the file when it is played for the first time, because a chat may show many recordings.
    if (player.file.value().isEmpty()) {
        const double start = elapsed;
        player.file = file.value();
        player.seek(start);
    }
    player.playing = !player.playing;
}

void VoicePlayerModel::stop() {
    player.playing = false;
    seek(0);
}

void VoicePlayerModel::seek(double seconds) {
    elapsed = std::clamp(seconds, 0.0, duration.value());
    player.seek(elapsed);
}

#include "moc_VoicePlayerModel.cpp"
