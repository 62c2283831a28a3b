#pragma once

#include "Attempt.h"
#include "CallVoices.h"
#include "ChatStore.h"
#include "Http.h"
#include "MediaPlayer.h"
#include "ViewModel.h"

#include <QTemporaryDir>

/// The choice of the voice in which an agent speaks. It stays on this computer.
class CallVoicePickerModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // It stays as it is.
    OBSERVED(ChatStore*, store)
    /// The agent's assistant id.
    OBSERVED(QString, assistant)
    /// Of the voices, after "Default"; none while they are not known.
    DERIVED(QStringList, titles)
    /// The chosen one's place.
    DERIVED(int, choice)
    /// What the chosen voice is like.
    DERIVED(QString, description)
    /// The chosen voice can be heard.
    DERIVED(bool, hasSample)
    /// It is heard, or about to be.
    DERIVED(bool, playing)

public:
    CallVoicePickerModel();

    Q_INVOKABLE void load();
    Q_INVOKABLE void choose(int choice);
    Q_INVOKABLE void togglePreview();

private:
    void begin() override;
    Task<> read();
    void select(const QString& voice);
    /// Another one is not heard any longer.
    void use(const QString& voice);
    void show();
    /// Null when the service offers none of that name.
    const CallVoices::Voice* chosen() const;
    Task<> play(QUrl sample);
    void stop();

    std::optional<CallVoices> offered;
    /// The voice's id; empty for the service's own choice.
    QString voice;
    std::optional<QTemporaryDir> folder;
    HttpSession web;
    MediaPlayer player;
    QPropertyNotifier assistantChange;
    RunningTask preview;
    TaskScope scope;
    ATTEMPT(loading)
};
