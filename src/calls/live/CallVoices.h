#pragma once

#include "Json.h"

/// The voices in which agents can speak in calls.
struct CallVoices {
    struct Localized {
        QString en;
        QString zh;
        /// Returns the Chinese text for people who use Chinese, otherwise the English one.
        const QString& text() const;
    };
    struct Voice {
        QString id;
        QString name;
        Localized description;
        /// The URL of a recording for the preview.
        Localized sampleUrl;
    };

    QString defaultVoiceId;
    std::vector<Voice> voices;

    /// The key of the setting with the voice that was chosen for an agent. An empty value stands for the
    /// service's default.
    static QString key(const QString& account, const QString& assistant);
};
BOOST_DESCRIBE_STRUCT(CallVoices::Localized, (), (en, zh))
BOOST_DESCRIBE_STRUCT(CallVoices::Voice, (), (id, name, description, sampleUrl))
BOOST_DESCRIBE_STRUCT(CallVoices, (), (defaultVoiceId, voices))
