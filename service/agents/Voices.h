#pragma once

#include <QString>

namespace service {

/// A voice for agents in calls.
struct Voice {
    QString id;
    QString name;
    QString english;
    QString chinese;
    /// The name of this voice in espeak-ng.
    QString timbre;
};

/// Returns the voice with this id, or the first one if there is none.
const Voice& voiceNamed(const QString& id);

} // namespace service
