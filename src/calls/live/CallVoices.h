#pragma once

#include "Json.h"

/// The voices in which an agent can speak when one talks with it.
struct CallVoices {
    struct Localized {
        QString en;
        QString zh;
        /// In the person's language.
        const QString& text() const;
    };
    struct Voice {
        QString id;
        QString name;
        Localized description;
        /// A recording that lets one hear it.
        Localized sampleUrl;
    };

    QString defaultVoiceId;
    std::vector<Voice> voices;

    /// Where the choice for an agent is kept. An empty one is the service's own.
    static QString key(const QString& account, const QString& assistant);
};
BOOST_DESCRIBE_STRUCT(CallVoices::Localized, (), (en, zh))
BOOST_DESCRIBE_STRUCT(CallVoices::Voice, (), (id, name, description, sampleUrl))
BOOST_DESCRIBE_STRUCT(CallVoices, (), (defaultVoiceId, voices))
