#include "CallVoicePickerModel.h"

#include "APIRequest.h"
#include "KeyValueStore.h"
#include "ServiceText.h"

#include <algorithm>

CallVoicePickerModel::CallVoicePickerModel() {
    player.playing.onChange(this, [this] { playing = player.playing.value(); });
    player.failed.onChange(this, [this] {
        if (player.failed)
            fail();
    });
}

void CallVoicePickerModel::begin() {
    assistant.onChange(this, &CallVoicePickerModel::load);
    load();
}

void CallVoicePickerModel::load() {
    loading.restart([this] { return read(); });
}

Task<> CallVoicePickerModel::read() {
    const auto& session = store->session;
    const auto key = CallVoices::key(session.account.id, assistant);
    use(KeyValueStore::standard().value<QString>(key).value_or(QString()));
    show();
    offered = co_await session.read<CallVoices>(APIRequest("/voice/openai/live/voices", HTTPMethod::get));
    if (!chosen())
        select({});
    show();
}

const CallVoices::Voice* CallVoicePickerModel::chosen() const {
    if (!offered)
        return nullptr;
    const auto found = std::ranges::find(offered->voices, voice.isEmpty() ? offered->defaultVoiceId : voice,
                                         &CallVoices::Voice::id);
    return found == offered->voices.end() ? nullptr : &*found;
}

void CallVoicePickerModel::show() {
    if (!offered)
        return;
    QStringList names{tr("Default")};
    for (const auto& each : offered->voices)
        names += each.name;
    const auto* const shown = chosen();
    titles = names;
    choice = voice.isEmpty() || !shown ? 0 : int(shown - offered->voices.data()) + 1;
    description = shown ? shown->description.text() : QString();
    hasSample = shown && secureURL(shown->sampleUrl.text());
}

void CallVoicePickerModel::choose(int choice) {
    select(choice == 0 ? QString() : offered->voices.at(size_t(choice - 1)).id);
    show();
}

void CallVoicePickerModel::select(const QString& chosen) {
    use(chosen);
    KeyValueStore::standard().setValue(CallVoices::key(store->session.account.id, assistant), chosen);
}

void CallVoicePickerModel::use(const QString& chosen) {
    if (chosen != voice)
        stop();
    voice = chosen;
}

void CallVoicePickerModel::togglePreview() {
    if (playing) {
        stop();
        return;
    }
    playing = true;
    previewError = QString();
    preview = scope.start(play(*secureURL(chosen()->sampleUrl.text())));
}

Task<> CallVoicePickerModel::play(QUrl sample) {
    constexpr qint64 maxSampleSize = 8 << 20;
    folder.emplace();
    const auto file = folder->filePath("sample");
    try {
        const auto answer = co_await web.send({.url = sample, .downloadTo = file, .limit = maxSampleSize});
        if (answer.status != 200)
            co_return fail();
    } catch (const std::exception&) {
        co_return fail();
    }
    player.file = file;
    player.playing = true;
}

void CallVoicePickerModel::stop() {
    preview.reset();
    player.playing = false;
    player.file = QString();
    playing = false;
    previewError = QString();
}

void CallVoicePickerModel::fail() {
    playing = false;
    previewError = tr("Couldn’t play the preview.");
}

#include "moc_CallVoicePickerModel.cpp"
