#pragma once

#include "AsyncAction.h"
#include "CallVoices.h"
#include "ChatStore.h"
#include "Http.h"
#include "MediaPlayer.h"
#include "ViewModel.h"

#include <QTemporaryDir>

/// The choice of the voice in which an agent speaks in calls. It is only stored on this computer.
class CallVoicePickerModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // Set only once.
    OBSERVED(ChatStore*, store)
    /// The agent's assistant id.
    OBSERVED(QString, assistant)
    /// "Default" and the names of the voices; empty until they are loaded.
    DERIVED(QStringList, titles)
    /// The index of the chosen voice in `titles`.
    DERIVED(int, choice)
    /// A description of the chosen voice.
    DERIVED(QString, description)
    /// Whether there is a preview of the chosen voice.
    DERIVED(bool, hasSample)
    /// Whether the preview is being loaded or played.
    DERIVED(bool, playing)
    /// Why the preview couldn't be played, or empty.
    DERIVED(QString, previewError)

public:
    CallVoicePickerModel();

    Q_INVOKABLE void load();
    Q_INVOKABLE void choose(int choice);
    Q_INVOKABLE void togglePreview();

private:
    void begin() override;
    Task<> read();
    void select(const QString& voice);
    /// Sets the voice, and stops the preview of a different one.
    void use(const QString& voice);
    void show();
    /// Returns null if the service doesn't offer the chosen voice.
    const CallVoices::Voice* chosen() const;
    Task<> play(QUrl sample);
    void stop();
    void fail();

    std::optional<CallVoices> offered;
    /// The id of the chosen voice; empty for the service's default.
    QString voice;
    std::optional<QTemporaryDir> folder;
    HttpSession web;
    MediaPlayer player;
    RunningTask preview;
    TaskScope scope;
    ASYNC_ACTION(loading)
};
